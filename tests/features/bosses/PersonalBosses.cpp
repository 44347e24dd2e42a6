/*
 * Plays through the personal bosses: choosing a dungeon, paying for it, entering or sweeping it,
 * taking its reward again, and repeating the fight. The fixture's helpers stand in for the server,
 * with enter() moving the player to a map, left() telling the remaining entries and quick rewards,
 * and won() making the report of a victory. What the player owns and what left() last told decide
 * whether a button sends a request or only a floating text. Both are used up when read, so a bare
 * floatTexts() or forgetSent() keeps earlier steps out of the next check.
 */
#include "core/Value.h"
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "headless/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/Game.h"

using namespace BossHuntManager;

namespace {

constexpr int64_t den = 2320001, crater = 3200001, city = 2000000;
constexpr int64_t ticket = 1100032;
constexpr auto end = "ChallengeNormalSettlePanel";

struct PersonalBosses : InGame {
  PersonalBosses() {
    // Den and Hall each name two prices of which one is enough, for Den two tickets or 20 bound
    // diamonds. Vault is the entry of this type with a 3 in Oder, above its MaxDiff of 2, and the
    // hub doesn't list it; Elsewhere has another type.
    table(
        "DungeonBaseNew",
        "ID Type DungeonName EntryCond Consume MonsterShow Oder MaxDiff\n"
        "2320001 23 Den [[1,1,45]] [[1,1,1100032,2],[1,6,0,20]] [9001] [1,1] 2\n"
        "2320002 23 Hall [[1,1,95]] [[1,1,1100032,3],[1,6,0,50]] [9002] [1,2] 2\n"
        "2320003 23 Vault [[1,1,1]] [] [9002] [1,3] 2\n"
        "2320004 23 Palace [[1,2,9],[1,1,45]] [] [9002] [1,2] 2\n"
        "77 21 Elsewhere [] [] [] [] 0");
    table(
        "globalSetupText",
        "ID Param2\nQuickGet_Single [[0,50,2],[51,79,2],[80,99,4]]\nPersonBoss_Buy [[3081,1]]");
    // A fixed clock gives expiry times a meaning: the 4'000'000'000 in vip() lies far ahead, while
    // the 2 used in a later test is long past.
    timer::set_cur_ser_time(1'772'452'800);
    opens({64, 125, 132});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{50}}});
    vip(3);
  }
  void vip(int64_t level) { receive(msg::GS2U_VipInfoSync{.m_lv = level, .m_expire_time = 4'000'000'000}); }
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
  }
  void left(int64_t entries, int64_t quick) { receive(msg::GS2U_GetArtiDungeonInfoResult{entries, quick}); }
  // The counts are told only after the hub has opened, and what opening it sent is forgotten, so
  // tests start with two entries, one quick reward and no messages.
  void openHub() {
    openKind(PersonalBossMaps);
    tick();
    left(2, 1);
    forgetSent();
  }
  static msg::GS2U_CopyMapSettleAccounts won() {
    return {.m_dungeonType = 23, .m_dungeonID = den, .m_isWin = 1, .m_stars = 3};
  }
  // The question appears only after a tick, so the answer can't be pressed right after the button.
  void takeAgain(std::string_view answer) {
    press(end, "Btn_2");
    tick();
    press("NewConfirm", answer);
  }
};

TEST_F(PersonalBosses, ATicketOrItsWholePriceLeadsIn) {
  openHub();
  EXPECT_EQ(column("TheOmenMainPanel", "Dungeons", "Name"), "Den|Hall|Palace");
  EXPECT_EQ(column("TheOmenMainPanel", "Dungeons", "Level"), "Level 45|Level 95|Level 45");
  press("TheOmenMainPanel", "Dungeons/2");
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  EXPECT_FALSE(floatTexts().empty()) << "it is for higher VIPs";
  press("TheOmenMainPanel", "Dungeons/0");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read("TheOmenMainPanel", "Chosen/Boss"), "Old vixen") << "the last one that is open";
  // One ticket of two and 19 diamonds of 20: neither price is met in full, and the two parts must
  // not be added up.
  own(ticket, 1);
  money(0, 19);
  tick();
  EXPECT_EQ(read("TheOmenMainPanel", "Chosen/Price"), "or 20 bound diamonds");
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  EXPECT_TRUE(sentNothing());
  tick();
  back();  // from the screen that tells where diamonds come from
  money(0, 20);
  tick();
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterArtiCopyMap>().m_dungeonID, den);
  EXPECT_TRUE(sentNothing()) << "once";

  press("TheOmenMainPanel", "Dungeons/1");
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  left(0, 1);
  press("TheOmenMainPanel", "Dungeons/0");
  press("TheOmenMainPanel", "Chosen/Btn_Sweep");
  // These are the refusals of three attempts since the texts were last read: Den with 19 diamonds,
  // Hall below its level, and the sweep after left(0, 1).
  EXPECT_EQ(
      floatTexts(), "You can't pay that.|You need level 95.|You can take no more of these rewards today.");
  EXPECT_TRUE(sentNothing());
}

TEST_F(PersonalBosses, ADetourKeepsWhatWasChosen) {
  table("Item", "ID Name GetWay\n1100032 Ticket [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({64, 125, 132, 182});
  // At level 99 Hall is open as well and would be the hub's own choice. Finding Den's boss after
  // the detour therefore shows that the player's choice was kept.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 99});
  openHub();
  press("TheOmenMainPanel", "Dungeons/0");
  press("TheOmenMainPanel", "Ticket: takes 2, you have 0");
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("TheOmenMainPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_EQ(read("TheOmenMainPanel", "Chosen/Boss"), "Old vixen");
}

TEST_F(PersonalBosses, ANewDayHasItsRuns) {
  openHub();
  left(0, 0);
  // A whole day passes, so the day changes whatever the hour was, and the counts of zero have to
  // be asked for anew.
  tick(86400);
  sent<msg::U2GS_GetArtiDungeonInfo>();
}

TEST_F(PersonalBosses, UntilTheServerHasToldNothingIsSaidToBeGone) {
  own(ticket, 2);
  openKind(PersonalBossMaps);
  tick();
  // No counts have arrived yet. They must count as unknown and not as zero, or the entry below
  // would be refused.
  EXPECT_FALSE(sees("TheOmenMainPanel", "Left"));
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  EXPECT_EQ(floatTexts(), "");
  EXPECT_EQ(sent<msg::U2GS_EnterArtiCopyMap>().m_dungeonID, den);

  enter(den);
  forgetSent();
  receive(won());
  sent<msg::U2GS_GetArtiDungeonInfo>();
  left(1, 1);
  press(end, "Btn_2");
  tick();
  EXPECT_TRUE(isOpen("NewConfirm")) << "the player may go on";
}

TEST_F(PersonalBosses, WhatIsLeftIsAskedAnewWheneverItMayHaveChanged) {
  money(0, 100);
  openHub();
  press("TheOmenMainPanel", "Btn_More");
  tick();
  press("VipBuyCountPanel", "Buy");
  EXPECT_EQ(sent<msg::U2GS_buyDungeonFightCount>(), (msg::U2GS_buyDungeonFightCount{den, 1}));
  receive(msg::GS2U_buyDungeonFightCountResult{.m_result = 103026});
  EXPECT_EQ(floatTexts(), "The battleground is full.");
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = 77});  // a dungeon of another feature
  EXPECT_EQ(floatTexts(), "");
  receive(msg::GS2U_BuyDungeonCountResult{});
  EXPECT_EQ(floatTexts(), "There is more left for you today.");
  forgetSent();
  // The 9 is not taken over as what is left. The message only causes a new question, and the text
  // stays at 2 until the answer brings 3.
  receive(msg::GS2U_CopyMapFightCount{.m_fightCount = 9});
  sent<msg::U2GS_GetArtiDungeonInfo>();
  EXPECT_EQ(read("TheOmenMainPanel", "Left"), "Left today: 2");
  left(3, 1);
  EXPECT_EQ(read("TheOmenMainPanel", "Left"), "Left today: 3");
}

TEST_F(PersonalBosses, ASweepShowsWhatItGaveAndLeadsBack) {
  openHub();
  press("TheOmenMainPanel", "Chosen/Btn_Sweep");
  EXPECT_TRUE(sentNothing()) << "it takes what an entry takes";
  EXPECT_EQ(floatTexts(), "You can't pay that.");
  tick();
  back();
  tick();
  own(ticket, 2);
  press("TheOmenMainPanel", "Chosen/Btn_Sweep");
  EXPECT_EQ(sent<msg::U2GS_MopUpCopyMap>().m_dungeonID, den);
  // The refusal also claims a victory, so the result code has to be looked at before m_isWin.
  receive(msg::GS2U_MopUpCopyMapResult{.m_result = 103026, .m_isWin = 1, .m_dungeonType = 23});
  EXPECT_EQ(floatTexts(), "The battleground is full.");
  EXPECT_FALSE(isOpen(end));
  receive(msg::GS2U_MopUpCopyMapResult{.m_isWin = 1, .m_dungeonType = 23, .m_itemList = {{30001, 2}}});
  EXPECT_FALSE(isOpen("TheOmenMainPanel"));
  press(end, "Btn_1");
  tick();
  EXPECT_TRUE(isOpen("TheOmenMainPanel"));
}

TEST_F(PersonalBosses, OfManyThingsTenShowAtFirst) {
  enter(den);
  auto many = won();
  many.m_coinList = {{.m_type = 1, .m_amount = 500}};
  for (int64_t i = 0; i < 9; ++i) many.m_itemList.push_back({30001, i + 1});
  many.m_eq_list = {{.m_equid = 5, .m_cfg_id = 30011}};
  // Entries are joined by bars, so ten bars mean eleven entries. An empty column would count as
  // one.
  const auto shown = [&] { return std::ranges::count(column(end, "Gains", ""), '|') + 1; };
  receive(many);
  EXPECT_EQ(shown(), 11);
  EXPECT_EQ(read(end, "Btn_2"), "Reward again");
  // One more thing doesn't lengthen the first page. It brings the button for the rest, which moves
  // the reward button from Btn_2 to Btn_3 until the rest is shown.
  many.m_itemList.push_back({30002, 7});
  receive(many);
  EXPECT_EQ(shown(), 11);
  EXPECT_EQ(read(end, "Btn_3"), "Reward again");
  press(end, "The rest");
  EXPECT_EQ(shown(), 2);
  EXPECT_EQ(read(end, "Btn_2"), "Reward again");
  EXPECT_FALSE(sees(end, "Btn_3"));
}

TEST_F(PersonalBosses, ARewardWithoutAFightKeepsTheWayOut) {
  enter(den);
  left(2, 1);
  receive(won());
  forgetSent();
  takeAgain("Cancel");
  EXPECT_TRUE(isOpen(end)) << "below the question";
  EXPECT_TRUE(sentNothing());

  takeAgain("Yes");
  EXPECT_EQ(floatTexts(), "You can't pay that.");
  // Neither sum is enough alone, but 15 and 5 together make the price of 20.
  money(0, 15);
  money(11, 5);
  press(end, "Btn_2");
  tick();
  toggle("NewConfirm", "Toggle");
  press("NewConfirm", "Yes");
  EXPECT_EQ(sent<msg::U2GS_quick_award>().m_dungeonID, den);
  // A refused reward must leave the count of quick rewards at 1, so that it can be tried again.
  receive(msg::GS2U_quick_award_ret{.m_err_code = 103026});
  EXPECT_EQ(runs(ofPersonalBosses).quick, 1);
  takeAgain("Yes");
  receive(msg::GS2U_quick_award_ret{.m_enter_times = 1});
  EXPECT_EQ(runs(ofPersonalBosses).left, 1);
  forgetSent();

  floatTexts();
  // With no quick reward left the button tells so and leads out about two seconds later. A second
  // press in the meantime must neither repeat the text nor start a second departure.
  press(end, "Btn_2");
  press(end, "Btn_2");
  EXPECT_EQ(floatTexts(), "You have taken today's quick rewards.");
  EXPECT_TRUE(sentNothing());
  tick(2.1);
  sent<msg::U2GS_RequestEnterMap>();
  EXPECT_TRUE(sentNothing()) << "once";

  // Here the player reaches another map before the delay is over. The planned departure has to
  // lapse, or it would pull them out of the new map.
  press(end, "Btn_2");
  enter(crater);
  forgetSent();
  tick(3);
  EXPECT_FALSE(message::awaitsReply(msg::GS2U_RequestEnterMapResult::id)) << "they have left already";
}

TEST_F(PersonalBosses, OnlyWhatARewardTakesIsNamed) {
  // Four dungeons cover the shapes of a price: ticket or diamonds, ticket alone, diamonds alone,
  // and nothing. The word "or" belongs only to the first.
  table(
      "DungeonBaseNew",
      "ID Type Consume Oder MaxDiff\n2320001 23 [[1,1,1100032,2],[1,6,0,20]] [1,1] 1\n"
      "2320002 23 [[1,1,1100032,2]] [1,1] 1\n2320003 23 [[1,6,0,20]] [1,1] 1\n2320004 23 [] [1,1] 1");
  left(2, 1);
  const auto asks = [this](int64_t dungeon) {
    takeQuickReward(ofPersonalBosses, dungeon);
    tick();
    const std::string question = read("NewConfirm", "Content");
    press("NewConfirm", "Cancel");
    return question;
  };
  const std::string question = "Take the reward of another run?";
  EXPECT_EQ(asks(2320001), question + "\nHunter's ticket x2, or 20 bound diamonds");
  EXPECT_EQ(asks(2320002), question + "\nHunter's ticket x2");
  EXPECT_EQ(asks(2320003), question + "\n20 bound diamonds");
  EXPECT_EQ(asks(2320004), question);
  openHub();
  press("TheOmenMainPanel", "Dungeons/2");
  EXPECT_EQ(read("TheOmenMainPanel", "Chosen/Price"), "20 bound diamonds");
}

TEST_F(PersonalBosses, WhoeverLacksVipReadsWhy) {
  enter(den);
  left(2, 0);
  floatTexts();
  vip(1);
  EXPECT_FALSE(hasQuickRewardLeftOrSays(ofPersonalBosses));
  EXPECT_TRUE(isOpen("VipPowerPanel"));
  // The level of 3 would do, but the expiry lies in the past, so the text must speak of the lapsed
  // VIP.
  receive(msg::GS2U_VipInfoSync{.m_lv = 3, .m_expire_time = 2});
  floatTexts();
  EXPECT_FALSE(hasQuickRewardLeftOrSays(ofPersonalBosses));
  EXPECT_EQ(floatTexts(), "Your VIP has run out, and quick rewards with it.");
}

TEST_F(PersonalBosses, TheSameFightGoesOnUntilItCantBePaid) {
  own(ticket, 3);
  openHub();
  toggle("TheOmenMainPanel", "Repeat");
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  sent<msg::U2GS_EnterArtiCopyMap>();
  enter(den);
  EXPECT_EQ(read("TheomenPersonBattleInfoPanel", "Boss"), "Old vixen");
  // The notice is missing after the first 2 seconds and there after 5 more, with a reconnection in
  // between. After the next reconnection it must not come a second time.
  for (const auto& [seconds, begins] : {std::pair(2, false), {5, true}, {5, false}}) {
    tick(seconds);
    EXPECT_EQ(isOpen("BattleStarNoticeAnim"), begins) << "after a lost connection the fight goes on";
    headless::loseConnection();
    enter(den);
  }
  receive(won());
  enter(city);
  tick(1);
  EXPECT_TRUE(isOpen("TheOmenMainPanel"));
  EXPECT_EQ(sent<msg::U2GS_EnterArtiCopyMap>().m_dungeonID, den);

  // Going on takes a victory and a direct way back to the city. Without either the hub stays shut,
  // yet the repeat remains switched on, as the attempt at the end shows.
  enter(den);
  forgetSent();
  enter(city);
  tick(1);
  EXPECT_FALSE(isOpen("TheOmenMainPanel")) << "whoever leaves early has had enough";

  enter(den);
  receive(won());
  enter(crater);
  enter(city);
  tick(1);
  EXPECT_FALSE(isOpen("TheOmenMainPanel")) << "whoever went elsewhere, too";

  enter(den);
  receive(won());
  // One ticket is less than the two an entry takes, and there are no diamonds. The failed attempt
  // switches the repeat off, so it isn't tried again at the next return.
  own(ticket, 1);
  forgetSent();
  floatTexts();
  enter(city);
  tick(1);
  EXPECT_EQ(floatTexts(), "You can't pay that.");
  EXPECT_FALSE(repeat().on);
}

TEST_F(PersonalBosses, ARepeatedFightLeadsOutByItself) {
  openHub();
  toggle("TheOmenMainPanel", "Repeat");
  press("TheOmenMainPanel", "Chosen/Btn_Enter");
  enter(den);
  left(2, 1);
  receive(won());
  forgetSent();
  // Passes the time in steps of one second, as in play, instead of one leap. A quick reward is
  // still left, and even so the player must be led out without a question.
  for (int64_t second = 0; second < 31; ++second) tick(1);
  EXPECT_FALSE(isOpen("NewConfirm")) << "nobody asks whether the reward is to be taken again";
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(PersonalBosses, TheNestOpensOnTheBestBossOfTheVipLevel) {
  // The second number in Entry is the VIP level needed, the last one in MonsterAttr the level of
  // the boss. At VIP 3 the first two rows are within reach, but 904 is level 85 and 903 level 81,
  // so 902 with its 80 is the best for now.
  table(
      "Demon",
      "ID OpenControl MapType Entry MonsterBorn MonsterAttr\n"
      "1 1 [3] [[1,1]] [[1,901],[2,902],[3,903]] [[1,0,0,0,0,50],[2,0,0,0,0,80],[3,0,0,0,0,81]]\n"
      "2 1 [3] [[1,2]] [[1,904]] [[1,0,0,0,0,85]]\n"
      "3 1 [3] [[1,4]] [[1,905]] [[1,0,0,0,0,10]]\n"
      "4 0 [3] [[1,1]] [[1,906]] [[1,0,0,0,0,10]]\n"
      "5 1 [1] [[1,1]] [[1,907]] [[1,0,0,0,0,10]]");
  const auto best = [] { return bestNestBoss().bossId; };
  EXPECT_EQ(best(), 902);
  receive(msg::PlayerBaseInfo{.m_id = 1001, .m_level = 90});
  EXPECT_EQ(best(), 902) << "it stays as long as the VIP level does";
  // A changed VIP level, even a lower one, makes the choice fall anew, and now level 90 is enough
  // for 904.
  vip(2);
  EXPECT_EQ(best(), 904);
  // The row for the higher VIP level goes first: 905 is chosen at level 10 although 904 has level
  // 85.
  vip(4);
  EXPECT_EQ(best(), 905);
}

}  // namespace
