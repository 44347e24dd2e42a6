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

// A window that asks how many of a good the player wants to buy. If they can't pay, it
// leads to where to get more money.
namespace GoodsPurchase {

// The function that buys the number that the player has chosen. It may return a bool: false means that it has
// sent nothing, and the window stays open.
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
  std::string name = {};  // "": the item's own name
  std::string title = {}, description = {};
  std::string buyText = {};     // the text on the button; "": "Buy"
  int64_t most = 1, first = 1;  // the highest number, and the one that shows first
  int64_t typesFrom = 0;  // what the number pad begins with: the player's first digit is added behind it
  int64_t itemLimit = 0;  // how many of this item may be bought at once; 0: any number
  int64_t priceId = 0;    // a currency's type, or the item that the good costs
  int64_t price = 0;      // for one, if `cost` isn't set
  Function<int64_t(int64_t count)> cost = {};
  bool exactCost = false;  // the price shows with all its digits

  Buys buy = {};
  // Called instead of `buy` if `most` is 0. It is handed a call that leaves this window and the
  // caller's screen.
  Callback<Callback<>> soldOut = {};
  Callback<> closed = {};            // called if the player closes the window without buying
  Callback<> leave = {}, back = {};  // leave the caller's screen to get more money, and come back
  bool saysShort = true;             // if the player can't pay, they read that first
  bool ignoreMoneyEnough = false;    // `buy` is called even if the player can't pay
};
inline const Screen<Offer> GoodsPurchasePanel{
    .path = "ui/BoursePanel/buyPreviewPanel", .chain = Chains::shopScreens + 1, .layer = 2, .later = true};
// The same window for promotions. Without a price, its button says "Exchange".
inline const Screen<Offer> PromotionBuyPanel{
    .path = "ui/PromotionCenter/PromotionBuyPanel", .chain = 1200, .layer = 1, .later = true};
inline const Screen<Offer> PromotionExchangePanel{
    .path = "ui/PromotionCenter/PromotionExchangePanel", .chain = 1200, .layer = 1, .later = true};
inline const Screen<Offer> DonationSelectPanel{
    .path = "ui/PromotionNew/DonationSelectPanel", .chain = 1200, .layer = 2, .later = true};
inline void Open(Offer offer, int64_t chain) { GoodsPurchasePanel.onChain(chain).Open(std::move(offer)); }

// The offer of what another player sells on the market. At first the whole stack is chosen.
Offer offerOf(const ItemCellData& sale, int64_t price, int64_t currencyType, Buys buy);

// The offer of a shop's good.
struct ShopBuyOptions {
  int64_t shopId = 0;
  int64_t first = 1;
  // The highest number for a good that the shop doesn't limit; without it, as many as the player can pay.
  std::optional<int64_t> most = {};
  std::string buyText = {};
  Callback<> leave = {}, back = {}, closed = {};
};
Offer offerOf(const msg::ShopGoodsRecord& goods, Buys buy, const ShopBuyOptions& options = {});

}  // namespace GoodsPurchase
}  // namespace layer
