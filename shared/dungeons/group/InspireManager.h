#pragma once
#include <cstdint>
#include <string>

#include "screens/Screen.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

// What makes the player stronger in this map, for a price. A map that sells it has two columns, 1 at the left
// and 2 at the right, and each can be bought so many times.
namespace layer::InspireManager {

struct Column {
  Cost price = {};  // for a run that isn't merged
  int64_t most = 0, buff = 0;
};
Column column(int64_t index);
bool areInspiresSold();                    // in this map
int64_t mergedRuns();                      // the runs that were merged into this one
Cost price(int64_t column, int64_t runs);  // for so many
inline constexpr std::string_view tooPoor = "DemonSquare_Desc79";

// For the player, unless it is for another one.
void buyInspire(int64_t column, int64_t mergeCount, int64_t playerId = 0);
// Whether the player, who pressed for it, may buy that again: a second tap would pay twice.
bool mayBuy(int64_t column, int64_t playerId = 0);
void allowNextPurchase(int64_t playerId);  // by the host

// All that can be had is bought by itself, the left column first, where the player wishes so for a map or the
// assistant plays. Each purchase follows the success of the one before.
std::string autoInspireKey();  // of that wish
void startAutoInspire();       // the player has come to a map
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
