/*
 * Drives a quiz event in a headless game: the fixture fills the config tables, logs in and opens
 * the event, then the tests feed in server messages, move the clock and press buttons. They check
 * the panels, the floating texts, the calls made to the scene and the messages sent. Reading
 * texts, scene calls or a sent message also takes them out of their log, so a later check sees
 * just what came since. A message that is neither read nor forgotten makes the next sentNothing
 * fail.
 */
#include "features/activities/quiz/QuizManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "features/activities/Gathering.h"
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/LoggedIn.h"

using namespace QuizManager;

namespace {

// Hides the function of the same name that the using directive brings in, which is why the tests
// below write QuizManager::room() in full.
constexpr int64_t room = 3300002, meadow = 7;
constexpr int64_t wednesday = 1'700'006'400;  // 2023-11-15 00:00:00 UTC

struct Quiz : LoggedIn {
  Quiz() {
    table("Mapsetting", "ID MapAi\n2000000 999\n3300002 34\n7 16");
    table("MapAISetting", "ID Type AreaShow7\n34 0 3");
    table("DungeonBaseNew", "ID EntryCond\n3300002 [[0,1,81]]");
    table("globalSetup", "ID Param\nXORoom_PreTime 90\nCommon_QuitTime 20");
    // The window is given in seconds of the day, 36000 being 10:00, and Week 3 is the Wednesday
    // above.
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n230 1 36000 37000 [3]");
    table("XoRoomBase", "ID blocker OrderReward\n3300002 Gate [[0,50,1],[2,60,2],[1,70,3],[1,90,4]]");
    table("XoRoomA", "ID Type Question Answer\n12 3 Moon 2\n3 12 Sun 1");
    // Each text is its own number, so the floating texts tell which key was used.
    for (int key = 2308; key <= 2319; ++key) text(str("AutoExport", key), str(key));
    logIn();
    opens({230});
    ServerSwitchManager::setSwitch(89, true);
  }
  void asks(int64_t state) {
    receive(msg::GS2U_XOState{.m_state = state, .m_question_type = 3, .m_question_id = 12});
  }
  void worldLevel(int64_t level) {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{.m_index = 16, .m_value = level}}});
  }
};

TEST_F(Quiz, TellsOnTheStripHowFarItIs) {
  for (auto [key, value] :
       {std::pair("AutoExport1744", "soon"),
        {"AutoExport1741", "{0}m{1}s"},
        {"AutoExport1745", "begun"},
        {"AutoExport2323", "come"}})
    text(key, value);
  // Moves both clocks together and then lets one more second pass. At 36010 the quiz is 80 seconds
  // away, as it begins at 36000 plus the 90 of XORoom_PreTime; after the tick 1m19s are left,
  // which the search for "1m1" finds.
  auto strip = [this](int64_t second) -> std::string {
    headless::clock::set(double(wednesday + second));
    timer::set_cur_ser_time(double(wednesday + second));
    tick(1);
    const std::string shown = headless::show();
    return shown.find("soon 1m1") != shown.npos     ? "soon"
           : shown.find("begun come") != shown.npos ? "begun"
                                                    : "";
  };
  EXPECT_EQ(strip(35990), "");
  EXPECT_EQ(strip(36010), "soon");
  EXPECT_EQ(strip(36100), "begun");
  EXPECT_EQ(strip(37001), "");
  EXPECT_EQ(strip(36100 + 24 * 3600), "") << "not on Thursdays";
}

TEST_F(Quiz, ItsTimesEndWithTheDay) {
  headless::clock::set(double(wednesday + 50000));
  timer::set_cur_ser_time(double(wednesday + 50000));
  askSchedule();
  sent<msg::U2GS_RequestXOInfo>();
  receive(msg::GS2U_RequestXOInfoRet{2, wednesday + 36000, wednesday + 37000});
  EXPECT_FALSE(isOpen("XOPanel"));
  EXPECT_EQ(startsAt(), wednesday + 36000);
  // 90000 seconds is 01:00 of the next day, so the stored times must lapse without a new message
  // from the server.
  headless::clock::set(double(wednesday + 90000));
  timer::set_cur_ser_time(double(wednesday + 90000));
  EXPECT_EQ(startsAt(), 0);

  int returned = 0;
  openOnceTold([&] { ++returned; });
  askSchedule();  // the assistant asks as well
  receive(msg::GS2U_RequestXOInfoRet{});
  tick();
  EXPECT_TRUE(isOpen("XOPanel"));
  // Drops the requests for the schedule, so the check after the press judges the button alone.
  // EntryCond asks for level 81.
  forgetSent();
  press("XOPanel", "Btn_Enter");
  EXPECT_TRUE(sentNothing()) << "one level is missing";
  back();
  tick();
  EXPECT_EQ(returned, 1);
}

TEST_F(Quiz, ItsRoomFollowsTheQuestions) {
  enter(room);
  asks(1);
  EXPECT_EQ(askedOfScene(), "ResetBlockState Gate|");
  asks(2);
  EXPECT_EQ(askedOfScene(), "CloseOrOpenBlock Gate false|");
  EXPECT_EQ(floatTexts(), "2309");
  press("XOAnswerPanel", "Btn_No");
  EXPECT_EQ(sent<msg::U2GS_XOReply>().m_answer, 2);
  receive(msg::GS2U_XOReplyRet{.m_answer = 2});
  EXPECT_EQ(chosenAnswer(), 2);
  receive(msg::GS2U_XOEnterAreaRet{.m_type = 1});
  EXPECT_EQ(chosenAnswer(), 1) << "the later choice counts";
  receive(msg::GS2U_XOExitAreaRet{.m_type = 1});
  EXPECT_EQ(floatTexts(), "2314|2315|2317");
  asks(3);
  EXPECT_EQ(askedOfScene(), "CloseOrOpenBlock Gate true|LoadXoEffect false|");
  press("XOAnswerPanel", "Btn_Yes");
  EXPECT_TRUE(sentNothing()) << "too late";
  EXPECT_NE(floatTexts(), "");

  // The message that makes the player a viewer tells them so, the next one doesn't.
  for (int i = 0; i < 2; ++i) receive(msg::GS2U_XORankInfoSync{.m_actor_num = 9, .m_is_viewer = true});
  receive(msg::GS2U_XORankInfoSync{.m_is_right = true});
  EXPECT_EQ(floatTexts(), "");
  // The texts about the outcome are held back: none after 2.4 seconds, all three after 2.6.
  tick(2.4);
  EXPECT_EQ(floatTexts(), "");
  tick(0.2);
  EXPECT_EQ(floatTexts(), "2311|2312|2310");

  // Empties the log, so the closed gate found below was asked for anew after the reconnect, as
  // state 3 wants it.
  askedOfScene();
  loseConnection();
  EXPECT_NE(askedOfScene().find("CloseOrOpenBlock Gate true"), std::string::npos)
      << "the room has loaded again";
}

TEST_F(Quiz, AnAnswerBelongsToTheQuestionThatWasAsked) {
  enter(room);
  asks(2);
  press("XOAnswerPanel", "Btn_No");
  // The reply below gives an answer but no question, so it has to be dropped once another question
  // was asked after the press.
  receive(msg::GS2U_XOState{.m_state = 2, .m_question_type = 12, .m_question_id = 3});
  receive(msg::GS2U_XOReplyRet{.m_answer = 2});
  EXPECT_EQ(chosenAnswer(), 0);
}

TEST_F(Quiz, AnswersThatDontCountArentMarked) {
  enter(room);
  asks(1);
  auto isMarked = [] { return headless::findScreen("XOAnswerPanel").child("Answers/Btn_Yes").isOn(); };
  press("XOAnswerPanel", "Btn_Yes");
  EXPECT_FALSE(isMarked()) << "the doors are closed";
  asks(2);
  press("XOAnswerPanel", "Btn_Yes");
  receive(msg::GS2U_XOReplyRet{.m_err_code = 4});
  EXPECT_FALSE(isMarked()) << "refused";
  press("XOAnswerPanel", "Btn_Yes");
  receive(msg::GS2U_XOReplyRet{.m_answer = 1});
  EXPECT_TRUE(isMarked());
}

TEST_F(Quiz, NothingOfTheRoomOutlivesIt) {
  enter(room);
  asks(2);
  receive(msg::GS2U_XORankInfoSync{
      .m_ranks = {{1, 8, "Anna", 5}, {2, 9, "Tom", 0}}, .m_actor_num = 9, .m_is_viewer = true});
  EXPECT_EQ(QuizManager::room().ranks.size(), 1) << "who has no points isn't listed";
  enter(meadow);
  floatTexts(), askedOfScene();
  // Longer than the delay of the outcome texts, so one still waiting from the room would turn up
  // in the check below.
  tick(3);
  asks(3);
  receive(msg::GS2U_XOReplyRet{.m_answer = 1});
  receive(msg::GS2U_XOResult{.m_rank = 1});
  tick();
  EXPECT_EQ(floatTexts() + askedOfScene(), "");
  EXPECT_FALSE(isOpen("XOVictoryPanel") || QuizManager::room().isViewer);
}

TEST_F(Quiz, ItsEndLeadsHome) {
  enter(room);
  receive(msg::GS2U_XOResult{.m_rank = 4});
  tick();
  press("XOVictoryPanel", "Btn_Exit");
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = meadow});
  EXPECT_TRUE(isOpen("XOVictoryPanel")) << "refused";
  // Passes the 20 seconds of Common_QuitTime, after which the client asks to leave again without a
  // press.
  tick(21);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

TEST_F(Quiz, RewardsGrowWithTheWorld) {
  // An entry of AwardBoxNew starts with its tier, which OrderReward picks by server type and world
  // level. The entry with 77 in second place doesn't count for this player. In tier 3, the 1 in
  // fifth place makes the 1 before it a currency, listed as item 1001.
  table(
      "XoRoomRank",
      "ID Param1 Param2 AwardBoxNew\n1 1 1 [[1,0,1,301,0,5],[2,0,1,302,0,6],[3,0,2,1,1,7]]\n"
      "2 2 9 [[2,0,1,303,0,8],[2,77,1,304,0,9]]");
  receive(msg::GS2U_RequestXOInfoRet{.m_server_type = 2});
  auto given = [] {
    std::string all;
    for (const Reward& reward : rewards()) {
      all += str(reward.from, "-", reward.to);
      for (const auto& item : reward.items) all += str(" ", item.m_itemId, "x", item.m_itemNum);
      all += "|";
    }
    return all;
  };
  worldLevel(49);
  EXPECT_EQ(given(), "");
  // Level 59 is past [0,50,1] but one short of [2,60,2], so tier 1 applies; the second row has
  // nothing in that tier and stays with an empty list.
  worldLevel(59);
  EXPECT_EQ(given(), "1-1 301x5|2-9|");
  worldLevel(95);
  EXPECT_EQ(given(), "1-1 302x6|2-9 303x8|") << "the tiers of other servers don't count";
  receive(msg::GS2U_RequestXOInfoRet{.m_server_type = 1});
  worldLevel(89);
  EXPECT_EQ(given(), "1-1 1001x7|2-9|");
}

TEST_F(Quiz, WhoeverGoesOnFromItsRewardsComesBackToThem) {
  table("XoRoomRank", "ID Param1 Param2 AwardBoxNew\n1 1 1 [[1,0,1,301,0,5]]");
  table("Item", "ID Name GetWay\n301 Bow [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  worldLevel(59);
  int64_t returns = 0;
  openOnceTold([&] { ++returns; });
  receive(msg::GS2U_RequestXOInfoRet{});
  press("XOPanel", "Btn_Reward");
  press("XORewardPanel", "Places/0/Items/UIItem/Image1");
  // The detour must keep both panels and the callback behind them, which runs once, after the last
  // panel is closed.
  goForItemAndBack();
  press("XORewardPanel", "Btn_Quit");
  press("XOPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(Quiz, OddsFollowTheBets) {
  table(
      "XoRoomGuess",
      "ID Question Option Odds\n1 A [[1],[2]] [[0,3,1.5]]\n2 B [[1],[2],[5],[6]] [[0,6,2]]\n3 C [] []");
  auto odds = [](int64_t index) {
    std::string all;
    const auto questions = betQuestions();
    for (const auto& option : questions[index].options) all += str(option.odds, " ");
    return all;
  };
  receive(msg::GS2U_XOBetOdds{{{5, 4}}});  // nobody has asked yet
  openBets();
  receive(msg::GS2U_XOBetUIRet{.m_bets = {{.m_id = 1, .m_reslut = 2, .m_num = 30}, {99, 1, 1}}});
  EXPECT_EQ(odds(0) + odds(1), "1.5 1.5 2.0 2.0 2.0 2.0 ");
  // The results fit 4 minus twice an option's share of the bets: option 1 has all 4 and gets 2.0,
  // the others have none and get 4.0. With one bet on each option the share is a quarter, giving
  // 3.5. The first question has an option 1 too but keeps its 1.5.
  receive(msg::GS2U_XOBetOdds{{{1, 4}, {77, 5}}});
  EXPECT_EQ(odds(0) + odds(1), "1.5 1.5 2.0 4.0 4.0 4.0 ");
  receive(msg::GS2U_XOBetOdds{{{1, 1}, {2, 1}, {5, 1}, {6, 1}}});
  EXPECT_EQ(odds(1), "3.5 3.5 3.5 3.5 ");
  // These counts add up to -2, which gives no usable share, so the odds of the table return.
  receive(msg::GS2U_XOBetOdds{{{1, -1}, {2, -1}, {5, 0}, {6, 0}}});
  EXPECT_EQ(odds(1), "2.0 2.0 2.0 2.0 ") << "what the server can't mean";

  tick();
  forgetSent();
  press("XOBetPanel", "Guesses/0/Options/0");
  EXPECT_TRUE(sentNothing()) << "she has bet on that question";
  press("XOBetPanel", "Guesses/1/Options/2");
  press("XOBetPanel", "Guesses/1/Options/3");
  const auto bet = sent<msg::U2GS_XOBet>();
  EXPECT_TRUE(bet.m_id == 2 && bet.m_result == 5 && bet.m_num == 10);
  EXPECT_TRUE(sentNothing()) << "one at a time";
  receive(msg::GS2U_XOBetRet{.m_err_code = 7, .m_id = 2});
  EXPECT_EQ(betQuestions()[1].chosen, 0);
  press("XOBetPanel", "Guesses/1/Options/3");
  // The reply doesn't say which option it confirms, so the manager has to remember the 6 of the
  // last press, not the refused 5.
  receive(msg::GS2U_XOBetRet{.m_id = 2});
  EXPECT_EQ(betQuestions()[1].chosen, 6);
}

}  // namespace
