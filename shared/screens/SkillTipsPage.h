#pragma once
#include "screens/Page.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

// A small box on a screen that tells what a skill or an attribute does.
class SkillTipsPage final : public Page {
 public:
  using Page::Page;
  void showBox(Prefabs::SkillType type, int64_t id, double x, std::optional<double> y = {});
  void hideBox() { turnOn(false); }

 private:
  Controls controls() override;

  std::string icon_, name_, desc_;
};

}  // namespace layer
