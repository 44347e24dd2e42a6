#pragma once
#include "screens/Page.h"

namespace layer {

// How many fights on the ladder the player needs for a share of what its auction brings in.
int64_t fightsForShare();

// Tells what the ladder's auction sells on its next day.
class LadderAuctionPage final : public Page {
 public:
  using Page::Page;
  void followAuction();  // to be called each second, as nobody tells when the auction begins and ends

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

// Tells the player's share of what the auction brings in, or how long it takes until there is one.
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
