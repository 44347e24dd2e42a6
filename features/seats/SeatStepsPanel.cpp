/*
 * Shows the kinds of gods with the holders of their steps, and the smaller panels that open from
 * there: all holders of one step, the celebration of a new step and the change of kind. The panels
 * keep only what is chosen or was passed to them, and read the rest from SeatManager as they draw.
 * Requests go out through changeKind; the page of steps then follows the server's reply and the
 * changed event.
 */
#include "core/textAndNumbers.h"
#include "features/seats/SeatManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Safe.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/PlayerTabs.h"

namespace layer {

using namespace SeatManager;
using ScriptCallHost::phrase;

namespace {

const GodSystemRow& rowOf(int64_t kind) { return GodSystemData.Get(kind).orEmpty(); }

// Shared by the page of steps and the panel for changing kind, whose cells must therefore both
// have these three children.
void drawKind(Node cell, int64_t kind, bool isChosen) {
  cell.child("Icon").setSprite("Atlas84/" + rowOf(kind).LabelIcon);
  cell.child("Name").setText(rowOf(kind).Name);
  cell.child("Chosen").setActive(isChosen);
}

// The kinds of gods, and who holds the steps of the chosen one.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Kinds", copies(
                      "Kind", kinds,
                      [this](Node cell, int64_t kind) {
                        drawKind(cell, kind, kind == kind_);
                        cell.child("Mine").setActive(kind == ownKind());
                        // Without a kind, each of the kinds gets a red point, as the player may
                        // join any one. Later only their own can have it.
                        cell.setRedPoint(!ownKind() || hasTalentsToRaise(kind));
                        cell.onPress(whileHere([this, kind] {
                          kind_ = kind;
                          redraw();
                        }));
                      })},
        {"Text", says([this] { return phrase(rowOf(kind_).GeniusDesc); })},
        {"Steps", copies("Step", &Panel::steps, &Panel::drawStep)},
        {"Btn_Join", showsWhile([this] { return kind_ && !ownKind(); }), press([this] {
           // The chosen kind is copied into the callback, so the player joins the one named in the
           // question even if kind_ has moved on by then.
           CommonNotice::askToConfirm(
               phrase("DivineSeats_AskJoin", rowOf(kind_).Name),
               unlessChanged(ownKind, [kind = kind_] { changeKind(kind); }));
         })},
        {"Btn_Join/Text", label("DivineSeats_Join")},
        {"Btn_Change", showsWhile([] { return ownKind() != 0; }), press([] { SeatChangeKindPanel.Open(); })},
        {"Btn_Change/Text", label("DivineSeats_Change")},
        {"Btn_Talents", showsWhile(areTalentsOpen), redPoint([this] { return hasTalentsToRaise(kind_); }),
         press([this] { openScreen(talentTree, kind_); })},
        {"Btn_Talents/Text", label("DivineSeats_Talents")},
    };
  }
  void awake() override { on(&Panel::GS2U_divine_talent_change_type_ret); }
  void enable() override { on(changed, &Panel::showProgress); }
  // The enumerator needs its full name here, because the method steps() hides it. The kind goes
  // along as the detail of the page; with 0 the tab would ask the server for the holders before it
  // shows the steps.
  WayBack wayBack() override { return PlayerTabs::panel.wayBackTo(tabOfSeats, SeatManager::steps, kind_); }
  void GS2U_divine_talent_change_type_ret(const msg::GS2U_divine_talent_change_type_ret& reply) {
    // A refusal leaves the chosen kind as it is.
    if (reply.m_err_code) return;
    // Turns the page to the kind just joined, whichever one was being looked at.
    kind_ = reply.m_type;
    send(msg::U2GS_divine_god_show{}, quietly);  // the player is among the holders now
    redraw();
  }
  // areTalentsRed() speaks for the player's own kind alone, so other kinds must be ruled out
  // first.
  static bool hasTalentsToRaise(int64_t kind) { return kind == ownKind() && areTalentsRed(); }
  void showProgress() {
    // A rise can come while the page is open; Show covers one that came earlier. The flag behind
    // it is cleared on the first call, so the two don't celebrate twice.
    showReachedStep();
    redraw();
  }

  List<int64_t> steps() const {
    List<int64_t> all;
    // From the highest step down, as 1 is the highest: with 3 steps the list is 1, 2, 3. Kind 0 or
    // one without steps gives no cells.
    for (int64_t step = 1; step <= stepsOf(kind_); ++step) all.push_back(step);
    return all;
  }
  void drawStep(Node cell, int64_t step) {
    // The player leads the list if they hold this step, so here[0] names them before anyone else.
    const auto& here = holders(kind_, step);
    cell.child("Name").setText(GodStepsData.Get(key(kind_, step)).orEmpty().Name);
    cell.child("Holder").setText(here.empty() ? phrase("DivineSeats_Nobody") : Markup::safe(here[0].m_name));
    cell.child("Mine").setActive(kind_ == ownKind() && step == ownStep());
    // Kind and step are copied, so the cell opens the holders it was drawn for.
    cell.onPress([kind = kind_, step] { SeatHoldersPanel.Open({kind, step}); });
  }

  int64_t kind_ = 0;

 public:
  void Show(int64_t kind) {
    kind_ = kind;
    showReachedStep();
  }
};

// All who hold a step.
class HoldersPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return GodStepsData.Get(key(at_.kind, at_.step)).orEmpty().Name; })},
        {"List", copies(
                     "Player", [this] { return holders(at_.kind, at_.step); },
                     [](Node row, const msg::DivineHolder& holder) {
                       row.child("Name").setText(Markup::safe(holder.m_name));
                       row.child("BattleValue").setText(holder.m_battleValue);
                     })},
        {"None", label("DivineSeats_Nobody"),
         showsWhile([this] { return holders(at_.kind, at_.step).empty(); })},
        {"Btn_Quit", press(&HoldersPanel::Close)},
    };
  }

  // Only the place is kept. Title, list and the line for an empty step are looked up from it on
  // drawing.
  DivineStep at_;

 public:
  void Show(DivineStep step) { at_ = step; }
};

// Celebrates the player's new step.
class StepReachedPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("DivineSeats_Higher")},
        {"Icon", sprite([this] { return "Atlas84/" + rowOf(now_.kind).LabelIcon; })},
        {"Kind", says([this] { return rowOf(now_.kind).Name; })},
        {"Step", says([this] { return GodStepsData.Get(key(now_.kind, now_.step)).orEmpty().Name; })},
        {"Btn_Quit", press(&StepReachedPanel::Close)},
    };
  }

  // Given by the opener and not read from ownStep(), so the panel goes on showing the step it
  // celebrates when the state changes under it.
  DivineStep now_;

 public:
  void Show(DivineStep step) { now_ = step; }
};

// Lets the player change to another kind of god.
class ChangeKindPanel final : public PanelScript, public QuickTapGuard {
  // Sure only sends the request. The panel stays open until SeatManager gets a reply without an
  // error and closes it, so after a refusal the player can choose again.
  Controls controls() override {
    return {
        {"Title", label("DivineSeats_Change")},
        {"Changes", says([] { return phrase("DivineSeats_Changes", changesOfKind()); })},
        {"Warning", label("DivineSeats_LosesTalents")},
        {"Kinds", copies(
                      "Kind", &ChangeKindPanel::others,
                      [this](Node cell, int64_t kind) {
                        drawKind(cell, kind, kind == kind_);
                        cell.onPress(whileHere([this, kind] {
                          kind_ = kind;
                          redraw();
                        }));
                      })},
        {"Btn_Sure", label("SURE"), press([this] { changeKind(kind_); }),
         enabledWhile([this] { return kind_ != 0; })},
        {"Btn_Quit", press(&ChangeKindPanel::Close)},
    };
  }
  List<int64_t> others() const {
    List<int64_t> others;
    // kinds() puts the own kind first and sorts the rest, so leaving it out gives plain order by
    // number: 3, 1, 2 becomes 1, 2.
    for (int64_t kind : kinds())
      if (kind != ownKind()) others.push_back(kind);
    return others;
  }

  // 0 until the player chooses, and Btn_Sure stays disabled that long.
  int64_t kind_ = 0;
};

}  // namespace

SCREEN(SeatStepsPanel, Panel)
SCREEN(SeatHoldersPanel, HoldersPanel)
SCREEN(SeatStepReachedPanel, StepReachedPanel)
SCREEN(SeatChangeKindPanel, ChangeKindPanel)

}  // namespace layer
