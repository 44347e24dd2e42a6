#pragma once
#include "screens/Screen.h"
#include "shared/growth/Growth/Seals.h"

namespace layer {

// The screens of souls and runes. Both lines use the same classes, but each has its own names for
// the screens.
struct SealVisit {
  const SoulsOrRunes* seals = nullptr;
  Callback<> back = {};
};
struct SealGrowthVisit {
  const SoulsOrRunes* seals = nullptr;
  int64_t uid = 0, page = 1;
};
inline Screen<SealVisit> mainOf(const SoulsOrRunes& seals) {
  return {.path = "ui/SealPanel/SealPanel", .name = seals.kind.main, .chain = 110, .layer = 1, .later = true};
}
inline Screen<SealGrowthVisit> growthOf(const SoulsOrRunes& seals) {
  return {
      .path = "ui/SealPanel/SealGrowthPanel",
      .name = seals.kind.levelUp,
      .chain = 120,
      .layer = 2,
      .later = true};
}

}  // namespace layer
