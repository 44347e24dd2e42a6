#pragma once
#include <span>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

// Cells for items, currencies and monsters, rows of stars, bars with stages.
namespace layer::CommonUI {

// A cell whose tap tells what the item is, and leads to more of it. For one without that there is
// ItemDisplay::showItem, and for a whole list showItemCells.
using ItemDisplay::Cell;
Cell showItemWithLargeTip(Node parent, const ItemCellData& item, const WayBack& way = {});
Cell showItemWithTip(  // large tips for what grows or is worn
    Node parent, const ItemCellData& item, const WayBack& way = {});

ItemCellData coinItem(int64_t type, int64_t amount);  // a currency as an item; -1 is experience
std::string qualityBackground(int64_t quality);       // the picture behind an item of that quality

// A bar whose stages are all as long, but for a shorter first one: where its marks stand, and how full it is.
void placeStageMark(Node mark, double barWidth, int64_t stages, int64_t stage, double firstRatio = 1);
void fillStageBar(Node slider, std::span<const int64_t> thresholds, int64_t current, double firstRatio = 1);

std::string shortAmount(double number);  // shortened from 100000 on
void setNumber(Node text, double number);

// The rewards of an activity that are for this player: those of the tier that rewardTier finds and of the
// player's career, or of all careers. A table lists items, items with their kind and count, or equipment.
enum class RewardRows { items = 1, counted, equipment };
struct TierReward {
  int64_t itemId = 0, itemType = 0, itemBind = 0, itemNum = 0;
  int64_t itemQuality = 0, itemStar = 0;
  bool operator==(const TierReward&) const = default;
};
// A table's rewards for this player's career, as cells. A row is its career (0 all), kind, id, whether it is
// bound, and perhaps count; where rewards come in tiers, the tier stands ahead of them. Ids below 100 are
// currencies, and 100 is experience.
List<ItemCellData> awards(const List<List<int64_t>>& rows, std::optional<int64_t> tier = {});
List<TierReward> rewardsOfTier(
    const List<List<int64_t>>& tiers, const List<List<int64_t>>& rewards, RewardRows rows,
    std::optional<int64_t> mapAi = {}, std::optional<int64_t> serverType = {});

}  // namespace layer::CommonUI
