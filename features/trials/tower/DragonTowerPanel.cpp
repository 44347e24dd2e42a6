/*
 * Holds the tower's main screen, with the next floor and the way into it, and the list of what the
 * floors give. The main screen asks the manager for the floor whenever it draws, so it keeps no
 * copy of the progress. Challenging checks the level and the general entry rules before the
 * request goes to the server.
 */
#include "features/trials/tower/DragonTowerManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DragonTowerManager;
using ScriptCallHost::phrase;

namespace {

// The floor that waits for the player.
class TowerPanel final : public PanelScript {
  // The row count callback also refreshes rewards_, and the drawing callback then indexes that
  // list. The count must therefore be taken before rows are drawn. The required level shows only
  // to players who are below it.
  Controls controls() override {
    auto waits = [] { return nextFloor() != 0; };
    return {
        {"Btn_Quit", press(&TowerPanel::Back)},
        {"Text_Title", label("DragonTowerPanel_Title")},
        {"Text_Passed", says([] { return phrase("DragonTowerPanel_Passed", floorsPassed()); })},
        {"Text_Top", label("DragonTowerPanel_Top"), showsWhile([=] { return !waits(); })},
        {"Btn_Rewards", label("DragonTowerPanel_Rewards"), press([] { DragonTowerRewardPanel.Open(); })},
        {"Tog_Auto", onWhile(climbsOn), toggles(setClimbsOn)},
        {"Tog_Auto/Text", label("DragonTowerPanel_Auto")},
        {"Floor", showsWhile(waits)},
        {"Floor/Name", says([] { return floor().DungeonName; })},
        {"Floor/BattleValue",
         says([] { return phrase("DragonTowerPanel_BattleValue", floor().BattlePoint); })},
        {"Floor/Level", says([] { return phrase("DragonTowerPanel_Level", level()); }),
         showsWhile([] { return PlayerInfo::myLevel() < level(); })},
        {"Floor/Rewards",
         rows(
             [this] {
               rewards_ = rewardsOf(floor());
               return std::ssize(rewards_);
             },
             [this](Node row, int64_t index) { showReward(row.child("Icon"), rewards_[index], wayBack()); })},
        {"Floor/Btn_Challenge", label("DragonTowerPanel_Challenge"), press(&TowerPanel::challenge)},
    };
  }

  static const DungeonBaseNewRow& floor() { return DungeonBaseNewData.Get(nextFloor()).orEmpty(); }
  static int64_t level() { return entryConditions(floor()).level; }
  // The level is checked first so that its own message can name the level needed. For a player at
  // level 50 and a floor that asks for 60, it says 60 and sends nothing.
  static void challenge() {
    if (PlayerInfo::myLevel() < level()) return say("Fuben_BaseDesc8", level());
    if (DungeonManager::canEnterMapOrSays(floor().ID)) enterFloor(floor().ID);
  }

  List<DungeonReward> rewards_;

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    // openTower locks the hub's tabs before it opens this screen. Without this line they would
    // stay locked.
    DungeonHubManager::setCanSwitchTabs(true);
  }
};

// What each floor gives, and which are done.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Text_Title", label("DragonTowerPanel_Rewards")},
        {"Floors", rows([this] { return std::ssize(floors_); }, &RewardPanel::draw)},
    };
  }
  // The index serves both as the place in floors_ and as the floor's order in the tower, so the
  // table's rows must run from the lowest floor up.
  void draw(Node row, int64_t index) {
    const DungeonBaseNewRow& floor = *floors_[index];
    row.child("Name").setText(floor.DungeonName);
    // The index starts at 0: with 3 floors passed, rows 0, 1 and 2 are marked.
    row.child("Passed").setActive(index < floorsPassed());
    row.child("Unlocks").setActive(!floor.Unlock.empty());
    row.child("Unlocks").setText(phrase("DragonTowerPanel_Unlocks"));
    showItemCells(row.child("Rewards"), rewardItems(floor));
  }

  // The list is gathered once, when the panel object is made, whereas the passed marks are worked
  // out as rows are drawn.
  const List<LookupResult<DungeonBaseNewRow>> floors_ = allFloors();
};

}  // namespace

SCREEN(DragonTowerManager::DragonTowerPanel, TowerPanel)
SCREEN(DragonTowerRewardPanel, RewardPanel)

}  // namespace layer
