/*
 * Sorts the table of shops by type and page on the first call of shops(), and returns the kept
 * index afterwards.
 */
#include "shared/buying/ShopIndex.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "schema/ShopManager.h"

namespace layer::ConfigIndex {
namespace {

ModuleState<std::optional<Shops>> index;

void sortShops(Shops& index) {
  // The three types get their entries first, so they exist even without shops, and the lookup
  // below recognizes other types by their absence.
  for (int64_t type : {1, 2, 3}) index.shopsByType[type];
  for (const ShopShowRow& shop : ShopShowData.rows()) {
    auto pages = lookUp(index.shopsByType, shop.Type);
    if (pages) (*pages)[shop.Paging1].push_back(shop.ID);
    else if (shop.Type) printWarning(str("Error:m_ShopShowData is error, please check.:", shop.Type));
  }
  for (const auto& [page, shops] : index.shopsByType[1])
    index.mostShopsOnPage = std::max(index.mostShopsOnPage, shops.size());
}

}  // namespace

const Shops& shops() {
  if (!*index) sortShops(index->emplace());
  return **index;
}

}  // namespace layer::ConfigIndex
