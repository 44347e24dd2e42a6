#pragma once
#include "screens/Page.h"

namespace layer {

int64_t fightsForShare();  // on the ladder, for a share of what its auction brings in

// What the ladder's auction sells on its next day.
class LadderAuctionPage final : public Page {
 public:
  using Page::Page;
  void followAuction();  // each second: it begins and ends without a word

 private:
  // Short hints, one after the other.
  class Hints final : public Page {
   public:
    using Page::Page;

   private:
    Controls controls() override;
    void enable() override;
    std::string hint() const;

    double since_ = 0;
  };

  Controls controls() override;
  void awake() override { hints_.turnOn(true); }

  std::pair<double, bool> shown_;
  Hints hints_{*this, "Hints"};
};

// The player's share, or how long it takes until there is one.
class AuctionSharePage final : public Page {
 public:
  AuctionSharePage(Page& owner, Callback<> end) : Page(owner, "Share"), end_(std::move(end)) {}
  void showText(std::string text);

 private:
  Controls controls() override;

  const Callback<> end_;
  std::string text_;
};

}  // namespace layer
