/*
 * Shows the name of a won dungeon and its gains; when the panel is destroyed, the backdrop closes
 * with it.
 */
#include "features/dungeons/FBInfo.h"
#include "features/dungeons/FBManager.h"
#include "schema/FBManager.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"

namespace {

// What a dungeon gave that was won.
class SuccessPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([this] {
           auto row = DungeonBaseNewData.Get(won_.dungeonId);
           return row ? row->DungeonName : "";
         })},
        {"Gains", itemCells([this] { return won_.gains; })},
        {"Btn_Quit", label("SettlePanel_Leave"), press(&SuccessPanel::Leave)},
    };
  }
  void destroy() override { FBInfo::FBSuccessBG.Close(); }
  void Leave() {
    // Takes a copy of won_ before Close, so that the callback given to goOn can open the same
    // gains again without needing this panel.
    auto again = [won = won_] { FBInfo::FBSuccessPanels.Open(won); };
    Close();
    if (!FBManager::IsMainCity()) FBManager::goOn([] { FBManager::U2GS_RequestEnterMap(); }, again);
  }

  FBInfo::Victory won_;

 public:
  void Show(const FBInfo::Victory& won) { won_ = won; }
};

}  // namespace

SCREEN(FBInfo::FBSuccessPanels, SuccessPanel)
