#include "CommonClass/PanelScript.h"
#include "manager/CommonUI/Models.h"

using namespace CommonUI;

namespace {

class Panel final : public PanelScript, public ModelPanel {
  void enable() override {
    for (int layer : {0, 1})
      if (scene().name() == Common3DModelPanel[layer].name) keep(modelPanels[layer].take(*this));
  }
  void disable() override { Clear3DModelPanel(); }

  void ChangeBgSpriteByEnum(int64_t showType) override {
    child("Background").setActive(showType != Common3DShowType::Monster_Main);
  }
  void Clear3DModelPanel() override {
    if (Node model = std::exchange(model_, {})) scene().releasePattern(model);
    for (Node platform : child("ModelNode").children()) platform.destroy();
  }
  void Show(const ModelShow& show) override {
    Clear3DModelPanel();
    Node root = child("ModelNode");
    if (show.origin) root.setPosition(show.origin.position());
    ModelShow here = show;
    here.origin = root;
    here.shown = [this, &show](Node model, Node platform) {
      model_ = model;  // whoever hears of it may replace it at once
      show.shown(model, platform);
    };
    ShowOnlyModel(scene(), here);
  }

  Node model_;
};

}  // namespace

SCREEN(Common3DModelPanel[0], Panel)
