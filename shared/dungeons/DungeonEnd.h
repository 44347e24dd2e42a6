#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "host/Callback.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"

// The end of a dungeon: the host plays how the fight ends, then a screen shows the result.
namespace layer::DungeonEnd {

void showOncePlayed(Callback<> show);  // calls `show` once the host has played the end of the fight
void forget();                         // drops what still waits to be shown: the player enters another map
// Whether the end of a fight, as the server tells it, may show: the player is still on a map of
// that kind, or in the city, where the news comes late. On any other map the result's buttons
// would lead them out of that one.
bool concerns(int64_t mapAi);
bool concernsDungeon(int64_t dungeonId);

void playEnd(bool won, int64_t settleType);   // has the host play the end of the fight
void closeBattle();                           // closes the screens of the fight
void endFight(bool won, int64_t settleType);  // closes them, then has the end played

struct Victory {
  int64_t dungeonId = 0;
  Gains gains = {};
};
struct DungeonOutcome {
  int64_t stars = 0;
  bool won = true;
};
// Two screens that open together: the first says whether the fight was won and with how many stars, and the
// second, in front of it, what it gave.
inline const Screen<DungeonOutcome> DungeonOutcomePanel{
    .path = "ui/FBPanel/MainLinePanel/FBSuccessBG", .chain = Chains::dungeonResultScreens};
inline const Screen<Victory> DungeonVictoryPanel{
    .path = "ui/FBPanel/MainLinePanel/FBSuccessPanels", .chain = Chains::dungeonResultScreens};

}  // namespace layer::DungeonEnd
