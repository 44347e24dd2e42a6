/*
 * Builds lookup structures from whole config tables when they are first asked for and keeps them
 * in module state. The public functions hand their store and a filling function to built(), which
 * runs it only while the store is empty.
 */
#include "config/indices.h"

#include "config/ItemType.h"
#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "schema/FunctionFore.h"
#include "schema/Host.h"

namespace layer::ConfigIndex {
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
      // Fashions whose UseParam2 is 0 are left out of the suits, and so of fashionsByCareer.
      if (item.UseParam2) index.suitsByCareer[item.UseParam1][item.UseParam3][item.DetailedType] = item.ID;
    } else if (item.ItemType == ItemType::fashionFragment) {
      index.fashionOfFragment[item.ID] = item.UseParam1;
      index.fragmentOfFashion[item.UseParam1] = item.ID;
    }
  }
  // Each of these five careers gets an entry, even an empty one.
  for (int64_t career = 1001; career <= 1005; ++career) {
    auto& list = index.fashionsByCareer[career];
    for (const auto& [suit, items] : index.suitsByCareer[career])
      for (int64_t type : {1, 2})
        if (auto item = lookUp(items, type)) list.push_back(*item);
  }
}

void listEscortWindows(List<TimeWindow>& windows) {
  constexpr int64_t escort = 98;  // its FunctionFore.ID
  // Asks for 98_1, 98_2 and so on; the first gap in the numbers ends the list.
  for (int64_t i = 1; auto row = FunctionForeData.Get(key(escort, i)); ++i)
    windows.push_back({row->TimeStart, row->TimeEnd});
}

Built<Fashions> fashionIndex;
Built<List<TimeWindow>> escortWindowList;

}  // namespace

const Fashions& fashions() { return built(fashionIndex, sortFashions); }
const List<TimeWindow>& escortWindows() { return built(escortWindowList, listEscortWindows); }

}  // namespace layer::ConfigIndex
