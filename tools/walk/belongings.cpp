/*
 * Flattens the player's levels, battle value, money and bag items into one map from readable name
 * to amount, so that losses() can compare two such snapshots key by key.
 */
#include "tools/walk/belongings.h"

#include "core/lookUp.h"
#include "core/str.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer::walk {

Belongings belongings() {
  Belongings all{{"Levels", PlayerInfo::me().level}, {"Battle value", PlayerInfo::me().battleValue}};
  constexpr int64_t most = 100;  // bags, and kinds of money
  for (int64_t number = 0; number < most; ++number) {
    if (const auto money = PlayerInfo::currencyAmount(number))
      all[PlayerInfo::currencyName(number)] += *money;
    // Stacks of one item in one bag share a key: 5 and 7 count as 12, so merging or splitting them
    // is no loss.
    for (const auto& stack : ItemBags::itemsIn(number))
      all[str(ItemData.Get(stack.m_cfg_id).orEmpty().Name, " (", stack.m_cfg_id, ") in bag ", number)] +=
          stack.m_amount;
  }
  return all;
}

std::vector<std::string> losses(const Belongings& before, const Belongings& now) {
  std::vector<std::string> all;
  // Only the earlier keys are looked up, so gains and new entries are never reported.
  for (const auto& [what, count] : before)
    if (const int64_t left = valueAt(now, what); left < count)
      all.push_back(str(what, ": ", count, " -> ", left));
  return all;
}

}  // namespace layer::walk
