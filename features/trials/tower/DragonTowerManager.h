#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "schema/DungeonManager.h"
#include "screens/Screen.h"

// The dragon tower, which players climb alone, floor by floor. Each floor is a dungeon. Some unlock runes.
namespace layer::DragonTowerManager {

List<LookupResult<DungeonBaseNewRow>> allFloors();

// The floor to fight next: its dungeon, or 0 if all are passed; and its number, from 1.
int64_t nextFloor();
int64_t nextFloorNumber();
inline int64_t floorsPassed() { return nextFloorNumber() - 1; }

void enterFloor(int64_t dungeonId);
Callback<> climbFrom(int64_t dungeonId);  // what enters the floor above that one; empty at the last floor
bool climbsOn();                          // the player's setting to enter the next floor after each victory
void setClimbsOn(bool on);

void openTower(Callback<> back = {});
inline const Screen<Callback<>> DragonTowerPanel{
    .path = "ui/DragonTowerPanel/DragonTowerPanel",
    .chain = Chains::dragonTowerScreens,
    .layer = 1,
    .later = true};
inline const Screen<> DragonTowerRewardPanel{
    .path = "ui/DragonTowerPanel/DragonTowerPanel_Reward",
    .chain = Chains::dragonTowerScreens + 1,
    .layer = 2};

// Shows what passing the floor has unlocked, then goes on.
struct UnlockedRune {
  int64_t dungeonId = 0;
  Callback<> then = {};
  bool autoClose = false;
};
void openUnlocked(int64_t dungeonId, Callback<> then, bool autoClose);
inline const Screen<UnlockedRune> RuneUnlockedPanel{
    .path = "ui/DragonTowerPanel/RuneUnlockAnim", .chain = 2000, .layer = 2};

// On a floor.
void openFight(int64_t dungeonId);
void openGodOffer();  // if a dragon god helps there and isn't in battle yet, offers to send it
inline const Screen<int64_t> DragonTowerFloorPanel{
    .path = "ui/DragonTowerPanel/DragonBattleInfoPanel", .chain = Chains::battleInfoScreens};
inline const Screen<int64_t> DragonTowerGodPanel{
    .path = "ui/DragonTowerPanel/PushDragonPanel", .chain = Chains::battleInfoScreens + 1, .later = true};

}  // namespace layer::DragonTowerManager
