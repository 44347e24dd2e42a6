#pragma once
#include <string_view>

#include "config/Chains.h"
#include "features/bosses/HubPage.h"
#include "features/bosses/bossEntries.h"
#include "schema/BossHuntManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

namespace layer {

struct WayBack;

// What the sources of BossHuntManager share.
namespace BossHuntManager {

// The event after news that the hub's screens show.
inline constexpr std::string_view changed = "TheOmenChanged";

// BossHuntManager.cpp
inline constexpr Gate worldBossGate{.functionId = 183, .switchId = 61},
    trialGate{.functionId = 382, .switchId = 480};
inline constexpr int64_t hubKinds[] = {DemonMaps,       DemonNest, CursedLand,  PersonalBossMaps,
                                       PantheonIslands, WorldBoss, ElementTrial};
bool isOpen(int64_t kind);
bool isRed(int64_t kind);
void markSeen(int64_t kind);  // puts out the red dot, as the player has looked

// maps.cpp
// Goes there from the hub, which offers what is missing.
void huntFromHub(int64_t mapId, int64_t bossId, const WayBack& way);
bool sayMissingLevels(const MissingLevels& missing);  // the player reads what they lack
void enterFor(
    const Ticket& ticket, Callback<> enter, const WayBack& way);  // pays with the item, else with money
bool sellsRewards();
void buyRewards(const WayBack& way);  // if they aren't sold, the player reads that there are none left
inline constexpr std::string_view rewardsUsedUp = "TheOmenRewardsUsedUp";  // the hub offers to buy more
double nestExitTime();                                                     // 0: nobody has told it
struct NestTime {                                                          // as it is sold there
  int64_t seconds = 0;
  Cost price = {};
};
NestTime nestTime();
void buyNestTime(int64_t mapId, const WayBack& way);
void goToTarget();

inline const Screen<> BossHuntStatePanel{
    .path = "ui/TheOmenPanel/TheOmenBossStatePanel", .chain = Chains::behindMainMenu, .later = true};
// With how cursed the player is.
inline const Screen<int64_t> BossHuntCursePanel{
    .path = "ui/TheOmenPanel/TheOmenCursePanel", .chain = Chains::behindMainMenu, .later = true};
// With the map of the nest for which the player buys time.
inline const Screen<int64_t> BuyNestTimePanel{
    .path = "ui/TheOmenPanel/BuyTimePanel", .chain = Chains::bossHuntScreens + 1, .layer = 1};
inline const Screen<> NestTimePanel{
    .path = "ui/TheOmenPanel/ProtectTimePanel", .chain = Chains::bossHuntScreens, .later = true};

// respawn.cpp
std::string stateText(const MapBoss& boss);           // it lives, or the time until it is back
std::string tierText(int64_t mapId, int64_t bossId);  // "" where its map tells none
List<MapBoss> statesOf(int64_t mapId, const List<msg::OmenBoss>& bosses);

// quick.cpp
void setRuns(int64_t quickKind, const Runs& left);
void takeQuickReward(int64_t quickKind, int64_t mapId);  // for a ticket, if that is asked for

// person.cpp
bool isPersonal(int64_t mapAi);
struct Repeat {  // the player fights the same boss again and again, as long as they win and can pay
  bool on = false, diamonds = false;  // which may stand in for bound ones
  int64_t dungeonId = 0;
};
Repeat& repeat();
BossAt bestNestBoss();  // where the nest's tab opens; nothing: the page chooses
inline const Screen<> PersonalBossFightPanel{
    .path = "ui/TheOmenPanel/TheomenPersonBattleInfoPanel", .chain = Chains::behindMainMenu, .later = true};

// worldboss.cpp
const msg::GS2U_BossWorldRankInfo& worldBossRanks();  // of the fight
inline const Screen<> WorldBossRankPanel{
    .path = "ui/TheOmenPanel/NewWorldBossRankPanel", .chain = Chains::battleInfoScreens, .later = true};
inline const Screen<msg::GS2U_BossWorldResult> WorldBossRewardPanel{
    .path = "ui/TheOmenPanel/NewWorldBossRewardPanel",
    .chain = Chains::quizScreens + 1,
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
LookupResult<msg::TrialArea> trialArea(int64_t mapId, int64_t area);  // nothing until they were asked for
LookupResult<msg::TrialArea> trialAreaOfNow();                        // where the player stands
std::string totemText(int64_t totem);                                 // what it adds, in its colour
int64_t totemPoints(const ElementTrialRow& area, int64_t totem);
bool hasTotem(const msg::TrialArea& area);  // which adds to what its boss gives
double nextTotemsAt();                      // when they are drawn anew; 0: unknown
void tellTrialScore();                      // after it has ended, until the player has read it
inline const Screen<> ElementTrialFightPanel{
    .path = "ui/TheOmenPanel/ElementTrialBattleInfoPanel", .chain = Chains::battleInfoScreens, .later = true};

}  // namespace BossHuntManager
}  // namespace layer
