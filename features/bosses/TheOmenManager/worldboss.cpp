/*
 * Takes the messages of the world boss through handlers with empty bodies, so they leave no state
 * behind.
 */
#include "core/message.h"
#include "features/bosses/TheOmenManager/mine.h"

// The world boss.
namespace TheOmenManager {
namespace {

void GS2U_GetBossWorldInfoResult(const msg::GS2U_GetBossWorldInfoResult&) {}
void GS2U_BossWorldRankInfo(const msg::GS2U_BossWorldRankInfo&) {}
void GS2U_BossWorldResult(const msg::GS2U_BossWorldResult&) {}
void GS2U_BossWorldHurtNotice(const msg::GS2U_BossWorldHurtNotice&) {}
// These handlers are local to this file and are reached through this list.
const Handlers handlers{
    GS2U_GetBossWorldInfoResult, GS2U_BossWorldRankInfo, GS2U_BossWorldResult, GS2U_BossWorldHurtNotice};

}  // namespace

void OpenWorldBossRankPanel() {}

}  // namespace TheOmenManager
