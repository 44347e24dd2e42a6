/*
 * Checks how the memory that servers keep of one player turns answers into changes of bag, purse,
 * mail, market, room and arena. Messages are encoded as records and heard by a Character; answers
 * written as text run against it and a ServerMemory; then the remembered records are decoded again
 * and compared. A change is therefore seen only through what the character would tell the game
 * later. Each test starts with the same small purse and bag, and its steps build on one another.
 */
#include "app/Answers.h"

#include "core/codec.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "schema/ArenaManager.h"
#include "schema/BestPlayersManager.h"
#include "schema/ConstellationManager.h"
#include "schema/DragonFireEquipManager.h"
#include "schema/EquipManager.h"
#include "schema/MSG_xy.h"
#include "schema/MailManager.h"
#include "schema/MarketManager.h"
#include "schema/PetManager.h"
#include "schema/SeatManager.h"
#include "tests/Game.h"

namespace {

// Pairs a message's id with its encoded bytes, the form in which a character hears it. An empty
// message made into a record also serves as a question: rememberedRecords() takes it and gives
// back what is known of that kind.
template <class Told>
headless::Record recordOf(const Told& told) {
  return {Told::id, encode(told)};
}

// The purse holds 30 of currency 0, 100 of 1 and 50 of 11, which prices name as items 1000, 1001
// and 1011. The bag holds two stacks of 2005 with the ids 61 and 62, and the pieces 63 to 65. Of
// these, 2006 and 2007 share a DetailedType and so compete for one place, while 2008 has another.
struct Kept : Game {
  Kept() {
    table(
        "Item",
        "ID BagType ItemType Order DetailedType\n2005 1 2 0 0\n2006 1 8 1 3\n2007 1 8 2 3\n2008 1 8 1 4\n");
    who.hear(recordOf(msg::GS2U_currency_list{{{0, 30}, {1, 100}, {11, 50}}}));
    who.hear(recordOf(msg::GS2U_item_bag_list{
        {{.m_bag_type = 1,
          .m_capacity = 40,
          .m_item_list = {{61, 2005, 4}, {62, 2005, 3}, {63, 2006, 1}, {64, 2007, 1}, {65, 2008, 1}}}}}));
  }

  // Runs an answer against the player and the shared memory. Only the number of records is kept,
  // so 0 means that the answer changed nothing worth telling.
  int64_t does(std::string_view answered) {  // returns how many records the player got
    int64_t told = 0;
    answer(answered, {.serverMemory = known, .player = &who, .send = [&](const auto&) { ++told; }});
    return told;
  }

  // Each stack in a bag, by its item: "2005x4 2005x3".
  std::string bag(int64_t number) const {
    // The text follows the order of the remembered list, so tests see not only the amounts but
    // also where a changed stack ends up.
    std::string text;
    for (const auto& one : who.bags({number}).m_bag_list)
      for (const auto& stack : one.m_item_list)
        text += str(text.empty() ? "" : " ", stack.m_cfg_id, "x", stack.m_amount);
    return text;
  }
  // The found entry is used without a check, so type has to be one that the purse lists: 0, 1 or
  // 11 in these tests.
  int64_t money(int64_t type) {
    msg::GS2U_currency_list purse;
    decode(who.rememberedRecords(recordOf(purse)).at(0).bytes, purse);
    return std::ranges::find(purse.m_currencyList, type, &msg::Currency::m_id)->m_value;
  }

  Character who;
  ServerMemory known;
};

// Writes down what a player lacks when a price can't be paid. The witness is one static pointer,
// set on construction and cleared on destruction, so only one of these may live at a time, and it
// must not outlive the payment that it watches.
struct Missing final : Character::Witness {
  Missing() { Character::witness = this; }
  ~Missing() { Character::witness = nullptr; }
  void pays(const Cost&) override {}
  void gains(const Cost&) override {}
  void lacks(const List<Cost>& costs) override {
    for (const Cost& cost : costs) told += str(cost.item, "x", cost.count, " ");
  }
  std::string told;
};

// Pieces take a cell each. Five are taken at first, so 34 more make 39 and the next one fills all
// 40, which adds ten cells. Another 25 make 65: ten more cells would give 60, too few, so it grows
// to 70.
TEST_F(Kept, TheBagGrowsAsSoonAsItIsFull) {
  auto cells = [&] { return who.bags({1}).m_bag_list[0].m_capacity; };
  who.gain({{2006, 34}});
  EXPECT_EQ(cells(), 40) << "39 of them are taken";
  who.gain({{2006, 1}});
  EXPECT_EQ(cells(), 50);
  who.gain({{2006, 25}});
  EXPECT_EQ(cells(), 70);
}

TEST_F(Kept, PricesAreTakenFromWhereSuchThingsAre) {
  // The five of 2005 use up the stack of 4 and take 1 from the stack of 3. The 45 of item 1000
  // take all 30 of currency 0 and the missing 15 from currency 11, which falls from 50 to 35.
  who.pay({{2005, 5}, {1001, 40}, {1000, 45}});
  EXPECT_EQ(bag(1), "2006x1 2007x1 2008x1 2005x2") << "the first stack is gone, the second one less";
  EXPECT_EQ(money(1), 60);
  EXPECT_EQ(money(0), 0);
  EXPECT_EQ(money(11), 35) << "diamonds stand in for bound ones";
  // What is missing is added up over the whole price. Two of 2005 are left, so 1 and 2 in separate
  // entries lack one. With 35 of currency 11 left, 20 of item 1000 leave 15 for the 16 of item
  // 1011, and 37 of item 1000 lack two, which are named as item 1011.
  const std::pair<List<Cost>, std::string_view> tooMuch[] = {
      {{{2005, 2}, {1001, 61}}, "1001x1 "},
      {{{2005, 1}, {2005, 2}}, "2005x1 "},
      {{{1000, 20}, {1011, 16}}, "1011x1 "},
      {{{1000, 37}}, "1011x2 "}};
  for (const auto& [costs, missing] : tooMuch) {
    // It stands inside the loop so that each price starts with an empty note and the witness is
    // cleared before the next one registers.
    const Missing noted;
    EXPECT_THROW(who.pay(costs), Character::CantPay);
    EXPECT_EQ(noted.told, missing);
  }
  EXPECT_EQ(bag(1), "2006x1 2007x1 2008x1 2005x2") << "whoever can't pay all of it pays nothing";
  EXPECT_EQ(money(1) * money(11), 60 * 35);
  who.pay({{2005, 2}, {1001, 60}, {1000, 20}, {1011, 15}});
  EXPECT_EQ(bag(1), "2006x1 2007x1 2008x1");
  EXPECT_EQ(money(1) + money(11), 0);
}

// The first payment leaves 40 of 100 coins, so the second one of 60 fails and takes the first back
// with it. The market's "once" isn't used up either: the same purchase works in the next answer
// and leaves 40.
TEST_F(Kept, AnAnswerThatCantBePaidHasNotHappened) {
  EXPECT_EQ(does("pay([[1001, 60]]) once(market 1, pay([[1001, 60]]) gain([[2005, 1]]))"), 1)
      << "they only hear that";
  EXPECT_EQ(money(1), 100);
  does("once(market 1, pay([[1001, 60]]) gain([[2005, 1]]))");
  EXPECT_EQ(money(1), 40);
}

// Sending away player 8 doesn't touch the room of player 1001. Only their own id, or the end of
// the whole room, sets it back to 0.
TEST_F(Kept, WhoeverIsSentAwayIsInNoRoom) {
  who.introduce(1001, "Mira", 60, 1004);
  for (const char* end : {"GS2U_KickRoomPlayerResult(m_playerID 1001)", "GS2U_DisbandRoom()"}) {
    does("GS2U_RoomShortInfo(m_mapAI 5, m_dungeonID 401101) GS2U_KickRoomPlayerResult(m_playerID 8)");
    EXPECT_EQ(who.room(), 401101);
    does(end);
    EXPECT_EQ(who.room(), 0) << end;
  }
}

// Six of 2005 join the first stack, 4 + 6 = 10, and the changed stack moves to the end of the
// list. Sorting then merges 3 and 10 into one stack of 13.
TEST_F(Kept, WhatIsGainedJoinsWhatIsThere) {
  who.gain({{2005, 6}, {2006, 2}, {1011, 5}});
  EXPECT_EQ(bag(1), "2005x3 2006x1 2007x1 2008x1 2005x10 2006x1 2006x1") << "pieces lie alone";
  EXPECT_EQ(money(11), 55);
  does("sort(1)");
  EXPECT_EQ(bag(1), "2005x13 2006x1 2007x1 2008x1 2006x1 2006x1");
}

// Splitting 3 off the stack of 4 leaves 1 under the old id and puts 3 into a new stack. Stack 62
// is emptied by dropping 2 and then 1, so the third drop finds no stack and tells nothing.
TEST_F(Kept, StacksAreSplitAndUsedUp) {
  EXPECT_EQ(does("split(61, 4)"), 0) << "nothing would be left";
  does("split(61, 3)");
  EXPECT_EQ(bag(1), "2005x3 2006x1 2007x1 2008x1 2005x1 2005x3");
  does("drop([62], 2)");
  does("drop([62], 1)");
  EXPECT_EQ(does("drop([62], 1)"), 0);
  EXPECT_EQ(bag(1), "2006x1 2007x1 2008x1 2005x1 2005x3");
}

// The pieces 63 and 64 are of the same kind, so when 64 is put on last, 63 goes back to bag 1.
// Piece 65 belongs elsewhere and stays.
TEST_F(Kept, APieceTakesTheOldOnesPlace) {
  does("move([63, 65, 64], 9)");
  EXPECT_EQ(bag(9), "2008x1 2007x1");
  EXPECT_EQ(bag(1), "2005x4 2005x3 2006x1");
  who.moveStack(64, 1);
  EXPECT_EQ(bag(9), "2008x1");
}

// Two at 20 make 40, of which 38 arrive by mail; one at 20 for currency 11 brings 19, so a
// twentieth is kept both times. The three offered at 21 come back unsold in a mail of their own.
TEST_F(Kept, AFairOfferIsSoldLessTheTaxAndADearOneComesBack) {
  table("Item", "ID BagType ItemType PriceType\n2005 1 2 [[1,20,10,60]]\n");
  auto mails = [this] {
    msg::GS2U_RequestMailHeadRet all;
    decode(who.rememberedRecords(recordOf(all)).at(0).bytes, all);
    std::string text;
    for (const auto& mail : all.m_head_list)
      text += str(mail.m_mailID, ": ", mail.m_items[0].m_item_id, "x", mail.m_items[0].m_count, " ");
    return text;
  };
  does("post(\"Tom\", \"Here.\", [[1001, 0]])");  // no mail: it would be empty
  does("post(\"Tom\", \"Here.\", [[1001, 7]]) sell(61, 2, 1, 20) sell(62, 3, 1, 21)");
  EXPECT_EQ(bag(1), "2006x1 2007x1 2008x1 2005x2");
  does("sell(61, 1, 1, 20)");
  msg::GS2U_ConsignmentBankSelfRet offered;
  decode(who.rememberedRecords(recordOf(offered)).at(0).bytes, offered);
  ASSERT_EQ(offered.m_info.size(), 3);
  // The offer made last is the third entry. Withdrawing it puts its one piece back, so the bag
  // reads the same as before the offer.
  does(str("withdraw(", offered.m_info[2].m_index, ")"));
  EXPECT_EQ(bag(1), "2006x1 2007x1 2008x1 2005x2");
  does("trade(500)");
  EXPECT_EQ(mails(), "1: 1001x7 2: 1001x38 3: 2005x3 ");
  EXPECT_EQ(does("trade(500)"), 0) << "nothing is sold twice";
  does("sell(61, 1, 11, 20)");
  answer("trade(500)", {.serverMemory = known, .player = &who, .time = 7200, .send = [](const auto&) {}});
  msg::GS2U_ConsignmentBankRecordRet trades;
  decode(who.rememberedRecords(recordOf(trades)).at(0).bytes, trades);
  EXPECT_EQ(trades.m_current_num, 19) << "diamonds wait at the market";
  EXPECT_EQ(trades.m_info.back().m_time, 7200) << "then it was sold, whenever they come back";
}

// Quality and stars are kept apart from the stack, in a list that is looked up by the stack's id.
// They have to survive both ways back, withdrawing an offer and failing to sell it, though the
// piece leaves the bag in between.
TEST_F(Kept, EquipmentComesFromTheMarketInItsQuality) {
  auto pieces = [this] {  // each piece with its quality and stars
    msg::GS2U_EqUpdate known;
    who.recall(known);
    std::string text;
    for (const auto& stack : who.stacks(1))
      if (const auto piece = lookUp(known.m_eqs, stack.m_id, &msg::EquipPiece::m_equid))
        text += str(piece->m_cfg_id, " ", piece->m_character, " ", piece->m_star, " ");
    return text;
  };
  who.dropStack(63), who.dropStack(64), who.dropStack(65);
  who.gain({.m_cfg_id = 2006, .m_character = 4, .m_star = 2}, 1);
  auto sells = [this] { does(str("sell(", who.stacks(1).back().m_id, ", 1, 11, 300)")); };
  sells();
  EXPECT_EQ(pieces(), "");
  msg::GS2U_ConsignmentBankSelfRet goods;
  ASSERT_TRUE(who.recall(goods));
  does(str("withdraw(", goods.m_info[0].m_index, ")"));
  EXPECT_EQ(pieces(), "2006 4 2 ");
  sells();
  does("trade(500)");
  EXPECT_EQ(pieces(), "2006 4 2 ") << "too dear";

  const msg::U2GS_RequestInSell asked{.m_itemid = 2007, .m_num = 2, .m_star = 1, .m_equipCharacter = 3};
  // The answer "deliver()" has no arguments. What is bought, how many and in which quality comes
  // from the request that is passed along, here two pieces of 2007 with quality 3 and one star.
  answer(
      "deliver()",
      {.serverMemory = known, .player = &who, .request = recordOf(asked), .send = [](const auto&) {}});
  EXPECT_EQ(pieces(), "2006 4 2 2007 3 1 2007 3 1 ");
}

// The player starts at 120. Beating the nameless rival at 100 brings in Anna at 90 in its stead;
// beating Tom at 80 sends him to 100. A win against place 90 then changes nothing, as 80 is better
// already.
TEST_F(Kept, WhoeverLosesTheirPlaceInTheArenaTakesThePlayers) {
  who.introduce(1001, "Mira", 30, 1);
  const msg::ArenaRival tom{80, {.m_player_id = 7, .m_name = "Tom"}}, robot{100},
      mira{120, {.m_player_id = 1001, .m_name = "Mira"}};
  known.namedTexts["anna"] =
      "GS2U_ArenaPlayerInfo(m_playerList [(m_rankNumber 90, m_player (m_name \"Anna\"))])";
  who.hear(recordOf(msg::GS2U_ArenaPlayerInfo{.m_rankNumber = 120, .m_playerList = {robot, tom, mira}}));
  auto places = [this] {
    msg::GS2U_ArenaPlayerInfo arena;
    decode(who.rememberedRecords(recordOf(arena)).at(0).bytes, arena);
    std::string text = str(arena.m_rankNumber, ":");
    for (const auto& fighter : arena.m_playerList)
      text += str(" ", fighter.m_player.m_name, " ", fighter.m_rankNumber);
    return text;
  };
  does("rise(100, {anna})");
  EXPECT_EQ(places(), "100: Anna 90 Tom 80 Mira 100") << "a robot makes room for the next rival";
  does("rise(80, {anna})");
  EXPECT_EQ(places(), "80: Anna 90 Tom 100 Mira 80");
  does("rise(90, {anna})");
  EXPECT_EQ(places(), "80: Anna 90 Tom 100 Mira 80") << "nobody falls by winning";
  // Of the three on offer, places 90 and 80 don't stand above the player's own 80. Only Nell at 60
  // does, so she takes Anna's entry.
  does(
      "meet(GS2U_ArenaPlayerInfo(m_playerList [(m_rankNumber 90), (m_rankNumber 80),"
      " (m_rankNumber 60, m_player (m_name \"Nell\"))]))");
  EXPECT_EQ(places(), "80: Nell 60 Tom 100 Mira 80") << "only who stands above is another rival";
}

// The second message names pet 6 with only a star, so its level 1 has to stay. Counting 4 onto the
// level 2 of pet 5 gives 6. The list is sorted by id before the checks, so its order doesn't
// matter here.
TEST_F(Kept, WhatIsAmendedJoinsTheEntryThatItNames) {
  does("amend(GS2U_PetUpdate(m_pets [ (m_pet_id 5, m_pet_lv 2), (m_pet_id 6, m_pet_lv 1)]))");
  does(
      "amend(GS2U_PetUpdate(m_pets [(m_pet_id 6, m_star 3)])) count(GS2U_PetUpdate(m_pets [(m_pet_id 5)]), "
      "m_pet_lv, 4)");
  msg::GS2U_PetUpdate pets;
  who.recall(pets);
  ASSERT_EQ(pets.m_list.size(), 2);
  std::ranges::sort(pets.m_list, {}, &msg::GrowthEntry::m_id);
  EXPECT_EQ(pets.m_list[0].m_level, 6);
  EXPECT_EQ(pets.m_list[1].m_level, 1);
  EXPECT_EQ(pets.m_list[1].m_star, 3);
}

// Telling of pet 5 a second time replaces its entry and moves it behind pet 6. That is why the
// first entry has level 3 and the second one level 2.
TEST_F(Kept, UpdatesGoOnWithWhatWasToldBefore) {
  auto pets = [&] {
    msg::GS2U_PetUpdate pets;
    for (const auto& record : who.rememberedRecords(recordOf(pets))) decode(record.bytes, pets);
    return pets.m_list;
  };
  EXPECT_TRUE(pets().empty());
  auto tell = [&](int64_t id, int64_t level) {
    msg::GS2U_PetUpdate news;
    news.m_list = {{.m_id = id, .m_level = level}};
    who.hear(recordOf(news));
  };
  tell(5, 1);
  tell(6, 3);
  tell(5, 2);
  ASSERT_EQ(pets().size(), 2);
  EXPECT_EQ(pets()[0].m_level, 3);
  EXPECT_EQ(pets()[1].m_level, 2);
}

// Ida and Ann both have 3, and the one who was named first keeps the better rank. Ranking by a
// field that the entries don't have throws instead of leaving them unsorted.
TEST_F(Kept, WhoHasMostStandsFirst) {
  does(
      "rank(GS2U_TopRank(m_type 10, m_topPlayers [(m_name \"Ida\", m_value 3), (m_name \"Tom\", m_value 9), "
      "(m_name \"Ann\", m_value 3)]), m_value)");
  msg::GS2U_TopRank told{.m_type = 10};
  ASSERT_TRUE(decode(who.rememberedRecords(recordOf(told)).at(0).bytes, told));
  std::string order;
  for (const auto& player : told.m_topPlayers) order += str(player.m_rank, player.m_name, ' ');
  EXPECT_EQ(order, "1Tom 2Ida 3Ann ");
  EXPECT_THROW(does("rank(GS2U_TopRank(), m_size)"), std::exception);
}

// The last record repeats the first four numbers of an entry and only its level differs, so it
// replaces that entry. Five records about two places thus leave two entries.
TEST_F(Kept, PlacesOfTheDragonFireAreToldApartByWhereTheyAre) {
  for (int64_t place : {1, 2, 1})
    who.hear(recordOf(msg::GS2U_dragon_flame_push_pos_info{{{1, 1, 1, place}}}));
  who.hear(recordOf(msg::GS2U_dragon_flame_push_pos_info{{{1, 1, 1, 2, 0, 3}}}));
  msg::GS2U_dragon_flame_push_pos_info places;
  decode(who.rememberedRecords(recordOf(places)).at(0).bytes, places);
  ASSERT_EQ(places.m_pos_list.size(), 2);
  EXPECT_EQ(places.m_pos_list[1].m_level, 3);
}

}  // namespace
