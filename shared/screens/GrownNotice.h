#pragma once
#include <string>
#include <string_view>

#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/SkillSlots.h"

namespace layer {

// What has just grown, as the screens tell it that celebrate a card or a horcrux: what it adds before and
// after, and the skill that it has learnt or raised.
struct GrownNotice {
  static constexpr std::string_view screen = "ui/Common/GrownPanel";

  std::string title = {}, name = {}, picture = {};
  PropertyList before = {}, after = {};
  SkillOffer skill = {}, skillBefore = {};
};

}  // namespace layer
