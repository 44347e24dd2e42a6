#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Once.h"
#include "screens/Screen.h"

// The market: players offer items for sale, and ask others for items that they need.
namespace layer::MarketManager {

struct MarketVisit {
  Callback<> back = {};         // runs once the player quits
  int64_t itemId = 0, uid = 0;  // a stack to sell; uid 0: only the page for selling opens
  int64_t findId = 0;           // an item that the player looks for: its category shows
  bool collectsMoney = false;   // the player comes to collect the money for what was sold
  Once<bool> asks = true;       // opens the screen for that stack or money, but only once
};
inline const Screen<MarketVisit> MarketPanel{
    .path = "ui/BoursePanel/BoursePanel", .chain = Chains::marketScreens, .later = true};

// Opens MarketPanel. If the market isn't open to the player yet, they read why, and `back` runs.
void openScreen(
    Callback<> back = {}, int64_t itemId = 0, int64_t uid = 0, int64_t findId = 0,
    bool collectsMoney = false);

}  // namespace layer::MarketManager
