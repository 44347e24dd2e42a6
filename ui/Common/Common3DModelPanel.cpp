/*
 * Shows one 3D model at a time below "ModelNode" on behalf of CommonUI, which reaches the screen
 * through the ModelPanel interface. A model is given back to the scene with releasePattern,
 * whereas the nodes below "ModelNode" are destroyed.
 */
#include "CommonClass/PanelScript.h"
#include "manager/CommonUI/Models.h"

using namespace CommonUI;

namespace {

class Panel final : public PanelScript, public ModelPanel {
  void enable() override {
    // The scene's name decides which layer's entry in modelPanels this panel takes.
    for (int layer : {0, 1})
      if (scene().name() == Common3DModelPanel[layer].name) keep(modelPanels[layer].take(*this));
  }
  void disable() override { Clear3DModelPanel(); }

  void ChangeBgSpriteByEnum(int64_t showType) override {
    child("Background").setActive(showType != Common3DShowType::Monster_Main);
  }
  void Clear3DModelPanel() override {
    // model_ is emptied before the release, so clearing twice releases the model once.
    if (Node model = std::exchange(model_, {})) scene().releasePattern(model);
    for (Node platform : child("ModelNode").children()) platform.destroy();
  }
  void Show(const ModelShow& show, bool& shows) override {
    Node root = child("ModelNode");
    ModelShow here = show;
    here.origin = root;
    // The old children are listed before the new model is asked for, so what arrives below the
    // node later isn't destroyed with them.
    here.shown = [&, old = root.children()](Node model, Node platform) {
      if (model_) scene().releasePattern(model_);
      for (Node node : old)
        if (node) node.destroy();
      if (show.origin) root.setPosition(show.origin.position());
      model_ = model;  // whoever hears of it may replace it at once
      shows = true;
      show.shown(model, platform);
    };
    ShowOnlyModel(scene(), here);
  }

  Node model_;
};

}  // namespace

SCREEN(Common3DModelPanel[0], Panel)
