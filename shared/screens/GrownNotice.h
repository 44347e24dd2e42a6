#pragma once
#include <string>
#include <string_view>

#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/SkillSlots.h"

namespace layer {

// What a screen shows that celebrates how something has grown, such as a card or a horcrux: the attributes
// that it gives before and after, and the skill that it has learned or raised.
struct GrownNotice {
  static constexpr std::string_view screen = "ui/Common/GrownPanel";

  std::string title = {}, name = {}, picture = {};
  PropertyList before = {}, after = {};
  SkillOffer skill = {}, skillBefore = {};
};

}  // namespace layer
