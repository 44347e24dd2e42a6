/*
 * Appends experience and currency cells to a list of gains; experience of zero or less is skipped,
 * but a currency is added whatever its amount.
 */
#include "shared/gains/Gains.h"

#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

void gained::addExp(Gains& gains, int64_t exp) {
  if (exp > 0) gains.push_back({.m_itemId = CurrencyItem::experience, .m_itemNum = exp});
}

void gained::addCoin(Gains& gains, int64_t type, int64_t amount, int64_t multiple) {
  gains.push_back({.m_itemId = CurrencyType::asItem(type), .m_itemNum = amount, .m_multiple = multiple});
}

}  // namespace layer
