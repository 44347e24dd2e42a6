/*
 * Shows the result of a won dungeon from the copy of the victory that Show keeps: name, stars and
 * gains all come from it. Both ways out, the button and the escape key, go through Leave.
 */
#include "CommonClass/ItemCells.h"
#include "CommonClass/PanelScript.h"
#include "core/str.h"
#include "host/Texts.h"
#include "manager/FBInfo.h"
#include "manager/FBManager.h"
#include "schema/FBManager.h"

namespace {

// A dungeon was won: its stars and what it gave.
class SuccessPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("SettlePanel_Won")},
        {"Name", says([this] {
           // There may be no row for the dungeon; the name is then left empty.
           auto row = DungeonBaseNewData.Get(won_.dungeonId);
           return row ? ScriptCallHost::String(row->DungeonName) : "";
         })},
        {"Stars", showsWhile([this] { return won_.stars > 0; }),
         says([this] { return str(won_.stars, "/3"); })},
        {"Gains", itemCells([this] { return won_.gains; })},
        {"Btn_Quit", label("SettlePanel_Leave"), press(&SuccessPanel::Leave)},
    };
  }
  bool onEscKeyDown() override {
    Leave();
    return true;
  }
  void Leave() {
    Close();
    // The request to enter a map is sent only when the player isn't in the main city already.
    if (!FBManager::IsMainCity()) FBManager::U2GS_RequestEnterMap();
  }

  FBInfo::Victory won_;

 public:
  void Show(const FBInfo::Victory& won) { won_ = won; }
};

}  // namespace

SCREEN(FBInfo::FBSuccessPanels, SuccessPanel)
