#pragma once
#include "config/Chains.h"
#include "schema/MatchedBossManager.h"
#include "screens/Screen.h"

// A boss that players fight together once they have been matched.
namespace layer::MatchedBossManager {

void openOnceTold(Callback<> back = {});  // its screen opens then
void requestMatch();
void requestStart();

inline constexpr std::string_view changed = "WolrdBossChanged";
const msg::GS2U_WolrdBossInfo& info();
const msg::GS2U_MatchWorldBossResult& match();  // its time is 0 before

inline const Screen<Callback<>> MatchedBossMainPanel{
    .path = "ui/WorldBossPanel/WorldBossMainPanel", .chain = Chains::matchedBossScreens};
inline const Screen<msg::GS2U_WorldBossDungeonResult> MatchedBossEndPanel{
    .path = "ui/WorldBossPanel/WorldBossSuccess", .chain = Chains::dungeonResultScreens};

}  // namespace layer::MatchedBossManager
