#pragma once
#include "config/UISceneChainDef.h"
#include "schema/WorldBossManager.h"
#include "screens/Screen.h"

// A boss that players fight together once they have been matched.
namespace layer::WorldBossManager {

void U2GS_RequestWolrdBossInfo(Callback<> back = {});  // its screen opens then
void U2GS_MatchWorldBoss();
void U2GS_StartWorldBoss();

inline constexpr std::string_view changed = "WolrdBossChanged";
const msg::GS2U_WolrdBossInfo& info();
const msg::GS2U_MatchWorldBossResult& match();  // its time is 0 before

inline const Screen<Callback<>> WorldBossMainPanel{
    .path = "ui/WorldBossPanel/WorldBossMainPanel", .chain = UISceneChainDef::WorldBossMainChain};
inline const Screen<msg::GS2U_WorldBossDungeonResult> WorldBossSuccess{
    .path = "ui/WorldBossPanel/WorldBossSuccess", .chain = UISceneChainDef::FBSceneChain};

}  // namespace layer::WorldBossManager
