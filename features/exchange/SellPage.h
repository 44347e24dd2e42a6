#pragma once
#include "features/exchange/Categories.h"
#include "features/exchange/MarketManagerPrivate.h"
#include "screens/Page.h"

namespace layer::MarketManager {

// The player's own listings, and what they could list.
class SellPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override;
  void awake() override;
  void enable() override;

  void refresh();
  void askForBags();
  void refreshSoon();
  void showBags(const msg::GS2U_item_bag_list& bags);
  void drawSeat(Node row, int64_t index);
  void drawForSale(Node row, int64_t index);

  int64_t top_ = 0;  // whose goods show; 0: all
  List<ForSale> forSale_;
  double refreshedAt_ = 0;
};

}  // namespace layer::MarketManager
