/*
 * Keeps per-account notes on what the server says is waiting, which careers are active and what
 * the player has seen of the camp and the menu, and answers from them whether a button is red. A
 * server push fills the waiting set and emits waitingChanged, and markLookedAt empties it again
 * one kind at a time. The checks for the camp and the menu are worked out afresh on each call from
 * the player's record, the config rows and these notes. The list at the end publishes them
 * together with the checks for talismans, wings, careers and equipment.
 */
#include "shared/equipment/RedPoint/RedPoint.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "schema/RedPoint.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using GuideManager::isLocked;

namespace RedPoint {
namespace {

struct State {
  // A set, so two pushes of one kind leave a single entry, and one markLookedAt clears it.
  std::set<int64_t> waiting;
  List<int64_t> careers;  // those that the player has activated
  bool lookedAtCamp = false;
  // Stays true until a caller passes false to setMenuNew; reading it through menuIsNew doesn't
  // clear it.
  bool isFirstMenu = true;
};
AccountState<State> state;

ModuleState<std::vector<Subscription>> changes;
void onLoad() {
  // Both events are passed on as a change of the player's record, so a listener of recordChanged
  // also hears of older pieces and skills without subscribing to them.
  for (auto event : {OlderPieces::changed, MainMenuDotManager::skillsChanged})
    changes->push_back(eventHub::subscribe(event, [] { eventHub::emit(PlayerInfo::recordChanged); }));
}

void GS2U_genRedDotPush_netcallback(const msg::GS2U_genRedDotPush& news) {
  // The kinds have gaps: courtship is 1, proceeds 2, duel 3 and worldServer 6, so a push of type 4
  // is dropped here while one of type 6 goes on.
  if (!contains(std::array{courtship, proceeds, duel, worldServer}, news.m_type))
    return;  // other features hear of the rest
  // The kind goes in before the event goes out, so a listener that calls waits() already finds it.
  // The event is also sent when the kind was waiting before.
  state->waiting.insert(news.m_type);
  eventHub::emit(waitingChanged);
}
const Handlers handlers{GS2U_genRedDotPush_netcallback};

void setActiveCareers(const msg::GS2U_CareerInfoList& all) {
  // The new list replaces the old one. Without the clear, a second message would add the same
  // careers again.
  state->careers.clear();
  for (const auto& career : all.m_careerInfoList) state->careers.push_back(career.m_career);
}

}  // namespace

bool waits(Waiting kind) { return state->waiting.contains(kind); }
// Sends no event, unlike the push, so a caller that wants its dot redrawn has to see to that
// itself. A kind that isn't waiting is no error.
void markLookedAt(Waiting kind) { state->waiting.erase(kind); }
// This is the live list, which the next career message clears and refills; copy it to keep it for
// longer.
const List<int64_t>& activeCareers() { return state->careers; }

bool keepsakesAreRed() {
  constexpr int64_t keepsakes = 119;
  // The lock comes first, so the feature isn't called while its function is locked.
  return !isLocked(keepsakes) && callFeature("KeepSakeManager.mainMenuPanelRedPoint").truth();
}

// The camp, and the main menu

bool campIsRed() {
  constexpr int64_t camps = 127;
  if (isLocked(camps)) return false;
  // With no camp chosen yet the dot shows even after markCampSeen, because lookedAtCamp is only
  // read further down.
  if (!PlayerInfo::record().artifactCamp) return true;
  auto step = FactionLvData.Get(PlayerInfo::record().artifactCampLevel);
  // A level without a row gives no dot. If the row has a NeedLevel of 50, a player of level 49
  // gets none, and one of level 50 gets it once every cost is covered and the camp hasn't been
  // looked at. A row without costs passes, since all_of is true for an empty list.
  return step && !state->lookedAtCamp && PlayerInfo::myLevel() >= step->NeedLevel &&
         std::ranges::all_of(allCosts(step->NeedItem), &Cost::enough);
}
void markCampSeen() { state->lookedAtCamp = true; }

bool menuIsRed() { return campIsRed() || soulLinksAreRed(); }

bool menuIsNew() { return state->isFirstMenu; }
void setMenuNew(bool isFirst) { state->isFirstMenu = isFirst; }

namespace {
bool homeIsRed() { return false; }
bool moneyTreeIsRed() { return false; }
}  // namespace

}  // namespace RedPoint

// Callers find these functions by the quoted names, so a C++ function may be renamed as long as
// its quoted name stays. onLoad and setActiveCareers go in without one.
MODULE(
    "manager/RedPoint", RedPoint, onLoad, setActiveCareers, knownAs("TreasureCanActive", canActivateTalisman),
    knownAs("TreasureCanLvUp", talismanLevelIsRed), knownAs("TreasureCanAmbitUp", talismanRealmIsRed),
    knownAs("TreasureCanStarUp", talismanStarsAreRed),
    knownAs("TreasureActiveRedpoint", canActivateAnyTalisman),
    knownAs("TreasureCanLvUpRedpoint", talismanGrowthIsRed), knownAs("TreasureSoul", talismanSoulIsRed),
    knownAs("TreasureNew", hasNewTalismans), knownAs("TreasurePoint", talismansAreRed),
    knownAs("TreasureLvUpEnter", markTalismanLevelSeen), knownAs("TreasureAmbitEnter", markTalismanRealmSeen),
    knownAs("WingCanActive", canActivateWing), knownAs("WingCanLvUp", wingLevelIsRed),
    knownAs("WingCanStarUp", wingStarsAreRed), knownAs("WingCanAmbitLvUpSingle", wingRealmIsRed),
    knownAs("WingsActiveRedpoint", canActivateAnyWing), knownAs("WingsCanLvUpRedpoint", wingGrowthIsRed),
    knownAs("WingCanAmbitLvUp", wingRealmsAreRed), knownAs("WingsPoint", wingsAreRed),
    knownAs("WingLvUpEnter", markWingLevelSeen), knownAs("WingAmbitLvUpEnter", markWingRealmSeen),
    knownAs("KeepSakePoint", keepsakesAreRed), knownAs("CareerActiveCostEnough", canAffordCareer),
    knownAs("CareerActive", canActivateCareer), knownAs("FashionActive", canMakeFashion),
    knownAs("FashionAddQuality", canRaiseFashion), knownAs("ChangeCareerRedpointShowOrNot", careersAreRed),
    knownAs("EquipUpgredRedPointShowOrNot", canUpgradeAny), knownAs("BetterEquip", canImproveEquipment),
    knownAs("NewSoulLink", soulLinksAreRed), knownAs("PlayerCampRedPoint", campIsRed),
    knownAs("OpenCampUp", markCampSeen), knownAs("LineHeightRedPointShowOrNot", menuIsRed),
    knownAs("HomeRedPoint", homeIsRed), knownAs("MoneyTreeRedPoint", moneyTreeIsRed),
    knownAs("WingCanFly", wingsCanFlyHigher), knownAs("WingSummonFree", wingSummonIsFree),
    knownAs("WingProgressRewardType", wingRewardWaits), knownAs("WingProgressReward", wingRewardsAreRed),
    knownAs("IsFirstEnterMainMenuPanel", menuIsNew), knownAs("SetFirstEnterMainMenuPanelFlag", setMenuNew))

}  // namespace layer
