#pragma once
#include "schema/ItemBags.h"

using namespace layer;

// 5,000 stacks in 60 bags, 500 of them in the normal bag, with `kinds` different items from `firstItem` on.
inline msg::GS2U_item_bag_list fullBags(int64_t firstItem, int64_t kinds) {
  msg::GS2U_item_bag_list list;
  int64_t id = int64_t{1} << 40;
  for (int64_t bag = 1; bag <= 60; ++bag) {
    auto& items =
        list.m_bag_list.emplace_back(msg::GS2U_item_bag_list::Bag_list{bag, 500, 0, {}}).m_item_list;
    for (int64_t i = 0; i < (bag == 1 ? 500 : 76); ++i)
      items.push_back({++id, firstItem + i % kinds, 5, i % 2});
  }
  return list;
}
