#pragma once
#include <cstdint>
#include <string>

#include "host/Node.h"

// Costs as every screen writes them.
namespace Prefabs {

std::string getCostStr(int64_t needs, int64_t owns);  // "3/5", green when it is enough
void formatCostStr(Node text, int64_t needs, int64_t owns);

}  // namespace Prefabs
