#pragma once
#include <string>

#include "config/Chains.h"
#include "core/Function.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {
namespace msg {
struct ShopGoodsRecord;
}

// Asks how many of one good the player buys, and sees to it that they can pay.
namespace GoodsPurchase {

// Buys so many. One that answers false has sent nothing, and the window stays.
class Buys {
 public:
  Buys() = default;
  template <Suits<int64_t> F>
  requires(!std::same_as<F, Buys>)
  Buys(F buy) {
    if constexpr (requires {
                    { buy(int64_t{}) } -> std::same_as<bool>;
                  })
      buy_ = std::move(buy);
    else
      buy_ = [buy = Callback<int64_t>(std::move(buy))](int64_t count) {
        buy(count);
        return true;
      };
  }
  bool operator()(int64_t count) const { return !buy_ || buy_(count); }

 private:
  Function<bool(int64_t)> buy_;
};

struct Offer {
  ItemCellData item = {};
  std::string name = {};  // "" is the item's own
  std::string title = {}, description = {};
  std::string buyText = {};  // "" keeps the usual label
  int64_t most = 1, first = 1;
  int64_t typesFrom = 0;  // the number that the first typed digit stands behind
  int64_t itemLimit = 0;  // how many of this item one purchase may hold; 0 any
  int64_t priceId = 0;    // the currency's type, or the item that it costs
  int64_t price = 0;      // of each, unless there is a
  Function<int64_t(int64_t count)> cost = {};
  bool exactCost = false;  // not shortened

  Buys buy = {};
  Callback<Callback<>> soldOut = {};  // in place of buying when there is none left; told how to leave
  Callback<> closed = {};             // the player wants none
  Callback<> leave = {}, back = {};   // around the way to where more money can be got
  bool saysShort = true;              // when the money is short, before that way opens
  bool ignoreMoneyEnough = false;     // whoever buys sees to it
};
inline const Screen<Offer> GoodsPurchasePanel{
    .path = "ui/BoursePanel/buyPreviewPanel", .chain = Chains::shopScreens + 1, .layer = 2, .later = true};
// The same for promotions. An offer without a price is exchanged.
inline const Screen<Offer> PromotionBuyPanel{
    .path = "ui/PromotionCenter/PromotionBuyPanel", .chain = 1200, .layer = 1, .later = true};
inline const Screen<Offer> PromotionExchangePanel{
    .path = "ui/PromotionCenter/PromotionExchangePanel", .chain = 1200, .layer = 1, .later = true};
inline const Screen<Offer> DonationSelectPanel{
    .path = "ui/PromotionNew/DonationSelectPanel", .chain = 1200, .layer = 2, .later = true};
inline void Open(Offer offer, int64_t chain) { GoodsPurchasePanel.onChain(chain).Open(std::move(offer)); }

// What another player sells on the market: all of it, until the player says otherwise.
Offer offerOf(const ItemCellData& sale, int64_t price, int64_t currencyType, Buys buy);

// A good of a shop.
struct ShopBuyOptions {
  int64_t shopId = 0;
  int64_t first = 1;
  std::optional<int64_t> most = {};  // of a good without a limit; else as many as the player can pay
  std::string buyText = {};
  Callback<> leave = {}, back = {}, closed = {};
};
Offer offerOf(const msg::ShopGoodsRecord& goods, Buys buy, const ShopBuyOptions& options = {});

}  // namespace GoodsPurchase
}  // namespace layer
