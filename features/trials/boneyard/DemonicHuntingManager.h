#pragma once
#include "config/UISceneChainDef.h"
#include "schema/DemonicHuntingManager.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"
#include "shared/cells/ItemCellData.h"
#include "shared/dungeons/hub/AcquireManager/AcquireManager.h"

namespace layer {

struct DungeonBaseNewRow;

// The bone yard: waves of monsters come, and the player builds towers against them with the souls that they
// bring.
namespace DemonicHuntingManager {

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
Found<DungeonBaseNewRow> dungeonRow();
int64_t levelToEnter();
List<ItemCellData> rewards();  // what this player may get there

// The run that goes on, or the last one; nothing before the first.
inline constexpr std::string_view runChanged = "OnDataChange", newBatch = "OnNewBatch";
Found<msg::BoneYardRun> run();
int64_t soul();
Found<msg::DefTower> towerAt(int64_t spot);

// A kind of tower on a level, 0 before it is built, and whether the souls are enough for the next one.
Found<TowerDefRow> tower(int64_t kind, int64_t level = 0);
bool canGrow(const msg::DefTower& tower);
void showIcon(Node icon, int64_t kind);

// One boss may be called in each wave.
int64_t waves();
Cost bossPrice(int64_t wave = 1);
bool& callsEveryBoss();             // in each wave of this run
void summonBoss(int64_t wave = 0);  // 0: the current one

inline const Screen<> DemonicHuntingPanel{
    .path = "ui/DemonicHuntingPanel/DemonicHuntingPanel", .chain = UISceneChainDef::AcquireMainChain + 1};
// Takes how many bosses, or 0 for all.
inline const Screen<int64_t> DemonicHuntingSweepPanel{
    .path = "ui/DemonicHuntingPanel/DemonicHuntingSweepPanel",
    .chain = UISceneChainDef::AcquireMainChain + 1,
    .layer = 3,
    .later = true};
void openHubPage(Callback<> back = {});

// In the fight.
inline const Screen<> GhostBattlePanel{
    .path = "ui/DemonicHuntingPanel/GhostBattlePanel", .chain = UISceneChainDef::MainInterfaceChain};
inline const Screen<> GhostBattleRecommendPanel{
    .path = "ui/DemonicHuntingPanel/GhostBattleRecommendPanel",
    .chain = UISceneChainDef::MainInterfaceChain,
    .layer = 1};
inline const Screen<> GhostGetItemPanel{
    .path = "ui/DemonicHuntingPanel/GhostGetItemPanel",
    .chain = UISceneChainDef::MainInterfaceChain,
    .layer = 2};
// The host's map of the bone yard.
inline const Screen<> GhostBuildPanel{
    .path = "ui/DemonicHuntingPanel/GhostBuildPanel", .chain = UISceneChainDef::GhostGo};
// Takes the spot.
inline const Screen<int64_t> TowerListPanel{
    .path = "ui/DemonicHuntingPanel/TowerListPanel", .chain = UISceneChainDef::GhostGo, .later = true};
inline const Screen<msg::DefTower> TowerOpentionPanel{
    .path = "ui/DemonicHuntingPanel/TowerOpentionPanel",
    .chain = UISceneChainDef::GhostGo + 10,
    .later = true};
struct TowerTips {
  Node widget = {};  // they stand beside it
  int64_t kind = 0;
};
inline const Screen<TowerTips> towerTips{
    .path = "ui/DemonicHuntingPanel/TowerSimpleTips",
    .name = "towerTips",
    .chain = UISceneChainDef::TipsChain,
    .layer = 2,
    .later = true};

// The player steps onto a spot.
void stepOnto(int64_t spot);

}  // namespace DemonicHuntingManager
}  // namespace layer
