#pragma once
#include <string_view>

#include "config/UISceneChainDef.h"
#include "features/bosses/TheOmenManager.h"
#include "features/growth/Growth/Cost.h"
#include "schema/TheOmenManager.h"
#include "screens/Screen.h"

struct WayBack;

// What the sources of TheOmenManager share.
namespace TheOmenManager {

// The event after news that the hub's screens show.
inline constexpr std::string_view changed = "TheOmenChanged";

// TheOmenManager.cpp
bool isOpen(int64_t kind);
bool isRed(int64_t kind);
void looked(int64_t kind);  // the player has: it isn't red any more

// maps.cpp
Found<List<msg::OmenBoss>> bossesOn(int64_t mapId);  // nothing until they were asked for
void askBosses(int64_t kind);
void enterHunt(int64_t mapId, int64_t bossId);
void buyRewards(const WayBack& way);
inline constexpr std::string_view rewardsUsedUp = "TheOmenRewardsUsedUp";  // the hub offers to buy more
double nestExitTime();                                                     // 0: nobody has told it
struct KeepTime {                                                          // as it is sold there
  int64_t seconds = 0;
  Cost price = {};
};
KeepTime keepTime();
void buyKeepTime(int64_t mapId);
void TryMoveToTarget();
void OpenBossStatePanel();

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
int64_t entryLevel(const BossMapRow& map);   // that it asks for
std::string stateText(const MapBoss& boss);  // it lives, or the time until it is back
List<MapBoss> statesOf(int64_t mapId, const List<msg::OmenBoss>& bosses);

// quick.cpp
struct BossAt {
  int64_t mapId = 0, bossId = 0;
};
BossAt GetVIPBestMapID();  // where the nest's tab opens; nothing: the page chooses

// worldboss.cpp
void OpenWorldBossRankPanel();

// trial.cpp
void OpenElementTrialBattlePanel();
bool CheckReadPoint();  // rage is left: the trial's tab is red

}  // namespace TheOmenManager
