#pragma once
#include "screens/Page.h"

namespace layer {

// The head of a comparison: titles, name and battle value of one of the two players.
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
