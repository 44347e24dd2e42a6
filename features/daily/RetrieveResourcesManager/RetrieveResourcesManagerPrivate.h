#pragma once
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"

// What only the sources of the retrieval share.
namespace layer::RetrieveResourcesManager {

bool isKnown(const msg::Retrievable& what);  // to the tables

// Of one retrieval each: the normal ones come first.
struct Prices {
  Prices(const msg::Retrievable& what, RetrievalCurrency kind);
  int64_t of(int64_t item, int64_t count) const;

  Price normal = {}, extra = {};
  int64_t normalCount = 0;
};

// How the screens write how many there are, and a price: `ahead` stands before each amount.
std::string countText(
    std::string_view key, const msg::Retrievable& what, RetrievalCurrency kind, std::string_view end);
std::string priceText(const Price& price, std::string_view ahead);

}  // namespace layer::RetrieveResourcesManager
