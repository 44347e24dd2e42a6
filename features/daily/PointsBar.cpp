/*
 * Draws the bar of points with a box for each tier, and claims the rewards or offers a recharge.
 * boxes() joins the tiers with the table, the player's level and today's recharge, and gives each
 * reward a state. count() stores the result in boxes_, which the list, the bar and the button for
 * all read, so they agree until the next count. States are compared by their order: a reward can
 * be pressed from needsRecharge on, and the highest state stands for a box or for the whole bar.
 */
#include "features/daily/PointsBar.h"

#include "config/columns.h"
#include "config/lastReached.h"
#include "features/daily/DailyScreenManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/Texts.h"
#include "screens/RowCells.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace DailyTaskManager;
using ScriptCallHost::phrase;

namespace {

// The tier's rewards for the player's own level, VIP level and career.
List<ItemCellData> itemsOf(const DailyRewardNewRow& tier, const List<List<int64_t>>& rewards) {
  constexpr int64_t currency = 2;
  const auto& me = PlayerInfo::me();
  // Below the first grade the band is 0, but without a VIP grade the number is 1, so the table's
  // rows must count in the same way.
  const int64_t band = lastReached(tier.Grade, me.level).value_or(0),
                vip = lastReached(tier.VipGrade, me.vip).value_or(1);
  List<ItemCellData> mine;
  auto take = [&](const List<int64_t>& row) {
    const auto [ofBand, ofVip, career, kind, id, count, isBound] = columns<7>(row);
    // Career 0 stands for all careers.
    if (ofBand != band || ofVip != vip || (career && career != me.career)) return;
    mine.push_back(
        {.m_itemId = kind == currency ? CurrencyType::asItem(id) : id,
         .m_itemNum = count,
         .m_bind = isBound == 1});
  };
  for (const auto& row : rewards) guarded([&] { take(row); });
  return mine;
}

}  // namespace

Controls PointsBar::controls() {
  return {
      {"Hint", says([] { return phrase(showsRechargeRewards() ? "Rc_chongzhi1" : "AutoExport858"); })},
      {"Caption", label("AutoExport596")},
      {"Count", says(points)},
      {"Tiers", rows(&PointsBar::count, &PointsBar::draw), arrows("Left", "Right"),
       Trait{.draw = [this](Node list) { lookAtBest(list); }}},
      {"Bar", Trait{.draw = [this](Node bar) { drawBar(bar); }}},
      {"Btn_All", press(&PointsBar::claimAll), showsWhile([this] { return best() >= needsRecharge; }),
       Trait{.draw = [this](Node button) { effects_.keep(button, "Prefabs/VFX/UI/Fx_UI_lingqu"); }}},
      {"Btn_All/Text", label("AutoExport835")},
  };
}
void PointsBar::enable() {
  redrawsOn(pointsChanged, RechargeRewardsManager::changed);
  // Asks once, at the first tier whose recharge reward lacks only the payment. It uses fresh
  // boxes, since boxes_ may date from before the claim.
  on(tierClaimed, [] {
    for (const Box& box : boxes())
      if (box.rewards[recharge].state == needsRecharge) return offerRecharge();
  });
}

// The last tier only shows to players who can get rewards for a recharge. Its normal reward is already the
// recharge reward of the tier before.
List<PointsBar::Box> PointsBar::boxes() {
  const List<Tier> tiers = DailyTaskManager::tiers();
  List<Box> boxes;
  for (const Tier& tier : tiers) {
    // How many tiers follow. This is arithmetic on addresses, so `tier` must stay a reference into
    // `tiers`.
    const int64_t after = tiers.end() - &tier - 1;
    if (!after && !showsRechargeRewards()) break;
    const auto& row = DailyRewardNewData.Get(tier.id).orEmpty();
    // The box before the last takes its recharge reward and the price for it from the last tier's
    // row. With tiers A, B, C and D, C shows D's Award as its recharge reward, and D shows only
    // its own MoneyAward.
    const auto& paid = after == 1 ? DailyRewardNewData.Get(tiers.back().id).orEmpty() : row;
    Box box{tier};
    if (after) box.rewards[normal].items = itemsOf(row, row.Award);
    if (showsRechargeRewards())
      box.rewards[recharge].items = itemsOf(paid, after == 1 ? paid.Award : paid.MoneyAward);
    for (int64_t kind : {normal, recharge}) {
      // The order of the checks matters: a reward without items is nothing even if it is reached,
      // and a claimed one stays taken whatever was paid today. With a MoneyCost of 60, 59 diamonds
      // give needsRecharge and 60 give rechargeWaits.
      auto state = [&] {
        if (box.rewards[kind].items.empty()) return nothing;
        if (points() < tier.points) return far;
        if (tier.taken[kind]) return taken;
        if (kind == normal) return waits;
        return RechargeRewardsManager::diamondsToday() < paid.MoneyCost ? needsRecharge : rechargeWaits;
      };
      box.rewards[kind].state = state();
    }
    boxes.push_back(std::move(box));
  }
  return boxes;
}

int64_t PointsBar::count() {
  boxes_ = boxes();
  return boxes_.size();
}
PointsBar::State PointsBar::stateOf(const Box& box) {
  return std::max(box.rewards[normal].state, box.rewards[recharge].state);
}
PointsBar::State PointsBar::best() const {
  State best = nothing;
  for (const Box& box : boxes_) best = std::max(best, stateOf(box));
  return best;
}
void PointsBar::lookAtBest(Node list) {
  // A single box needs no scrolling, and the division below would be by 0.
  if (boxes_.size() < 2) return;
  const bool areReached = points() >= boxes_.back().tier.points;
  // Of equal boxes the first wins. Once the last tier is reached its box ranks at least as
  // lastOfAll, so the list can rest at its end.
  const auto found = std::ranges::max_element(boxes_, {}, [&](const Box& box) {
    return areReached && &box == &boxes_.back() ? std::max(lastOfAll, stateOf(box)) : stateOf(box);
  });
  const int64_t place = found - boxes_.begin();
  // Scrolls only if the best place has changed, so that a redraw doesn't undo the player's own
  // scrolling. Place 2 of 5 boxes gives 2 / 4 = 0.5.
  if (std::exchange(lookedAt_, place) != place) list.scrollTo(double(place) / double(boxes_.size() - 1));
}

void PointsBar::drawBar(Node bar) const {
  std::vector<int64_t> thresholds;
  for (const Box& box : boxes_) thresholds.push_back(box.tier.points);
  CommonUI::fillStageBar(bar, thresholds, points(), 0.5);
}
void PointsBar::draw(Node node, int64_t index) {
  const Box& box = boxes_[index];
  node.child("Points").setText(box.tier.points);
  drawReward(node.child("Normal"), box, normal);
  drawReward(node.child("Recharge"), box, recharge);
}
void PointsBar::drawReward(Node node, const Box& box, int64_t kind) {
  const auto& [items, state] = box.rewards[kind];
  node.setActive(state != nothing);
  node.child("Taken").setActive(state == taken);
  effects_.keep(node, state >= needsRecharge ? "Prefabs/VFX/UI/Fx_UI_juqingbaoxiang" : "");

  const Node cells = node.child("Items");
  // Nothing to claim: the box loses the press it may have had, and its items get ordinary cells
  // with a way back.
  if (state < needsRecharge) {
    node.onPress({});
    return showItemCells(cells, items, wayBack());
  }
  // Holds the tier's id and not the box, as boxes_ is replaced at the next count.
  Callback<> claim = [tier = box.tier.id, kind] { claimTier(tier, kind); };
  if (state == needsRecharge) claim = offerRecharge;
  node.onPress(claim);
  // Without this the items would be added to those of the last drawing.
  clearCells(cells);
  for (const auto& item : items) ItemDisplay::showItem(cells, item);
}

void PointsBar::claimAll() const {
  // The offer comes only if no box has a higher state. Otherwise something can be claimed now, and
  // that goes first.
  if (best() == needsRecharge) offerRecharge();
  else claimTier(0, normal);
}
// Cancelling does nothing more. Agreeing opens the recharge screen with a way back to the daily
// screens.
void PointsBar::offerRecharge() {
  constexpr int64_t rechargeScreen = 225;
  CommonNotice::confirm(
      {.title = phrase("Convoy_Whole_Text23"),
       .content = phrase("Rc_chongzhi"),
       .buttons = {
           {phrase("CANCEL"), {}, "Atlas00/H00_btn_da02"},
           {phrase("SURE"),
            [](bool) { UIJumpManager::jumpToFunction(rechargeScreen, DailyScreenManager::wayBackHere()); },
            "Atlas00/H00_btn_da01"}}});
}

}  // namespace layer
