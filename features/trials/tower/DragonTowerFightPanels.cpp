/*
 * Holds the two panels that accompany a fight in the dragon tower: one shows the floor and its
 * rewards, the other offers a dragon god for battle. Both keep just an id from Show and look up
 * the table rows when their controls are drawn.
 */
#include "features/gods/DragonGodManager.h"
#include "features/trials/tower/DragonTowerManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DragonTowerManager;
using ScriptCallHost::phrase;

namespace {

// The floor that is fought on, and what it gives.
class FloorPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Info/Name", says([this] { return DungeonBaseNewData.Get(dungeonId_).orEmpty().DungeonName; })},
        {"Info/RewardTitle", label("DragonTowerPanel_Rewards")},
        {"Info/Rewards",
         itemCells([this] { return rewardItems(DungeonBaseNewData.Get(dungeonId_).orEmpty()); })},
    };
  }
  // The rewards and the name sit under Info, so this button folds them away together.
  void awake() override { CommonUI::addFoldButton(child("Switch"), child("Info")); }

  // While the id has no table row, orEmpty supplies an empty one and the controls still have
  // something to read.
  int64_t dungeonId_ = 0;

 public:
  void Show(int64_t dungeonId) { dungeonId_ = dungeonId; }
};

// The dragon god that helps on this floor. Whoever owns it can send it into battle from here.
class GodPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GodPanel::Close)},
        {"Text_Title", label("PushDragonPanel_Title")},
        {"Name", says([this] { return DragonBaseNewData.Get(god_).orEmpty().Name; })},
        {"Missing", label("PushDragonPanel_Missing"), showsWhile([this] { return !isOwned(); })},
        {"Btn_Battle", label("PushDragonPanel_Battle"), showsWhile(&GodPanel::isOwned), press([this] {
           DragonGodManager::sendToBattle(god_);
           Close();
         })},
    };
  }

  // Decides between two controls that exclude each other: the battle button for owners, the note
  // about the missing god for others.
  bool isOwned() const { return DragonGodManager::ownsGod(god_); }

  int64_t god_ = 0;

 public:
  void Show(int64_t god) { god_ = god; }
};

}  // namespace

SCREEN(DragonTowerManager::DragonTowerFloorPanel, FloorPanel)
SCREEN(DragonTowerManager::DragonTowerGodPanel, GodPanel)

}  // namespace layer
