#include "config/indices.h"

#include "config/ItemCodes.h"
#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/print.h"
#include "core/str.h"
#include "schema/DragonGodPanelManager.h"
#include "schema/FunctionFore.h"
#include "schema/Host.h"
#include "schema/ShopManager.h"

namespace ConfigSplit {
namespace {

template <class Index>
using Built = ModuleState<std::optional<Index>>;

template <class Index>
const Index& built(Built<Index>& index, void (*build)(Index&)) {
  if (!*index) build(index->emplace());
  return **index;
}

void sortFashions(Fashions& index) {
  for (const ItemRow& item : ItemData.rows()) {
    if (item.ItemType == ItemType::fashion) {
      index.FashionData.push_back(item.ID);
      if (item.UseParam2) index.Career2Suit[item.UseParam1][item.UseParam3][item.DetailedType] = item.ID;
    } else if (item.ItemType == ItemType::fashionFragment) {
      index.Fragment2Fashion[item.ID] = item.UseParam1;
      index.Fashion2Fragment[item.UseParam1] = item.ID;
    }
  }
  for (int64_t career = 1001; career <= 1005; ++career) {
    auto& list = index.Career2FashionList[career];
    for (const auto& [suit, items] : index.Career2Suit[career])
      for (int64_t type : {1, 2})
        if (auto item = items.find(type); item != items.end()) list.push_back(item->second);
  }
}

void sortShops(Shops& index) {
  for (int64_t type : {1, 2, 3}) index.G_ShopType[type];
  for (const ShopShowRow& shop : ShopShowData.rows()) {
    auto pages = index.G_ShopType.find(shop.Type);
    if (pages != index.G_ShopType.end()) pages->second[shop.Paging1].push_back(shop.ID);
    else if (shop.Type) print_w(str("Error:m_ShopShowData is error, please check.:", shop.Type));
  }
  for (const auto& [page, shops] : index.G_ShopType[1])
    index.G_ShangDianMaxTopPage = std::max(index.G_ShangDianMaxTopPage, shops.size());
}

void sortDragonGods(DragonGods& index) {
  for (const DragonBaseNewRow& god : DragonBaseNewData.rows()) {
    if (god.Type < 1 || god.Type > 4) {
      print_w(str("Error:DragonBaseNewData is error, please check.:", god.Type));
      continue;
    }
    auto& gods = index.G_DGodType[static_cast<size_t>(god.Type - 1)];
    index.G_DGodIdMapping[god.ID] = {god.Type, gods.size()};
    gods.push_back(god.ID);
  }
}

void listFourSeaWindows(List<Window>& windows) {
  constexpr int64_t escort = 98;  // in the schedule
  for (int64_t i = 1; auto row = FunctionForeData.Get(key(escort, i)); ++i)
    windows.push_back({row->TimeStart, row->TimeEnd});
}

Built<Fashions> fashionIndex;
Built<Shops> shopIndex;
Built<DragonGods> dragonGodIndex;
Built<List<Window>> fourSeaWindows;

}  // namespace

const Fashions& fashions() { return built(fashionIndex, sortFashions); }
const Shops& shops() { return built(shopIndex, sortShops); }
const DragonGods& dragonGods() { return built(dragonGodIndex, sortDragonGods); }
const List<Window>& G_FourSeaBiaoTime() { return built(fourSeaWindows, listFourSeaWindows); }

}  // namespace ConfigSplit
