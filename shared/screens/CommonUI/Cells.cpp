/*
 * Builds item cells with tips, places marks and fills on bars with stages, shortens amounts, and
 * picks the reward rows that apply to this player. The two bar functions share stageLengths, so
 * marks and fill agree only if they get the same number of stages and the same firstRatio. Both
 * reward readers filter rows by career with isForMe and differ in which columns they read.
 */
#include "shared/screens/CommonUI/Cells.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "shared/activities/Schedule.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/forMe.h"
#include "shared/screens/Effect.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace CommonUI {
namespace {

// The lengths of the first stage and of each other, in parts of the bar.
std::pair<double, double> stageLengths(int64_t stages, double firstRatio) {
  // Lengths are scaled so that all stages together make 1. For 4 stages and a ratio of 0.5 the sum
  // is 3.5, so each full stage takes about 0.286 of the bar and the first about 0.143.
  firstRatio = std::clamp(firstRatio, 0.0, 1.0);
  double lengths = firstRatio + double(stages - 1);
  // A single stage with ratio 0 has no length at all; 1 avoids dividing by zero.
  double each = lengths > 0 ? 1 / lengths : 1;
  return {firstRatio * each, each};
}

}  // namespace

Cell showItemWithLargeTip(Node parent, const ItemCellData& item, const WayBack& way) {
  Cell cell = ItemDisplay::showItem(parent, item);
  Tips::regBig(cell.frame, item, way);
  return cell;
}

Cell showItemWithTip(Node parent, const ItemCellData& item, const WayBack& way) {
  // A match in either list is enough for the large tip.
  constexpr int64_t types[] = {3, 4, 5, 6, 15, 16}, detailedTypes[] = {14, 24, 26};
  if (contains(types, ScriptCallHost::GetItemType(item.m_itemId)) ||
      contains(detailedTypes, ScriptCallHost::GetItemDetailedType(item.m_itemId)))
    return showItemWithLargeTip(parent, item, way);
  Cell cell = ItemDisplay::showItem(parent, item);
  Tips::reg(cell.frame, item, way);
  return cell;
}

// Currency types from 0 to 99 become item ids by adding 1000, so 3 becomes 1003. From 100 on the
// type is already an item id and stays as it is.
ItemCellData coinItem(int64_t type, int64_t amount) {
  if (type == -1) type = CurrencyItem::experience;
  else if (type >= 0 && type < 100) type += 1000;
  return {.m_itemId = type, .m_itemNum = amount};
}

std::string qualityBackground(int64_t quality) { return str("Atlas00/00_pinitem", quality); }

// Stages count from 1, and a mark stands at the end of its stage. On a bar 200 wide with 4 equal
// stages, the third mark stands at 150.
void placeStageMark(Node mark, double barWidth, int64_t stages, int64_t stage, double firstRatio) {
  auto [first, each] = stageLengths(stages, firstRatio);
  mark.setPosition({barWidth * (first + each * double(stage - 1)), 0, 0});
}

// Thresholds must be in ascending order for the binary search. With 10, 20, 40 and a current value
// of 30, one full stage lies behind the first and half of the next is done, so the bar stands at
// 1/3 + 1/3 * 1.5, about 0.83.
void fillStageBar(Node slider, std::span<const int64_t> thresholds, int64_t current, double firstRatio) {
  auto [first, each] = stageLengths(std::ssize(thresholds), firstRatio);
  // Finds the first threshold above the current value, so one that is exactly reached counts as
  // passed.
  auto next = std::ranges::upper_bound(thresholds, current);
  double value = 0;
  if (!thresholds.empty() && next == thresholds.end()) value = 1;
  else if (next != thresholds.begin()) {
    double reached = double(next[-1]), within = (double(current) - reached) / (double(*next) - reached);
    value = first + each * (double(next - thresholds.begin() - 1) + within);
  } else if (!thresholds.empty()) {
    // Before the first threshold the fill grows within the first stage alone: 5 of 10 fills half
    // of it.
    value = first * double(current) / double(*next);
  }
  slider.setValue(value);
}

std::string shortAmount(double number) {
  int64_t whole = math::floor(number);
  // From here on the phrase gets whole ten-thousands, rounded down: 123456 gives 12.
  if (number >= 100000) return ScriptCallHost::phrase("itemcount_count", whole / 10000);
  // A number without a fraction is written as an integer.
  return number == double(whole) ? str(whole) : str(number);
}
void setNumber(Node text, double number) { text.setText(shortAmount(number)); }

List<ItemCellData> rewards(const List<List<int64_t>>& rows, std::optional<int64_t> tier) {
  List<ItemCellData> mine;
  auto take = [&](const List<int64_t>& row) {
    // 1 if a tier column stands in front, else 0; it shifts all the column numbers below.
    const int64_t first = tier.has_value();
    if (tier && row[0] != *tier) return;
    if (!isForMe(row[first])) return;
    mine.push_back(
        {.m_itemId = CurrencyType::asItem(row[first + 2]),
         .m_itemNum = row.size() > first + 4 ? row[first + 4] : 0,
         .m_bind = row[first + 3]});
  };
  for (const auto& row : rows) guarded([&] { take(row); });
  return mine;
}

List<TierReward> rewardsOfTier(
    const List<List<int64_t>>& tiers, const List<List<int64_t>>& rewards, RewardRows rows,
    std::optional<int64_t> mapAi, std::optional<int64_t> serverType) {
  // The tier is found once, and then each row must match both it and the career.
  int64_t tier = rewardTier(tiers, mapAi, serverType);
  List<TierReward> mine;
  auto take = [&](const List<int64_t>& row) {
    if (row[0] != tier || !isForMe(row[1])) return;
    // The id is in column 3 for counted rows, since the kind stands before it, and in column 2 for
    // the others.
    switch (rows) {
      case RewardRows::items: return mine.push_back({.itemId = row[2]});
      case RewardRows::counted:
        return mine.push_back({.itemId = row[3], .itemType = row[2], .itemBind = row[4], .itemNum = row[5]});
      case RewardRows::equipment:
        return mine.push_back({.itemId = row[2], .itemQuality = row[3], .itemStar = row[4]});
    }
  };
  for (const auto& row : rewards) guarded([&] { take(row); });
  return mine;
}

namespace byName {
static std::pair<Node, Node> Chall_InitWithBigTipBytype(  // returns the cell and its frame
    const Value& /*screen*/, Node parent, int64_t itemId, int64_t count, Callback<> back, Callback<> leave,
    bool isBound) {
  // The way back takes the leave callback first, the reverse of the parameter order here.
  const Cell cell = CommonUI::showItemWithTip(
      parent, {.m_itemId = itemId, .m_itemNum = count, .m_bind = isBound}, {leave, back});
  return {cell.cell, cell.frame};
}
// For an item that appears while the player watches. Returns the cell, and a flash that plays until it is
// destroyed.
static std::pair<Node, Node> Chall_InitWithVFXAndSound(
    const Value& /*screen*/, Node parent, int64_t itemId, int64_t count, bool hasNoTips) {
  SFXManager::Play2DSound("Sounds/UI/wupinjiazai");
  const Cell cell = ItemDisplay::showItem(parent, {.m_itemId = itemId, .m_itemNum = count});
  if (!hasNoTips) Tips::reg(cell.frame, itemId);
  return {cell.cell, playOn(cell.cell, "Prefabs/VFX/UI/UI_shanguang")};
}
}  // namespace byName

}  // namespace CommonUI

MODULE("manager/CommonUI", CommonUI, byName::Chall_InitWithBigTipBytype, byName::Chall_InitWithVFXAndSound)

}  // namespace layer
