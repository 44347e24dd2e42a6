#pragma once
#include "screens/Page.h"

namespace layer {

// When the treasure snatch runs, what it gives, and the way in.
class TreasureSnatchPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override;
};

}  // namespace layer
