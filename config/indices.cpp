#include "config/indices.h"

#include "config/ItemCodes.h"
#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "schema/FunctionFore.h"
#include "schema/Host.h"

namespace layer::ConfigSplit {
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
        if (auto item = lookUp(items, type)) list.push_back(*item);
  }
}

void listFourSeaWindows(List<Window>& windows) {
  constexpr int64_t escort = 98;  // in the schedule
  for (int64_t i = 1; auto row = FunctionForeData.Get(key(escort, i)); ++i)
    windows.push_back({row->TimeStart, row->TimeEnd});
}

Built<Fashions> fashionIndex;
Built<List<Window>> fourSeaWindows;

}  // namespace

const Fashions& fashions() { return built(fashionIndex, sortFashions); }
const List<Window>& escortWindows() { return built(fourSeaWindows, listFourSeaWindows); }

}  // namespace layer::ConfigSplit
