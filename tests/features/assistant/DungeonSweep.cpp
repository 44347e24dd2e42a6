/*
 * Drives dungeon sweeps with canned server messages and checks which requests the client sends
 * back, either through the assistant's page and progress panel or through a DungeonSweep built by
 * hand. The fixture sets up small tables, a player with nine tickets and an open screen. A run
 * then goes in a circle: ticks let a request go out, the test takes it, answers with a result and
 * fresh fight counts, and ticks again. Since sent() removes what it finds, requests have to be
 * taken or forgotten before sentNothing() can show that the client is silent.
 */
#include "features/assistant/DungeonSweep.h"

#include "core/timer.h"
#include "schema/EquipManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/SeaOfAbyssManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "schema/StoryDungeonManager.h"
#include "screens/detours.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace AssistantManager;

namespace {

constexpr std::string_view page = "AiFridayLogicC", run = "AiFridayLogicCBash";
constexpr int64_t ticket = 1100029, small = 20021, large = 20022;

struct DungeonSweeps : InGame {
  DungeonSweeps() {
    // Gate may be swept twice and Mill once, at 30 stamina a run. Many tests count on these
    // limits: told(2, 1) means that both are used up.
    table(
        "DungeonBaseNew",
        "ID Type Oder MaxTime Consume DungeonName CleanItem\n1101 1 [1,1,1] 2 [[1,2,0,30]] Gate [[0,1]]\n"
        "1102 1 [1,2,1] 1 [[1,2,0,30]] Mill []\n1103 1 [1,3,1] 1 [] Road []\n2430001 37 [1,1,1] 0 [] Deep "
        "[]\n");
    // Others asks for career 77 and is left out, although its order 0 would put it first. The
    // Elite kind has no entries at all, which the last test here needs for an empty list.
    table(
        "HelperSweep2New",
        "Type Career Item Describe Order DungeonId Set\n1 0 0 Story 1 [] []\n2 0 0 Elite 2 [] []\n"
        "1 0 701 Swords 2 [1101,1102,1103] [[2,1],[1,0]]\n1 77 702 Others 0 [1101] []\n"
        "1 0 703 Shields 3 [1101] []\n");
    // A Sip gives 10 stamina and a Jug 25. The Jug also has a daily limit: once 9 are counted
    // under type 3, no more are bought that day.
    table(
        "Item",
        "ID Name BagType UseParam1 ItemType DailyCDType DailyCDCount\n20021 Sip 1 10 0 0 0\n20022 Jug 1 25 0 "
        "3 9\n"
        "1100029 Ticket 1 0 0 0 0\n1100037 Potion 1 0 0 0 0\n2801 Ring 1 0 28 0 0\n701 Sword 1 0 8 0 0\n");
    table("globalSetupText", "ID Param2\nSpirit_Water [[20022,1],[20021,0]]\n");
    table("vipFun", "ID VIP0\n3052 2\n");
    // An extra run costs 20 diamonds; the tests about money add the shop's prices to this.
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n1 1 0 20\n");
    opens({56});
    receive(msg::GS2U_VariantDataSet{
        .m_variant_type = 1, .m_info_list = {{181, int64_t(timer::time()) + 10000}}});
    told(0, 0);
    own(ticket, 9);
    openScreen(3);
    tick();
    // Drops whatever the setup made the client send, so that a test sees only the requests it
    // caused itself.
    forgetSent();
  }
  // The counts are fights used, not fights left. Road gets one star where the others get two, so
  // it isn't mastered and doesn't show up among the chosen dungeons.
  void told(int64_t gate, int64_t mill) {
    receive(msg::GS2U_GetMainCopyMapInfo{
        {{.m_chapterID = 1,
          .m_dungeonInfoList = {
              {.m_dungeonID = 1101, .m_selfFightCount = gate, .m_starsIndexList = {1, 2}},
              {.m_dungeonID = 1102, .m_selfFightCount = mill, .m_starsIndexList = {1, 2}},
              {.m_dungeonID = 1103, .m_starsIndexList = {1}}}}}});
  }
  // Requests that this message sets off are dropped as well, so it belongs before the step whose
  // requests matter.
  void energy(int64_t amount) {
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_energy = amount});
    forgetSent();
  }
  // Throws if no sweep was requested, which one test uses to show that a run is over. Otherwise
  // the request is taken out, so each call stands for one sweep.
  int64_t swept() { return sent<msg::U2GS_MopUpCopyMap>().m_dungeonID; }
  // Keeps the order in which things happen in play: the result makes the client ask for chapter 1
  // anew, and only then do the new counts come. gate and mill are the totals after this run.
  void end(const msg::GS2U_MopUpCopyMapResult& run, int64_t gate, int64_t mill) {
    receive(run);
    EXPECT_EQ(sent<msg::U2GS_GetSpecMainCopyMapInfo>().m_chapterIDList, List<int64_t>{1});
    told(gate, mill);
  }
};

TEST_F(DungeonSweeps, ChosenDungeonsFollowOneAnother) {
  energy(500);
  EXPECT_EQ(column(page, "Kinds/0/Entries", "Name"), "Swords|Shields");
  press(page, "Entries/1/Item/UIItem/Image1");  // the picture chooses as the rest of the entry does
  EXPECT_EQ(column(page, "Dungeons", "Name"), "Gate");
  press(page, "Entries/0");
  EXPECT_EQ(column(page, "Dungeons", "Name"), "Mill|Gate") << "the hardest first; the road isn't mastered";
  press(page, "Btn_Start");
  tick(0.6);
  EXPECT_EQ(swept(), 1102);
  end({.m_dungeonID = 1102,
       .m_itemList = {{.m_itemID = 20001, .m_count = 2}},
       .m_eq_list = {{.m_cfg_id = 20004}},
       .m_demonItemList = {{.m_itemID = 20002, .m_itemDBID = 8, .m_point = 3}}},
      0, 1);
  // Mill's only run is used now, so Gate's turn comes, within 1.1 seconds of the result.
  tick(1.1);
  EXPECT_EQ(swept(), 1101);
  // Pausing while a request is under way doesn't lose its result. Only the second run of Gate is
  // held back, and Btn_GoOn sends it without another tick.
  press(run, "Btn_Pause");
  end({.m_dungeonID = 1101,
       .m_exp = 70,
       .m_itemList = {{.m_itemID = 20001, .m_count = 3}, {.m_itemID = 20003, .m_count = 4}},
       .m_demonItemList = {{.m_itemID = 20002, .m_itemDBID = 9, .m_point = 3}}},
      1, 1);
  tick(2);
  EXPECT_TRUE(sentNothing()) << "paused";
  press(run, "Btn_GoOn");
  EXPECT_EQ(swept(), 1101);
  end({.m_dungeonID = 1101}, 2, 1);
  tick(1.1);
  EXPECT_EQ(column(run, "Results", "Name"), "Mill|Gate|Gate");
  // The 5 is 2 + 3 of item 20001 from two runs. The demon items share an item id but differ in
  // m_itemDBID, 8 and 9, so they stay two entries.
  EXPECT_EQ(column(run, "Total/Items", "Count"), "70||||4|5")
      << "experience first, then the two demon items, the sword, and what can be added up";
  press(run, "Btn_Quit");
  EXPECT_FALSE(isOpen(run));
}

TEST_F(DungeonSweeps, WhatCanBeWonIsntComparedWithWhatIsWorn) {
  // The stars show that the piece, item 701, is drawn with its equipment details; without that
  // check a picture that isn't there would pass for one without a comparison.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80});
  press(page, "Entries/0");
  EXPECT_TRUE(sees(page, "Entries/0/Item/UIItem/Node_Equip/Stars"));
  EXPECT_FALSE(sees(page, "Entries/0/Item/UIItem/Node_Equip/Compare")) << "it is another career's";
}

TEST_F(DungeonSweeps, NothingIsSpentWhileThePlayerIsAway) {
  energy(500);
  press(page, "Btn_Start");
  tick(0.6);
  EXPECT_EQ(swept(), 1102);
  // The result reaches a player who has left while Gate is still to be swept. The run holds back
  // although nobody pressed Btn_Pause, and after the return it goes on with Btn_GoOn.
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  end({.m_dungeonID = 1102}, 0, 1);
  tick(3);
  EXPECT_TRUE(sentNothing());
  way.back();
  press(run, "Btn_GoOn");
  EXPECT_EQ(swept(), 1101);

  // A second run is opened and quit while the request for Gate is still unanswered. When that
  // result comes, Gate has one of its two runs left, yet nothing more may be swept.
  onADetour([this] {
    DungeonSweepProgressPanel.Open(DungeonSweep::Selection{.dungeons = {1103}});
    press(run, "Btn_Pause");
    press(run, "Btn_Quit");
  });
  end({.m_dungeonID = 1101}, 1, 1);
  tick(3);
  EXPECT_THROW(swept(), std::exception) << "the run doesn't begin again";
  EXPECT_FALSE(isOpen(run));
}

TEST_F(DungeonSweeps, StaminaComesFromTheSmallestItems) {
  energy(5);
  own(small, 1);
  press(page, "Btn_Start");
  tick(0.6);
  EXPECT_TRUE(sentNothing()) << "25 are needed, 10 are there";
  press(run, "Btn_Quit");
  // own sets the count, so there are two Sips here and not three. They bring 5 stamina to 25,
  // still short of 30, so a single Jug has to follow.
  own(small, 2);
  const int64_t jugs = own(large, 3);
  press(page, "Btn_Start");
  tick(0.6);
  auto use = sent<msg::U2GS_UseItem>();
  EXPECT_EQ(use.m_itemCount, 2);
  // The answer about the Sips sets off the use of the Jug, with no tick in between.
  receive(msg::GS2U_UseItem{.m_itemDBID = use.m_itemDBID, .m_itemDataID = small});
  use = sent<msg::U2GS_UseItem>();
  EXPECT_EQ(use.m_itemDBID, jugs);
  EXPECT_EQ(use.m_itemCount, 1);
  receive(msg::GS2U_UseItem{.m_errorCode = 9, .m_itemDBID = jugs, .m_itemDataID = large});
  EXPECT_TRUE(sentNothing()) << "a refused one ends the run";
  EXPECT_TRUE(sees(run, "Total"));
}

TEST_F(DungeonSweeps, NothingIsBoughtForARunThatNeverCame) {
  energy(5);
  money(0, 50), money(11, 50);
  own(small, 5);
  // Both runs of Gate are used, so one must be bought first. The five Sips would lift 5 stamina to
  // 55, enough for it.
  told(2, 1);
  DungeonSweep sweep([] {});
  sweep.begin({.kind = story, .dungeons = {1101}, .options = {buysTimes, usesStamina}});
  tick(0.6);
  EXPECT_EQ(sent<msg::U2GS_ResetMainFightCount>().m_dungeonID, 1101);
  // The purchase is never answered. The sweep gives up within these 31 seconds and leaves the Sips
  // alone, since they would serve a run that doesn't exist.
  tick(31);
  EXPECT_TRUE(sentNothing()) << "no stamina";
  EXPECT_EQ(sweep.stage(), DungeonSweep::ended);
}

TEST_F(DungeonSweeps, RunsAreBoughtOnlyWithWhatTheyTake) {
  table("ItemShortcutShop", "ID ShopId\n1100029 1\n20022 1\n");
  told(2, 1);
  const auto tell = [this](int64_t jugs) {
    const auto sold = [](int64_t item, int64_t price, int64_t left) {
      return msg::ShopGoodsRecord{
          .m_item = {item, 1},
          .m_currency1 = {.m_currencyType = 0, .m_price = price, .m_oldPrice = price},
          .m_limitType = 1,
          .m_limitParam = left};
    };
    receive(
        msg::GS2U_GetShopDataInfoRet{.m_data_list = {{1, 50, {sold(ticket, 15, 9), sold(large, 4, jugs)}}}});
  };
  // The run takes 30 stamina, a ticket and 20 diamonds. What is short may come from the shop, at 4
  // diamonds for a Jug and 15 for a ticket, but the whole sum must be there before the run is
  // bought: 20 + 4 = 24 is enough and 23 isn't, 20 + 15 = 35 is enough and 34 isn't.
  const struct {
    std::string_view about;
    int64_t stamina, tickets, diamonds;
    List<int64_t> options;
    bool buys;
    // How many Jugs the shop has left. From 0 stamina two give 50 and allow the run; one gives 25,
    // and then 90 diamonds don't help.
    int64_t jugs = 2;
  } cases[] = {
      {"all there", 30, 1, 20, {buysTimes}, true},
      {"too little stamina", 29, 1, 20, {buysTimes}, false},
      {"none that may be used", 29, 1, 20, {buysTimes, buysStamina}, false},
      {"some to buy", 29, 1, 24, {buysTimes, usesStamina, buysStamina}, true},
      {"some that is too dear with the run", 29, 1, 23, {buysTimes, usesStamina, buysStamina}, false},
      {"enough jugs", 0, 1, 90, {buysTimes, usesStamina, buysStamina}, true},
      {"a jug too few", 0, 1, 90, {buysTimes, usesStamina, buysStamina}, false, 1},
      {"no ticket", 30, 0, 90, {buysTimes}, false},
      {"one to buy", 30, 0, 35, {buysTimes, buysSweepTickets}, true},
      {"one too dear with the run", 30, 0, 34, {buysTimes, buysSweepTickets}, false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.about);
    money(0, each.diamonds);
    own(ticket, each.tickets);
    energy(each.stamina);
    DungeonSweep sweep([] {});
    sweep.begin({.kind = story, .dungeons = {1101}, .options = each.options});
    tick(0.6);
    // With these options the prices are asked for first, and no run is bought until they have
    // come. buysStamina without usesStamina sends no such request, as a drink that may not be used
    // is of no help.
    if (contains(each.options, buysSweepTickets) || contains(each.options, usesStamina)) {
      sent<msg::U2GS_GetShopDataInfoReq>();
      EXPECT_TRUE(sentNothing()) << "they may be too dear";
      tell(each.jugs);
    }
    EXPECT_EQ(!sentNothing(), each.buys);
    if (each.buys) sent<msg::U2GS_ResetMainFightCount>();
    // Refusing the purchase leaves Gate at 2 of 2, so the next case begins where this one did.
    receive(msg::GS2U_ResetMainFightCountResult{.m_errorCode = 7});
    tick(4);
  }
}

// Each run takes 30 stamina.
TEST_F(DungeonSweeps, StaminaAndMoneyThatAreToldLateAreReckonedWith) {
  energy(55);
  own(small, 9);
  told(0, 1);
  DungeonSweep sweep([] {});
  sweep.begin({.kind = story, .dungeons = {1101}, .options = {buysTimes, usesStamina}});
  tick(0.6);
  EXPECT_EQ(swept(), 1101);
  end({.m_dungeonID = 1101}, 1, 1);
  tick(4);
  EXPECT_TRUE(sentNothing()) << "what is left isn't told yet";
  // 55 less the 30 of the run is 25. Only when that is told does the sweep reckon on: 25 + 10 =
  // 35, so one Sip is enough.
  receive(msg::PlayerBasePropertyChanged{.m_index = 9, .m_value = 25});
  tick(1);
  const auto use = sent<msg::U2GS_UseItem>();
  EXPECT_EQ(use.m_itemCount, 1);
  // The sweep goes on at this answer, though the stamina gained from the Sip hasn't been told yet.
  receive(msg::GS2U_UseItem{.m_itemDBID = use.m_itemDBID, .m_itemDataID = small});
  EXPECT_EQ(swept(), 1101);

  energy(500);
  money(0, 39);  // a run costs 20
  end({.m_dungeonID = 1101}, 2, 1);
  tick(12);  // less stamina is never told, as the player got some: the sweep soon stops waiting for that
  sent<msg::U2GS_ResetMainFightCount>();
  receive(msg::GS2U_ResetMainFightCountResult{});
  told(1, 1);
  EXPECT_EQ(swept(), 1101);
  // The last amount told is still 39, which looks like enough for another run. The sweep has to
  // take off the 20 it paid itself and arrive at 19.
  end({.m_dungeonID = 1101}, 2, 1);
  tick(4);
  EXPECT_TRUE(sentNothing()) << "only 19 diamonds are left";
  EXPECT_EQ(sweep.stage(), DungeonSweep::runs) << "unless others come";
  money(0, 19);
  tick(1);
  EXPECT_EQ(sweep.stage(), DungeonSweep::ended);
}

TEST_F(DungeonSweeps, ClosedDungeonsAreNotOffered) {
  constexpr int64_t wolves = 940001;
  opens({43});
  // A best time alone doesn't make the dungeon mastered: activity 106 must be open too, and an
  // empty list takes that away again.
  receive(msg::GS2U_GetExcellenceDungeonInfoResult{{{.m_dungeonID = wolves, .m_bestTime = 5}}});
  for (const bool isOpen : {true, false}) {
    receive(isOpen ? msg::GS2U_ActivityOpenList{{{106}}} : msg::GS2U_ActivityOpenList{});
    EXPECT_EQ(isMastered(elite, wolves), isOpen);
  }
}

TEST_F(DungeonSweeps, WhatARunLacksIsSaidByTheServer) {
  table("ItemShortcutShop", "ID ShopId\n1100029 1\n1100037 1\n");
  energy(500);
  own(ticket, 0);
  DungeonSweep sweep([] {});
  sweep.begin(
      {.kind = story, .dungeons = {1101}, .options = {buysSweepTickets, usesExpPotion, buysExpPotion}});
  tick(0.6);
  sent<msg::U2GS_GetShopDataInfoReq>();
  // There is no ticket in the bag and none in this list, yet the sweep is requested, because the
  // run itself needn't be bought. Where a run has to be paid for, the lack of a ticket stops the
  // purchase.
  receive(msg::GS2U_GetShopDataInfoRet{.m_data_list = {{1, 50}}});  // the shop sells no potion
  EXPECT_EQ(swept(), 1101) << "no potion is bought for it";
}

TEST_F(DungeonSweeps, TicketsThatARunGivesAreNotBought) {
  table("ItemShortcutShop", "ID ShopId\n1100029 1\n");
  energy(500);
  money(0, 500);
  own(ticket, 1);
  DungeonSweep sweep([] {});
  sweep.begin({.kind = story, .dungeons = {1101}, .options = {buysSweepTickets}});
  tick(0.6);
  // In both rounds one ticket is used and one gained. First the bag tells so before the result;
  // then the result comes first, and the sweep must wait for the bag instead of buying a ticket it
  // doesn't need.
  for (const bool isLate : {false, true}) {
    EXPECT_EQ(swept(), 1101);
    if (!isLate) own(ticket, 1);  // the same as before: one was used, and one gained
    // Gate's count stays 0, so that tickets and not runs decide whether it goes on.
    end({.m_dungeonID = 1101, .m_itemList = {{.m_itemID = ticket, .m_count = 1}}}, 0, 1);
    tick(1.1);
    if (!isLate) continue;
    tick(4);
    EXPECT_TRUE(sentNothing());
    own(ticket, 1);
    tick(0.6);
    EXPECT_EQ(swept(), 1101);
  }
}

// The player has a run left, but not enough stamina for it.
TEST_F(DungeonSweeps, NoDrinkIsBoughtThatMayNotBeUsedToday) {
  table("ItemShortcutShop", "ID ShopId\n20022 1\n");
  energy(5);
  money(0, 500);
  const auto tell = [this] {
    sent<msg::U2GS_GetShopDataInfoReq>();
    EXPECT_TRUE(sentNothing());
    receive(msg::GS2U_GetShopDataInfoRet{.m_data_list = {{1, 50, {{.m_item = {large, 1}}}}}});
  };
  // The Jug's limit is 9 a day. With 8 used one more may be drunk, so the shop is asked; with 9
  // used not even that request goes out.
  for (const int64_t used : {8, 9}) {
    receive(msg::GS2U_ItemCdInfoSync{{{.m_type = 3, .m_count = used}}});
    DungeonSweep sweep([] {});
    sweep.begin({.kind = story, .dungeons = {1101}, .options = {usesStamina, buysStamina}});
    tick(0.6);
    // The client asks for the goods twice before it sends the request that the next line looks
    // for.
    if (used == 8) tell(), tell();
    EXPECT_EQ(sentNothing(), used == 9);
    forgetSent();
  }
}

TEST_F(DungeonSweeps, WhereItsEffectShowsLateOnePotionIsDrunk) {
  energy(500);
  own(1100037, 5);
  DungeonSweep sweep([] {});
  sweep.begin({.kind = story, .dungeons = {1101}, .options = {usesExpPotion, buysExpPotion}});
  tick(0.6);
  const auto use = sent<msg::U2GS_UseItem>();
  // Nothing here tells of the potion's effect, and the bag still shows five of them. The sweep
  // must remember by itself that one was drunk, or it would use another before the second run.
  receive(msg::GS2U_UseItem{.m_itemDBID = use.m_itemDBID, .m_itemDataID = 1100037});
  EXPECT_EQ(swept(), 1101);
  end({.m_dungeonID = 1101}, 1, 1);
  tick(1.1);
  EXPECT_EQ(swept(), 1101);
}

TEST_F(DungeonSweeps, SmeltingMakesRoomOnceTheBagHasTold) {
  energy(500);
  for (const bool isAllTold : {true, false}) {
    SCOPED_TRACE(isAllTold);
    told(0, 0);
    receive(msg::GS2U_item_bag_change{1, 4, 0, {{31, 2801, 1}, {32, 2801, 1}}, {}});
    DungeonSweep sweep([] {});
    sweep.begin({.kind = story, .dungeons = {1101}, .options = {smeltsEquipment}});
    tick(0.6);
    const auto smelted = sent<msg::U2GS_EqFade>().m_equids;
    // This answer alone isn't taken as proof of room in the bag: the sweep stays silent until a
    // bag message has come.
    receive(msg::GS2U_EqFadeRet{});
    tick(3);
    EXPECT_EQ(sweep.stage(), DungeonSweep::runs);
    EXPECT_TRUE(sentNothing());
    // The Rings came in a message with 4 in this place. One with 2 there doesn't count as their
    // leaving, and the sweep ends without a request.
    receive(msg::GS2U_item_bag_change{1, isAllTold ? 4 : 2, 0, {}, smelted});
    tick(0.6);
    EXPECT_EQ(sweep.stage(), isAllTold ? DungeonSweep::runs : DungeonSweep::ended);
    EXPECT_EQ(sentNothing(), !isAllTold);
    forgetSent();
  }
}

TEST_F(DungeonSweeps, ASweepWaitsForTheOneBefore) {
  // A request made straight through the manager counts as well: the new sweep holds back until the
  // result for 1102 is there.
  StoryDungeonManager::sweepDungeon(1102);
  forgetSent();
  DungeonSweep sweep([] {});
  sweep.begin({.kind = story, .dungeons = {1101}});
  tick(3);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_MopUpCopyMapResult{.m_dungeonID = 1102});
  tick(0.6);
  EXPECT_EQ(swept(), 1101);
}

TEST_F(DungeonSweeps, OnceABossCantBePaidNoneIsCalledAnyMore) {
  table("OrnamentDungeon", "ID CallBossConsume\n2430001 [0,30]\n");
  money(0, 30);
  receive(msg::GS2U_DungeonOrnamentInfoRet{.m_maxFightCount = 3, .m_dungeonList = {{2430001, 3}}});
  forgetSent();
  DungeonSweep sweep([] {});
  sweep.begin({.kind = abyss, .dungeons = {2430001}, .options = {callsBoss}});
  std::string calls;
  int64_t runs = 0;
  // Each amount is told after a request, so the three sweeps see 30, 0 and 30 diamonds at a price
  // of 30. The third could pay again, but one sweep without a boss settles it for the rest of the
  // run.
  for (int64_t diamonds : {0, 30, 30}) {
    tick(1.6);
    calls += sent<msg::U2GS_OrnamentSweep>().m_is_call_boss ? "yes " : "no ";
    money(0, diamonds);
    receive(msg::GS2U_OrnamentSweepRet{.m_dungeon_id = 2430001, .m_exp = 5});
    sent<msg::U2GS_DungeonOrnamentInfo>();
    // Reports 1, 2 and then 3 of 3 fights, which is why the sweep ends after the loop.
    receive(msg::GS2U_DungeonOrnamentInfoRet{++runs, 3, 0, {{2430001, 3}}});
    tick(1.4);
    EXPECT_TRUE(sentNothing()) << "it rests a little longer than elsewhere";
  }
  EXPECT_EQ(calls, "yes no no ");
  tick(1.6);
  EXPECT_EQ(sweep.stage(), DungeonSweep::ended);
}

TEST_F(DungeonSweeps, ABossThatCostsNothingIsCalledAndWhatItLeavesIsListed) {
  table("OrnamentDungeon", "ID CallBossConsume\n2430001 [0,0]\n");
  receive(msg::GS2U_DungeonOrnamentInfoRet{.m_maxFightCount = 3, .m_dungeonList = {{2430001, 3}}});
  forgetSent();
  DungeonSweep sweep([] {});
  sweep.begin({.kind = abyss, .dungeons = {2430001}, .options = {callsBoss}});
  tick(1.6);
  EXPECT_TRUE(sent<msg::U2GS_OrnamentSweep>().m_is_call_boss);
  receive(msg::GS2U_OrnamentSweepRet{
      .m_dungeon_id = 2430001, .m_demonItemList = {{.m_itemID = 20002, .m_itemDBID = 8}}});
  // The result names no experience, so the demon item is the only gain; an entry for 0 experience
  // would make it two.
  ASSERT_EQ(sweep.allGains().size(), 1);
  EXPECT_EQ(sweep.allGains()[0].m_itemId, 20002);
}

TEST_F(DungeonSweeps, WhatIsChosenIsKept) {
  press(page, "Dungeons/0/Btn_Remove");
  EXPECT_EQ(column(page, "Dungeons", "Name"), "Gate");
  press(page, "Btn_Choose");
  press("AiFridayLogicCSelect", "Btn_Clear");
  // Nothing is ticked at this point. The empty choice brings up a question instead of being taken
  // over, and after its first button the list is as before.
  press("AiFridayLogicCSelect", "Btn_Sure");
  tick();
  press("NewConfirm", "Buttons/0");
  EXPECT_EQ(column(page, "Dungeons", "Name"), "Gate");
  press(page, "Btn_Choose");
  press("AiFridayLogicCSelect", "Btn_Clear");
  // Row 0 is Mill, in the same order as on the page, with the hardest first.
  toggle("AiFridayLogicCSelect", "Rows/0/Toggle");
  press("AiFridayLogicCSelect", "Btn_Sure");
  EXPECT_EQ(column(page, "Dungeons", "Name"), "Mill");
  EXPECT_EQ(column(page, "Kinds/0/Entries", "Name"), "Swords|Shields");
  press(page, "Kinds/0/Btn");
  EXPECT_EQ(column(page, "Kinds/0/Entries", "Name"), "") << "another tap folds them up";
  // This kind has no entries, so opening it leaves nothing chosen and Btn_Start can only give a
  // hint.
  press(page, "Kinds/1/Btn");
  EXPECT_TRUE(sees(page, "None"));
  press(page, "Btn_Start");
  EXPECT_EQ(floatTexts(), "Choose a dungeon first.");
}

}  // namespace
