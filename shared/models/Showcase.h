#pragma once
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/models/PlacedModel.h"

namespace layer {

// A full screen that celebrates what has grown: its model, effects, and beside them what the step has
// changed. A tap anywhere closes it.
class Showcase : public PanelScript, public VisitListener {
 protected:
  struct Look {
    bool rises = true;  // with a second effect
    std::string_view sound = {};
  };
  explicit Showcase(Look look) : look_(look) {}

  virtual Controls changes() = 0;  // what stands beside the model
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
