#pragma once
#include "manager/DragonGodPanelManager.h"

// What the parts of the manager read of the tables together.
namespace DragonGodPanelManager {

int64_t pressExp(const DragonLevelNewRow& row);  // what one press gives; 0: it leads nowhere
Found<GrowthAwakenRow> awakenRow(const God& god, int64_t level);

}  // namespace DragonGodPanelManager
