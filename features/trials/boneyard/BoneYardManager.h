#pragma once
#include "config/Chains.h"
#include "schema/BoneYardManager.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"
#include "shared/cells/ItemCellData.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

namespace layer {

struct DungeonBaseNewRow;

// The bone yard: waves of monsters come, and the player builds towers against them. Towers cost souls, which
// the monsters bring.
namespace BoneYardManager {

inline constexpr int64_t mapID = 2120001, towerKinds = 4, spots = 17;

// Today's runs. Whoever changes them calls tellCounts().
inline constexpr std::string_view countsChanged = "UpdateDemonicCount";
RunCounts& counts();
void tellCounts();
inline constexpr int64_t vipRuns = 3032;  // the VIP function that allows further ones
int64_t runsForSale();                    // how many more the player can buy today
struct SweepNeeds {                       // for a sweep the player needs one of these levels, not both
  int64_t level = 0, vip = 0;
  bool areMet() const;
};
SweepNeeds sweepNeeds();
LookupResult<DungeonBaseNewRow> dungeonRow();
int64_t levelToEnter();
List<ItemCellData> rewards();  // what this player may get there

// The current run, or the last one; nothing before the first. Events: it has changed; a new wave comes.
inline constexpr std::string_view runChanged = "OnDataChange", newBatch = "OnNewBatch";
LookupResult<msg::BoneYardRun> run();
int64_t soulsLeft();  // the souls that the player has left for towers
LookupResult<msg::DefTower> towerAt(int64_t spot);

// The row of a kind of tower on a level. That of level 0 says what it costs to build one.
LookupResult<TowerDefRow> towerRow(int64_t kind, int64_t level = 0);
bool canGrow(const msg::DefTower& tower);  // it has another level, and the souls are enough for it
Node showIcon(Node place, int64_t kind);   // returns the button on it

double secondsToWave();  // 0 or less: the next wave isn't announced, has come, or won't come

// The player can pay to call a boss, once in each wave.
int64_t waves();
Cost bossPrice(int64_t wave = 1);
bool& callsEveryBoss();             // true: one is called by itself in each wave of this run
void summonBoss(int64_t wave = 0);  // 0: the current one

inline const Screen<> BoneYardMainPanel{
    .path = "ui/DemonicHuntingPanel/DemonicHuntingPanel", .chain = Chains::resourceDungeonScreens + 1};
// Is handed how many bosses to offer at first; 0: as many as there are.
inline const Screen<int64_t> BoneYardSweepPanel{
    .path = "ui/DemonicHuntingPanel/DemonicHuntingSweepPanel",
    .chain = Chains::resourceDungeonScreens + 1,
    .layer = 3,
    .later = true};
void openHubPage(Callback<> back = {});

// In the fight.
inline const Screen<> BoneYardBattlePanel{
    .path = "ui/DemonicHuntingPanel/GhostBattlePanel", .chain = Chains::mainMenuScreens};
inline const Screen<> BoneYardAdvicePanel{
    .path = "ui/DemonicHuntingPanel/GhostBattleRecommendPanel", .chain = Chains::mainMenuScreens, .layer = 1};
inline const Screen<> BoneYardGainsPanel{
    .path = "ui/DemonicHuntingPanel/GhostGetItemPanel", .chain = Chains::mainMenuScreens, .layer = 2};
// The map with all spots. The engine opens it.
inline const Screen<> BoneYardMapPanel{
    .path = "ui/DemonicHuntingPanel/GhostBuildPanel", .chain = Chains::boneyardScreens};
// Is handed the spot.
inline const Screen<int64_t> BoneYardBuildPanel{
    .path = "ui/DemonicHuntingPanel/TowerListPanel", .chain = Chains::boneyardScreens, .later = true};
inline const Screen<msg::DefTower> BoneYardTowerPanel{
    .path = "ui/DemonicHuntingPanel/TowerOpentionPanel",
    .chain = Chains::boneyardScreens + 10,
    .later = true};
struct TowerTips {
  Node widget = {};  // the tips stand beside it
  int64_t kind = 0;
};
inline const Screen<TowerTips> BoneYardTowerTips{
    .path = "ui/DemonicHuntingPanel/TowerSimpleTips",
    .name = "towerTips",
    .chain = Chains::tipsScreens,
    .layer = 2,
    .later = true};

// The player steps onto a spot, or taps it on the map: if it is free, they can choose a tower for it.
void stepOnto(int64_t spot);

}  // namespace BoneYardManager
}  // namespace layer
