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

// Only for the sources of BossHuntManager and the pages of the hub.
namespace BossHuntManager {

// Event: something that the boss hunts' screens show has changed.
inline constexpr std::string_view changed = "TheOmenChanged";

// ---- the hub ----
inline constexpr Gate worldBossGate{.functionId = 183, .switchId = 61},
    trialGate{.functionId = 382, .switchId = 480};
inline constexpr int64_t hubKinds[] = {DemonMaps,       DemonNest, CursedLand,  PersonalBossMaps,
                                       PantheonIslands, WorldBoss, ElementTrial};
bool isOpen(int64_t kind);
bool isRed(int64_t kind);
void markSeen(int64_t kind);  // takes away the red dot, as the player has opened that tab

// ---- maps whose bosses come back ----
// Enters the map. The cursed land costs a ticket, and the nest first sells time to whoever has none left.
void huntFromHub(int64_t mapId, int64_t bossId, const WayBack& way);
bool sayMissingLevels(const MissingLevels& missing);  // true: some are missing, and the player has read it
// Runs `enter` if the player has the ticket's item, or else can pay its money.
void enterFor(const Ticket& ticket, Callback<> enter, const WayBack& way);
// Further rewards of the cursed land. Where none are sold, the player reads that none is left.
bool sellsRewards();
void buyRewards(const WayBack& way);
// Event: the player wants to enter the cursed land without a reward left. The hub offers to buy some.
inline constexpr std::string_view rewardsUsedUp = "TheOmenRewardsUsedUp";
double nestExitTime();  // until when the player may stay in the nest where they are; 0: unknown
struct NestTime {       // what one purchase adds to that, and its price
  int64_t seconds = 0;
  Cost price = {};
};
NestTime nestTime();
void buyNestTime(int64_t mapId, const WayBack& way);
void goToTarget();  // the player's figure walks to the monster of setTarget

inline const Screen<> BossHuntStatePanel{
    .path = "ui/TheOmenPanel/TheOmenBossStatePanel", .chain = Chains::behindMainMenu, .later = true};
// Takes how cursed the player is.
inline const Screen<int64_t> BossHuntCursePanel{
    .path = "ui/TheOmenPanel/TheOmenCursePanel", .chain = Chains::behindMainMenu, .later = true};
// Takes the id of the nest's map for which the player buys time.
inline const Screen<int64_t> BuyNestTimePanel{
    .path = "ui/TheOmenPanel/BuyTimePanel", .chain = Chains::bossHuntScreens + 1, .layer = 1};
inline const Screen<> NestTimePanel{
    .path = "ui/TheOmenPanel/ProtectTimePanel", .chain = Chains::bossHuntScreens, .later = true};

// ---- when bosses come back ----
std::string stateText(const MapBoss& boss);           // that it is there, or the time until it is back
std::string tierText(int64_t mapId, int64_t bossId);  // the boss's grade; "" if the table has none
List<MapBoss> statesOf(int64_t mapId, const List<msg::OmenBoss>& bosses);

// ---- rewards without a fight ----
void setRuns(int64_t quickKind, const Runs& left);
void takeQuickReward(int64_t quickKind, int64_t mapId);  // asks first if it costs a ticket

// ---- personal bosses ----
bool isPersonal(int64_t mapAi);
// The player fights the same boss again and again, as long as they win and can pay.
struct Repeat {
  bool on = false, diamonds = false;  // diamonds: unbound ones may be spent once the bound ones run out
  int64_t dungeonId = 0;
};
Repeat& repeat();
BossAt bestNestBoss();  // the boss that is chosen as the nest's tab opens; map 0: none fits the player
inline const Screen<> PersonalBossFightPanel{
    .path = "ui/TheOmenPanel/TheomenPersonBattleInfoPanel", .chain = Chains::behindMainMenu, .later = true};

// ---- world bosses ----
const msg::GS2U_BossWorldRankInfo& worldBossRanks();  // who has hurt this map's boss most
inline const Screen<> WorldBossRankPanel{
    .path = "ui/TheOmenPanel/NewWorldBossRankPanel", .chain = Chains::battleInfoScreens, .later = true};
inline const Screen<msg::GS2U_BossWorldResult> WorldBossRewardPanel{
    .path = "ui/TheOmenPanel/NewWorldBossRewardPanel",
    .chain = Chains::quizScreens + 1,
    .layer = 2,
    .later = true};

// ---- the element trial ----
struct Rage {  // the trial uses it up; the player has some each day and may buy more
  int64_t used = 0, all = 0, purchases = 0;  // today's; purchases: how often the player bought some
  int64_t left() const { return std::max<int64_t>(0, all - used); }
};
Rage rage();
bool isTrialRed();  // rage is left
bool sellsRage();
void buyRage(const WayBack& way);
void askTrial(Awaited how = {});
void enterTrial(int64_t mapId);
LookupResult<msg::TrialArea> trialArea(int64_t mapId, int64_t area);  // missing until askTrial is answered
LookupResult<msg::TrialArea> trialAreaOfNow();                        // where the player's figure is
// A totem in an area adds to the points that the boss there gives.
std::string totemText(int64_t totem);  // the percentage that it adds, in the totem's colour
int64_t totemPoints(const ElementTrialRow& area, int64_t totem);
bool hasTotem(const msg::TrialArea& area);
double nextTotemsAt();  // when all areas get other totems; 0: unknown
void tellTrialScore();  // shows the points of a trial that has ended, unless the player has read them
inline const Screen<> ElementTrialFightPanel{
    .path = "ui/TheOmenPanel/ElementTrialBattleInfoPanel", .chain = Chains::battleInfoScreens, .later = true};

}  // namespace BossHuntManager
}  // namespace layer
