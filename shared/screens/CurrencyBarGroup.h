#pragma once
#include <array>

#include "screens/Page.h"

// The bar at the top of a full screen: coins, diamonds, bound diamonds, and up to two items. It stays current
// while it shows.
//
//   CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
//   void awake() override { bar_.ShowItem(1100029, "ItemChange"); }
//
// Its add buttons tell where to get more, and the player comes back to the screen from there.
class CurrencyBarGroup final : public Page {
 public:
  CurrencyBarGroup(Page& owner, std::string_view path) : Page(owner, path) { turn(true); }

  // The item's count follows the named event.
  void ShowItem(int64_t itemId, std::string_view event) { setSlot(0, itemId, event); }
  void ShowItem2(int64_t itemId, std::string_view event) { setSlot(1, itemId, event); }
  void HideItem() { setSlot(0, 0, {}); }

  // Writes a count of the screen's own, which stands until the next change; without one that of the bag.
  void RefreshItemCount(std::optional<int64_t> count = {}) { writeCount(0, count); }
  void RefreshItemCount2(std::optional<int64_t> count = {}) { writeCount(1, count); }

 private:
  struct Slot {
    int64_t itemId = 0;
    std::string event = {};
    Subscription changes = {};
  };

  Controls controls() override;
  void enable() override;
  void disable() override;
  void setSlot(int64_t index, int64_t itemId, std::string_view event);
  void follow(Slot& slot);
  void writeCount(int64_t index, std::optional<int64_t> count);
  void ShowGet(int64_t itemId);

  std::array<Slot, 2> slots_;
};
