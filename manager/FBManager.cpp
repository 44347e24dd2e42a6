#include "manager/FBManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "host/GameSceneManager.h"
#include "schema/FBManager.h"
#include "ui/Common/CommonNotice.h"

namespace FBManager {
namespace {

constexpr int64_t guideMap = 2000999;

void GS2U_RequestEnterMapResult(const msg::GS2U_RequestEnterMapResult& reply) {
  if (reply.m_result) return CommonNotice::UpFloatTextE(reply.m_result);
  GameSceneManager::LoadScene(reply.m_mapDataID, false, reply.m_x, reply.m_y);
}

const Handlers handlers{GS2U_RequestEnterMapResult};

void FBInit() { handlers.reg(); }

// Another account may log in: what belongs to this one goes.
void SwitchAccount() {
  for (auto forget :
       {"ActionHintInfoManager.SwitchAccount", "ASystrmManager.SwitchAccount", "BenefitManager.SwitchAccount",
        "CopyMapManager.SwitchAccount", "FBInfo.SwitchAccount", "FBProg.SwitchAccount",
        "PlayerInfo.SwitchAccount", "RewardsManager.SwitchAccount", "ShopManager.SwitchAccount",
        "SkillManager.SwitchAccount", "SurrenderManager.SwitchAccount", "VariantDataSetInfo.SwitchAccount",
        "WolrdBossManager.SwitchAccount", "EmailManager.ClearData", "CloudManager.ClearData",
        "RechargerManager.ClearData"})
    callFeature(forget);
}

}  // namespace

bool IsMainCity() {
  int64_t map = GameSceneManager::mapId();
  return map == 0 || map == guideMap || ScriptCallHost::GetCurrentSceneMapAI() == 999;
}

void U2GS_RequestEnterMap(int64_t mapId) {
  send(msg::U2GS_RequestEnterMap{.m_mapDataID = mapId}, awaiting<msg::GS2U_RequestEnterMapResult>);
}

void U2GS_BuyDungeonCount(int64_t dungeonId, int64_t count) {
  send(msg::U2GS_BuyDungeonCount{.m_dungeonID = dungeonId, .m_count = count},
       awaiting<msg::GS2U_BuyDungeonCountResult>);
}
void U2GS_BuyMainMopUpValue(int64_t count) {
  send(msg::U2GS_BuyMainMopUpValue{.m_count = count}, awaiting<msg::GS2U_BuyMainMopUpValueResult>);
}
void U2GS_BuyFightValue(int64_t count) {
  send(msg::U2GS_BuyFightValue{.m_count = count}, awaiting<msg::GS2U_BuyFightValueResult>);
}

}  // namespace FBManager

MODULE("manager/FBManager", FBManager, FBInit, SwitchAccount)
