#pragma once
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/MeleeManager.h"
#include "screens/Screen.h"

// The melee, in which everybody fights everybody, for points and for what bosses leave.
namespace layer::MeleeManager {

inline constexpr int64_t functionId = 95;
inline constexpr std::string_view changed = "MeleeChanged";  // event: something that this header tells

LookupResult<msg::GS2U_MeleeState> toldState();  // whether it is open; nothing before the server has told
void askState();
void enter();

// The fight, as long as the player is on its map.
struct Fight {
  List<msg::MeleeRanked> ranks = {};
  int64_t score = 0, grade = 0;  // the player's own
  msg::GS2U_MeleeMapTime times = {};
  bool isInRoom = false;  // behind a teleporter: they must leave it in time
};
const Fight& fight();

inline const Screen<Callback<>> MeleeMainPanel{
    .path = "ui/QiLinPanel/QiLinPanel", .chain = Chains::duelScreens};
void openScreen(Callback<> back = {});
inline const Screen<> MeleeRankPanel{
    .path = "ui/QiLinPanel/QiLinRankPanel", .chain = Chains::duelScreens + 1};
inline const Screen<> MeleeFightPanel{.path = "ui/QiLinPanel/MeleePanel", .chain = 90};
inline const Screen<msg::GS2U_MeleeBossResult> MeleeBossRewardPanel{
    .path = "ui/QiLinPanel/KillRewardPanel", .chain = Chains::duelScreens, .layer = 1};

}  // namespace layer::MeleeManager
