#pragma once

#include "core/Function.h"
#include "schema/Growth.h"
#include "screens/Screen.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/growth/Growth/Raise.h"

namespace layer {

// A pet, a mount and the like that has reached its limits can be reincarnated, which raises them. The screen
// closes once next() returns no further step.
struct Reincarnation {
  WhatGrows kind = WhatGrows::Pet;
  int64_t id = 0;
  GrowthReincarnationRow row = {};
  Function<Raise()> next;
  Callback<> ask;
  std::string changed;  // the event at which the screen calls next() again
};
inline const Screen<Reincarnation> ReincarnatePanel{
    .path = "ui/PetPanel/PWMSamsaraPanel", .chain = 120, .layer = 2};

}  // namespace layer
