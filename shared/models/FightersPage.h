#pragma once
#include <array>
#include <optional>

#include "host/Pattern.h"
#include "screens/Page.h"

// The two who fought, as a part of any screen: the own side first. Whoever won cheers, and who lost hangs
// their head.
class FightersPage final : public Page {
 public:
  struct Side {
    std::optional<Pattern> look = {};
    std::string name = {};
    bool lost = false;  // both lose a draw
  };
  FightersPage(Page& owner, std::string_view path, std::function<std::array<Side, 2>()> sides);

 private:
  Controls controls() override;

  const std::function<std::array<Side, 2>()> sides_;
};
