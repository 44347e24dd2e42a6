#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Once.h"
#include "screens/Screen.h"

// The market where players sell to each other.
namespace layer::MarketManager {

struct MarketVisit {
  Callback<> back = {};         // runs once the player quits
  int64_t itemId = 0, uid = 0;  // a piece to sell
  int64_t findId = 0;           // an item whose category shows
  bool collectsMoney = false;
  Once<bool> asks = true;  // for the price of the piece, or for the money
};
inline const Screen<MarketVisit> MarketPanel{
    .path = "ui/BoursePanel/BoursePanel", .chain = Chains::marketScreens, .later = true};

// The same, once the market is open to the player.
void openScreen(
    Callback<> back = {}, int64_t itemId = 0, int64_t uid = 0, int64_t findId = 0,
    bool collectsMoney = false);

}  // namespace layer::MarketManager
