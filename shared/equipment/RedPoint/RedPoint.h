#pragma once
#include <cstdint>
#include <set>
#include <string_view>

#include "schema/OlderPieces.h"
#include "shared/growth/Growth/Cost.h"

// Red dots that no feature answers on its own: whether something can be done now.
namespace layer::RedPoint {

// What the server said waits for the player, until they have looked.
enum Waiting : int64_t { courtship = 1, proceeds, duel, worldServer = 6 };  // proceeds of the market
inline constexpr std::string_view waitingChanged = "RedPoint_WaitingChanged";
bool waits(Waiting what);
void markLookedAt(Waiting what);

// Talismans, by their item. Once the player has entered one's page, its dot stays off.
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

// Wings, the same way.
bool canActivateWing(int64_t id);
bool wingLevelIsRed(int64_t id);
bool wingStarsAreRed(int64_t id);
bool wingRealmIsRed(int64_t id);
bool canActivateAnyWing();
bool wingGrowthIsRed();
bool wingRealmsAreRed();
bool wingsCanFlyHigher();  // the fly wing can rise
bool wingSummonIsFree();
bool wingRewardWaits(int64_t kind);  // one of that kind waits
bool wingRewardsAreRed();
bool wingsAreRed();
void markWingLevelSeen(int64_t id);
void markWingRealmSeen(int64_t id);

bool keepsakesAreRed();

// Careers and their fashions.
const List<int64_t>& activeCareers();  // as the server told them
struct ActivationWay {
  int64_t vip = 0, level = 0;  // of the player
  List<Cost> costs = {};
};
ActivationWay activationWay(const List<int64_t>& way);
bool canAffordCareer(int64_t career);
bool canActivateCareer();  // another career can be activated
bool canMakeFashion();     // there are fragments enough for a fashion
bool canRaiseFashion();
bool careersAreRed();

// What can be done to a worn piece of the older equipment.
enum class Break { none, possible, due };  // due: the player can't pay for it
struct Strengthening {
  bool can = false;
  Break atBreak = Break::none;
};
Strengthening strengtheningOf(const msg::EquipmentRecord& piece);
int64_t fodderQuality();  // of the spare pieces that go for it, at most
bool canRaisePotential(const msg::EquipmentRecord& piece);
List<Cost> potentialCosts(const msg::EquipmentRecord& piece);  // none: it has all that it can have
bool canRefine(const msg::EquipmentRecord& piece);
bool canRaiseStars(const msg::EquipmentRecord& piece);
bool canRaiseGrade(const msg::EquipmentRecord& piece);
bool canUpgrade(const msg::EquipmentRecord& piece);  // any of these
bool canUpgradeAny();
bool canImproveEquipment();
inline constexpr int64_t soulLinks = 53;  // the function
std::set<int64_t> linkableItems();        // spare items that would wake links of what is worn
bool soulLinksAreRed();                   // there are some, and a place is free

bool campIsRed();
void markCampSeen();  // the player has looked at it
bool menuIsRed();

// The main menu comes up for the first time.
bool menuIsNew();
void setMenuNew(bool isFirst);

}  // namespace layer::RedPoint
