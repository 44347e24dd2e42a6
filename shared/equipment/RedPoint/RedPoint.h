#pragma once
#include <cstdint>
#include <set>
#include <string_view>

#include "schema/EquipBagBaseScript.h"
#include "shared/growth/Growth/Cost.h"

// Red dots that no feature answers on its own: whether something can be done now.
namespace layer::RedPoint {

// What the server said waits for the player, until they have looked.
enum Waiting : int64_t { courtship = 1, proceeds, duel, worldServer = 6 };  // proceeds of the market
inline constexpr std::string_view waitingChanged = "RedPoint_WaitingChanged";
bool waits(Waiting what);
void looked(Waiting what);

// Talismans, by their item. Once the player has entered one's page, its dot stays off.
bool TreasureCanActive(int64_t id);
bool TreasureCanLvUp(int64_t id);
bool TreasureCanAmbitUp(int64_t id);
bool TreasureCanStarUp(int64_t id);
bool TreasureActiveRedpoint();
bool TreasureCanLvUpRedpoint();
bool TreasureSoul(int64_t type);
bool TreasureNew();
bool TreasurePoint();  // any of these
void TreasureLvUpEnter(int64_t id);
void TreasureAmbitEnter(int64_t id);

// Wings, the same way.
bool WingCanActive(int64_t id);
bool WingCanLvUp(int64_t id);
bool WingCanStarUp(int64_t id);
bool WingCanAmbitLvUpSingle(int64_t id);
bool WingsActiveRedpoint();
bool WingsCanLvUpRedpoint();
bool WingCanAmbitLvUp();
bool WingCanFly();  // the fly wing can rise
bool WingSummonFree();
bool WingProgressRewardType(int64_t kind);  // one of that kind waits
bool WingProgressReward();
bool WingsPoint();
void WingLvUpEnter(int64_t id);
void WingAmbitLvUpEnter(int64_t id);

bool KeepSakePoint();

// Careers and their fashions.
const List<int64_t>& activeCareers();  // as the server told them
struct ActivationWay {
  int64_t vip = 0, level = 0;  // of the player
  List<Cost> costs = {};
};
ActivationWay activationWay(const List<int64_t>& way);
bool CareerActiveCostEnough(int64_t career);
bool CareerActive();   // another career can be activated
bool FashionActive();  // there are fragments enough for a fashion
bool FashionAddQuality();
bool ChangeCareerRedpointShowOrNot();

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
bool EquipUpgredRedPointShowOrNot();
bool BetterEquip();
inline constexpr int64_t soulLinks = 53;  // the function
std::set<int64_t> linkable();             // spare items that would wake links of what is worn
bool NewSoulLink();                       // there are some, and a place is free

bool PlayerCampRedPoint();
void OpenCampUp();  // the player has looked at it
bool LineHeightRedPointShowOrNot();

// The main menu comes up for the first time.
bool IsFirstEnterMainMenuPanel();
void SetFirstEnterMainMenuPanelFlag(bool isFirst);

}  // namespace layer::RedPoint
