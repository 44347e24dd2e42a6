#pragma once
#include "screens/Page.h"

namespace layer {

// The heading of one side of a comparison: titles, name and battle value of the viewed player or one's own.
class ComparisonHeading final : public Page {
 public:
  ComparisonHeading(Page& owner, std::string_view path, bool isViewed)
      : Page(owner, path), isViewed_(isViewed) {
    turnOn(true);
  }

 private:
  Controls controls() override;

  bool isViewed_;
};

}  // namespace layer
