#pragma once
#include <array>

#include "screens/Page.h"

namespace layer {

// The bar at the top of a full screen: coins, diamonds, bound diamonds, and up to two items.
//
//   CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
//   void awake() override { bar_.showItem(1100029); }
//
// Its add buttons show where to get more, from where the player comes back to the screen.
class CurrencyBarGroup final : public Page {
 public:
  CurrencyBarGroup(Page& owner, std::string_view path) : Page(owner, path) { turnOn(true); }

  void showItem(int64_t itemId) { setSlot(0, itemId); }
  void showSecondItem(int64_t itemId) { setSlot(1, itemId); }
  void hideItem() { setSlot(0, 0); }

  // Writes another count than that of the bag. It stands until the bar is drawn again.
  void showCount(std::optional<int64_t> count = {}) { writeCount(0, count); }
  void showSecondCount(std::optional<int64_t> count = {}) { writeCount(1, count); }

 private:
  Controls controls() override;
  void setSlot(int64_t index, int64_t itemId);
  void writeCount(int64_t index, std::optional<int64_t> count);
  void showWays(int64_t itemId);

  std::array<int64_t, 2> items_{};
};

}  // namespace layer
