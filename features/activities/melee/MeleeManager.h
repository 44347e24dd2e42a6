#pragma once
#include <string_view>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "schema/MeleeManager.h"
#include "screens/Screen.h"

// The melee: once a day everybody fights everybody.
namespace layer::MeleeManager {

inline constexpr int64_t functionId = 95;
inline constexpr std::string_view changed = "MeleeChanged";  // any of what follows

Found<msg::GS2U_MeleeState> toldState();  // nothing as long as the server hasn't told
void askState();
void enterRoom();

// The fight, as long as the player is there.
struct Fight {
  List<msg::MeleeRanked> ranks = {};
  int64_t score = 0, grade = 0;  // the player's own
  msg::GS2U_MeleeMapTime times = {};
  bool isInRoom = false;
};
const Fight& fight();

inline const Screen<Callback<>> QiLinPanel{
    .path = "ui/QiLinPanel/QiLinPanel", .chain = UISceneChainDef::DuelChain};
void openPanel(Callback<> back = {});
inline const Screen<> QiLinRankPanel{
    .path = "ui/QiLinPanel/QiLinRankPanel", .chain = UISceneChainDef::DuelChain + 1};
inline const Screen<> MeleePanel{.path = "ui/QiLinPanel/MeleePanel", .chain = 90};
inline const Screen<msg::GS2U_MeleeBossResult> KillRewardPanel{
    .path = "ui/QiLinPanel/KillRewardPanel", .chain = UISceneChainDef::DuelChain, .layer = 1};

}  // namespace layer::MeleeManager
