#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// After a victory in a dungeon: shows what it gave, and leads out of the map.
class VictoryPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([this] {
           auto row = DungeonBaseNewData.Get(won_.dungeonId);
           return row ? row->DungeonName : "";
         })},
        {"Gains", itemCells([this] { return won_.gains; })},
        {"Btn_Quit", label("SettlePanel_Leave"), quits(&VictoryPanel::leaveMap)},
    };
  }
  void destroy() override { DungeonEnd::DungeonOutcomePanel.Close(); }
  void leaveMap() {  // the change of map closes the screen
    if (DungeonManager::isMainCity()) Close();
    else DungeonManager::enterOrLeaveMap();
  }

  DungeonEnd::Victory won_;

 public:
  void Show(const DungeonEnd::Victory& won) { won_ = won; }
};

}  // namespace

SCREEN(DungeonEnd::DungeonVictoryPanel, VictoryPanel)

}  // namespace layer
