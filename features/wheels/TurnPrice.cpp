/*
 * Works out what turns of a wheel cost, writes that as text and has the player pay. of() sorts the
 * wheel's ways of paying into ticket and money; text() and pay() then branch on which of the two
 * are set and on `both`. Where payment is settled or left to the server, control goes on to
 * `paid`.
 */
#include "features/wheels/TurnPrice.h"

#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/wheels/WheelManager.h"
#include "host/Texts.h"
#include "screens/Screen.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

TurnPrice TurnPrice::of(const msg::RouletteRecord& wheel) {
  constexpr int64_t item = 1;
  const auto& ways = wheel.m_pro_list;
  // Which way of paying is the ticket: a single one if it takes an item; of two the second
  // if it takes an item, else the first.
  auto isTicket = [&](int64_t place) {
    if (ways.size() == 1) return ways[0].m_way == item;
    return place == (ways[1].m_way == item ? 1 : 0);
  };
  TurnPrice price;
  for (int64_t i = 0; i < std::min<int64_t>(ways.size(), 2); ++i) {
    const auto& way = ways[i];
    const Cost cost{way.m_param1, way.m_param2};
    // A count of 0 or less leaves that price unset. So a ticket from here has a count above 0,
    // which pay() needs when it divides by it.
    if (cost.count > 0) (isTicket(i) ? price.ticket : price.money) = cost;
  }
  // Two ways of the same program are due together; a single way never sets this.
  price.both = ways.size() > 1 && ways[0].m_program == ways[1].m_program;
  return price;
}

std::string TurnPrice::text() const {
  auto icon = [](const Cost& cost) { return str("<Item size=38 style=1 cfgid=", cost.item, ">"); };
  auto amount = [](const Cost& cost) { return WheelManager::colouredPrice(cost.item, cost.count); };
  if (ticket && money)
    return phrase(
        both ? "TurnPrice_Both" : "RotaryNewText17", icon(*ticket), amount(*ticket), icon(*money),
        amount(*money));
  const auto& only = ticket ? ticket : money;
  return only ? phrase("RotaryNewText14", icon(*only), amount(*only)) : "";
}

void TurnPrice::pay(int64_t turns, const Mark& asksNoMore, Callback<> paid, const WayBack& around) const {
  if (!ticket && !money) return print("消耗道具数据异常，请检查配置");
  if (!ticket) return layer::pay(money->times(turns), "货币不足", paid, around);
  if (money && both) return layer::pay({ticket->times(turns), money->times(turns)}, {}, paid, around);

  using namespace ServerValueManager;
  const auto [name, byDayOfMonth] = asksNoMore;
  const auto asks = byDayOfMonth ? isNewDayOfMonth : isNewDayFor;
  const auto settle = byDayOfMonth ? markDayOfMonth : markToday;
  // Only whole turns count as covered: with 7 tickets at 2 a turn, 7 / 2 = 3 turns are, so of 5
  // turns 2 are lacking.
  const int64_t lacking = turns - ticket->held() / ticket->count;
  if (lacking <= 0) return paid();
  if (money && !asks(name))
    return byDayOfMonth ? paid() : layer::pay(money->times(lacking), "货币不足", paid, around);
  // Without a money price the tickets themselves have to be bought: 5 turns at 2 with 7 held need
  // 10 - 7 = 3 more.
  if (!money)
    return ShopManager::openQuickPurchase(
        ticket->item,
        {.way = around, .first = math::difference(math::product(ticket->count, turns), ticket->held())});
  // The name is only a view, in spin() of a temporary string, so the callback keeps a copy for
  // when the player answers.
  CommonNotice::BuyAndUsePanel.Open(
      {.itemId = ticket->item,
       .count = lacking,
       .currencyType = CurrencyType::ofItem(money->item),
       .unitPrice = money->count,
       .callback =
           [paid, settle, name = std::string(name)](bool isSettled) {
             if (isSettled) settle(name);
             paid();
           },
       .leave = around.leave,
       .back = around.back});
}

}  // namespace layer
