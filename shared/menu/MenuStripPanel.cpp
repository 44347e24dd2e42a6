/*
 * Draws the main menu's strip and redraws it only when a fresh list of its entries would look
 * different from the one drawn last.
 */
#include "screens/PanelScript.h"
#include "shared/menu/Entries.h"

namespace layer {
namespace {

// The strip of buttons that come and go.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Entries/Button", hidden()},
        {"Entries",
         copies(
             "Entries/Button", [this] { return shown_ = entries::of(MainMenuEntry::strip); },
             [this](Node node, const entries::ShownButton& entry) {
               entries::draw(node, entry, whileHere(&Panel::redrawSoon));
             }),
         live({.draw = [this](Node list) { entries::sayBelow(list, shown_); }})},
    };
  }
  void lookAgain() override {
    if (!entries::lookAlike(shown_, entries::of(MainMenuEntry::strip))) redraw();
  }

  // Waits for the next frame instead of redrawing from within the callback.
  void redrawSoon() { nextFrame(&Panel::redraw); }

  // Filled while the buttons are drawn, then read for the texts below them and for the comparison
  // in lookAgain().
  List<entries::ShownButton> shown_;
};

}  // namespace

SCREEN(MainMenuManager::MenuStripPanel, Panel)

}  // namespace layer
