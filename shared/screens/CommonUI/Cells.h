#pragma once
#include <span>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/GetIconSprite.h"

// Cells for items, currencies and monsters, rows of stars, bars with stages.
namespace CommonUI {

// Cells from the host's pool, to be given back by whoever asked for them; a tap tells what the item is. For a
// cell without that there is GetIconSprite::CreateItem, and for a whole list showItemCells.
using GetIconSprite::Cell;
Cell Chall_Init(Node parent, const ItemCellData& item, const WayBack& way = {});
Cell Chall_InitWithBigTip(Node parent, const ItemCellData& item, const WayBack& way = {});  // more of it
Cell Chall_InitWithBigTipBytype(
    Node parent, const ItemCellData& item, const WayBack& way = {});  // if it grows
Cell Chall_InitWithVFXAndSound(Node parent, const ItemCellData& item);
Cell Chall_InitWithInsItem(Node parent, ItemCellData item, int64_t level);  // a piece with its level
Node RewardInfo(Node parent, ItemCellData item, bool isCurrency);           // named after its item

ItemCellData coinItem(int64_t type, int64_t amount);  // a currency as an item; -1 is experience
inline Cell CoinType_Amount(Node parent, int64_t type, int64_t amount) {
  return Chall_Init(parent, coinItem(type, amount));
}
inline Cell CoinType_AmountWithVFXAndSound(Node parent, int64_t type, int64_t amount) {
  return Chall_InitWithVFXAndSound(parent, coinItem(type, amount));
}

// Cells of their own, which go with their parent. Empty when there is no such item.
std::string PinItemBg(int64_t quality);
Node ItemIcon(Node parent, int64_t itemId, std::optional<int64_t> count = {});
enum class Loot { monster, item, nothing };
Node Monster_Init(Node parent, int64_t id, Loot kind, bool isDropped = false);

// So many stars, the first ones lit and the others grey.
void Stars_Init(Node parent, int64_t lit, int64_t count);
void Map_Stars_Icon(Node parent, int64_t lit, int64_t count);  // in the places of a map, up to three

// A bar whose stages are all as long, but for a shorter first one: where its marks stand, and how full it is.
void SetProgressItemPosition(
    Node mark, double barWidth, int64_t stages, int64_t stage, double firstRatio = 1);
void SetProgressSliderValue(
    Node slider, std::span<const int64_t> thresholds, int64_t current, double firstRatio = 1);

std::string GetNumber(double number);  // shortened from 100000 on
void setNumber(Node text, double number);

// The rewards of an activity that are for this player: those of the tier that GetOrderReward finds and of the
// player's career, or of all careers. A table lists items, items with their kind and count, or equipment.
enum class RewardRows { items = 1, counted, equipment };
struct OrderReward {
  int64_t itemId = 0, itemType = 0, itemBind = 0, itemNum = 0;
  int64_t itemQuality = 0, itemStar = 0;
  bool operator==(const OrderReward&) const = default;
};
// A table's rewards for this player's career, as cells. A row is its career (0 all), kind, id, whether it is
// bound, and perhaps count; where rewards come in tiers, the tier stands ahead of them. Ids below 100 are
// currencies, and 100 is experience.
List<ItemCellData> awards(const List<List<int64_t>>& rows, std::optional<int64_t> tier = {});
List<OrderReward> GetItemsByOrderReward(
    const List<List<int64_t>>& tiers, const List<List<int64_t>>& rewards, RewardRows rows,
    std::optional<int64_t> mapAi = {}, std::optional<int64_t> serverType = {});

}  // namespace CommonUI
