#pragma once
#include "config/Chains.h"
#include "schema/BoneYardManager.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"
#include "shared/cells/ItemCellData.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

namespace layer {

struct DungeonBaseNewRow;

// The bone yard: waves of monsters come, and the player builds towers against them with the souls that they
// bring.
namespace BoneYardManager {

inline constexpr int64_t mapID = 2120001, towerKinds = 4, spots = 17;

// Today's runs. Whoever changes them tells so.
inline constexpr std::string_view countsChanged = "UpdateDemonicCount";
RunCounts& counts();
void tellCounts();
inline constexpr int64_t vipRuns = 3032;  // the VIP function that allows further ones
int64_t runsForSale();
struct SweepNeeds {  // either of these levels
  int64_t level = 0, vip = 0;
  bool areMet() const;
};
SweepNeeds sweepNeeds();
LookupResult<DungeonBaseNewRow> dungeonRow();
int64_t levelToEnter();
List<ItemCellData> rewards();  // what this player may get there

// The run that goes on, or the last one; nothing before the first.
inline constexpr std::string_view runChanged = "OnDataChange", newBatch = "OnNewBatch";
LookupResult<msg::BoneYardRun> run();
int64_t soul();
LookupResult<msg::DefTower> towerAt(int64_t spot);

// A kind of tower on a level, 0 before it is built, and whether the souls are enough for the next one.
LookupResult<TowerDefRow> tower(int64_t kind, int64_t level = 0);
bool canGrow(const msg::DefTower& tower);
void showIcon(Node icon, int64_t kind);

// One boss may be called in each wave.
int64_t waves();
Cost bossPrice(int64_t wave = 1);
bool& callsEveryBoss();             // in each wave of this run
void summonBoss(int64_t wave = 0);  // 0: the current one

inline const Screen<> BoneYardMainPanel{
    .path = "ui/DemonicHuntingPanel/DemonicHuntingPanel", .chain = Chains::resourceDungeonScreens + 1};
// Takes how many bosses, or 0 for all.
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
// The host's map of the bone yard.
inline const Screen<> BoneYardMapPanel{
    .path = "ui/DemonicHuntingPanel/GhostBuildPanel", .chain = Chains::boneyardScreens};
// Takes the spot.
inline const Screen<int64_t> BoneYardBuildPanel{
    .path = "ui/DemonicHuntingPanel/TowerListPanel", .chain = Chains::boneyardScreens, .later = true};
inline const Screen<msg::DefTower> BoneYardTowerPanel{
    .path = "ui/DemonicHuntingPanel/TowerOpentionPanel",
    .chain = Chains::boneyardScreens + 10,
    .later = true};
struct TowerTips {
  Node widget = {};  // they stand beside it
  int64_t kind = 0;
};
inline const Screen<TowerTips> BoneYardTowerTips{
    .path = "ui/DemonicHuntingPanel/TowerSimpleTips",
    .name = "towerTips",
    .chain = Chains::tipsScreens,
    .layer = 2,
    .later = true};

// The player steps onto a spot.
void stepOnto(int64_t spot);

}  // namespace BoneYardManager
}  // namespace layer
