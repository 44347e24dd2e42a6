#pragma once
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"

// Only for the sources and screens of the retrieval.
namespace layer::RetrieveResourcesManager {

bool isKnown(const msg::Retrievable& resource);  // the tables have its rewards

// The price of one normal and of one extra retrieval. The normal ones are sold first.
struct Prices {
  Prices(const msg::Retrievable& resource, RetrievalCurrency kind);
  int64_t of(int64_t item, int64_t count) const;  // how much of this currency `count` retrievals cost

  Price normal = {}, extra = {};
  int64_t normalCount = 0;
};

// Texts for how many retrievals are left, and for a price: `ahead` stands before each amount.
std::string countText(
    std::string_view key, const msg::Retrievable& resource, RetrievalCurrency kind, std::string_view end);
std::string priceText(const Price& price, std::string_view ahead);

}  // namespace layer::RetrieveResourcesManager
