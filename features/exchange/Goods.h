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

// Goods on the market: their prices, and how cells and texts show them.
namespace layer::MarketManager {

struct Price {
  int64_t currency = 0, usual = 1, least = 1, most = 1000;  // for one item; sellers choose from least to most
  static Price of(const List<int64_t>& row);
};
// Nothing: the item can't be traded. Equipment has a price for each quality and star.
std::optional<Price> priceOf(int64_t itemId);
std::optional<Price> priceOf(int64_t itemId, int64_t quality, int64_t star);
bool hasPrice(const ItemRow& item);  // for equipment: with at least one quality and star
bool isEquipment(int64_t itemId);
// Where this quality and star stand in the columns of EquipTrade; -1: pieces with them aren't traded.
int64_t placeInTrade(const EquipTradeRow& row, int64_t quality, int64_t star);

std::string priceText(int64_t amount, int64_t currency);  // with the currency's icon before the amount
std::string percentText(int64_t tax);                     // tax: in 1/10000
std::string nameOf(int64_t itemId, int64_t quality);
std::string orderText(int64_t itemId);  // the item's order, or that it has none

// Cells for offers and requests. Goods (msg::MarketGoods) also carry the record of the single piece:
// showGoods() shows them in a cell, and a press on it tells the piece's own attributes. For an offer
// (msg::MarketEntry) it asks the server for them.
ItemCellData cellOf(int64_t itemId, int64_t count, int64_t quality, int64_t star, int64_t score = 0);
inline ItemCellData cellOf(const msg::MarketEntry& entry) {
  return cellOf(entry.m_itemid, entry.m_num, entry.m_equipCharacter, entry.m_star, entry.m_score);
}
inline ItemCellData cellOf(const msg::MarketGoods& goods) {
  return cellOf(goods.m_id, goods.m_num, goods.m_equipCharacter, goods.m_star, goods.m_score);
}
void showGoods(Node icon, const msg::MarketGoods& goods, const WayBack& way);
void showGoods(Node icon, const msg::MarketEntry& offer, const WayBack& way);

}  // namespace layer::MarketManager
