/*
 * Checks how payments are deducted before the server's news of the new amounts arrives. Spent::on
 * names what a purchase will cost and returns the callback to run once it succeeds; from then
 * until matching news or a time limit the amount counts as due, and left is what remains after it.
 */
#include "shared/buying/Spent.h"

#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "shared/player/CurrencyItem.h"
#include "tests/Game.h"

namespace {

using CurrencyItem::boundDiamonds, CurrencyItem::diamonds;
constexpr int64_t ticket = 20001, card = 20002;

struct Payments : InGame {
  Payments() {
    table("Item", "ID Name BagType\n20001 Ticket 1\n20002 Card 1\n");
    own(ticket, 9), own(card, 9);
    money(0, 100);
  }
  static void pay(int64_t item, int64_t amount) { Spent::on({{item, amount}})(); }
};

TEST_F(Payments, EachNewsOfAnItemSettlesTheOldest) {
  const msg::BagItemRecord some{.m_id = 5, .m_cfg_id = ticket, .m_amount = 5},
      more{.m_id = 6, .m_cfg_id = ticket, .m_amount = 4};
  const struct {
    std::string_view about;
    int64_t item;
    Function<void()> tell;
  } cases[] = {
      {"as many have come as went", ticket, [&] { own(ticket, 9); }},
      {"two stacks in one", ticket, [&] { receive(msg::GS2U_item_bag_change{1, 100, 0, {some, more}, {}}); }},
      {"a stack is gone", ticket, [&] { own(ticket, 0); }},
      {"all bags", ticket, [&] { receive(msg::GS2U_item_bag_list{{{1, 100, 0, {some, more}}}}); }},
      {"a currency", boundDiamonds, [&] { money(0, 100); }},
      {"all currencies", boundDiamonds, [&] { receive(msg::GS2U_currency_list{{{0, 100}, {11, 100}}}); }}};
  // 4 and 2 are paid, so 6 are due. News of the card or of another currency changes nothing; the
  // first news of the item itself settles the 4, the second the 2.
  for (const auto& [about, item, tell] : cases) {
    SCOPED_TRACE(about);
    for (const int64_t amount : {4, 2}) pay(item, amount);
    own(card, 8);
    money(1, 7);
    EXPECT_EQ(Spent::due(item), 6);
    tell();
    EXPECT_EQ(Spent::due(item), 2);
    tell();
    tick(11);
  }
}

TEST_F(Payments, NewsMayComeAheadOfTheAnswer) {
  (void)Spent::on({{ticket, 3}});  // this purchase is refused
  const Callback<> paid = Spent::on({{ticket, 4}});
  // 9 - 4 = 5 is reported before the callback runs. Deducting the 4 again would leave 1.
  own(ticket, 5);
  paid();
  EXPECT_EQ(Spent::left(ticket), 5);
  pay(ticket, 2);
  EXPECT_EQ(Spent::left(ticket), 3);
}

TEST_F(Payments, NobodyWaitsForNewsForever) {
  pay(ticket, 4);
  tick(6);
  pay(ticket, 2);
  // The first payment is now 11 old and given up; the second, only 5 old, is still due.
  tick(5);
  EXPECT_EQ(Spent::due(ticket), 2);
  own(ticket, 3);
  EXPECT_EQ(Spent::due(ticket), 0);
}

TEST_F(Payments, WhereDiamondsStandInNoNewsOfBoundOnesIsAwaited) {
  money(11, 50);
  // The first price uses up all 100 bound ones, so the 30 come from diamonds alone: 50 - 30 = 20.
  // If that payment also waited for news of bound ones, the last news below would settle it
  // instead of the 10, and 20 would be left.
  for (const int64_t price : {100, 30}) pay(boundDiamonds, price);
  EXPECT_EQ(Spent::left(diamonds), 20);
  money(0, 40);  // the player has got others
  pay(boundDiamonds, 10);
  money(0, 30);
  EXPECT_EQ(Spent::left(boundDiamonds), 30);
}

}  // namespace
