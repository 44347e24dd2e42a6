/*
 * Lists the hints that are due; pressing one closes the screen and follows it. The checks started
 * here report changes by an event, which redraws the list.
 */
#include "screens/PanelScript.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using StrengthenManager::Hint;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("MainMenu_Stronger")},
        {"Left", showsWhile([this] { return withLeftSide_; })},
        {"Left/BattleValue", says([] { return PlayerInfo::me().battleValue; })},
        {"Hints/Hint", hidden()},
        {"Hints", copies("Hints/Hint", StrengthenManager::hints, &Panel::drawHint)},
    };
  }
  void enable() override {
    redrawsOn(StrengthenManager::changed);
    on(ServerValueManager::settled, StrengthenManager::checkAll);
    // Groups are asked one per frame, so until their turn the list shows what earlier checks
    // found.
    StrengthenManager::checkAll();
  }

  void drawHint(Node line, const Hint& hint) {
    line.child("Text").setText(hint.text);
    // Copies `go`, since hints() builds a new list on each call and `hint` may be gone by the
    // press.
    line.onPress(whileHere([this, go = hint.go] {
      Close();
      go();
    }));
  }

  bool withLeftSide_ = true;

 public:
  void Show(const StrengthenManager::HintsView& shown) { withLeftSide_ = shown.withLeftSide; }
};

}  // namespace

SCREEN(StrengthenManager::StrengthenMainPanel, Panel)

}  // namespace layer
