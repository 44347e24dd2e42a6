#pragma once
#include <cstdint>

// Asks the server what it recommends for becoming stronger, and buys that.
namespace layer::AdviceManager {

void U2GS_StrongerInfo();
void U2GS_StrongerBuy(int64_t recommended);

}  // namespace layer::AdviceManager
