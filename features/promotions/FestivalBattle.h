#pragma once
#include "config/Table.h"
#include "schema/FestivalBattle.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// The battle of a festival: it runs at some hours of the day, and the player's fights are counted and awarded.
namespace PromotionCenterManager {

void openFestivalBattle();
void leaveFestivalBattle();
int64_t festivalBattleId();
int64_t festivalBattleEntriesLeft();  // today

}  // namespace PromotionCenterManager

// What its screen asks.
namespace PromotionCenterManager::festivalBattle {

LookupResult<msg::ActivityBaseRecord> running();  // also between its hours
const msg::GS2U_DungeonLoveRet& standing();       // the player's
inline constexpr std::string_view changed = "TimedBattleChanged";

std::string openingHours(bool all);  // all of today, or those that come next

struct Milestone {
  int64_t number = 0, fights = 0;
  List<ItemCellData> items = {};
  bool isReached() const { return fights <= standing().m_fightCount; }
  bool isTaken() const { return contains(standing().m_indexList, number); }
};
List<Milestone> milestones();

void claim(int64_t milestone);
void goToRooms();  // and back here from there
void speak();      // once for each picture

inline const Screen<> FestivalBattlePanel{.path = "ui/TimedBattle/TimedBattle", .chain = 1200, .later = true};

}  // namespace PromotionCenterManager::festivalBattle
}  // namespace layer
