#pragma once
#include <cstdint>

// Asks the server what it recommends for becoming stronger, and buys that.
namespace layer::AdviceManager {

void askForAdvice();
void buyRecommended(int64_t recommended);

}  // namespace layer::AdviceManager
