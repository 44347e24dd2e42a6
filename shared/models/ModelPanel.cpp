/*
 * Shows one presentation at a time: its texts, an effect and, if it has one, a model that turns by
 * dragging. Show replaces the stored presentation, and the controls read their texts from it.
 */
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
        {"Title", says([this] { return shown_.title; })},
        {"Name", says([this] { return shown_.name; })},
        {"Text", says([this] { return shown_.text; })},
    };
  }
  void enable() override { shine(); }  // something may have covered it
  void disable() override { effect_.end(); }
  void destroy() override { shown_.lost(); }
  void shine() {
    if (!shown_.effect.empty()) effect_.keep(shown_.effect, child("Effect"));
  }
  void quit() {
    // closed moves to a local and lost is cleared before Close, so that closed can still run if
    // Close destroys the panel, and destroy() then doesn't report a loss as well.
    auto closed = std::exchange(shown_.closed, {});
    shown_.lost = nullptr;
    Close();
    closed();
  }

  ModelPresentation shown_;
  Effect effect_;
  std::optional<ModelView> model_;

 public:
  void Show(const ModelPresentation& shown) {
    shown_ = shown;
    model_.reset();
    shine();
    if (!shown.model.empty())
      model_.emplace(*this, "ModelNode", shown.showType, shown.layer, *shown.shower)
          .turnsByDragging(child("RotateNode"))
          .show(shown.model);
  }
};

}  // namespace

SCREEN(anyCard, ModelPanel)

}  // namespace layer
