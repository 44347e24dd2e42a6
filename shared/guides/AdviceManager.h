#pragma once
#include <cstdint>

// What the server recommends to become stronger.
namespace layer::AdviceManager {

void U2GS_StrongerInfo();
void U2GS_StrongerBuy(int64_t recommended);

}  // namespace layer::AdviceManager
