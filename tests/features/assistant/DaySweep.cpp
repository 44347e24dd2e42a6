/*
 * Plays the sweeping of daily dungeons, both through the page with its dialog and through sweep
 * and sweepAll directly. A sweep first gets what its plan needs, such as cards, a potion, bought
 * runs or tickets, then sends one U2GS_HelperMopUp and holds back the next sweep until it is over.
 * The tests act as the server, so order matters: an answer, then the new counts, then a tick. Bag,
 * purse and counts are told separately and may lag behind, and many cases are about not paying or
 * sweeping on such old numbers.
 */
#include "features/assistant/DaySweep.h"

#include "core/timer.h"
#include "headless/Networker.h"
#include "schema/ArenaManager.h"
#include "schema/BoneYardManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "schema/PromotionCenterManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "screens/detours.h"
#include "shared/player/Currencies.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/tapAgain.h"

using namespace AssistantManager;

namespace {

// Dungeons 501 and 502 take two of these tickets for a run, so three runs need six.
constexpr int64_t ticket = 1100029, bound = CurrencyType::boundDiamonds;
constexpr std::string_view page = "AiFridayLogicB", dialog = "AiFridayLogicBBash";

struct DaySweeps : InGame {
  // Handed to InGame's constructor, which runs before the tables and messages in the body below. A
  // fixture that passes its own function has to call this one itself, as PetsOnMondays does.
  static void potions() {
    table("Mapsetting", "ID MapAi UseExpWater\n2000000 999 []\n2000002 0 [[1,1100036],[2,1100037]]\n");
  }
  explicit DaySweeps(void (*give)() = potions) : InGame(80, give) {
    // The list is sorted by Order and not by ID: Pets (1) come before Mounts (2), while Bones and
    // Duels share 3 and follow their IDs. The row with order 0 stays out of the lists.
    table(
        "HelperSweep1New",
        "ID Describe Order BindingNeed NumberItem\n1 Mounts 2 [0,7] 0\n2 Pets 1 [] 801\n7 Bones 3 [] 0\n8 "
        "Duels 3 [] 0\n9 No "
        "0 [] 0\n");
    table(
        "DungeonBaseNew",
        "ID Type Oder CleanItem\n501 710 [1,1,1] [[1100029,2]]\n502 710 [1,1,2] [[1100029,2]]\n"
        "601 710 [2,1,1] []\n602 710 [2,1,2] [[1100099,1]]\n2120001 1 [] []\n");
    table("TowerDefPro", "ID CallBossConsume\n1 [0,3]\n2 [0,3]\n");
    table("ShopShow", "ID Type\n1 1\n");
    // Item 801 is the card that gives Pets another run, and its DailyCDCount of 2 limits it to two
    // a day. The ticket's GetWay 7 is the row of the Jump table that leads a player who lacks
    // tickets elsewhere.
    table(
        "Item",
        "ID Name BagType GetWay DailyCDType DailyCDCount\n801 Card 1 [] 7 2\n1100036 Potion 1 [] 0 0\n"
        "1100037 Sip 1 [] 0 0\n1100099 Pass 1 [] 0 0\n1100029 Ticket 1 [7] 0 0\n1000 Bound 0 [] 0 0\n");
    opens({150, 152, 185});
    receive(msg::GS2U_ActivityOpenList{{{140}, {142}, {63}}});
    // With the options off nothing is bought or drunk on the side; a test switches on just what it
    // is about.
    for (int64_t option : {buysRuns, buysTickets, drinksPotion, buysPotion}) daySweep(option).set(false);
    receive(msg::GS2U_VariantDataSet{
        .m_variant_type = 1, .m_info_list = {{181, int64_t(timer::time()) + 10000}}});
    own(ticket, 6);
    money(bound, 100);
    openScreen(2);
    tick();
    receive(dungeons);
    forgetSent();
  }
  // Tells nothing about the runs that are left. What waits behind this sweep starts after the
  // counts have been received too and about a second has passed.
  void end() {  // the server answers that the sweep is over
    receive(msg::GS2U_HelperMopUpRet{});
    forgetSent();
  }
  // The first group belongs to Pets, with 3 of 3 runs left, the second to Mounts, with 2 - 1 = 1
  // left. The number behind a dungeon's ID has to be 3 for it to be swept: 502 is chosen, though
  // 503 comes after it.
  const msg::GS2U_ActiveExtendDungeonInfo dungeons{
      {{.m_type = 1, .m_maxFightCount = 3, .m_dungeonList = {{501, 3}, {502, 3}, {503, 2}}},
       {.m_type = 2, .m_fightCount = 1, .m_maxFightCount = 2, .m_dungeonList = {{601, 3}}},
       {.m_type = 3, .m_maxFightCount = 2, .m_dungeonList = {{701, 2}}}}};
  msg::U2GS_HelperMopUp swept() { return sent<msg::U2GS_HelperMopUp>(); }
};

TEST_F(DaySweeps, TheHardestMasteredDungeonIsSwept) {
  EXPECT_EQ(column(page, "Entries", "Runs"), "Runs left: 3|Runs left: 1");
  press(page, "Entries/0/Btn_Sweep");
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept(), (msg::U2GS_HelperMopUp{1, 502, 1, 3, 0}));
  // The first sweep hasn't been answered, so a second press must not send another.
  press(dialog, "Btn_Sure");
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_HelperMopUpRet{.m_err_code = 4});
  EXPECT_NE(floatTexts(), "");
  receive(dungeons);
  tick(5);
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept().m_times, 3) << "whoever is refused can try again";
  unseen([] {});
  press(dialog, "Btn_Sure");
  forgetSent();
  // The answer comes while something else covers the dialog. The sweep has to survive that without
  // being sent again, and the dialog has to be gone afterwards.
  unseen([this] { receive(msg::GS2U_HelperMopUpRet{}); });
  EXPECT_FALSE(isOpen(dialog));
  EXPECT_EQ(
      std::ranges::count(headless::net::sentRecords(), msg::U2GS_HelperMopUp::id, &headless::Record::id), 0)
      << "a vote has only covered it";
  EXPECT_EQ(floatTexts(), "The runs are swept.");

  // One ticket short of the six that three runs take.
  own(ticket, 5);
  press(page, "Entries/0/Btn_Sweep");
  forgetSent();
  press(dialog, "Btn_Sure");
  EXPECT_EQ(floatTexts(), "You lack tickets to sweep.");
  EXPECT_TRUE(sentNothing());
}

TEST_F(DaySweeps, WhoeverWasToldACheaperTicketIsAskedOnceMore) {
  table("ItemShortcutShop", "ID ShopId\n1100029 1\n");
  daySweep(buysTickets).set(true);
  // Two of the six tickets are missing, so the dialog shows 2 x 10 = 20, and 2 x 300 = 600 after
  // the price has gone up.
  own(ticket, 4);
  money(bound, 900);
  const auto tell = [this](int64_t price) {
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1,
             50,
             {{.m_shopDataID = 5,
               .m_item = {.m_itemDataID = ticket, .m_oldCount = 1},
               .m_currency1 = {.m_currencyType = bound, .m_price = price, .m_oldPrice = price}}}}}});
  };
  press(page, "Entries/0/Btn_Sweep");
  tell(10);
  EXPECT_EQ(read(dialog, "Cost"), "<Item size=30 style=1 cfgid=1000>20");
  press(dialog, "Btn_Sure");
  press(dialog, "Btn_Sure");
  forgetSent();
  tell(300);
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");
  EXPECT_EQ(read(dialog, "Cost"), "<Item size=30 style=1 cfgid=1000>600");
  // A tap that follows at once was meant for the old price, so it must not count as agreeing to
  // the new one.
  tapAgain(dialog, "Btn_Sure");
  EXPECT_TRUE(sentNothing()) << "nobody has read that yet";

  press(dialog, "Btn_Sure");
  // The order goes out after the second answer of the shop, not the first. The acknowledgement
  // isn't enough to sweep either: the bag has to show the six tickets.
  tell(300);
  tell(300);
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, 2);
  forgetSent();
  receive(msg::GS2U_ShopBuyAckNew{});
  tick(2);
  EXPECT_TRUE(sentNothing()) << "the tickets aren't there yet";
  own(ticket, 6);
  tick(1);
  EXPECT_EQ(swept().m_times, 3);
}

// One bound diamond can't pay for two tickets, so the player is asked whether diamonds may stand
// in. In the first round the price rises from 10 to 30 while that question is open, and agreeing
// buys nothing. In the second round 30 was known before the question, and the order is sent.
TEST_F(DaySweeps, WhoeverAgreesOnceTheTicketsAreDearerBuysNone) {
  table("ItemShortcutShop", "ID ShopId\n1100029 1\n");
  daySweep(buysTickets).set(true);
  own(ticket, 4);
  money(bound, 1);
  money(CurrencyType::diamonds, 900);
  const auto tell = [this](int64_t price) {
    // Drops the earlier messages, so that the check at the end of a round sees just what the last
    // answer led to.
    forgetSent();
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1, 50, {{.m_item = {ticket, 1}, .m_currency1 = {.m_price = price, .m_oldPrice = price}}}}}});
  };
  press(page, "Entries/0/Btn_Sweep");
  tell(10);
  for (const bool isDearer : {true, false}) {
    press(dialog, "Btn_Sure");
    tell(isDearer ? 10 : 30);
    tick();
    tell(30);  // comes while the player is asked whether diamonds may stand in
    press("NewConfirm", "Buttons/1");
    tell(30);
    EXPECT_EQ(sentNothing(), isDearer);
  }
}

// Function 150, which Pets depend on, is open on day 1 of the week alone. The table is given along
// with the potions' so that it is there when the game is set up.
struct PetsOnMondays : DaySweeps {
  PetsOnMondays()
      : DaySweeps([] {
          potions();
          table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n150 1 0 86400 [1]\n");
        }) {}
};

TEST_F(PetsOnMondays, WhatIsClosedIsNotSwept) {
  const auto all = [] {
    std::string names;
    for (const Sweepable& activity : sweepables()) names += activity.row.Describe + ' ';
    return names;
  };
  timer::set_cur_ser_time(1772445600);  // a Monday
  EXPECT_EQ(all(), "Pets Mounts ");
  opens({6});
  EXPECT_EQ(all(), "Pets Mounts Duels ");
  // One day later, a Tuesday: Pets are gone although their dungeons are told again. Bones appear
  // once their own count has arrived.
  timer::set_cur_ser_time(1772532000);
  receive(dungeons);
  EXPECT_EQ(all(), "Mounts Duels ");
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 4});
  EXPECT_EQ(all(), "Mounts Bones Duels ");
  // The empty list closes Mounts and Bones. Duels stay, as they hang on what opens({6}) opened.
  receive(msg::GS2U_ActivityOpenList{});  // the server closes its functions
  EXPECT_EQ(all(), "Duels ");
}

TEST_F(DaySweeps, NothingIsPaidForRunsThatAreGone) {
  money(bound, 1);
  money(CurrencyType::diamonds, 500);
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 4});
  press(page, "Entries/2/Btn_Sweep");
  // Four runs were chosen and the purse holds one bound diamond, so a question about diamonds
  // comes up. If two runs are left by the time it is answered, the old price no longer fits and
  // nothing may be sent; with four still left the sweep goes out.
  for (const int64_t runs : {2, 4}) {  // how many are left once the player agrees
    receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 4});
    press(dialog, "Btn_Sure");
    press("AiFridayLogicBBashBone", "Btn_Sure");
    tick();
    receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = runs});
    forgetSent();
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(sentNothing(), runs == 2);
  }
}

TEST_F(DaySweeps, CardsGiveRunsThatNeedntBeBought) {
  own(801, 3);  // only two of these cards may be used in a day
  own(ticket, 10);
  press(page, "Entries/0/Btn_Sweep");
  toggle(dialog, "Cards");
  // Three cards are owned, but the daily limit lets two count: 3 + 2 = 5. One run less makes four,
  // for which a single card is enough.
  EXPECT_EQ(read(dialog, "Runs"), "Runs left: 5 (3 free, 0 to buy, 2 for cards)");
  EXPECT_EQ(read(dialog, "Count/Text"), "5");
  press(dialog, "Count/minusBtn");
  press(dialog, "Btn_Sure");
  const auto use = sent<msg::U2GS_UseItem>();
  EXPECT_EQ(use.m_itemCount, 1) << "no more than the free runs lack";
  receive(msg::GS2U_UseItem{.m_itemDBID = use.m_itemDBID, .m_itemDataID = 801, .m_use_count = 1});
  EXPECT_EQ(swept().m_times, 4);
}

TEST_F(DaySweeps, ARefusedCardCostsOnlyItsOwnRuns) {
  own(801, 1);
  own(ticket, 10);
  press(page, "Entries/0/Btn_Sweep");
  toggle(dialog, "Cards");
  press(dialog, "Btn_Sure");
  sent<msg::U2GS_UseItem>();
  // The plan was 3 free runs and 1 for the card. Without the card the free ones are still swept.
  receive(msg::GS2U_UseItem{.m_errorCode = 4});
  EXPECT_EQ(swept().m_times, 3);
}

TEST_F(DaySweeps, BossesAreCalledInEachRun) {
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 4});
  press(page, "Entries/2/Btn_Sweep");
  press(dialog, "Btn_Sure");
  // Two bosses at 3 each make 6 for a run, and 24 for the four runs. That is why 23 is refused and
  // 24 is just enough. The last field of the message is the number of bosses.
  EXPECT_NE(read("AiFridayLogicBBashBone", "Price").find("6"), std::string::npos) << "of each run";
  money(bound, 23);
  press("AiFridayLogicBBashBone", "Btn_Sure");
  tick();
  EXPECT_TRUE(sentNothing());
  back();
  money(bound, 24);
  press(dialog, "Btn_Sure");
  press("AiFridayLogicBBashBone", "Btn_Sure");
  EXPECT_EQ(swept(), (msg::U2GS_HelperMopUp{1, 2120001, 1, 4, 2}));
}

TEST_F(DaySweeps, AllIsSweptButWhatLacksTickets) {
  // Dungeon 502 would need six tickets and is passed over, so the sweep of all begins with 601 and
  // its single run.
  own(ticket, 5);
  press(page, "Btn_All");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(assistantActivity().sweeps);
  EXPECT_EQ(swept().m_dungeonID, 601);
  EXPECT_EQ(read(dialog, "Sweeps"), "Runs that are swept: 1");
  end();
  receive(dungeons);
  tick(2);
  EXPECT_FALSE(assistantActivity().sweeps);
  EXPECT_NE(floatTexts().find("All is swept."), std::string::npos);
  EXPECT_FALSE(isOpen(dialog));

  press(page, "Btn_All");
  tick();
  press("NewConfirm", "Buttons/1");
  forgetSent();
  // Quitting the dialog stops the whole sweep, and the late answer to the run under way must not
  // start it again.
  press(dialog, "Btn_Quit");
  EXPECT_FALSE(assistantActivity().sweeps || isOpen(dialog)) << "the player stops it";
  end();
  receive(dungeons);
  forgetSent();
  tick(10);
  EXPECT_TRUE(sentNothing());
}

TEST_F(DaySweeps, WhoeverComesBackFromElsewhereFindsNoSweepOfAll) {
  press(page, "Btn_All");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(isOpen(dialog));
  // The page is restored on the way back, but the dialog of a sweep that was cut off is not.
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  tick();
  way.back();
  tick();
  EXPECT_TRUE(isOpen(page));
  EXPECT_FALSE(isOpen(dialog));
}

TEST_F(DaySweeps, WhoeverCantPayForAllSweepsTheFreeRuns) {
  table("vipFun", "ID tempVIP Count VIP0\n3032 0 5 1\n");
  daySweep(buysRuns).set(true);
  for (int64_t purse : {bound, int64_t{CurrencyType::diamonds}}) money(purse, 0);
  // Empties the other dungeons, so that Bones are first in the list. They have 2 free runs and 1
  // that may be bought, which makes 3; with nothing in the purse the sweep shrinks to the 2 free
  // ones.
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 2});
  EXPECT_EQ(sweepables()[0].runs(), 3);
  sweepAll(false);
  EXPECT_EQ(swept().m_times, 2);
  end();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  tick(2);
  EXPECT_NE(floatTexts().find("What you can pay for is swept."), std::string::npos);
}

TEST_F(DaySweeps, NoArenaFightsAreBoughtThatLeaveNoneToSweep) {
  table("vipFun", "ID VIP0\n3010 5\n3009 2\n");
  opens({6});
  // Leaves Duels as the sole candidate, so the size of the list tells whether they are offered. At
  // five fights buying still helps; at six they drop out.
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  daySweep(buysRuns).set(true);
  for (const int64_t fought : {5, 6}) {  // five are allowed by now: the player had a higher VIP level before
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{72, fought}}});
    EXPECT_EQ(sweepables().size(), fought == 5 ? 1 : 0);
  }
}

// The shop sells potions, and two kinds of tickets.
struct SweepsWithShop : DaySweeps {
  static constexpr int64_t ofMounts = 1100099;  // a ticket
  struct Good {
    int64_t item = 0, price = 0, left = 99;
  };
  SweepsWithShop() {
    table("ItemShortcutShop", "ID ShopId\n1100029 1\n1100099 1\n1100037 1\n");
    told.m_groupList[1].m_dungeonList = {{602, 3}};
    receive(told);
    own(ticket, 0);
    daySweep(buysTickets).set(true);
    answer({{ticket, 11}, {ofMounts, 34}, {1100037, 9}});
    forgetSent();
  }
  // The offer's ID is the item's ID, which lets buys() name what was ordered, as in "1100099x1". A
  // good with nothing left is sold out for the day.
  void answer(const List<Good>& goods) {
    constexpr int64_t aDay = 1;
    msg::GS2U_GetShopDataInfoRet shop{.m_data_list = {{1, 50}}};
    for (const auto& [item, price, left] : goods)
      shop.m_data_list[0].m_shop_data_list.push_back(
          {.m_shopDataID = item,
           .m_item = {.m_itemDataID = item, .m_oldCount = 1},
           .m_currency1 = {.m_currencyType = bound, .m_price = price, .m_oldPrice = price},
           .m_limitType = aDay,
           .m_limitParam = left});
    receive(shop);
  }
  // Takes exactly one question to the shop and answers it. An order comes only after two of these
  // rounds, so a purchase needs two calls.
  void sells(const List<Good>& goods) {
    sent<msg::U2GS_GetShopDataInfoReq>();
    EXPECT_TRUE(sentNothing());
    answer(goods);
  }
  std::string buys() {
    const auto line = sent<msg::U2GS_ShopBuyNew>().m_buy_list[0];
    return str(line.m_shopDataID, 'x', line.m_count);
  }
  // The count is the new total in the bag, not what is added. The tick gives the waiting sweep
  // time to see it.
  void gets(int64_t item, int64_t count) {
    receive(msg::GS2U_ShopBuyAckNew{});
    own(item, count);
    tick(0.6);
  }
  void goesOn() {  // the sweep of all goes on to the next dungeon
    end();
    receive(told);
    forgetSent();
    tick(1.1);
  }
  msg::GS2U_ActiveExtendDungeonInfo told = dungeons;
};

TEST_F(SweepsWithShop, EachDungeonsTicketsAreBoughtWithWhatIsLeft) {
  // After 6 x 11 = 66 there are 34 left. A ticket at 34 can be bought; at 35 the sweep has to
  // reckon with the 66 that are spent, although the purse still reads 100.
  for (const int64_t price : {34, 35}) {
    sweepAll(false);
    for (int i = 0; i < 2; ++i) sells({{ticket, 11}});
    EXPECT_EQ(buys(), "1100029x6");
    gets(ticket, 6);
    EXPECT_EQ(swept().m_dungeonID, 502);
    goesOn();
    sells({{ofMounts, price}});  // the purse still shows 100 diamonds, as the server tells it late
    if (price == 34) {
      sells({{ofMounts, price}});
      EXPECT_EQ(buys(), "1100099x1");
      gets(ofMounts, 1);
      EXPECT_EQ(swept().m_dungeonID, 602);
      goesOn();
    } else {
      EXPECT_TRUE(sentNothing());
      money(bound, 34);
      tick(1);
    }
    EXPECT_FALSE(assistantActivity().sweeps);
    EXPECT_EQ(floatTexts().find("What you can pay for is swept.") != std::string::npos, price == 35);
    own(ticket, 0), own(ofMounts, 0);
    // After the first round the purse still reads 100, so it goes through 0 to make the next 100 a
    // change. The long tick lets waits from this round run out.
    money(bound, 0), money(bound, 100);
    tick(11);
    forgetSent();
  }
}

TEST_F(SweepsWithShop, TicketsThatARunGivesAreThereForTheNext) {
  told.m_groupList[1].m_dungeonList = {{501, 3}};  // it takes two of the same tickets
  receive(told);
  // The first sweep uses up six tickets and gains six. If they come at once, the bag reads 6
  // before and after, which must not look like old news. If they come late, the 6 on show are
  // already spent, so nothing may be swept or bought until the bag is told anew.
  for (const bool buys : {true, false})
    for (const bool isLate : {true, false}) {
      SCOPED_TRACE(str(buys ? "buys " : "", isLate ? "late" : ""));
      daySweep(buysTickets).set(buys);
      own(ticket, 6);
      sweepAll(false);
      EXPECT_EQ(swept().m_dungeonID, 502);
      if (!isLate) own(ticket, 6);  // the same as before: six were used, and six gained
      goesOn();
      if (isLate) {
        tick(4);
        EXPECT_TRUE(sentNothing());
        own(ticket, 6);
        tick(0.6);
      }
      EXPECT_EQ(swept().m_dungeonID, 501);
      own(ticket, 4);
      goesOn();
      EXPECT_EQ(floatTexts().find("You lack tickets"), std::string::npos);
    }
}

TEST_F(SweepsWithShop, WhoeverSweepsOnByHandBuysNoTicketsThatComeLate) {
  told.m_groupList[1].m_dungeonList = {{501, 3}};
  receive(told);
  own(ticket, 6);
  press(page, "Entries/0/Btn_Sweep");
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept().m_dungeonID, 502);
  goesOn();
  // The bag still shows the six spent tickets, so the dialog waits instead of buying. When the new
  // ones arrive the purchase is no longer needed, and the player has to agree to the changed plan.
  press(page, "Entries/1/Btn_Sweep");
  forgetSent();
  press(dialog, "Btn_Sure");
  tick(3);
  EXPECT_TRUE(sentNothing());
  own(ticket, 6);
  tick(1);
  EXPECT_EQ(floatTexts(), "The runs are swept.|This has changed meanwhile. Look again.");
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept().m_dungeonID, 501);
}

TEST_F(SweepsWithShop, AllIsSweptAtThePricesThatShow) {
  // The page shows 11 in both rounds, since the shop is told anew at the start. A price of 12
  // after the player has agreed ends the sweep before anything is bought.
  for (const int64_t price : {12, 11}) {
    answer({{ticket, 11}, {ofMounts, 34}});
    tick();
    forgetSent();
    press(page, "Btn_All");
    tick();
    press("NewConfirm", "Buttons/1");
    sells({{ticket, price}, {ofMounts, 34}});
    EXPECT_EQ(assistantActivity().sweeps, price == 11);
    EXPECT_EQ(floatTexts(), price == 11 ? "" : "This has changed meanwhile. Look again.");
  }
}

TEST_F(SweepsWithShop, APotionIsALuxury) {
  for (int64_t option : {drinksPotion, buysPotion}) daySweep(option).set(true);
  own(ticket, 6);
  // The first three cases differ in why no potion can be had; 101 is one more than the purse
  // holds. None of them may hold up the sweep of 502, and just the last leads to a second question
  // and an order.
  const struct {
    std::string_view about;
    List<Good> goods;
    std::string bought;
  } cases[] = {
      {"unsold", {}, ""},
      {"sold out", {{1100037, 9, 0}}, ""},
      {"too dear", {{1100037, 101}}, ""},
      {"for sale", {{1100037, 9}}, "1100037x1"}};
  for (const auto& [about, goods, bought] : cases) {
    SCOPED_TRACE(about);
    sweepAll(false);
    sells(goods);
    if (!bought.empty()) {
      sells(goods);
      EXPECT_EQ(buys(), bought);
      gets(1100037, 1);
      const auto use = sent<msg::U2GS_UseItem>();
      receive(msg::GS2U_UseItem{.m_itemDBID = use.m_itemDBID, .m_itemDataID = 1100037});
    }
    EXPECT_EQ(swept().m_dungeonID, 502);
    stopSweepingAll();
    end();
    tick(3);
    forgetSent();
  }
  // A potion was just drunk, though its effect doesn't show yet: the one in the bag is kept.
  own(1100037, 1);
  own(ticket, 0), own(ticket, 6);
  tick(11);
  sweepAll(false);
  EXPECT_EQ(swept().m_dungeonID, 502);
}

TEST_F(SweepsWithShop, ASilentShopIsAskedOnceForEachDungeon) {
  sweepAll(false);
  for (const bool goesOn : {true, false}) {  // the sweep has two dungeons, and ends after the second
    // An unanswered question is given up after about ten seconds and its dungeon passed over. Two
    // dungeons thus end within 20.2 seconds; asking again for the first would take longer.
    tick(10.1);
    EXPECT_EQ(assistantActivity().sweeps, goesOn);
  }
}

TEST_F(DaySweeps, WhatOneGaveMakesWayForTheNext) {
  press(page, "Btn_All");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(swept().m_dungeonID, 502);
  // Experience makes the answer show a reward. That window would lie over the next sweep, so it
  // has to be gone by the time 601 is sent.
  receive(msg::GS2U_HelperMopUpRet{.m_exp = 5});
  tick(0.1);
  EXPECT_TRUE(isOpen("CommonAnim"));
  receive(dungeons);
  tick(1.1);
  EXPECT_FALSE(isOpen("CommonAnim"));
  EXPECT_EQ(swept().m_dungeonID, 601);
}

TEST_F(DaySweeps, ClosingThePageEndsItHoweverOftenItWasPressed) {
  // The second call must not set another sweep going beside the first. Closing the window then
  // ends what is left, and forty seconds are long enough for a forgotten timer to show.
  for (int64_t times = 0; times < 2; ++times) sweepAll(false);
  EXPECT_EQ(swept().m_dungeonID, 502);
  end();
  receive(dungeons);
  tick(1.1);
  EXPECT_EQ(swept().m_dungeonID, 601);
  end();
  receive(dungeons);
  tick(1.1);
  press("AiFridayBase", "Btn_Quit");
  forgetSent();
  tick(40);
  EXPECT_TRUE(sentNothing());
}

TEST_F(DaySweeps, ARefusalThatDoesntTellWhatItMeansHoldsNothingUp) {
  press(page, "Btn_All");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(swept().m_dungeonID, 502);
  // A general error that doesn't name the sweep. After three seconds it is taken as the answer,
  // and the new counts let the next dungeon begin.
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 4});
  tick(3.1);
  receive(dungeons);
  forgetSent();
  tick(1.1);
  EXPECT_EQ(swept().m_dungeonID, 601);
}

TEST_F(DaySweeps, NoRunIsBoughtThatMidnightGivesForFree) {
  own(ticket, 40);
  // The single run of Mounts goes first and makes the other sweep wait. That one wants 5 runs of
  // Pets, 3 free and 2 to be bought; the new day makes all 5 free, so the plan no longer fits and
  // is dropped.
  const Subscription first = sweep({.activity = sweepables()[1], .runs = 1});
  const Subscription second = sweep({.activity = sweepables()[0], .runs = 5});
  end();
  auto tomorrow = dungeons;
  tomorrow.m_groupList[0].m_maxFightCount = 5;
  receive(tomorrow);
  forgetSent();
  tick(1.1);
  EXPECT_TRUE(sentNothing());
}

TEST_F(DaySweeps, AnOpenDialogFollowsTheRunsThatAreLeft) {
  own(ticket, 40);
  press(page, "Entries/0/Btn_Sweep");
  auto later = dungeons;
  // Three runs were chosen. Five left don't raise that number, while two left lower it to 2, which
  // is also what gets sent.
  for (int64_t left : {5, 2}) {
    later.m_groupList[0].m_maxFightCount = left;
    receive(later);
    EXPECT_EQ(read(dialog, "Count/Text"), left == 5 ? "3" : "2") << "no more than the player has chosen";
  }
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept().m_times, 2);
}

TEST_F(DaySweeps, NoPotionIsDrunkForASweepWithoutTickets) {
  for (int64_t option : {drinksPotion, buysPotion}) daySweep(option).set(true);
  own(1100036);
  // Five tickets are too few for 502, so it is passed over before the potion is touched. The
  // potion is kept for 601, which takes no ticket.
  own(ticket, 5);
  sweepAll(false);
  const auto use = sent<msg::U2GS_UseItem>();  // for the pets
  receive(msg::GS2U_UseItem{.m_itemDBID = use.m_itemDBID, .m_itemDataID = 1100036});
  EXPECT_EQ(swept().m_dungeonID, 601);
}

TEST_F(DaySweeps, CoinsShowTheirDoubleGain) {
  table("DoubleActivity", "Item OpenactionID\n1001 150\n3 150\n");  // the second one is a currency's type
  constexpr int64_t doubleGain = 2, wings = 3;
  const int64_t now = int64_t(timer::time());
  receive(msg::GS2U_sendActivityBaseList{
      0,
      {{.m_id = 3,
        .m_type = doubleGain,
        .m_teamType = 7,
        .m_startTime = now - 9,
        .m_endTime = now + 9,
        .m_multiItemList = {{{{wings, 2}}}}}}});
  // Item 1001 is found in the table directly and 1003 through the row with 3, its currency's type.
  // Item 1002 has no row and stays without a mark.
  const auto gives = givenBy(
      {.row = {.OpenactionID = 150},
       .promotion = wings,
       .gives = {{.m_itemId = 1001}, {.m_itemId = 1002}, {.m_itemId = 1003}}},
      false);
  EXPECT_NE(gives[0].countText, "");
  EXPECT_EQ(gives[1].countText, "");
  EXPECT_NE(gives[2].countText, "");
}

TEST_F(DaySweeps, WhoHasAPotionBuysNone) {
  for (int64_t option : {drinksPotion, buysPotion}) daySweep(option).set(true);
  // The plan itself stays the same; buysPotion looks into the bag whenever it is called.
  const SweepPlan plan{.activity = sweepables()[0], .runs = 1};
  EXPECT_TRUE(plan.buysPotion());
  own(1100036);
  EXPECT_FALSE(plan.buysPotion());
}

TEST_F(DaySweeps, OneSweepWaitsForTheOther) {
  press(page, "Entries/0/Btn_Sweep");
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept().m_dungeonID, 502);
  // Closing the dialog doesn't undo a sweep that was already sent, so the next one queues behind
  // it.
  press(dialog, "Btn_Quit");
  press(page, "Entries/1/Btn_Sweep");
  press(dialog, "Btn_Sure");
  EXPECT_TRUE(sentNothing());
  end();
  receive(dungeons);
  tick(1.1);
  EXPECT_EQ(swept().m_dungeonID, 601);
}

TEST_F(DaySweeps, ClosingTheDialogDropsItsSweep) {
  daySweep(drinksPotion).set(true);
  own(1100036);
  for (const bool closes : {true, false}) {
    press(page, "Entries/0/Btn_Sweep");
    press(dialog, "Btn_Sure");
    sent<msg::U2GS_UseItem>();
    // The sweep still waits for its potion here, so closing the dialog drops it, and the answer to
    // the potion must not bring it back. In the second round the dialog stays open and the same
    // answer lets the sweep go.
    if (closes) back(), tick();
    receive(msg::GS2U_UseItem{});
    tick(1);
    if (closes) EXPECT_TRUE(sentNothing());
    else EXPECT_EQ(swept().m_dungeonID, 502);
    tick(600);  // the next potion isn't drunk at once
    forgetSent();
  }
}

TEST_F(DaySweeps, RunsThatAnotherSweepTookArentPaidForAgain) {
  own(ticket, 20);
  // Three runs are free and the fourth has to be bought. Both sweeps hold the same plan, but the
  // first takes everything: 3 + 1 bought - 4 fought = 0. The second must notice that before it
  // pays for another run.
  SweepPlan plan{.activity = sweepables()[0], .runs = 4};
  const Subscription first = sweep(plan);
  EXPECT_EQ(sent<msg::U2GS_buyDungeonFightCount>().m_times, 1);
  const Subscription second = sweep(plan);
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = 502, .m_times = 1});
  EXPECT_EQ(swept().m_times, 4);
  end();
  tick(5);
  EXPECT_TRUE(sentNothing()) << "what is left hasn't been told yet";
  receive(msg::GS2U_ActiveExtendDungeonInfo{
      {{.m_type = 1,
        .m_fightCount = 4,
        .m_maxFightCount = 3,
        .m_buyFightCountDay = 1,
        .m_dungeonList = {{502, 3}}}}});
  forgetSent();
  tick(1.1);
  EXPECT_TRUE(sentNothing());
  EXPECT_NE(floatTexts().find("Runs left: 0"), std::string::npos);
}

TEST_F(DaySweeps, NoRunIsBoughtBehindOneThatThePlayerBuysByHand) {
  own(ticket, 20);
  // A purchase by hand is still unanswered when the sweep begins. It has to wait for that answer,
  // since the price of a further run depends on how many were bought.
  send(msg::U2GS_buyDungeonFightCount{502, 1});
  forgetSent();
  const Subscription wanted = sweep({.activity = sweepables()[0], .runs = 4});
  tick(2);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = 502, .m_times = 1});
  receive(msg::GS2U_ActiveExtendDungeonInfo{
      {{.m_type = 1, .m_maxFightCount = 4, .m_buyFightCountDay = 1, .m_dungeonList = {{502, 3}}}}});
  tick(2);
  EXPECT_TRUE(sentNothing()) << "the next one costs more";
}

TEST_F(DaySweeps, ARefusedPurchaseLeavesTheRunsThatThereAre) {
  own(ticket, 8);
  const Subscription wanted = sweep({.activity = sweepables()[0], .runs = 4});
  receive(msg::GS2U_buyDungeonFightCountResult{.m_result = 4, .m_dungeonID = 502, .m_times = 1});
  EXPECT_EQ(swept().m_times, 4) << "the server sweeps what it allows";
}

TEST_F(DaySweeps, OneOfTheTwoWaysIsAlwaysChosen) {
  toggle(page, "Free");
  tick();
  EXPECT_FALSE(isOpen("NewConfirm")) << "whoever has no subscription is offered one only as they want to pay";
  receive(
      msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{21, int64_t(timer::time()) + 10000}}});
  // Free is the chosen way at this point, so toggling it changes no cost, while Paid does.
  // Toggling the chosen way a second time must not leave both off.
  std::string costs = column(page, "Entries", "Cost");
  for (const std::string_view way : {"Free", "Paid"}) {
    toggle(page, way);
    tick();
    EXPECT_EQ(column(page, "Entries", "Cost") == costs, way == "Free");
    costs = column(page, "Entries", "Cost");
    toggle(page, way);
    tick();
    EXPECT_EQ(column(page, "Entries", "Cost"), costs);
  }
}

TEST_F(DaySweeps, SettingsCountOnceTheyAreSaved) {
  press(page, "Btn_Setting");
  press("AiFridayLogicBSetting", "Btn_Default");
  // Leaving without saving drops the defaults that were just put in. A new day while the settings
  // are open must not drop what the player has toggled.
  press("AiFridayLogicBSetting", "Btn_Quit");
  EXPECT_FALSE(daySweep(buysTickets).isOn());
  press(page, "Btn_Setting");
  toggle("AiFridayLogicBSetting", "Option2");
  eventHub::emit(TimeManager::newDay);
  press("AiFridayLogicBSetting", "Btn_Save");
  EXPECT_TRUE(daySweep(buysTickets).isOn());
  EXPECT_FALSE(daySweep(buysRuns).isOn());
}

TEST_F(DaySweeps, WhoeverLacksTicketsFindsTheirNumberAgain) {
  table("Jump", "ID OpenAction\n7 182\n");
  opens({311, 182});
  own(ticket, 3);
  press(page, "Entries/0/Btn_Sweep");
  // Two runs are chosen instead of three, which takes four tickets. With the fourth in the bag the
  // restored dialog can sweep; had it gone back to three runs, six would be needed.
  press(dialog, "Count/minusBtn");
  press(dialog, "Btn_Sure");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen(dialog));
  press("PlayerBasePanel", "Btn_Quit");
  own(ticket, 4);
  tick();
  press(dialog, "Btn_Sure");
  EXPECT_EQ(swept().m_times, 2);
}

}  // namespace
