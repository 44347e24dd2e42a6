#pragma once
#include "config/Table.h"
#include "schema/EarnedAttributeManager.h"

// Attributes that an item gains by what its owner does. `id` is that of a row in
// GrowAttr, `uid` that of the item.
namespace layer::EarnedAttributeManager {

LookupResult<msg::GrowAttr> attributesOf(int64_t uid);
std::string nameOf(int64_t id, int64_t uid);       // with the values that the item has gained
std::string conditionOf(int64_t id, int64_t uid);  // what the owner has to do, and how far they have come

}  // namespace layer::EarnedAttributeManager
