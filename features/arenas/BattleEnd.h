#pragma once
#include <string>

#include "schema/BattleEnd.h"
#include "screens/Screen.h"

namespace layer {

// The end of a battle between many players: its ranking, and a button there to what the player got. They
// leave the map by another button, or with the countdown.
struct BattleEndVisit {
  msg::BattleEnd end = {};
  double leavesAt = 0;  // by the server's clock; 0: whenever the player likes
};
inline const Screen<BattleEndVisit> BattleEndRankPanel{
    .path = "ui/AshuraPanel/BattleEndRankPanel", .chain = 140, .layer = 1};

void showBattleEnd(const msg::BattleEnd& end);  // hides all other screens

// The player's name; once servers play together, with the tag of their server in front: "[12]Tom".
std::string fighterName(std::string_view server, std::string_view player);

}  // namespace layer
