#pragma once
#include <string_view>

#include "config/UISceneChainDef.h"
#include "features/bosses/HubPage.h"
#include "features/bosses/Hunting.h"
#include "schema/TheOmenManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

namespace layer {

struct WayBack;

// What the sources of TheOmenManager share.
namespace TheOmenManager {

// The event after news that the hub's screens show.
inline constexpr std::string_view changed = "TheOmenChanged";

// TheOmenManager.cpp
inline constexpr Gate worldBossGate{.functionId = 183, .switchId = 61},
    trialGate{.functionId = 382, .switchId = 480};
inline constexpr int64_t hubKinds[] = {Translate, VIP, Exorcism, Person, GoldHouse, WorldBoss, ElementTrial};
bool isOpen(int64_t kind);
bool isRed(int64_t kind);
void markSeen(int64_t kind);  // puts out the red dot, as the player has looked

// maps.cpp
// Goes there from the hub, which offers what is missing.
void huntFromHub(int64_t mapId, int64_t bossId, const WayBack& way);
bool tells(const Missing& missing);  // the player reads what they lack
void enterFor(
    const Ticket& ticket, Callback<> enter, const WayBack& way);  // pays with the item, else with money
bool sellsRewards();
void buyRewards(const WayBack& way);  // if they aren't sold, the player reads that there are none left
inline constexpr std::string_view rewardsUsedUp = "TheOmenRewardsUsedUp";  // the hub offers to buy more
double nestExitTime();                                                     // 0: nobody has told it
struct KeepTime {                                                          // as it is sold there
  int64_t seconds = 0;
  Cost price = {};
};
KeepTime keepTime();
void buyKeepTime(int64_t mapId, const WayBack& way);
void goToTarget();

inline const Screen<> TheOmenBossStatePanel{
    .path = "ui/TheOmenPanel/TheOmenBossStatePanel",
    .chain = UISceneChainDef::MainBottomChain,
    .later = true};
// With how cursed the player is.
inline const Screen<int64_t> TheOmenCursePanel{
    .path = "ui/TheOmenPanel/TheOmenCursePanel", .chain = UISceneChainDef::MainBottomChain, .later = true};
// With the map of the nest for which the player buys time.
inline const Screen<int64_t> BuyTimePanel{
    .path = "ui/TheOmenPanel/BuyTimePanel", .chain = UISceneChainDef::TripleHeavenChain + 1, .layer = 1};
inline const Screen<> ProtectTimePanel{
    .path = "ui/TheOmenPanel/ProtectTimePanel", .chain = UISceneChainDef::TripleHeavenChain, .later = true};

// respawn.cpp
std::string stateText(const MapBoss& boss);           // it lives, or the time until it is back
std::string tierText(int64_t mapId, int64_t bossId);  // "" where its map tells none
List<MapBoss> statesOf(int64_t mapId, const List<msg::OmenBoss>& bosses);

// quick.cpp
void know(int64_t quickKind, const Runs& left);
void takeQuickReward(int64_t quickKind, int64_t mapId);  // for a ticket, if that is asked for

// person.cpp
bool isPersonal(int64_t mapAi);
struct Repeat {  // the player fights the same boss again and again, as long as they win and can pay
  bool on = false, diamonds = false;  // which may stand in for bound ones
  int64_t dungeonId = 0;
};
Repeat& repeat();
BossAt bestNestBoss();  // where the nest's tab opens; nothing: the page chooses
inline const Screen<> TheomenPersonBattleInfoPanel{
    .path = "ui/TheOmenPanel/TheomenPersonBattleInfoPanel",
    .chain = UISceneChainDef::MainBottomChain,
    .later = true};

// worldboss.cpp
const msg::GS2U_BossWorldRankInfo& worldBossRanks();  // of the fight
inline const Screen<> NewWorldBossRankPanel{
    .path = "ui/TheOmenPanel/NewWorldBossRankPanel",
    .chain = UISceneChainDef::BattleInfoChain,
    .later = true};
inline const Screen<msg::GS2U_BossWorldResult> NewWorldBossRewardPanel{
    .path = "ui/TheOmenPanel/NewWorldBossRewardPanel",
    .chain = UISceneChainDef::PKBaseChain + 1,
    .layer = 2,
    .later = true};

// trial.cpp
struct Rage {                                // which the trial costs
  int64_t used = 0, all = 0, purchases = 0;  // of today
  int64_t left() const { return std::max<int64_t>(0, all - used); }
};
Rage rage();
bool isTrialRed();  // some is left
bool sellsRage();
void buyRage(const WayBack& way);
void askTrial(Awaited how = {});
void enterTrial(int64_t mapId);
Found<msg::TrialArea> trialArea(int64_t mapId, int64_t area);  // nothing until they were asked for
Found<msg::TrialArea> trialAreaOfNow();                        // where the player stands
std::string totemText(int64_t totem);                          // what it adds, in its colour
int64_t totemPoints(const ElementTrialRow& area, int64_t totem);
bool hasTotem(const msg::TrialArea& area);  // which adds to what its boss gives
double nextTotems();                        // when they are drawn anew; 0: unknown
void tellTrialScore();                      // after it has ended, until the player has read it
inline const Screen<> ElementTrialBattleInfoPanel{
    .path = "ui/TheOmenPanel/ElementTrialBattleInfoPanel",
    .chain = UISceneChainDef::BattleInfoChain,
    .later = true};

}  // namespace TheOmenManager
}  // namespace layer
