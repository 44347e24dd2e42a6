#pragma once
#include <cstdint>
#include <string>

#include "screens/Screen.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

// Inspiration makes the player stronger on a map, for a price. A map that sells it has two kinds, in columns
// on the screen: 1 at the left, 2 at the right. Each can be bought a certain number of times.
namespace layer::InspireManager {

struct Column {
  Cost price = {};             // for a run that isn't merged
  int64_t most = 0, buff = 0;  // how often it can be bought, and the buff that it gives
};
Column column(int64_t index);
bool areInspiresSold();                    // on the player's map
int64_t mergedRuns();                      // how many runs were merged into this one, or 0
Cost price(int64_t column, int64_t runs);  // for a run into which `runs` were merged
inline constexpr std::string_view tooPoor = "DemonSquare_Desc79";

// Buys it for a player of the team; 0: for the player themselves.
void buyInspire(int64_t column, int64_t mergeCount, int64_t playerId = 0);
// Asked once for each press that buys: false for 2 s after the last one, so that
// a second tap doesn't pay twice.
bool mayBuy(int64_t column, int64_t playerId = 0);
inline constexpr int64_t forAll = -1;      // in place of a player: a purchase for the whole team
void allowNextPurchase(int64_t playerId);  // the host has told how the last one went: mayBuy() is true again

// As the player comes to a map, all that it sells is bought by itself, the left column first, if
// they have chosen so for this map or the assistant plays with that setting. Each purchase follows
// the success of the one before.
std::string autoInspireKey();  // the device keeps the player's choice for this map under it
void startAutoInspire();       // called when the player has come to a map
bool isAutoInspiring();
void continueAutoInspire();
void endAutoInspire();

inline const Screen<> InspirePanel{
    .path = "ui/DailyPanel/InspirePanel", .chain = 2000, .layer = 1, .later = true};
inline const Screen<> GuidedInspirePanel{
    .path = "ui/DailyPanel/InspirePanel_LocalMode",
    .name = "InspirePanel",
    .chain = 2001,
    .layer = 1,
    .later = true};
inline const Screen<> AssistInspirePanel{
    .path = "ui/DailyPanel/AssistInspirePanel", .chain = 2000, .layer = 1, .later = true};

}  // namespace layer::InspireManager
