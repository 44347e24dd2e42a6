#pragma once
#include "host/Pattern.h"
#include "screens/PanelScript.h"
#include "shared/gains/CommonArrivedManager.h"

// A 3D model as a showcase places it. What isn't given stays as the host has it.
struct ShownModel {
  Pattern what = {};
  std::optional<Vector3> position = {}, rotation = {};
  std::optional<double> scale = {};
  std::string_view clip = "show_1";
  std::string sound = {};
  bool speaks = false;  // unless somebody talks in a guide
};
std::optional<ShownModel> shownModel(ArrivedPanelEnum kind, int64_t id);
// {size in hundredths, x, y, z, turn x, y, z}, as the setup lists it.
ShownModel placed(int64_t modelId, const List<int64_t>& place);

// A full screen that celebrates what has grown: its model, effects, and beside them what the step has
// changed. A tap anywhere closes it.
class Showcase : public PanelScript {
 protected:
  struct Look {
    bool rises = true;  // with a second effect
    std::string_view sound = {};
  };
  explicit Showcase(Look look) : look_(look) {}

  virtual Controls changes() = 0;  // what stands beside the model
  void present(const std::optional<ShownModel>& model);
  void enable() override;
  void disable() override;

 private:
  Controls controls() final;
  void start() final;
  void release();

  const Look look_;
  Node model_;
};
