/*
 * Draws one page for many types of activities, from reward lists and shops to exchanges, dungeons
 * and lucky draws. The rules registered for the type supply the rows and their states; the table
 * in kind() says which method turns a row into a line and which buttons stand below. A row's index
 * points into the list of the activity that its type uses, so each line method must read the list
 * that matches. Purchases and exchanges go through a dialog and whileListed before requestAction,
 * claims go there through actionCallback.
 */
#include "core/lastThatFits.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/promotions/ActivityConditions.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/promotions/activityEntries.h"
#include "features/promotions/activityGoods.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/player/Currencies.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptOrder.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// The page of activities that list something: rewards for what the player does, goods, or days.
class Panel final : public ActivityPage {
  // How the activities of a kind show.
  struct Kind {
    int64_t type = 0;
    // Pointers to members let the table in kind() name a method for each type; a type that names
    // none gets reward lines.
    Line (Panel::*line)(const Row&) = &Panel::reward;
    List<Button> (Panel::*buttons)() = nullptr;  // below the lines
    bool keepsOrder = false;                     // exchanges aren't sorted anew while the player looks
  };
  const Kind& kind() const;
  // Rules decide what the rows are and when they are due, kind() only how they look.
  const ActivityKind::Definition& rules() const { return ActivityKind::of(activity().m_type); }

  List<Line> lines() override {
    List<Line> lines;
    for (const Row& row : rows()) lines.push_back((this->*kind().line)(row));
    return lines;
  }
  List<Button> buttons() override { return kind().buttons ? (this->*kind().buttons)() : List<Button>(); }
  void subscribeToEvents() override { order_.forget(); }
  void looked() override {
    if (rules().looked) rules().looked(id());
  }

  List<Row> rows() {
    List<Row> rows = rules().rows ? rules().rows(activity(), player()) : List<Row>();
    if (!kind().keepsOrder) return rows;
    // The same panel can be handed another activity while it is open. The order kept for the last
    // one mustn't be applied to its exchanges.
    if (std::exchange(orderOf_, id()) != id()) order_.forget();
    return order_.of(
        std::move(rows), [this](const Row& row) { return activity().m_exchange_list[row.index].m_changeID; });
  }

  // Rewards

  Button claimButton(int64_t entry, Row::State state) const {
    // A reward whose limit is reached gets only a text, with nothing to press.
    if (state == Row::limitReached) return {phrase("PromotionPage_Limit")};
    return takeButton(state == Row::claimable, state == Row::done, actionCallback(Action::claim, entry));
  }

  const Entry& entryOf(const Row& row) const { return activity().m_activityList[row.index]; }
  // `used`: how much of the player's progress earlier claims have used up.
  Line lineOf(const Row& row, const ConditionWay& way, int64_t used = 0) const {
    const Entry& entry = entryOf(row);
    const bool isOpen = row.state == Row::open;
    // Earlier claims are taken off only while the row is open. Otherwise the full count is shown,
    // so that a reward which waits or is done doesn't seem unfinished.
    Line line{
        .text = way.tip,
        .progress = progressText(entry, isOpen ? used : 0),
        .items = cellsOf(entry),
        .button = claimButton(entry.m_id, row.state)};
    // A way to the place where progress is made is offered only while the reward is still open,
    // and only if the condition has such a way.
    if (isOpen && way.go) line.more = {phrase("YuyanNewDesc12"), way.go};
    return line;
  }
  Line reward(const Row& row) { return lineOf(row, wayOfEntry(entryOf(row), wayBack())); }
  Line rewardWithTicket(const Row& row) {
    Line line = reward(row);
    // Until the ticket is bought the button keeps its text but loses its callback, even if the
    // reward is due.
    if (!ticketSale(activity(), player()).isBought) line.button = {.text = line.button.text};
    return line;
  }
  Line rewardOfLogins(const Row& row) {
    const Entry& entry = entryOf(row);
    // Each claim uses up the whole target. After 3 claims of a reward for 7 logins, 21 are used,
    // so a player with 25 sees 4 of 7.
    const int64_t used = math::product(timesClaimed(player(), entry.m_id), targetOf(entry));
    return lineOf(row, wayOfEntry(entry, wayBack()), used);
  }
  Line task(const Row& row) {
    return lineOf(row, wayOfTask(entryOf(row), wayBack()), usedProgress(entryOf(row), player()));
  }
  std::string progressText(const Entry& entry, int64_t used) const {
    std::string limit = limitText(entry.m_limit);
    // Also makes sure that there is a first condition, which is read below.
    if (entry.m_condition_list.empty() || SingleRecharges::payFor(entry)) return limit;
    int64_t count = math::difference(progressOf(entry, player()).count, used), target = targetOf(entry);
    // Progress in diamonds is shown as money. The count is rounded down, so that it doesn't seem
    // to reach the target early.
    if (countsDiamonds(entry.m_condition_list[0].m_conditionID)) {
      count = RechargeManager::moneyForRoundedDown(count);
      target = RechargeManager::moneyFor(target);
    }
    return str(partText(count, target), limit.empty() ? "" : "  ", limit);
  }

  Line recharge(const Row& row) {
    const auto& [reward, target, items] = activity().m_recharge_list[row.index];
    return {
        .text = phrase("PromotionPage_Recharge", GetNumberString(target)),
        .progress = partText(player().m_recharge, target),
        .items = cellsOf(items),
        .button = claimButton(reward, row.state)};
  }
  Line dayOfPay(const Row& row) {
    const auto& reward = activity().m_pay_list[row.index];
    // Claims and repeats name the day by m_order, not by the position of the row.
    const int64_t order = reward.m_order;
    const PayDay day = payDay(order, player());
    Line line{
        .text = phrase("PromotionPage_Day", order),
        .items = cellsOf(reward.m_itemList),
        .button = claimButton(order, row.state)};
    // Stands beside the claim button, not in its place, and only on the line of the present day.
    if (day.isToday && day.resets > 0)
      line.more = {phrase("PromotionPage_Again", day.resets), actionCallback(Action::makeUp, order), true};
    return line;
  }

  // Goods

  Line bundle(const Row& row) {  // the price of a bundle is that of its first item
    const Bundle& sold = activity().m_shop_list[row.index];
    Line line{.items = itemsOf(sold)};
    // addSale takes the first item for its dialog, so a line without items must end here.
    if (line.items.empty()) return line;
    const auto& price = sold.m_buyItem_list[0];
    // The callback holds copies of the ids, and whileListed ties it to the bundle as it was when
    // the line was drawn.
    addSale(
        line, {price.m_coinType, price.m_price}, countLeft(sold, player()),
        whileListed(&Activity::m_shop_list, sold, [id = id(), goods = sold.m_shopID](int64_t count) {
          return requestAction(id, Action::buy, goods, count);
        }));
    return line;
  }
  Line discount(const Row& row) {
    const Goods& goods = activity().m_dcs_shop[row.index];
    Line line{
        .text = goods.m_recommend == 1 ? phrase("PromotionPage_Recommended") : "",
        .items = {PromotionCenterManager::cellOf(goods)},
        .sparkles = goods.m_show == 1};
    // Goods are named by two ids: the goods id is sent as the index, the id of the shop as the
    // list.
    addSale(
        line, {goods.m_price.m_type, goods.m_price.m_count}, countLeft(goods, player()),
        whileListed(
            &Activity::m_dcs_shop, goods,
            [id = id(), goods = goods.m_goods_id, shop = goods.m_shop_id](int64_t count) {
              return requestAction(id, Action::buy, goods, count, shop);
            }));
    return line;
  }
  struct Price {
    int64_t currency = 0, amount = 0;
  };
  void addSale(Line& line, const Price& price, int64_t left, GoodsPurchase::Buys buys) {
    // A currency has its own number and also an item that stands for it. Cells and the dialog take
    // the item, the check of the player's money takes the number.
    const int64_t money = CurrencyType::asItem(price.currency);
    if (price.amount > 0) line.costs = {costCell(money, price.amount, PlayerInfo::amountOf(price.currency))};
    line.progress = leftText(left);
    // Returns before a callback is set, so what is sold out can't be pressed.
    if (left <= 0) {
      line.button = {phrase("PromotionPage_SoldOut")};
      return;
    }
    line.button = {
        phrase("MonthCard_Buy"), [price, left, money, buys, item = line.items[0], way = wayBack()] {
          // Worked out at the press, not when the line is drawn, so it counts the money the player
          // has then. At a price of 100, with money for 350 and 5 left, the result is 3.
          const int64_t paid = lastThatFits(left, [&](int64_t count) {
            return bool(PlayerInfo::checkCurrencyEnough(
                price.currency, math::product(price.amount, count)));  // diamonds may stand in for bound ones
          });
          // The dialog offers at least 1 even if the player can't pay for it, but never more than
          // are left.
          GoodsPurchase::PromotionBuyPanel.Open(
              {.item = item,
               .buyText = phrase("MonthCard_Buy"),
               .most = std::min(left, std::max<int64_t>(paid, 1)),
               .priceId = money,
               .price = price.amount,
               .buy = buys,
               .leave = way.leave,
               .back = way.back});
        }};
  }
  static std::string leftText(int64_t left) {
    // A stock of `plenty` or more shows no number, and a negative one shows as 0.
    return left < plenty ? phrase("PromotionPage_Left", std::max<int64_t>(left, 0)) : "";
  }

  Line exchange(const Row& row) {
    const Exchange& offer = activity().m_exchange_list[row.index];
    // The stock and the costs both set a limit: with 5 left and items for 2 exchanges, the dialog
    // allows 2.
    const int64_t stock = countLeft(offer, player()), most = std::min(stock, affordable(offer));
    Line line{.progress = leftText(stock)};
    line.items = cellsOf(offer.m_get_list);
    for (const Cost& cost : costsOf(offer))
      line.costs.push_back(costCell(cost.item, cost.count, exchangeableCount(cost.item)));
    // The text depends on the stock alone. A player who lacks the items still reads that this is
    // an exchange, but the button has no callback.
    line.button = {phrase(stock > 0 ? "PromotionExchangePanel_Exchange" : "PromotionPage_SoldOut")};
    if (most <= 0 || line.items.empty()) return line;
    auto make = whileListed(
        &Activity::m_exchange_list, offer, [id = id(), exchange = offer.m_changeID](int64_t count) {
          return requestAction(id, Action::exchange, exchange, count);
        });
    line.button.press = [item = line.items[0], most, make] {
      GoodsPurchase::PromotionExchangePanel.Open({.item = item, .most = most, .buy = make});
    };
    return line;
  }

  // A kind of dungeon that gives more while the activity runs.

  Line dungeon(const Row& row) {
    const auto& [function, times] = activity().m_multiItemList[0].m_multiType[row.index];
    return {
        .text = phrase(str("PromotionDouble_", function)),
        .progress = phrase("PromotionDuring_Times", times)};
  }
  List<Button> dungeonButtons() {
    // The first entry is read below, so an empty list has to leave here, without a button.
    if (activity().m_multiItemList.empty()) return {};
    // The kinds are copied for the callback, which then no longer needs the activity.
    List<int64_t> kinds;
    for (const auto& [kind, times] : activity().m_multiItemList[0].m_multiType) kinds.push_back(kind);
    return {{phrase("YuyanNewDesc12"), [kinds] { PromotedDungeonsPanel.Open(kinds); }}};
  }

  std::string picture() const {
    const auto& [atlas, place] = rules().picture;
    const auto& names = activity().m_pic_list;
    // The kind names an atlas and a place in m_pic_list. If any of it is missing, the empty result
    // hides the picture. Atlas "A" and name "3" give "A3/A3".
    if (atlas.empty() || place >= names.size() || names[place].empty()) return {};
    return str(atlas, names[place], "/", atlas, names[place]);
  }
  Controls others() override {
    return {
        {"Picture", showsWhile([this] { return !picture().empty(); }), sprite([this] { return picture(); })}};
  }

  List<Button> ticketButtons() {
    const TicketSale sale = ticketSale(activity(), player());
    // Asked before the sale itself, so that a ticket still shows as bought once the sale is over.
    if (sale.isBought) return {{phrase("PromotionTicket_Bought")}};
    if (!sale.isOn) return {};
    const auto& ticket = activity().m_ticket_list[0];
    return {
        {phrase(
             "PromotionTicket_Buy", priceText(ticket.m_type, ticket.m_price),
             timer::shortDateAndTime(sale.end)),
         afterPaying(
             ticket.m_type, ticket.m_price,
             whileListed(&Activity::m_ticket_list, ticket, actionCallback(Action::buy, 0)))}};
  }
  List<Button> luckyDrawButtons() {  // each draw has a price of its own
    // Draws count from 1, prices from 0: draw 3 costs all[2]. Before the player's record is there
    // the key is 0, which is raised to 1 to keep the position from going below 0.
    const int64_t next = std::max<int64_t>(player().m_lucky_cat_times.m_key, 1);
    const auto& all = activity().m_lucky_cat;
    // After the last price there are no more draws.
    if (next > all.size()) return {{phrase("PromotionPage_NoDraws")}};
    const int64_t price = all[next - 1].m_value;
    return {
        {str(phrase("PromotionPage_Draw"), " ", priceText(CurrencyType::diamonds, price)),
         afterPaying(CurrencyType::diamonds, price, actionCallback(Action::draw, next)), false, price}};
  }
  static std::string priceText(int64_t currency, int64_t price) {
    return str(GetNumberString(price), " ", ScriptCallHost::GetItemName(CurrencyType::asItem(currency)));
  }

  KeptOrder order_;      // of the exchanges
  int64_t orderOf_ = 0;  // the activity to which they belong
};

// Types that aren't in the table share `usual`, whose defaults give plain reward lines without
// buttons. An entry need only name what differs; luckyCat, for example, keeps the reward lines and
// adds its buttons.
const Panel::Kind& Panel::kind() const {
  static constexpr Kind usual,
      others[] = {
          {.type = doubleGain, .line = &Panel::dungeon, .buttons = &Panel::dungeonButtons},
          {.type = bundles, .line = &Panel::bundle},
          {.type = exchanges, .line = &Panel::exchange, .keepsOrder = true},
          {.type = ticketRewards, .line = &Panel::rewardWithTicket, .buttons = &Panel::ticketButtons},
          {.type = discounts, .line = &Panel::discount},
          {.type = loginRewards, .line = &Panel::rewardOfLogins},
          {.type = holidayPay, .line = &Panel::dayOfPay},
          {.type = rechargeRewards, .line = &Panel::recharge},
          {.type = dragonTasks, .line = &Panel::task},
          {.type = moreDragonTasks, .line = &Panel::task},
          {.type = luckyCat, .buttons = &Panel::luckyDrawButtons},
      };
  const Kind* special = lookUp(others, activity().m_type, &Kind::type);
  return special ? *special : usual;
}

// The four screens share one class, since what a page shows depends on the type of its activity
// and not on the screen.
const PanelClass panels[] = {
    PanelClass::of<Panel>(PromotionListPanel), PanelClass::of<Panel>(PromotionDragonTasksPanel),
    PanelClass::of<Panel>(PromotionRechargePanel), PanelClass::of<Panel>(PromotionLuckyCatPanel)};

}  // namespace
}  // namespace layer
