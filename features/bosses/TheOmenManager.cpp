#include "features/bosses/TheOmenManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "core/notBuilt.h"
#include "features/bosses/TheOmenManager/mine.h"
#include "shared/buying/BuyNumber.h"

namespace TheOmenManager {

bool OpenTheOmenPanel(int64_t /*mapId*/, int64_t /*bossId*/, Callback<> /*back*/) { return notBuilt(); }
void OpenTheOmenMainPanelWithType(int64_t /*kind*/, Callback<> /*back*/) { notBuilt(); }
void OpenWorldBossPanelWithMapID(int64_t /*mapId*/, Callback<> /*back*/) { notBuilt(); }
BossMap bossMap(int64_t /*mapId*/) { return notBuilt(); }
int64_t GetBossLevel(int64_t /*mapId*/, int64_t /*bossId*/) { return notBuilt(); }
int64_t GetFatigueByType(int64_t /*kind*/) { return notBuilt(); }
std::optional<List<MapBoss>> GetCurMapBossList() { return notBuilt(); }
void SetSelectMonster(int64_t /*monsterId*/) { notBuilt(); }

void RequestBuyCMMapTimes(int64_t times) {
  sendOnce(msg::U2GS_RequestBuyCMMapTimes{times}, answeredBy<msg::GS2U_RequestBuyCMMapTimesRet>);
}
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count) {
  sendOnce(
      msg::U2GS_buyDungeonFightCount{dungeonId, count}, answeredBy<msg::GS2U_buyDungeonFightCountResult>);
}

namespace {

using BuyNumber::Kind, BuyNumber::Purchase;
const Purchase purchases[]{
    {Kind::bossMapTimes, "one_number", [](int64_t, int64_t count) { RequestBuyCMMapTimes(count); }},
    {Kind::personalBossTimes, "one_number", RequestBuyPersonTimes},
};

const Handlers handlers{
    GS2U_buyDungeonFightCountResult,
    GS2U_BuyDungeonCountResult,
    GS2U_MopUpCopyMapResult,
    GS2U_CopyMapFightCount,
    GS2U_ArtiDungeonBuy,
    GS2U_GetArtiDungeonInfoResult,
    GS2U_GetBossWorldInfoResult,
    GS2U_BossWorldRankInfo,
    GS2U_BossWorldResult,
    GS2U_quick_award_ret,
    GS2U_BossWorldHurtNotice,
    GS2U_GetElementTrialUIRet,
    GS2U_ElementTrialCurseSync,
    GS2U_ElementTrialBuyCurseRet,
    GS2U_ElementTrialSettle,
    GS2U_ElementTrialAreaSync,
    GS2U_ElementTrialScoreDrop,
};
void TryMoveToTarget() {}
void OpenBossStatePanel() {}

void Reg() { handlers.reg(); }
void UnReg() { handlers.unreg(); }

}  // namespace
}  // namespace TheOmenManager

MODULE(
    "manager/TheOmenManager", TheOmenManager, Reg, UnReg, OpenTheOmenPanel, OpenTheOmenMainPanelWithType,
    OpenWorldBossPanelWithMapID, GetBossLevel, TryMoveToTarget, OpenBossStatePanel, OpenPersonSettlePanel,
    OpenWorldBossRankPanel, OpenElementTrialBattlePanel)
