#pragma once
#include <string_view>

#include "schema/CopyMapManager.h"
#include "schema/FBManager.h"
#include "schema/TheOmenManager.h"
#include "schema/VariantDataSetInfo.h"

// What the sources of TheOmenManager share, and the handlers that it registers.
namespace TheOmenManager {

// The event after news that the hub's screens show.
inline constexpr std::string_view changed = "TheOmenChanged";

// quick.cpp
struct BossAt {
  int64_t mapId = 0, bossId = 0;
};
BossAt GetVIPBestMapID();  // where the nest's tab opens; nothing: the page chooses
void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply);
void GS2U_BuyDungeonCountResult(const msg::GS2U_BuyDungeonCountResult& reply);
void GS2U_MopUpCopyMapResult(const msg::GS2U_MopUpCopyMapResult& reply);
void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount& news);
void GS2U_ArtiDungeonBuy(const msg::GS2U_ArtiDungeonBuy& reply);
void GS2U_GetArtiDungeonInfoResult(const msg::GS2U_GetArtiDungeonInfoResult& reply);
void GS2U_quick_award_ret(const msg::GS2U_quick_award_ret& reply);

// worldboss.cpp
void OpenWorldBossRankPanel();
void GS2U_GetBossWorldInfoResult(const msg::GS2U_GetBossWorldInfoResult& reply);
void GS2U_BossWorldRankInfo(const msg::GS2U_BossWorldRankInfo& news);
void GS2U_BossWorldResult(const msg::GS2U_BossWorldResult& end);
void GS2U_BossWorldHurtNotice(const msg::GS2U_BossWorldHurtNotice& news);

// trial.cpp
bool CheckReadPoint();  // rage is left: the trial's tab is red
void OpenElementTrialBattlePanel();
void GS2U_GetElementTrialUIRet(const msg::GS2U_GetElementTrialUIRet& reply);
void GS2U_ElementTrialCurseSync(const msg::GS2U_ElementTrialCurseSync& news);
void GS2U_ElementTrialBuyCurseRet(const msg::GS2U_ElementTrialBuyCurseRet& reply);
void GS2U_ElementTrialSettle(const msg::GS2U_ElementTrialSettle& end);
void GS2U_ElementTrialAreaSync(const msg::GS2U_ElementTrialAreaSync& news);
void GS2U_ElementTrialScoreDrop(const msg::GS2U_ElementTrialScoreDrop& news);

}  // namespace TheOmenManager
