/*
 * Sorts a mixed list of rewards into coins, items and artifacts, each in its original order.
 */
#include "shared/gains/RewardManager.h"

#include "core/Module.h"

namespace RewardManager {

XYFormat toXYFormat(const List<Reward>& rewards) {
  XYFormat lists;
  for (const auto& [type, value, count] : rewards) {
    // An artifact's entry holds its value alone, so its count is dropped.
    if (type == Reward::coin) lists.coins.push_back({value, count});
    else if (type == Reward::item) lists.items.push_back({value, count});
    else if (type == Reward::artifact) lists.artifacts.push_back({value});
  }
  return lists;
}

}  // namespace RewardManager

MODULE("manager/RewardManager", RewardManager, release)
