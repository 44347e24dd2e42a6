/*
 * Walks one confirmation through three stages: asks shows the box, waits hides both the box and
 * the progress while the request is under way, and changes shows the bar. Btn_Sure sends the
 * request, and the server's answer comes back through the view slot taken in awake. Stage changes
 * go through show, which also redraws, since what is visible depends on stage_.
 */
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/careers/CareerChangeManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace CareerChangeManager;
using ScriptCallHost::phrase;

namespace {

// Asks the player a last time whether to change their career. Once the server has agreed, a bar fills
// until they are led to the login.
class Panel final : public PanelScript, View, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Box", showsWhile([this] { return stage_ == asks; })},
        {"Box/Title", label("ChangRoles9")},
        {"Box/Text", says([] {
           const Career* career = findCareer(chosenCareer());
           return phrase("ChangRoles14", career ? phrase(career->name) : "");
         })},
        {"Box/Mail", label("ChangRoles10")},
        {"Box/Items", itemCells(itemsByMail)},
        {"Box/Btn_Sure", label("ChangRoles11"), press([this] {
           // While an earlier request isn't over, changeCareer returns false and the box stays, so
           // the player can press again.
           if (changeCareer()) show(waits);
         })},
        {"Box/Btn_Cancel", label("ChangRoles12"), press(&Panel::Close)},
        {"Box/Btn_Quit", press(&Panel::Close)},
        {"Progress", showsWhile([this] { return stage_ == changes; })},
        {"Progress/Text", label("ChangRoles13")},
        {"Progress/Bar", filled([this] { return double(percent_) / 100; })},
        {"Progress/Percent", says([this] { return str(percent_, "%"); })},
    };
  }
  void awake() override { keep(view.take(*this)); }

  enum Stage { asks, waits, changes };
  void show(Stage stage) {
    stage_ = stage;
    redraw();
  }

  void changing() override {
    constexpr int64_t steps = 4;
    for (int64_t step = 1; step <= steps; ++step)
      after(double(step), [this, step] {
        // One step a second: at step 3 a random 20 gives 60, while the last step is set to exactly
        // 100.
        percent_ = step == steps ? 100 : step * math::random(15, 25);
        redraw();
      });
    show(changes);
  }
  void denied() override { Close(); }

  Stage stage_ = asks;
  int64_t percent_ = 0;
};

}  // namespace

SCREEN(CareerConfirmPanel, Panel)

}  // namespace layer
