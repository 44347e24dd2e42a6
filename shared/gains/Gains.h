#pragma once
#include "core/List.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// What a dungeon, a sweep or a fight gave, as one list of cells: experience first, then currencies, items
// and equipment.
using Gains = List<ItemCellData>;

namespace gained {

void addExp(Gains& gains, int64_t exp);
void addCoin(Gains& gains, int64_t type, int64_t amount, int64_t multiple);

int64_t multiple(const auto& entry) {
  if constexpr (requires { entry.m_multiple; }) return entry.m_multiple;
  else return 0;
}
// Adds one entry of a server's list. Its fields tell whether it is a currency, a piece of
// equipment or an item.
void add(Gains& gains, const auto& entry) {
  ItemCellData cell;
  if constexpr (requires { entry.m_amount; })
    return addCoin(gains, entry.m_type, entry.m_amount, multiple(entry));
  else if constexpr (requires { entry.m_cfg_id; }) {  // a piece of equipment
    cell.m_itemId = entry.m_cfg_id;
    cell.m_id = entry.m_equid;
    cell.quality = entry.m_character;
    cell.m_star = entry.m_star;
  } else if constexpr (requires { entry.m_itemID; }) {
    cell.m_itemId = entry.m_itemID;
    cell.m_itemNum = entry.m_count;
  } else if constexpr (requires { entry.m_itemDataID; }) {
    cell.m_itemId = entry.m_itemDataID;
    cell.m_itemNum = entry.m_itemCount;
  } else {
    cell.m_itemId = entry.m_item_id;
    cell.m_itemNum = entry.m_count;
  }
  if constexpr (requires { entry.m_id; }) cell.m_id = entry.m_id;
  if constexpr (requires { entry.m_bindState; }) cell.m_bind = entry.m_bindState;
  if constexpr (requires { entry.m_bind; }) cell.m_bind = entry.m_bind;
  if constexpr (requires { entry.m_time_limt; }) cell.m_timeLimit = entry.m_time_limt;
  cell.m_multiple = multiple(entry);
  gains.push_back(std::move(cell));
}

}  // namespace gained

// All gains in a server's record, whatever their lists are called there.
Gains gains(const auto& reply) {
  Gains all;
  auto add = [&](const auto& entries) {
    for (const auto& entry : entries) gained::add(all, entry);
  };
  if constexpr (requires { reply.m_exp; }) gained::addExp(all, reply.m_exp);
  if constexpr (requires { reply.m_coinList; }) add(reply.m_coinList);
  if constexpr (requires { reply.m_coin_list; }) add(reply.m_coin_list);
  if constexpr (requires { reply.m_coins; }) add(reply.m_coins);
  if constexpr (requires { reply.m_itemList; }) add(reply.m_itemList);
  if constexpr (requires { reply.m_item_list; }) add(reply.m_item_list);
  if constexpr (requires { reply.m_items; }) add(reply.m_items);
  if constexpr (requires { reply.m_addItemList; }) add(reply.m_addItemList);
  if constexpr (requires { reply.m_adds; }) add(reply.m_adds);
  if constexpr (requires { reply.m_eq_list; }) add(reply.m_eq_list);
  if constexpr (requires { reply.m_eqs; }) add(reply.m_eqs);
  return all;
}

}  // namespace layer
