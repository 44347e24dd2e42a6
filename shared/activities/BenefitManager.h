#pragma once
#include <cstdint>

namespace BenefitManager {

// The switches that the server turns activities on and off with.
bool ActivityIsOpen(int64_t switchId);
void SetActivityOpenList(int64_t switchId, bool open);  // until the server's next list

}  // namespace BenefitManager
