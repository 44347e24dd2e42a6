#pragma once
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/models/PlacedModel.h"

namespace layer {

// The base of full screens that celebrate a step of growth, such as a pet's new star. They show the model
// with effects, and beside it the values that the step has changed. A tap anywhere closes them.
class Showcase : public PanelScript, public VisitListener {
 protected:
  struct Look {
    bool rises = true;  // plays the effect of an awakening as well
    std::string_view sound = {};
  };
  explicit Showcase(Look look) : look_(look) {}

  virtual Controls changes() = 0;  // the controls that stand beside the model
  void present(const std::optional<PlacedModel>& model);
  void gone() override;

 private:
  Controls controls() final;
  void start() final;
  void release();

  const Look look_;
  Node model_;
};

}  // namespace layer
