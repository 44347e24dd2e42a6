/*
 * Shows the stages of a fund, sells them for diamonds and lets the player claim what they pay
 * back. stages() turns the fund's terms and the player's record into rows, from which the page,
 * the red dot and the entry in the hub all follow. A row that is claimable can mean either a
 * purchase or a payout; bought() tells the two apart.
 */
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "shared/player/Currencies.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;
using Row = ActivityKind::Row;

// A fund is sold in stages, each to players who have recharged enough, and later pays back more than it has
// cost. It shows for a while after its sale has ended.
namespace {

bool isOnSale(const Activity& fund) { return timer::time() <= double(fund.m_endTime); }

struct Price {
  int64_t costs = 0, gives = 0;
};
// A stage without a price gives zeros, and stages() doesn't offer a stage that costs 0.
Price priceOf(const Activity& fund, int64_t stage) {
  for (const auto& price : fund.m_salesFunds.m_spent_list)
    if (price.m_index == stage) return {price.m_spent, price.m_ret_num};
  return {};
}

auto bought(const Player& player, int64_t stage) {  // nothing: the player hasn't bought it
  return lookUpIf(
      player.m_funds_list, [=](const auto& mine) { return mine.m_index == stage && mine.m_buy_funds; });
}

List<Row> stages(const Activity& fund, const Player& player) {
  List<Row> rows;
  // Without rows the fund also leaves the hub, because its kind is hidden without them.
  if (double(fund.m_showEndTime) < timer::time()) return rows;
  const auto& terms = fund.m_salesFunds.m_cond_list;
  // Rows carry the position in m_cond_list, while prices and purchases are found by the stage's
  // m_index. If 500 must be recharged and the player has 300, the row stays open.
  for (int64_t i = 0; i < terms.size(); ++i) {
    // Must come before the tests for the sale: a stage that was bought pays out even after the
    // sale has ended.
    if (const auto mine = bought(player, terms[i].m_index))
      rows.push_back({mine->m_get_award ? Row::done : Row::claimable, i});
    else if (
        player.m_id && terms[i].m_recharge <= player.m_recharge && isOnSale(fund) &&
        priceOf(fund, terms[i].m_index).costs > 0)
      rows.push_back({Row::claimable, i});
    else rows.push_back({Row::open, i});
  }
  return rows;
}

ActivityKind::Dot dot(const Activity& fund, const Player& player) {  // not for stages that are only for sale
  return {.red = std::ranges::any_of(stages(fund, player), [&](const Row& row) {
            return row.state == Row::claimable &&
                   bought(player, fund.m_salesFunds.m_cond_list[row.index].m_index);
          })};
}

class Panel final : public ActivityPage {
  List<Line> lines() override {
    List<Line> lines;
    for (const Row& row : stages(activity(), player())) {
      const auto& terms = activity().m_salesFunds.m_cond_list[row.index];
      const Price price = priceOf(activity(), terms.m_index);
      const bool isDue = row.state == Row::claimable;
      Line line{
          .text = phrase("PromotionPage_Recharge", terms.m_recharge),
          .progress = partText(player().m_recharge, terms.m_recharge),
          .items = {currencyCell(CurrencyType::diamonds, price.gives)}};
      // Here the two meanings of claimable part: a bought stage gets a button to take, any other
      // one a button to buy and its price.
      if (bought(player(), terms.m_index)) {
        line.button = takeButton(isDue, row.state == Row::done, actionCallback(Action::claim, terms.m_index));
      } else {
        const Callback<> buy =
            afterPaying(CurrencyType::diamonds, price.costs, actionCallback(Action::buy, terms.m_index));
        // A stage that can't be bought now keeps its button and price, but has no callback.
        line.button = {phrase("MonthCard_Buy"), isDue ? buy : Callback<>(), isDue};
        line.costs = {currencyCell(CurrencyType::diamonds, price.costs)};
      }
      lines.push_back(std::move(line));
    }
    return lines;
  }
  // The later of the fund's two times, as payouts can still be claimed once m_endTime has passed.
  int64_t ends() const override { return activity().m_showEndTime; }
};

constexpr Screen<int64_t> PromotionFundPanel = pageCard("ui/PromotionNew/PromotionNew_Fund");
const ActivityKind kind{
    {.type = funds,
     .rows = stages,
     .hiddenWithoutRows = true,
     .dot = dot,
     .page = &PromotionFundPanel,
     .gives = [](const Activity& fund, const msg::ActivityAction& claim) {
       // The terms name an amount of diamonds rather than a list of items, so the cell is made
       // from the stage's price.
       return List<ItemCellData>{currencyCell(CurrencyType::diamonds, priceOf(fund, claim.m_index).gives)};
     }}};

}  // namespace

SCREEN(PromotionFundPanel, Panel)

}  // namespace layer
