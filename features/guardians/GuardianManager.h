#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "schema/GuardianManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/gates.h"

// Guardians. Each is of a type; the game shows one for each type: the player's, or else the first.
namespace layer::GuardianManager {

inline constexpr Gate gate{.functionId = 154, .switchId = 144};

void askForGuards();

LookupResult<msg::Guard> ownedGuard(int64_t id);  // owned now
inline bool ownsGuard(int64_t id) { return bool(ownedGuard(id)); }
bool hasGuardOfType(int64_t type);
bool hasEverOwned(int64_t id);      // owned at any time
bool hasEverOwnedAny();             // any, at any time
List<int64_t> guardsInOrder();      // one of each type: the worn one, those that are owned, the others
int64_t guardOfType(int64_t type);  // one that fights for the player, else the first

// What activates one, and what renews it: the first choice that the player can pay, or else the one to show.
struct Choice {
  List<Cost> costs = {};
  int64_t group = 0;
  bool isHeld = false;
};
Choice activationChoice(int64_t id);
double activationProgress(
    int64_t id);  // toward the choice that is nearest; 1: the player has all that it takes
Choice renewalChoice(int64_t id);
List<Cost> advanceCost(int64_t id);  // to the next one of its type
bool isDue(int64_t id);              // it runs out soon, or has

void wearGuard(int64_t id);  // 0 takes it off
void activateGuard(int64_t id, const WayBack& way = {});
void renewGuard(int64_t id, const WayBack& way = {});
void advanceGuard(int64_t id, const WayBack& way = {});
List<Cost> foreverCost(int64_t id);  // of having one for good that would leave
void keepForGood(int64_t id, const WayBack& way = {});
Raise nextAwakening(int64_t id);
void awaken(int64_t id);
PropertyList awakeningAttributes(int64_t id, int64_t level);  // what it adds then
Raise nextBlessing(int64_t id);                               // not all can be blessed
void bless(int64_t id);
PropertyList blessingAttributes(int64_t id, int64_t level);
void switchGuard();  // to one of another type

void showExpiryNotice();  // greets the player in the city with what runs out

// The guardian that an item, or a guardian's own id, can activate now; 0 when there is none.
int64_t guardToActivate(int64_t itemOrGuard);
bool hasRunOut(int64_t id);  // it ran out, and nothing renews it
bool canTakeNextStep(int64_t id);
// The way to the next guardian is shown once a day, even to those who can't pay for it yet.
bool isAdvanceRed(int64_t id);
void markAdvanceSeen(int64_t id);
bool canAwaken(int64_t id);  // or it can be blessed
bool isAnyRed();
// One that the player doesn't own is pointed out until they have looked at it.
bool isUnseen(int64_t id);
void markGuardSeen(int64_t id);

// What the worn guardian of experience means for the demon square: 0 none, 2 to 5; and its share of
// experience.
int64_t experienceGuardKind();
double experienceShare(int64_t id = 0);

std::string timeLeftText(double seconds);

// The guardian itself, with what a page tells of it: the next one of its type, its renewal, or that it ran out. 0
// is the guardian alone.
enum GuardianPage : int64_t { nextPage = 1, renewalPage, nextOfAnyPage, expiredPage };
void openGuard(Callback<> back = {}, int64_t id = 0, int64_t page = 0);
void openGuardOfType(Callback<> back = {}, int64_t type = 0, int64_t page = 0);

inline constexpr std::string_view changed = "GuardMainPanelGetGuardInfo";
inline constexpr std::string_view guardOrDotChanged =
    PlayerInfo::guardChanged;  // another one is worn, or a dot went out
inline constexpr std::string_view guardGained =
    "GuardPlayFX";  // one was activated or renewed, which it tells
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
// Renews it, activates it anew, changes it for the next one of its type, or has it stay for good.
Screen<GuardianStep> screenOf(GuardianStep::Kind kind);

}  // namespace layer::GuardianManager
