#pragma once
#include "config/Table.h"
#include "schema/EarnedAttributeManager.h"

// Attributes that an item gains by what its owner does.
namespace layer::EarnedAttributeManager {

LookupResult<msg::GrowAttr> attributesOf(int64_t uid);
std::string nameOf(int64_t id, int64_t uid);  // with what it has reached, if anything
std::string conditionOf(int64_t id, int64_t uid);

}  // namespace layer::EarnedAttributeManager
