#pragma once
#include "config/Chains.h"
#include "core/Value.h"
#include "shared/buying/ShopManager.h"

// The shops that players walk through: who may enter which, and their screen. What shops sell, and how it is
// bought, is up to shared/buying/ShopManager.h.
namespace layer::ShopManager {

// Event: some shop may have something new to buy, or nothing any more.
inline constexpr std::string_view offersChanged = "RefreshShopBtnRedStatus";
// Ids of rows in ShopShow.
inline constexpr int64_t battlefieldShop = 3, honourShop = 5, ashuraShop = 6, giftShop = 15,
                         weeklyGiftShop = 24, guildShop = 25;

// Opens a shop for a caller whose screen has closed. `back` opens that screen again: once the player quits
// the shop, or at once if it doesn't open, and they have read why. An arrow marks the sought item; 0: none.
void openShop(int64_t shopId, Callback<> back = {}, int64_t soughtItem = 0);
// The same for a caller whose screen is still open: it closes only if the shop opens.
void openShopFrom(int64_t shopId, const WayBack& way);
// Opens a shop without checking whether the player may enter it. A caller whose screen has closed passes its
// `back`, one whose screen is open its `way`.
void openUnchecked(int64_t shopId, Callback<> back, int64_t soughtItem = 0, const WayBack& way = {});
bool mayEnterShop(int64_t shopId);
bool mayEnterShopOrSays(int64_t shopId);
std::optional<std::string> whyLocked(int64_t shopId);  // why the player may not enter; nothing if they may

// Called by name from outside. Tells true if the shop doesn't have that good, or the player can buy no more
// of it. Tells nothing if the player may not enter the shop: they read why.
void askWhetherSoldOut(int64_t shopId, int64_t goodsId, Callback<bool> tell);

// The screen has numbered pages with some shops on each. These leave out the shops that the player may not
// enter, and pages without any other.
List<int64_t> pagesShown();
List<int64_t> shopsOn(int64_t page);
// True while there is something to buy. For gifts only until the player has looked at them on that day.
// giftShop is red again once their VIP level has risen.
bool isRed(int64_t shopId);
void markLookedAt(int64_t shopId);

struct ShopVisit {
  Stock stock = {};
  Callback<> back = {};
  int64_t soughtItem = 0;
  bool isOld = false;  // the player comes back to this stock: the screen then asks for the latest one, too
};
inline const Screen<ShopVisit> ShopMainPanel{
    .path = "ui/ShopPanel/ShopShangDianPanel", .chain = Chains::shopScreens, .layer = 1, .later = true};

}  // namespace layer::ShopManager
