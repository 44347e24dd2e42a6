#include "shared/gains/Gains.h"

#include "shared/player/Currencies.h"

void gained::addExp(Gains& gains, int64_t exp) {
  constexpr int64_t experience = 100;
  if (exp > 0) gains.push_back({.m_itemId = experience, .m_itemNum = exp});
}

void gained::addCoin(Gains& gains, int64_t type, int64_t amount, int64_t multiple) {
  gains.push_back({.m_itemId = CurrencyType::asItem(type), .m_itemNum = amount, .m_multiple = multiple});
}
