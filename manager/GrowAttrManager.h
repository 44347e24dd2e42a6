#pragma once
#include "core/notBuilt.h"
#include "schema/GrowAttrManager.h"

// Attributes that an item gains by what its owner does.
namespace GrowAttrManager {

inline Found<msg::GrowAttr> GetGrowAttrData(int64_t /*uid*/) { return notBuilt(); }

}  // namespace GrowAttrManager
