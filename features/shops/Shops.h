#pragma once
#include "config/Chains.h"
#include "core/Value.h"
#include "shared/buying/ShopManager.h"

// The shops that players walk through.
namespace layer::ShopManager {

inline constexpr std::string_view offersChanged =
    "RefreshShopBtnRedStatus";  // whether there is something to buy
inline constexpr int64_t battlefieldShop = 3, honourShop = 5, ashuraShop = 6, giftShop = 15,
                         weeklyGiftShop = 24, guildShop = 25;

// Opens a shop. Back opens the caller's screen again, which has closed: once the player quits, or at once when they
// have read why nothing opens. It points at the item that they are looking for.
void openShop(int64_t shopId, Callback<> back = {}, int64_t soughtItem = 0);
void visit(int64_t shopId, const WayBack& way);  // from a screen, which stays if the player may not enter
// One that the player may enter. The way is that of a screen that stays until the server has told the goods.
void show(int64_t shopId, Callback<> back, int64_t soughtItem = 0, const WayBack& way = {});
bool mayEnterShop(int64_t shopId, bool tells = false);
Value whyLocked(int64_t shopId);  // why not, or nothing

// For others: true when none of that good is left, or there. They hear nothing of a shop that the player may not enter.
void askWhetherSoldOut(int64_t shopId, int64_t goodsId, Callback<bool> told);

// The shops on the pages of the shop's screen that the player may enter.
List<int64_t> pagesShown();  // by number
List<int64_t> shopsOn(int64_t page);
bool isRed(int64_t shopId);  // there is something to buy, and the player hasn't looked yet
void markLookedAt(int64_t shopId);

struct ShopVisit {
  Stock stock = {};
  Callback<> back = {};
  int64_t soughtItem = 0;
  bool isOld = false;  // the stock, as the player comes back to it
};
inline const Screen<ShopVisit> ShopMainPanel{
    .path = "ui/ShopPanel/ShopShangDianPanel", .chain = Chains::shopScreens, .layer = 1, .later = true};

}  // namespace layer::ShopManager
