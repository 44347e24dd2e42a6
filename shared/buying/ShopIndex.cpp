#include "shared/buying/ShopIndex.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "schema/ShopManager.h"

namespace layer::ConfigSplit {
namespace {

ModuleState<std::optional<Shops>> index;

void sortShops(Shops& index) {
  for (int64_t type : {1, 2, 3}) index.G_ShopType[type];
  for (const ShopShowRow& shop : ShopShowData.rows()) {
    auto pages = lookUp(index.G_ShopType, shop.Type);
    if (pages) (*pages)[shop.Paging1].push_back(shop.ID);
    else if (shop.Type) printWarning(str("Error:m_ShopShowData is error, please check.:", shop.Type));
  }
  for (const auto& [page, shops] : index.G_ShopType[1])
    index.mostShopsOnPage = std::max(index.mostShopsOnPage, shops.size());
}

}  // namespace

const Shops& shops() {
  if (!*index) sortShops(index->emplace());
  return **index;
}

}  // namespace layer::ConfigSplit
