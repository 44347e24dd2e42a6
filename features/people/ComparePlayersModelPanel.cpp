/*
 * Puts two figures on the screen, the viewed player's at Left and one's own at Right, each of
 * which can be turned by dragging. Enabling the panel first hands back the figures still held and
 * then makes both anew, and disabling it hands them back.
 */
#include "features/people/ViewPlayerManager.h"
#include "host/UITouchRotate.h"
#include "screens/PanelScript.h"
#include "shared/player/ServerValue.h"

namespace layer {

using namespace ViewPlayerManager;

namespace {

constexpr ServerValue wingInBattle{valueOfPlayer, 135};

// The figures of both players, behind the lists that compare them.
class Panel final : public PanelScript {
  void enable() override {
    release();
    Pattern other = viewedFigure(), own{.kind = Pattern::localPlayer};
    own.wingId = wingInBattle();
    show("Left", other, 180);
    show("Right", own, 200);
  }
  void disable() override { release(); }
  void release() {
    for (Node& model : models_) scene().releasePattern(model);
    models_.clear();
  }

  void show(std::string_view side, Pattern figure, double turn) {
    figure.scale = 0.6;
    figure.clips = {"show_LoopIdle"};
    Node model = scene().createPattern(figure, child(side));
    // A figure that couldn't be made is left out, so release() meets only real ones.
    if (!model) return;
    model.setRotation({0, turn, 0});
    turnByDragging(child(side), model);
    models_.push_back(model);
  }

  List<Node> models_;
};

}  // namespace

SCREEN(ComparePlayersModelPanel, Panel)

}  // namespace layer
