#pragma once
#include <string>

#include "features/promotions/ActivityKind.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Cost.h"

// Things that activities sell or exchange: which of them show, and how many are left for the player.
namespace layer::PromotionCenterManager {

using Bundle = msg::ActivityBaseRecord::Shop_list;
using Exchange = msg::ActivityBaseRecord::Exchange_list;
using Goods = msg::DiscountGoods;

inline constexpr int64_t plenty = 999'999'999;  // as many as the player likes
int64_t countLeft(const Bundle& bundle, const ActivityKind::Player& player);
int64_t countLeft(const Exchange& exchange, const ActivityKind::Player& player);
int64_t countLeft(const Goods& goods, const ActivityKind::Player& player);

List<ItemCellData> itemsOf(const Bundle& bundle);
bool isShown(const Goods& goods);  // to this player
ItemCellData cellOf(const Goods& goods);

// How many of an item the player can give for exchanges. Pieces that were ever strengthened don't count.
int64_t exchangeableCount(int64_t itemId);
List<Cost> costsOf(const Exchange& exchange);
int64_t affordable(const Exchange& exchange);  // for how many exchanges the player has enough

}  // namespace layer::PromotionCenterManager
