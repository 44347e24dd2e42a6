#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "host/Callback.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"

// How a dungeon ended.
namespace layer::DungeonEnd {

void showOncePlayed(Callback<> show);  // for when the host has played the end of the fight
void forget();                         // the player is on another map
// Whether an end that the server tells concerns the player: they are on a map of that kind, or in the city,
// where it comes late. From any other map its buttons and countdowns would lead them out of that one.
bool concerns(int64_t mapAi);
bool concernsDungeon(int64_t dungeonId);

void playEnd(bool won, int64_t settleType);   // of the fight
void closeBattle();                           // leaves it and its screens
void endFight(bool won, int64_t settleType);  // both

struct Victory {
  int64_t dungeonId = 0;
  Gains gains = {};
};
struct DungeonOutcome {
  int64_t stars = 0;
  bool won = true;
};
// Behind the next one.
inline const Screen<DungeonOutcome> DungeonOutcomePanel{
    .path = "ui/FBPanel/MainLinePanel/FBSuccessBG", .chain = Chains::dungeonResultScreens};
inline const Screen<Victory> DungeonVictoryPanel{
    .path = "ui/FBPanel/MainLinePanel/FBSuccessPanels", .chain = Chains::dungeonResultScreens};

}  // namespace layer::DungeonEnd
