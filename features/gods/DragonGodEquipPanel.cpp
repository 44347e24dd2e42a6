/*
 * Lists the gods' equipment and shows the chosen piece with its model, its battle value and one of
 * two raise pages: activation until the player owns it, awakening afterwards. The choice lives in
 * id_, and whatever changes it calls arrange, which switches the pages and redraws. News of the
 * gods takes the same path, so a piece just won moves to its awakening page.
 */
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace DragonGodManager;
using ScriptCallHost::phrase;
using Growing = DragonGodManager::Step;

namespace {

// The equipment of the gods. A piece can only be won if the player has its god; then it can awaken.
class EquipPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EquipPanel::Back)},
        {"Title", label("DragonGodPanel_Type4")},
        {"List", copies(
                     "Piece", [] { return DragonGodManager::listedGods(godEquipment); }, &EquipPanel::draw)},
        {"Name", says([this] { return DragonBaseNewData.Get(id_).orEmpty().Name; })},
        {"BattleValue", says([this] { return battleValue(id_); })},
        {"Highest", says([this] { return phrase("DragonGodPanel_Highest", highestBattleValue(id_)); })},
    };
  }
  void awake() override { on(godsChanged, &EquipPanel::arrange); }
  void draw(Node cell, int64_t id) {
    cell.child("Name").setText(DragonBaseNewData.Get(id).orEmpty().Name);
    cell.child("Grey").setActive(!owned(id));
    cell.child("Chosen").setActive(id == id_);
    cell.setRedPoint(hasRedDot(GodDot::godEquipmentDot, id));
    cell.onPress(whileHere([=, this] {
      id_ = id;
      arrange();
    }));
  }
  void arrange() {
    const bool isOwned = bool(owned(id_));
    // Ownership decides between the two pages. While id_ is 0, as with an empty list, there is
    // nothing to activate either.
    activation_.turnOn(id_ && !isOwned);
    awakening_.turnOn(isOwned);
    if (id_) model_.show({id_}, showerOf(id_));
    redraw();
  }
  // The callbacks read id_ when they are called, so one definition serves whichever piece is
  // chosen later.
  RaisePage::Definition raiseDefinition(Growing step, std::string button) {
    return {
        .button = std::move(button),
        .next = [this, step] { return nextRaise(step, id_); },
        .ask = [this, step](const Raise&) { takeStep(step, id_); },
        .brings = [this, step] { return gain(step, id_); }};
  }

  // Must be declared before kept_, which is built with it.
  int64_t id_ = 0;
  KeptChoice kept_{*this, "List", id_, [this](int64_t id) {
                     id_ = id;
                     arrange();
                   }};
  ModelView model_{*this, "ModelNode", ModelPurpose::DragonEquip_Main};
  GrowthLight light_{*this, "Name"};
  RaisePage activation_{*this, "Activation", raiseDefinition(Growing::activate, "DragonGodPanel_Activate")},
      awakening_{*this, "Awakening", raiseDefinition(Growing::awaken, "DragonGodPanel_Awaken")};

 public:
  void Show(const EquipVisit& visit) {
    // Without a way back, as after the card of a new piece, the last one stays.
    if (visit.back) comesBackTo(visit.back);
    const auto all = DragonGodManager::listedGods(godEquipment);
    // An id of another kind, or 0, falls back to the first listed piece, and to 0 if none is
    // listed.
    id_ = typeOf(visit.id) == godEquipment ? visit.id : all.empty() ? 0 : all[0];
    arrange();
    // Called last, when the pages already show the chosen piece.
    visit.opened.take()();
  }
};

}  // namespace

SCREEN(DragonGodEquipPanel, EquipPanel)

}  // namespace layer
