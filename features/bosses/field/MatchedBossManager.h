#pragma once
#include "config/Chains.h"
#include "schema/MatchedBossManager.h"
#include "screens/Screen.h"

// A boss that several players fight together. The server matches them first.
namespace layer::MatchedBossManager {

void openOnceTold(Callback<> back = {});  // opens the screen once the server has sent info()
void requestMatch();
void requestStart();

inline constexpr std::string_view changed = "WolrdBossChanged";
const msg::GS2U_WolrdBossInfo& info();
const msg::GS2U_MatchWorldBossResult& match();  // m_startTime 0 or past: the player isn't matched

inline const Screen<Callback<>> MatchedBossMainPanel{
    .path = "ui/WorldBossPanel/WorldBossMainPanel", .chain = Chains::matchedBossScreens};
inline const Screen<msg::GS2U_WorldBossDungeonResult> MatchedBossEndPanel{
    .path = "ui/WorldBossPanel/WorldBossSuccess", .chain = Chains::dungeonResultScreens};

}  // namespace layer::MatchedBossManager
