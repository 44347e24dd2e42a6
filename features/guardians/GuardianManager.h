#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "schema/GuardianManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/gates.h"

// Guardians fight beside the player, who wears one at a time. Most leave after a while, unless they are
// renewed. There are several guardians of each type, and one can be advanced to the next. Screens show one of
// each type: the player's, or else the first.
namespace layer::GuardianManager {

inline constexpr Gate gate{.functionId = 154, .switchId = 144};

void askForGuards();

LookupResult<msg::Guard> ownedGuard(int64_t id);  // nothing: the player doesn't have it, or it has run out
inline bool ownsGuard(int64_t id) { return bool(ownedGuard(id)); }
bool hasGuardOfType(int64_t type);
bool hasEverOwned(int64_t id);  // true also after it has run out
bool hasEverOwnedAny();
List<int64_t> guardsInOrder();      // one of each type: the worn one, the player's, the others
int64_t guardOfType(int64_t type);  // the player's guardian of this type, or else the first one

// A guardian can be activated, and renewed, for one of several costs. This is the first that the player can
// pay, or if they can pay none, the one that screens show.
struct Choice {
  List<Cost> costs = {};
  int64_t group = 0;          // the number of this choice, for the server
  bool isAffordable = false;  // the player can pay it
};
Choice activationChoice(int64_t id);
double activationProgress(int64_t id);  // how much of the nearest choice the player has; 1: all
Choice renewalChoice(int64_t id);
List<Cost> advanceCost(int64_t id);  // of changing it for the next one of its type
bool runsOutSoon(int64_t id);        // it soon runs out; also true if it is kept for good

void wearGuard(int64_t id);  // 0: takes off the worn one
void activateGuard(int64_t id, const WayBack& way = {});
void renewGuard(int64_t id, const WayBack& way = {});
void advanceGuard(int64_t id, const WayBack& way = {});
List<Cost> foreverCost(int64_t id);  // empty: it can't be kept for good, or already is
void keepForGood(int64_t id, const WayBack& way = {});
Raise nextAwakening(int64_t id);
void awaken(int64_t id);
PropertyList awakeningAttributes(int64_t id, int64_t level);
Raise nextBlessing(int64_t id);  // its `most` is 0: this guardian can't be blessed, or not yet
void bless(int64_t id);
PropertyList blessingAttributes(int64_t id, int64_t level);
void switchGuard();  // wears the player's guardian of another type, or offers to get one

void showExpiryNotice();  // tells a player who comes into the city which guardian runs out soon, or has

// The guardian that can be activated now with this item, or that has this id itself; 0: none.
int64_t guardToActivate(int64_t itemOrGuard);
bool hasRunOut(int64_t id);        // the player had it, and lacks the items to activate it anew
bool canTakeNextStep(int64_t id);  // the player can pay to activate, renew or advance it
// The button for advancing has a red dot while the player can pay for it. If they can't, it shows once a day.
bool isAdvanceRed(int64_t id);
void markAdvanceSeen(int64_t id);
bool canAwaken(int64_t id);  // also true if it can be blessed
bool isAnyRed();
// A guardian that the player lacks has a red dot until they look at it, anew after each login.
bool isUnseen(int64_t id);
void markGuardSeen(int64_t id);

// The player's guardian of experience, by the demon square's numbers: 0 none, 2 the first one, 3 the first
// one once it can advance, 4 the second, 5 the third.
int64_t experienceGuardKind();
double experienceShare(int64_t id = 0);  // what it adds: 0.5 is half as much again. 0: the player's

std::string timeLeftText(double seconds);

// What opens above the guardians' screen, or in its place: the step to the next
// guardian of its type, its renewal, or the notice that it ran out. nextPage only
// offers the step if the guardian doesn't run out soon. 0: nothing.
enum GuardianPage : int64_t { nextPage = 1, renewalPage, nextOfAnyPage, expiredPage };
void openGuard(Callback<> back = {}, int64_t id = 0, int64_t page = 0);
void openGuardOfType(Callback<> back = {}, int64_t type = 0, int64_t page = 0);

inline constexpr std::string_view changed = "GuardMainPanelGetGuardInfo";
// Event: the player wears another guardian, or a red dot has changed.
inline constexpr std::string_view guardOrDotChanged = PlayerInfo::guardChanged;
// Event: a guardian was activated or renewed. Its parameter is the guardian's id.
inline constexpr std::string_view guardGained = "GuardPlayFX";
struct GuardianVisit {
  int64_t id = 0;  // 0: the first one
  Callback<> back = {};
};
inline const Screen<GuardianVisit> GuardianMainPanel{
    .path = "ui/GuardPanel/GuardMainPanel", .chain = Chains::guardianScreens, .later = true};
struct GuardianStep {
  enum Kind { renewal, ranOut, advance, forever } kind = renewal;
  int64_t id = 0;
  Callback<> back = {};
};
// These screens ask the player to pay: to renew a guardian, to activate one that ran out, to advance it to
// the next one of its type, or to keep it for good.
Screen<GuardianStep> screenOf(GuardianStep::Kind kind);

}  // namespace layer::GuardianManager
