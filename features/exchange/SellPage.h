#pragma once
#include "features/exchange/Categories.h"
#include "features/exchange/MarketManagerPrivate.h"
#include "screens/Page.h"

namespace layer::MarketManager {

// The page for selling: the player's own listings, and the items from their bags that they can offer.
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

  int64_t top_ = 0;  // the top category whose items show; 0: all
  List<ForSale> forSale_;
  double refreshedAt_ = 0;
};

}  // namespace layer::MarketManager
