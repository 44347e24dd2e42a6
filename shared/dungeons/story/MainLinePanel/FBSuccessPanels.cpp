/*
 * Shows the name and the gains of a won dungeon from the copy that Show stores, and takes the
 * player out of the map, closing FBSuccessBG when the panel is destroyed.
 */
#include "schema/FBManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/FBInfo.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// What a dungeon gave that was won.
class SuccessPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([this] {
           // An ID that the table doesn't have gives an empty name.
           auto row = DungeonBaseNewData.Get(won_.dungeonId);
           return row ? row->DungeonName : "";
         })},
        {"Gains", itemCells([this] { return won_.gains; })},
        {"Btn_Quit", label("SettlePanel_Leave"), quits(&SuccessPanel::leaveMap)},
    };
  }
  void destroy() override { FBInfo::FBSuccessBG.Close(); }
  void leaveMap() {  // the change of map closes the screen
    // In the main city no map is requested, so the panel has to close itself.
    if (FBManager::isMainCity()) Close();
    else FBManager::U2GS_RequestEnterMap();
  }

  FBInfo::Victory won_;

 public:
  void Show(const FBInfo::Victory& won) { won_ = won; }
};

}  // namespace

SCREEN(FBInfo::FBSuccessPanels, SuccessPanel)

}  // namespace layer
