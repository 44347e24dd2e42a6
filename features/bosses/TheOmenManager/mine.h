#pragma once
#include <string_view>

#include "config/UISceneChainDef.h"
#include "features/bosses/TheOmenManager.h"
#include "features/growth/Growth/Cost.h"
#include "schema/CopyMapManager.h"
#include "schema/FBManager.h"
#include "schema/TheOmenManager.h"
#include "schema/VariantDataSetInfo.h"
#include "screens/Screen.h"

struct WayBack;

// What the sources of TheOmenManager share, and the handlers that it registers.
namespace TheOmenManager {

// The event after news that the hub's screens show.
inline constexpr std::string_view changed = "TheOmenChanged";

// TheOmenManager.cpp
bool isOpen(int64_t kind);
bool IsRedPointForType(int64_t kind);
void SetRedPointState(int64_t kind);  // the player has looked
void openAcross(int64_t kind, int64_t mapId, int64_t bossId, Callback<> back);
void GS2U_sendDemonsRedPoint(const msg::GS2U_sendDemonsRedPoint& news);
void GS2U_DemonRefreshNotice(const msg::GS2U_DemonRefreshNotice& news);

// maps.cpp
Found<List<msg::OmenBoss>> bossesOn(int64_t mapId);  // nothing until they were asked for
void askBosses(int64_t kind);
void enterHunt(int64_t mapId, int64_t bossId);
void buyRewards(const WayBack& way);
inline constexpr std::string_view rewardsUsedUp = "TheOmenRewardsUsedUp";  // the hub offers to buy more
void askExitTime(int64_t mapId);                                           // of the nest
double nestExitTime();                                                     // 0: nobody has told it
struct KeepTime {                                                          // as it is sold there
  int64_t seconds = 0;
  Cost price = {};
};
KeepTime keepTime();
void buyKeepTime(int64_t mapId);
void TryMoveToTarget();
void OpenBossStatePanel();
void GS2U_sendDemonsMsg(const msg::GS2U_sendDemonsMsg& list);
void GS2U_syncPantheonMapInfo(const msg::GS2U_syncPantheonMapInfo& news);
void GS2U_demonBossDead(const msg::GS2U_demonBossDead& news);
void GS2U_demonBossLife(const msg::GS2U_demonBossLife& news);
void GS2U_sendDemonsFatigue(const msg::GS2U_sendDemonsFatigue& list);
void GS2U_demonFatigueChanged(const msg::GS2U_demonFatigueChanged& news);
void GS2U_RequestBuyCMMapTimesRet(const msg::GS2U_RequestBuyCMMapTimesRet& reply);
void GS2U_RequestMapCurseRet(const msg::GS2U_RequestMapCurseRet& reply);
void GS2U_BuyCMMapEnterTimeRet(const msg::GS2U_BuyCMMapEnterTimeRet& reply);
void GS2U_SyncMapCurse(const msg::GS2U_SyncMapCurse& news);
void GS2U_sendMapKickExitTime(const msg::GS2U_sendMapKickExitTime& news);
void GS2U_requireDemonKeepTimeResult(const msg::GS2U_requireDemonKeepTimeResult& reply);
void GS2U_sendPantheonCollectInfo(const msg::GS2U_sendPantheonCollectInfo& news);

inline const Screen<> TheOmenBossStatePanel{
    .path = "ui/TheOmenPanel/TheOmenBossStatePanel",
    .chain = UISceneChainDef::MainBottomChain,
    .later = true};
inline const Screen<int64_t> TheOmenCursePanel{// the curse
                                               .path = "ui/TheOmenPanel/TheOmenCursePanel",
                                               .chain = UISceneChainDef::MainBottomChain,
                                               .later = true};
inline const Screen<int64_t> BuyTimePanel{// for a map of the nest
                                          .path = "ui/TheOmenPanel/BuyTimePanel",
                                          .chain = UISceneChainDef::TripleHeavenChain + 1,
                                          .layer = 1};
inline const Screen<> ProtectTimePanel{
    .path = "ui/TheOmenPanel/ProtectTimePanel", .chain = UISceneChainDef::TripleHeavenChain, .later = true};

// respawn.cpp
std::string stateText(const MapBoss& boss);  // it lives, or the time until it is back
List<MapBoss> statesOf(int64_t mapId, const List<msg::OmenBoss>& bosses);
void GS2U_DemonJoinNumPush(const msg::GS2U_DemonJoinNumPush& news);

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
void OpenElementTrialBattlePanel();
bool CheckReadPoint();  // rage is left: the trial's tab is red
void GS2U_GetElementTrialUIRet(const msg::GS2U_GetElementTrialUIRet& reply);
void GS2U_ElementTrialCurseSync(const msg::GS2U_ElementTrialCurseSync& news);
void GS2U_ElementTrialBuyCurseRet(const msg::GS2U_ElementTrialBuyCurseRet& reply);
void GS2U_ElementTrialSettle(const msg::GS2U_ElementTrialSettle& end);
void GS2U_ElementTrialAreaSync(const msg::GS2U_ElementTrialAreaSync& news);
void GS2U_ElementTrialScoreDrop(const msg::GS2U_ElementTrialScoreDrop& news);

}  // namespace TheOmenManager
