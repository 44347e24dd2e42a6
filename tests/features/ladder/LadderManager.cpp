/*
 * Checks the ladder from its regular stage to the knockout: standing, countdowns, fights left, the
 * search for an opponent, purchases and the calls of the main menu. A test takes a message from
 * season, whose argument is the state, changes some fields and hands it in with open or receive;
 * the screens are then read by path. A main panel holds the figures and tabs, and one of two pages
 * lies over it. at sets the time against which stages and days are judged, and tick lets waits run
 * out, so a test of a deadline needs both in the right order.
 */
#include "features/ladder/LadderManager.h"

#include "host/UIManager.h"
#include "schema/GameMessageManager.h"
#include "screens/detours.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/screens/AutoMatchSwitch.h"
#include "tests/features/ladder/OnLadder.h"

namespace {

using namespace LadderManager;

constexpr std::string_view panel = "King1V1MainPanel", regular = "RegularSeason1V1MainPanel";

TEST_F(OnLadder, ShowsHowThePlayerStands) {
  auto told = season();
  told.m_rank_per = 85;
  // One leader is told, of career 1005. That career has the second of the three figures, so the
  // guild stands between two empty parts.
  told.m_tops = {{{.m_career = 1005}, "Corvin", "Oak", "Larks"}};
  open(told);
  EXPECT_EQ(read(regular, "Season"), "The season: 2026-03-02 to 2026-03-26");
  EXPECT_EQ(read(regular, "Closes"), "The regular stage ends in 24 d");
  EXPECT_EQ(read(regular, "OpenToday"), "Open for 10:00:00");
  EXPECT_EQ(read(regular, "Grade"), "Leave");
  EXPECT_EQ(read(regular, "Rank"), "Not ranked");
  EXPECT_EQ(read(regular, "WinRate"), "Won: 71%");
  EXPECT_EQ(read(regular, "Ahead"), "Ahead of 85% of all players");
  EXPECT_EQ(read(regular, "Score"), "Points: 310");
  EXPECT_EQ(read(regular, "Fights"), "Fights left today: 2");
  EXPECT_EQ(column(regular, "Scroll/Content", "Guild"), "|Guild: Larks|")
      << "the fourth career has nobody yet";
  EXPECT_EQ(column(panel, "Scroll/Content", "Career"), "Warrior|Mage|Archer") << "the figures of the same";

  // The stage ends 23 days and 11.5 hours after noon. Countdowns round up: that is "24 d" at first
  // and "12 h" after 23 days. With half an hour left the exact time appears, in a text of its own.
  at(noon + 23 * day);
  receive(told);
  EXPECT_EQ(read(regular, "Closes"), "The regular stage ends in 12 h");
  at(noon + 23 * day + 11 * 3600);
  receive(told);
  EXPECT_EQ(read(regular, "ClosesSoon"), "The regular stage ends in 00:30:00");
}

TEST_F(OnLadder, ShowsNoSeasonThatItDoesntKnow) {
  openLadder();
  tick();
  // Without the season the main panel stands alone. Its page opens with the first message that
  // tells the stage.
  EXPECT_TRUE(isOpen(panel) && !isOpen(regular));
  receive(season());
  EXPECT_TRUE(isOpen(regular));
}

TEST_F(OnLadder, CountsTheFightsLeft) {
  // Five fights a day are free, and bought ones are added to what is left of them: 5 - 3 + 2 = 4.
  // The free part doesn't fall below zero, so 6 fought with 2 bought still leaves 2 and not 1.
  for (auto [fought, bought, left] :
       {std::tuple(3, 2, 4), std::tuple(5, 2, 2), std::tuple(6, 2, 2), std::tuple(6, 0, 0)}) {
    auto told = season();
    told.m_day_fight_times = fought;
    told.m_buy_times = bought;
    receive(told);
    EXPECT_EQ(fightsLeft(), left) << fought;
  }
}

// A VIP level that is only lent brings some of its benefits, as the column tempVIP tells.
struct LentLevel : OnLadder {
  int64_t fightsLeftIf(int64_t isLent) {
    // The row gives 5 fights without a level and 8 with level 1. The season has 3 fought, so a
    // lent level that counts leaves 8 - 3 = 5, and one that doesn't leaves 5 - 3 = 2.
    table("vipFun", str("ID tempVIP VIP0 VIP1\n71 ", isLent, " 5 8\n72 0 3 3\n"));
    receive(season());
    receive(msg::GS2U_VipInfoSync{.m_lv_tmp = 1, .m_expire_time_tmp = int64_t(noon + day)});
    return fightsLeft();
  }
};
TEST_F(LentLevel, BringsFights) { EXPECT_EQ(fightsLeftIf(1), 5); }
TEST_F(LentLevel, BringsNoneWhereOnlyABoughtLevelCounts) { EXPECT_EQ(fightsLeftIf(0), 2); }

// The next day the points aren't told any more.
TEST_F(OnLadder, WhatADefenceHasBroughtIsToldOnItsDay) {
  enter(city);
  receive(msg::GS2U_King1v1DefNotice{.m_type = 1, .m_day_def_score = 10});
  tick(1);
  EXPECT_TRUE(sees("MainMenuPanelDy", "Defence points"));
  at(noon + day);
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "Defence points"));
}

TEST_F(OnLadder, ANewDayHasItsFights) {
  auto told = season();
  told.m_day_fight_times = 5;
  open(told);
  // All five fights are used up. The change of the day makes the client ask for the season, and
  // the answer brings the count of 2 back.
  at(noon + day);
  tick();
  sent<msg::U2GS_GetKing1v1UI>();
  receive(season());
  EXPECT_EQ(read(regular, "Fights"), "Fights left today: 2");
  press(panel, "Btn_Quit");
  forgetSent();
  at(noon + 2 * day);
  tick();
  sent<msg::U2GS_GetKing1v1UI>();  // the main menu needs it for its red dot
}

TEST_F(OnLadder, MatchesAfterAWhileInWhichThePlayerMayThinkBetter) {
  open(season());
  press(regular, "Btn_Match");
  EXPECT_FALSE(sees(regular, "Btn_Match") || sees(regular, "Fights"));
  // The time shown begins at one second, so two seconds later it reads 00:03. The request goes out
  // after three seconds, and until then Btn_Cancel ends the search without a message.
  tick(2);
  EXPECT_EQ(read(regular, "Waited"), "You have waited 00:03.");
  EXPECT_EQ(read(regular, "Guess"), "Expected wait: 00:10");
  press(regular, "Btn_Cancel");
  tick(10);
  EXPECT_TRUE(sentNothing());

  press(regular, "Btn_Match");
  tick(3);
  EXPECT_EQ(sent<msg::U2GS_King1v1Match>().m_target_id, 0);
  // This code opens a dialog about the next season besides its float text. Like the general error
  // further down it ends the search, so that Btn_Match is there again.
  receive(msg::GS2U_King1v1MatchRet{.m_err_code = 8402});
  EXPECT_FALSE(floatTexts().empty());
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "End of the season\nThe next season starts on 2026-04-06");
  press("NewConfirm", "OK");
  EXPECT_TRUE(sees(regular, "Btn_Match")) << "and can be tried again";
  press(regular, "Btn_Match");
  tick(3);
  sent<msg::U2GS_King1v1Match>();
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 1});
  floatTexts();
  EXPECT_TRUE(sees(regular, "Btn_Match"));
  tick(3);

  press(regular, "Btn_Match");
  // Quitting within the three seconds must stop the running wait, or a fight would be looked for
  // with no screen to show it.
  press(panel, "Btn_Quit");
  tick(10);
  EXPECT_TRUE(sentNothing()) << "the wait ends with its screen";
}

TEST_F(OnLadder, OpensOnTheFirstDayToo) {
  // This is 9:59:59, a second before the ladder opens for the day. Two seconds later the button
  // must appear by itself, without a new message.
  at(noon - 2 * 3600 - 1);
  enter(city);
  open(season());  // it has begun since the arrival
  EXPECT_FALSE(sees(regular, "Btn_Match"));
  tick(2);
  EXPECT_TRUE(sees(regular, "Btn_Match"));
}

TEST_F(OnLadder, LooksForNobodyOnceTheWayToAFightIsRefused) {
  open(season());
  for (bool isCovered : {false, true}) {
    press(regular, "Btn_Match");
    tick(3);
    // The match is found and the player is on the way to its map. If the map refuses, the search
    // must end, even if the answer comes while another screen covers the ladder.
    receive(msg::GS2U_King1v1MatchRet{});
    if (isCovered) detours::cover(0);
    receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
    detours::uncover();
    floatTexts();
    EXPECT_TRUE(sees(regular, "Btn_Match"));
  }
}

TEST_F(OnLadder, SaysWhyNobodyIsMatched) {
  auto told = season();
  told.m_day_fight_times = 5;
  open(told);
  press(regular, "Btn_Match");
  // With no fights left the button stays and tells the reason. On a day without fights it isn't
  // shown at all.
  EXPECT_EQ(floatTexts(), "No fights are left today.");
  at(noon + 4 * day);  // a Saturday
  receive(told);
  EXPECT_FALSE(sees(regular, "Btn_Match"));
}

// The season's new counts may come before or after the answer to the purchase.
TEST_F(OnLadder, CountsBoughtFightsOnce) {
  // The purchase takes two presses. A second round before the answer must send nothing more, or
  // the player would pay twice.
  auto buy = [this] {
    press(regular, "Fights/Btn_Add");
    press("VipBuyCountPanel", "BuyBtn");
  };
  // The push carries totals, not additions: push(2) means two bought in all.
  auto push = [this](int64_t bought) {
    msg::GS2U_King1v1PlayerInfoSync news;
    news.m_day_buy_times = news.m_buy_times = bought;
    news.m_day_fight_times = 3;
    receive(news);
  };
  money(0, 1000);
  opens({64, 405, 559});
  ServerSwitchManager::setSwitch(50, true);
  auto told = season();
  told.m_award_tasks = {7};
  open(told);
  buy();
  buy();
  EXPECT_EQ(sent<msg::U2GS_King1v1BuyTimes>().m_buy_times, 1);
  EXPECT_TRUE(sentNothing()) << "a second press pays nothing";
  // Here the push comes first and the answer second, and 5 - 3 + 1 = 3 holds after both. The next
  // purchase has them the other way round: the answer raises the count to 4, and push(2) repeats
  // it.
  push(1);
  receive(msg::GS2U_King1v1BuyTimesRet{.m_buy_times = 1});
  EXPECT_EQ(read(regular, "Fights"), "Fights left today: 3");
  tick(0.3);

  buy();
  sent<msg::U2GS_King1v1BuyTimes>();
  receive(msg::GS2U_King1v1BuyTimesRet{.m_buy_times = 1});
  EXPECT_EQ(read(regular, "Fights"), "Fights left today: 4");
  push(2);
  EXPECT_EQ(read(regular, "Fights"), "Fights left today: 4");
  EXPECT_EQ(LadderManager::season()->m_award_tasks, List<int64_t>{7}) << "of which no push tells";
}

TEST_F(OnLadder, SellsAndStartsNoFightOnceItsStageIsOver) {
  const auto ends = [this] {
    receive(msg::GS2U_King1v1AcStateSync{.m_state = 2});
    // The change of the stage may send something of its own. Dropping it leaves sentNothing to
    // speak of the match or the purchase.
    forgetSent();
  };
  money(0, 1000);
  opens({64, 405, 559});
  ServerSwitchManager::setSwitch(50, true);
  open(season());
  press(regular, "Btn_Match");
  ends();
  tick(3);
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "The regular stage is over");
  EXPECT_FALSE(sees(regular, "Btn_Cancel"));

  // The season in its regular stage undoes the end, so that the dialog can open. The stage then
  // ends while the dialog stands, which is why the purchase has to be judged at its press and not
  // at its opening.
  receive(season());
  press(regular, "Fights/Btn_Add");
  ends();
  press("VipBuyCountPanel", "BuyBtn");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");

  AutoMatchSwitch::set("King1V1IsAutoMatch", true);
  receive(season());
  closeLadder();
  openLadder(true);  // after a fight
  tick();
  auto told = season(2);
  // With five fought and matching set to go on, the regular stage would offer a purchase here. In
  // state 2 it must not.
  told.m_day_fight_times = 5;
  receive(told);
  tick(3);
  EXPECT_FALSE(isOpen("VipBuyCountPanel")) << "nobody needs further fights";
}

// The player can read on, until the ladder comes to its other stage.
TEST_F(OnLadder, TurnsToTheKnockoutOnce) {
  constexpr std::string_view knockout = "Peakedness1V1MainPanel";
  open(season());
  press(panel, "Tabs/btn_2");
  EXPECT_EQ(floatTexts(), "The fights of the best haven't begun.");
  EXPECT_TRUE(isOpen(regular) && !isOpen(knockout));

  auto told = season(2);
  receive(told);
  EXPECT_TRUE(isOpen(regular)) << "nobody is in the bracket yet";
  // The first pair in the bracket is what turns the page, not the state alone. It does so once:
  // back on the first tab the player isn't moved again by state 3.
  told.m_rounds = {fight(1, 1, 1, 0, 7)};
  receive(told);
  tick();
  EXPECT_TRUE(isOpen(knockout) && !isOpen(regular));
  EXPECT_FALSE(sees(panel, "1V1ModelPanel")) << "the figures belong to the other page";
  press(panel, "Tabs/btn_1");
  receive(msg::GS2U_King1v1AcStateSync{.m_state = 3});
  told.m_state = 3;
  receive(told);
  EXPECT_TRUE(isOpen(regular) && !isOpen(knockout));
  EXPECT_EQ(read(regular, "Closes"), "The next season starts on 2026-04-06");
  EXPECT_FALSE(sees(regular, "Btn_Auto") || sees(regular, "Fights") || sees(regular, "Btn_Match"));
  press(panel, "Btn_Quit");
  EXPECT_FALSE(isOpen(regular) || isOpen(panel));
}

TEST_F(OnLadder, LeavesWithItsPagesAndComesBack) {
  bool back = false;
  // The callback belongs to leaving the ladder for good. Going to the ranking closes both panels
  // but must not run it, as the player comes back from there.
  openLadder(false, [&back] { back = true; });
  tick();
  receive(season());
  press(regular, "Btn_Match");
  press(regular, "Btn_Rank");
  EXPECT_FALSE(isOpen(panel) || isOpen(regular));
  press("RankingMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen(regular) && !back);
  EXPECT_TRUE(sees(regular, "Btn_Match")) << "nobody is looked for any more";
  // The flag hides the method of the same name, hence this.
  this->back();
  EXPECT_TRUE(!isOpen(panel) && !isOpen(regular) && back);
}

// Some screens hide all others for a while, such as a proposal of marriage.
TEST_F(OnLadder, ComesBackWithItsPage) {
  open(season());
  press(regular, "Btn_Match");
  forgetSent();
  // Being covered isn't leaving: unlike the way to the ranking, it keeps the page and the running
  // search.
  detours::cover(103);
  EXPECT_FALSE(sees(panel, "Title"));
  detours::uncover();
  EXPECT_TRUE(isOpen(regular));
  EXPECT_TRUE(sees(regular, "Btn_Cancel")) << "the search goes on";
}

TEST_F(OnLadder, GoesOnMatchingAfterAFight) {
  auto fightOn = [this](int64_t fought) {
    auto told = season();
    // The client holds the count from before the fight when the ladder opens. It has to ask and
    // wait for the answer, or it would judge the fights left by an old number.
    told.m_day_fight_times = fought - 1;
    closeLadder();
    receive(told);
    forgetSent();
    openLadder(true);
    tick();
    sent<msg::U2GS_GetKing1v1UI>();
    told.m_day_fight_times = fought;
    receive(told);
  };
  fightOn(3);
  EXPECT_TRUE(sees(regular, "Btn_Match")) << "not unless the player wants it";
  press(regular, "Btn_Auto");
  tick();
  press("NewConfirm", "OK");
  fightOn(3);
  tick(3);
  sent<msg::U2GS_King1v1Match>();
  receive(msg::GS2U_King1v1MatchRet{.m_err_code = 5});
  // The refusal has used up the one search that the return from the fight allows. A further season
  // message must not begin another.
  receive(season());
  EXPECT_TRUE(sees(regular, "Btn_Match")) << "once for each time";
  floatTexts();
  opens({64, 405, 559});
  ServerSwitchManager::setSwitch(50, true);
  constexpr int64_t allOfToday = 5;
  // Five fought leaves none, so the purchase is offered in place of a search.
  fightOn(allOfToday);
  tick(3);
  EXPECT_TRUE(sentNothing() && isOpen("VipBuyCountPanel"));
  back();
  // Turning it off needs no confirmation, unlike turning it on.
  press(regular, "Btn_Auto");
  fightOn(3);
  EXPECT_TRUE(sees(regular, "Btn_Match"));
}

TEST_F(OnLadder, LooksForNobodyOnceTheQuestionForTheFightsLeftIsOver) {
  AutoMatchSwitch::set("King1V1IsAutoMatch", true);
  receive(season());
  openLadder(true);
  // The answer is awaited for a limited time. When it comes after that, and after a visit to the
  // ranking, it must not begin a search that the player no longer expects.
  tick(60);  // no answer
  press(regular, "Btn_Rank");
  press("RankingMainPanel", "Btn_Quit");
  tick();
  receive(season());
  EXPECT_TRUE(sees(regular, "Btn_Match"));
}

TEST_F(OnLadder, HasTheBracketInOrder) {
  auto told = season(5);
  told.m_rounds = {fight(3, 1, 2, 5, 6), fight(9, 2, 1, 1, 3), fight(2, 1, 1, 3, 4)};
  receive(told);
  // Fight 2 arrived last but comes first. Round 2 isn't mixed in, and a round without fights gives
  // an empty list.
  const auto first = fightsOf(1);
  ASSERT_EQ(first.size(), 2);
  EXPECT_EQ(first[0].m_fight_id, 2);
  EXPECT_TRUE(fightsOf(3).empty());

  // The index is the state, the value a round, with 0 for none. In state 5 round 2 is known and
  // open, in state 6 it is known but closed. Round 4 is known from state 9 on and opens in state
  // 11.
  constexpr int64_t known[] = {0, 0, 1, 1, 1, 2, 2, 3, 3, 4, 4, 4, 4, 5, 5, 6, 6, 6, 6, 6};
  constexpr int64_t open[] = {0, 0, 0, 1, 0, 2, 0, 3, 0, 0, 0, 4, 0, 5, 0, 6, 0, 0, 0, 0};
  for (int64_t state = 0; state < 20; ++state) {
    receive(msg::GS2U_King1v1AcStateSync{.m_state = state});
    EXPECT_EQ(std::pair(knownRounds(), openRound()), std::pair(known[state], open[state])) << state;
  }
}

// The buttons with which the main menu calls the player.
struct Strip : OnLadder {
  // Looks for a button by its text and keeps its callback in press, which hides the method of that
  // name; tests call Game::press for the screens. Without a match press keeps its old value, so a
  // test asserts the result before calling it.
  bool has(std::string_view text) {
    tick(1);
    for (const MainMenuEntry* entry : MainMenuEntry::all())
      for (const auto& button : entry->buttons())
        if (button.text == text) return press = button.press, true;
    return false;
  }
  Callback<> press;
};

TEST_F(Strip, CallsToEachRoundOnce) {
  receive(season(2));
  EXPECT_FALSE(has("Fights of the best"));
  receive(season(3));
  ASSERT_TRUE(has("Fights of the best"));
  // The press marks this round as seen, and the call is gone before the question is even answered.
  // State 5 opens the next round and calls anew.
  press();
  EXPECT_FALSE(has("Fights of the best"));
  tick();
  Game::press("NewConfirm", "OK");
  tick();
  EXPECT_TRUE(isOpen(panel));
  receive(season(5));
  EXPECT_TRUE(has("Fights of the best"));
}

TEST_F(Strip, TellsThePointsForDefence) {
  EXPECT_FALSE(has("Defence points"));
  receive(msg::GS2U_King1v1DefNotice{.m_type = 2, .m_day_def_score = 15});
  ASSERT_TRUE(has("Defence points"));
  press();
  tick();
  EXPECT_EQ(
      read("NewConfirm", "Content"),
      "While you were away others challenged you. Points for that today: 15 of at most 50.");
  EXPECT_FALSE(has("Defence points"));
}

TEST_F(OnLadder, IsPreviewedOnTheDayBefore) {
  constexpr std::string_view preview = "King1V1PreviewPanel";
  auto coming = season(0);
  coming.m_start_time = 1772409600 + 3 * int64_t(day);
  receive(coming);
  tick(1);
  EXPECT_FALSE(isOpen(preview));
  // A start one day further off showed nothing. From here on the date is right, and the map alone
  // decides.
  coming.m_start_time -= int64_t(day);
  enter(2108001);
  receive(coming);
  tick(1);
  EXPECT_FALSE(isOpen(preview)) << "in the city alone";
  enter(city);
  tick(1);
  EXPECT_TRUE(isOpen(preview));
}

}  // namespace
