#pragma once

#include "core/Function.h"
#include "schema/Growth.h"
#include "screens/Screen.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/growth/Growth/Raise.h"

namespace layer {

// What has grown as far as it can may be born anew, which lifts its limits. The screen hears nothing of the
// answer: it ends when there is no next step any more.
struct Reincarnation {
  WhatGrows kind = WhatGrows::Pet;
  int64_t id = 0;
  GrowthReincarnationRow row = {};
  Function<Raise()> next;
  Callback<> ask;
  std::string changed;  // the event after which it is asked again
};
inline const Screen<Reincarnation> ReincarnatePanel{
    .path = "ui/PetPanel/PWMSamsaraPanel", .chain = 120, .layer = 2};

}  // namespace layer
