#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"
#include "schema/CommonUI.h"
#include "schema/Host.h"
#include "schema/MarketManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// Goods on the market: what they may cost, and how they show.
namespace layer::MarketManager {

struct Price {
  int64_t currency = 0, usual = 1, least = 1, most = 1000;  // of each
  static Price of(const List<int64_t>& row);
};
// Nothing for goods that can't be traded. The price of equipment goes by quality and star.
std::optional<Price> priceOf(int64_t itemId);
std::optional<Price> priceOf(int64_t itemId, int64_t quality, int64_t star);
bool hasPrice(const ItemRow& item);  // equipment: for some quality and star
bool isEquipment(int64_t itemId);
int64_t placeInTrade(const EquipTradeRow& row, int64_t quality, int64_t star);  // -1: it has none

std::string priceText(int64_t amount, int64_t currency);  // behind the currency's icon
std::string percentText(int64_t tax);                     // a tax is told in 1/10000
std::string nameOf(int64_t itemId, int64_t quality);
std::string orderText(int64_t itemId);  // of what comes in orders

// What others offer or look for, and goods that come with the piece itself: that is what a tap tells of.
ItemCellData cellOf(int64_t itemId, int64_t count, int64_t quality, int64_t star, int64_t score = 0);
inline ItemCellData cellOf(const msg::MarketEntry& entry) {
  return cellOf(entry.m_itemid, entry.m_num, entry.m_equipCharacter, entry.m_star, entry.m_score);
}
inline ItemCellData cellOf(const msg::MarketGoods& goods) {
  return cellOf(goods.m_id, goods.m_num, goods.m_equipCharacter, goods.m_star, goods.m_score);
}
void showGoods(Node icon, const msg::MarketGoods& goods, const WayBack& way);

}  // namespace layer::MarketManager
