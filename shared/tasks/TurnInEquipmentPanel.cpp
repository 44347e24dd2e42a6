/*
 * Lets the player hand in a piece of equipment for a task. Show() stores what the piece must have,
 * and pieces() looks up the matching ones anew at each call, which decides between the list and
 * the panel for having none. A tap on a line leads through draw() to give(), which sends the
 * request. Without a fitting piece the player can look for sources or, for a guild task with a
 * price, pay to finish it.
 */
#include "config/ItemType.h"
#include "host/HostTaskManager.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/selling.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/ItemCells.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Panel", showsWhile([this] { return !pieces().empty(); })},
        {"Panel/Text", label("TurnIn_Which")},
        {"Panel/Piece", hidden()},
        {"Panel/Pieces", copies("Panel/Piece", &Panel::pieces, &Panel::draw)},
        {"NotHavePanel", showsWhile([this] { return pieces().empty(); })},
        {"NotHavePanel/Text", says([this] {
           // The quality becomes part of a phrase's key: 4 looks up "Character4".
           return phrase("TurnIn_None", turnIn_.order, phrase(str("Character", turnIn_.quality)));
         })},
        {"NotHavePanel/Btn_Find", label("ItemTips_Get"), press(&Panel::showWays)},
        {"NotHavePanel/Btn_Buy", says([this] { return phrase("TaskPanel_Finish", turnIn_.price); }),
         showsWhile([this] { return turnIn_.price > 0 && isUnfinished(); }), press(&Panel::buy)},
    };
  }
  void enable() override { redrawsOn(TaskManager::changed); }

  // It compares with the guild's current task, so for any other task it is false and the button to
  // buy stays hidden, whatever the price.
  bool isUnfinished() const {  // if it isn't checked, the player may pay for the guild's next task
    const auto task = HostTaskManager::GetGuildTask();
    return task && task->id == turnIn_.taskId;
  }

  List<msg::BagItemRecord> pieces() const {
    return TaskManager::piecesToTurnIn(turnIn_.quality, turnIn_.order, turnIn_.stars);
  }
  void draw(Node line, const msg::BagItemRecord& piece) {
    showItemCells(line.child("Icon"), {ItemDisplay::cell(piece)});
    line.child("Btn_Give").setText(phrase("TurnIn_Give"));
    line.child("Btn_Give").onPress(whileHere([this, piece] {
      if (takesPress()) give(piece);
    }));
  }
  // A precious piece goes out only after the player confirms, others at once. Both ways run the
  // same handIn, which holds its own copies of the two ids, and the panel closes only if send()
  // returns true.
  void give(const msg::BagItemRecord& piece) {
    auto handIn = whileHere([this, task = turnIn_.taskId, id = piece.m_id] {
      if (send(msg::U2GS_TaskTurnInEquipment{.m_taskID = task, .m_equipID = id})) Close();
    });
    if (!ItemBags::isPrecious(piece.m_id)) return handIn();
    CommonNotice::askToConfirm(
        phrase("TurnIn_Warning", ItemDisplay::itemName(piece.m_cfg_id)),
        unlessChanged([id = piece.m_id] { return ItemBags::bagOf(id); }, handIn));  // it may be worn by then
  }
  void showWays() {
    ItemWayManager::showAny(
        [this](const ItemRow& item) {
          // Quality, order and career are compared here, but not the stars.
          return item.ItemType == ItemType::equipment && item.Character >= turnIn_.quality &&
                 EquipManager::orderOf(item.ID) >= turnIn_.order && ItemDisplay::isForOwnCareer(item.ID);
        },
        wayBack());
  }
  // If the guild's task has moved on since the button was drawn, this closes without paying.
  // Otherwise it finishes one task, and the panel stays open if no request went out.
  void buy() {
    if (!isUnfinished() || TaskManager::completeGuildTasks(1, turnIn_.price, wayBack())) Close();
  }

  TaskManager::TurnIn turnIn_;

 public:
  void Show(const TaskManager::TurnIn& turnIn) { turnIn_ = turnIn; }
};

}  // namespace

SCREEN(TaskManager::TurnInEquipmentPanel, Panel)

}  // namespace layer
