#pragma once
#include "CommonClass/Page.h"
#include "core/notBuilt.h"

// What a dragon god wears, as pages of the gods' screen.
struct WeaponPage final : Page {
  using Page::Page;
  void choose(int64_t /*god*/) { notBuilt(); }
};
struct HolyEquipPage final : Page {
  using Page::Page;
  void choose(int64_t /*god*/) { notBuilt(); }
};
