#pragma once
#include "CommonClass/Page.h"
#include "ui/DeepHolyPanel/DeepHolyMrg.h"

// The page that casts the lines of the piece in a place.
struct CastPage final : Page {
  using Page::Page;
  void choose(int64_t /*holy*/, int64_t /*place*/) { notBuilt(); }
};
