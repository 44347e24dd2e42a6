#pragma once
#include <cstdint>
#include <set>
#include <string_view>

#include "schema/OlderPieces.h"
#include "shared/growth/Growth/Cost.h"

// Whether a button has a red dot: for talismans, wings, careers, the older equipment, and what the server
// says is waiting.
namespace layer::RedPoint {

// What the server has said is waiting for the player, until they have looked at it. `proceeds` are those
// of the market.
enum Waiting : int64_t { courtship = 1, proceeds, duel, worldServer = 6 };
inline constexpr std::string_view waitingChanged = "RedPoint_WaitingChanged";  // event
bool waits(Waiting kind);
void markLookedAt(Waiting kind);

// Talismans, by the ids of their items. Once the player has looked at the page for the level or the realm of
// one, that has no red dot any more.
bool canActivateTalisman(int64_t id);
bool talismanLevelIsRed(int64_t id);
bool talismanRealmIsRed(int64_t id);
bool talismanStarsAreRed(int64_t id);
bool canActivateAnyTalisman();
bool talismanGrowthIsRed();
bool talismanSoulIsRed(int64_t type);
bool hasNewTalismans();
bool talismansAreRed();  // any of these
void markTalismanLevelSeen(int64_t id);
void markTalismanRealmSeen(int64_t id);

// Wings, in the same way.
bool canActivateWing(int64_t id);
bool wingLevelIsRed(int64_t id);
bool wingStarsAreRed(int64_t id);
bool wingRealmIsRed(int64_t id);
bool canActivateAnyWing();
bool wingGrowthIsRed();
bool wingRealmsAreRed();
bool wingsCanFlyHigher();  // the fly wing can rise
bool wingSummonIsFree();
bool wingRewardWaits(int64_t kind);  // a reward of that kind can be claimed
bool wingRewardsAreRed();
bool wingsAreRed();
void markWingLevelSeen(int64_t id);
void markWingRealmSeen(int64_t id);

bool keepsakesAreRed();

// Careers and their fashions.
const List<int64_t>& activeCareers();  // those that the player has activated
struct ActivationWay {                 // one of the ways to activate a career
  int64_t vip = 0, level = 0;          // what the player needs for it
  List<Cost> costs = {};
};
ActivationWay activationWay(const List<int64_t>& way);
bool canAffordCareer(int64_t career);
bool canActivateCareer();  // another career can be activated
bool canMakeFashion();     // there are fragments enough for a fashion
bool canRaiseFashion();
bool careersAreRed();

// What can be done to a worn piece of the older equipment. Break tells whether a breakthrough comes next;
// due: it does, but the player can't pay for it yet.
enum class Break { none, possible, due };
struct Strengthening {
  bool can = false;
  Break atBreak = Break::none;
};
Strengthening strengtheningOf(const msg::EquipmentRecord& piece);
int64_t fodderQuality();              // strengthening uses up spare pieces of at most this quality
List<msg::EquipmentRecord> fodder();  // all that it could use up
bool canRaisePotential(const msg::EquipmentRecord& piece);
// Empty: its potential can't be raised.
List<Cost> potentialCosts(const msg::EquipmentRecord& piece);
bool canRefine(const msg::EquipmentRecord& piece);
bool canRaiseStars(const msg::EquipmentRecord& piece);
bool canRaiseGrade(const msg::EquipmentRecord& piece);
bool canUpgrade(const msg::EquipmentRecord& piece);  // any of these
bool canUpgradeAny();
bool canImproveEquipment();               // also by wearing another piece
inline constexpr int64_t soulLinks = 53;  // the function that opens them
std::set<int64_t> linkableItems();        // the items of spare pieces that would awaken links of worn ones
bool soulLinksAreRed();                   // there are such pieces, and a place is free

bool campIsRed();
void markCampSeen();
bool menuIsRed();

// Whether the main menu opens for the first time since the login.
bool menuIsNew();
void setMenuNew(bool isFirst);

}  // namespace layer::RedPoint
