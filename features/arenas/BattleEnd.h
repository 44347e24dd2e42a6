#pragma once
#include <string>

#include "schema/BattleEnd.h"
#include "screens/Screen.h"

namespace layer {

// How a battle of many ended: its ranking, and from there what the player got. A button or the countdown
// leaves the map.
struct BattleEndVisit {
  msg::BattleEnd end = {};
  double leavesAt = 0;  // by the server's clock; 0: when the player likes
};
inline const Screen<BattleEndVisit> BattleEndRankPanel{
    .path = "ui/AshuraPanel/BattleEndRankPanel", .chain = 140, .layer = 1};

void showBattleEnd(const msg::BattleEnd& end);  // in place of all other screens

// Players of several servers fight each other once these are joined: "[12]Tom".
std::string fighterName(std::string_view server, std::string_view player);

}  // namespace layer
