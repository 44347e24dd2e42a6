#pragma once
#include "config/Table.h"
#include "schema/FestivalBattle.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// The battle of a festival. It runs at some hours of the day, and certain numbers of fights bring rewards.
namespace PromotionCenterManager {

void openFestivalBattle();
void leaveFestivalBattle();
int64_t festivalBattleId();
int64_t festivalBattleEntriesLeft();  // today

}  // namespace PromotionCenterManager

// For the battle's own screen.
namespace PromotionCenterManager::festivalBattle {

// The festival's activity, also before it begins and between the hours of battle.
LookupResult<msg::ActivityBaseRecord> currentFestival();
const msg::GS2U_DungeonLoveRet& standing();  // the player's entries, fights and rewards
inline constexpr std::string_view changed = "TimedBattleChanged";

std::string openingHours(bool all);  // all hours of today; otherwise only those that come next

struct Milestone {  // a reward for a number of fights
  int64_t number = 0, fights = 0;
  List<ItemCellData> items = {};
  bool isReached() const { return fights <= standing().m_fightCount; }
  bool isTaken() const { return contains(standing().m_indexList, number); }
};
List<Milestone> milestones();

void claim(int64_t milestone);
void goToRooms();  // leads to the battle's rooms; whoever leaves the room is back on its screen
void speak();      // plays the spoken invitation, once for each festival (known by its picture)

inline const Screen<> FestivalBattlePanel{.path = "ui/TimedBattle/TimedBattle", .chain = 1200, .later = true};

}  // namespace PromotionCenterManager::festivalBattle
}  // namespace layer
