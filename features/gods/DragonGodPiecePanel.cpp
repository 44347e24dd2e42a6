/*
 * Shows one piece of a god with its item's picture and name, and a button that hands it in. Show
 * only stores the god and the piece. The functions given to the controls read them when they run,
 * so a redraw after godsChanged shows the current state.
 */
#include "features/gods/DragonGodManager.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace DragonGodManager;

namespace {

// Shows a piece of a god, and hands it in.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Icon",
         itemCells([this] { return List<ItemCellData>{{.m_itemId = shownPiece(at_.god, at_.piece)}}; })},
        {"Name", says([this] { return ScriptCallHost::GetItemName(shownPiece(at_.god, at_.piece)); })},
        {"God", says([this] { return DragonBaseNewData.Get(at_.god).orEmpty().Name; })},
    };
  }
  void awake() override { piece_.turnOn(true); }
  void enable() override { redrawsOn(godsChanged); }

  // Stands before piece_, whose functions reach it through `this` and so follow a later Show.
  GodPiece at_;
  RaisePage piece_{
      *this,
      "Piece",
      {.button = "DragonEquipTips_HandIn",
       .next = [this] { return nextPiece(at_.god, at_.piece); },
       .ask = [this](const Raise&) { handIn(at_.god, at_.piece); }}};

 public:
  void Show(const GodPiece& piece) { at_ = piece; }
};

}  // namespace

SCREEN(DragonGodPiecePanel, Panel)

}  // namespace layer
