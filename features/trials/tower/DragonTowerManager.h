#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "schema/DungeonManager.h"
#include "screens/Screen.h"

// The dragon tower, which one player climbs floor by floor. Some floors unlock runes.
namespace layer::DragonTowerManager {

List<LookupResult<DungeonBaseNewRow>> allFloors();

// The floor to fight next: its dungeon, 0 above the last one, and its number from 1.
int64_t nextFloor();
int64_t nextFloorNumber();
inline int64_t floorsPassed() { return nextFloorNumber() - 1; }

void enterFloor(int64_t dungeonId);
Callback<> climbFrom(int64_t dungeonId);  // enters the floor after that one; empty at the last one
bool climbsOn();                          // by itself, after each floor that was won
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
void openGodOffer();  // offers the dragon god that helps there
inline const Screen<int64_t> DragonTowerFloorPanel{
    .path = "ui/DragonTowerPanel/DragonBattleInfoPanel", .chain = Chains::battleInfoScreens};
inline const Screen<int64_t> DragonTowerGodPanel{
    .path = "ui/DragonTowerPanel/PushDragonPanel", .chain = Chains::battleInfoScreens + 1, .later = true};

}  // namespace layer::DragonTowerManager
