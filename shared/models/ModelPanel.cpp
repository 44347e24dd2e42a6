#include "screens/PanelScript.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ModelView.h"

namespace layer {
namespace {

const Screen<ModelPresentation> anyCard{.path = ModelPresentation::screen};

class ModelPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&ModelPanel::quit)},
        {"Title", says([this] { return told_.title; })},
        {"Name", says([this] { return told_.name; })},
        {"Text", says([this] { return told_.text; })},
    };
  }
  void disable() override { effect_.end(); }
  void destroy() override { told_.lost(); }
  void quit() {
    auto closed = std::exchange(told_.closed, {});
    told_.lost = nullptr;
    Close();
    closed();
  }

  ModelPresentation told_;
  Effect effect_;
  std::optional<ModelView> model_;

 public:
  void Show(const ModelPresentation& told) {
    told_ = told;
    model_.reset();
    if (!told.effect.empty()) effect_.play(told.effect, child("Effect"));
    if (!told.model.empty())
      model_.emplace(*this, "ModelNode", told.showType, 1, *told.shower)
          .turnsOn(child("RotateNode"))
          .show(told.model);
  }
};

}  // namespace

SCREEN(anyCard, ModelPanel)

}  // namespace layer
