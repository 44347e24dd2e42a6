#pragma once
#include <span>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

// Cells for items and currencies, bars with stages, and rewards as tables list them.
namespace layer::CommonUI {

// A cell of an item; a tap on it opens the item's tips. For a cell without tips take ItemDisplay::showItem,
// for a whole list showItemCells.
using ItemDisplay::Cell;
Cell showItemWithLargeTip(Node parent, const ItemCellData& item, const WayBack& way = {});
Cell showItemWithTip(  // large tips for pets, mounts, titles and a few others
    Node parent, const ItemCellData& item, const WayBack& way = {});

ItemCellData coinItem(int64_t type, int64_t amount);  // a currency as an item; -1 is experience
std::string qualityBackground(int64_t quality);       // the picture behind an item of that quality

// A bar with a mark at each stage. All stages are equally long, but the first has only firstRatio of that
// length.
void placeStageMark(Node mark, double barWidth, int64_t stages, int64_t stage, double firstRatio = 1);
void fillStageBar(Node slider, std::span<const int64_t> thresholds, int64_t current, double firstRatio = 1);

std::string shortAmount(double number);  // shortened from 100000 on
void setNumber(Node text, double number);

// What stands behind the tier and the career (0: all) in a row of an activity's rewards. items: an item.
// counted: its kind, the item, whether it is bound, and how many. equipment: a piece, its quality and stars.
enum class RewardRows { items = 1, counted, equipment };
struct TierReward {
  int64_t itemId = 0, itemType = 0, itemBind = 0, itemNum = 0;
  int64_t itemQuality = 0, itemStar = 0;
  bool operator==(const TierReward&) const = default;
};
// A table's rewards for this player's career, as cells. A row is its career (0 all), kind, id, whether it is
// bound, and perhaps count; where rewards come in tiers, the tier stands ahead of them. Ids below 100 are
// currencies, and 100 is experience.
List<ItemCellData> rewards(const List<List<int64_t>>& rows, std::optional<int64_t> tier = {});
// The rewards for this player: those of the tier that rewardTier() finds, for their career.
List<TierReward> rewardsOfTier(
    const List<List<int64_t>>& tiers, const List<List<int64_t>>& rewards, RewardRows rows,
    std::optional<int64_t> mapAi = {}, std::optional<int64_t> serverType = {});

}  // namespace layer::CommonUI
