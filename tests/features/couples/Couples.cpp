/*
 * Feeds server messages into the couple screens with receive(), presses buttons by panel and path,
 * then checks what is on screen, what floated up and what was sent. The CoupleScreens fixture
 * supplies the setup tables and shortcuts for the state of the marriage and for the partner Tom,
 * who is player 5. floatTexts() and sent() use up what they return, so the order of the checks
 * matters. Where a panel comes up a frame late, a tick() stands between cause and check.
 */
#include "core/timer.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DivorceManager.h"
#include "schema/BestPlayersManager.h"
#include "schema/CoupleMainPanel.h"
#include "schema/CoupleRankPanel.h"
#include "schema/CoupleTaskPanel.h"
#include "schema/CoupleTrialManager.h"
#include "schema/OwnWeddingPanel.h"
#include "schema/ServerValueManager.h"
#include "schema/SocialManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

namespace {

struct CoupleScreens : InGame {
  CoupleScreens()
      : InGame(80, [] {
          table("globalSetup", "ID Param\nOpen_jiehun 1\nLiHunUnilateralDay 3\nLiHunAnswerTime 24");
        }) {
    // DivorceCorr holds one pair of payment and price for each way to part, so the first way costs
    // 100 coins. The Power rows pair a sex with a title: Power1 has one for both sexes, Power2
    // only for 0, which leaves a bride in second place without any.
    table(
        "globalSetupText",
        "ID Param2\nDivorceCorr [[1,100],[1,500],[11,50]]\n"
        "LoveRankTitle_Power1 [[1,72],[0,71]]\nLoveRankTitle_Power2 [[0,71]]\nLoveRankTitle_sendValue4 "
        "[[73]]");
    table("title", "ID Icon\n71 Groom\n72 Bride\n73 Guest");
  }
  // State 2 is married, 1 engaged and 0 neither.
  void couple(int64_t state) {
    receive(msg::GS2U_WeddingInfo{.m_state = state, .m_otherPlayerID = 5, .m_otherPlayerName = "Tom"});
  }
  void tomIsAway(double days) {
    // m_offlineTime is the moment the friend left, in whole seconds, so the days are turned into
    // seconds and taken off the current time: 3.1 days are 267840 seconds. Left at its default, it
    // means online.
    receive(
        msg::GS2U_FriendsInfo{{{.m_playerID = 5, .m_offlineTime = int64_t(timer::time() - days * 86400)}}});
  }
};

// A partner who isn't on the friends list counts as gone. One who is on it must have been away for
// more than the three days of LiHunUnilateralDay: 3 isn't enough, 3.1 is.
TEST_F(CoupleScreens, PartAloneOnlyFromWhoIsLongGone) {
  using namespace DivorceManager;
  couple(2);
  EXPECT_TRUE(canPartAlone()) << "Tom is no friend";
  tomIsAway(3);
  EXPECT_FALSE(canPartAlone());
  tomIsAway(3.1);
  EXPECT_TRUE(canPartAlone());
  receive(msg::GS2U_FriendsInfo{{{.m_playerID = 5}}});
  EXPECT_FALSE(canPartAlone()) << "he is here";
}

TEST_F(CoupleScreens, PartOnlyIfTheyCanPayWhatIsShown) {
  using namespace DivorceManager;
  openDivorce();
  EXPECT_EQ(floatTexts(), "You aren't married.");
  couple(2);
  openDivorce();
  press("DivorcePanel", "Btn_Sure");
  EXPECT_EQ(column("DivorcePanel", "Ways/List", "Cost/Count"), "100|500|50");
  money(CurrencyType::boundDiamonds, 1000);
  press("DivorcePanel", "Ways/List/0/Btn_Choose");
  EXPECT_EQ(floatTexts(), "You can't pay for that.") << "it costs coins";
  EXPECT_TRUE(sentNothing());
  money(CurrencyType::coins, 100);
  requestDivorce(inPeace);
  EXPECT_EQ(sent<msg::U2GS_DivorceAgreement>().m_type, inPeace);

  // An engagement is ended with the same button but needs an entry of its own in DivorceCorr. The
  // three entries there belong to the ways listed above, so nothing may go out.
  couple(1);
  openDivorce();
  EXPECT_EQ(read("DivorcePanel", "Warning/Title"), "Break the engagement");
  press("DivorcePanel", "Btn_Sure");
  EXPECT_TRUE(sentNothing()) << "the setup has no such way";
}

TEST_F(CoupleScreens, PartForDiamondsWhereBoundOnesAreShort) {
  using namespace DivorceManager;
  table("globalSetupText", "ID Param2\nDivorceCorr [[0,100]]");  // 0 is a type of currency, not an item
  couple(2);
  money(CurrencyType::boundDiamonds, 30);
  // Bound and other diamonds count together: 30 + 69 = 99 falls short of 100 and opens nothing,
  // while 30 + 70 = 100 is just enough. The short case comes first, because a question once opened
  // would still be there in the next round.
  for (int64_t diamonds : {69, 70}) {
    money(CurrencyType::diamonds, diamonds);
    requestDivorce(inPeace);
    tick();
    EXPECT_EQ(isOpen("NewConfirm"), diamonds == 70);
  }
  EXPECT_TRUE(sentNothing()) << "the player is asked first";
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_DivorceAgreement>().m_type, inPeace);
}

// 1000 coins would pay for ten requests at 100 each, so it isn't a lack of money that holds the
// second one back, but the first, still unanswered.
TEST_F(CoupleScreens, PartOnceHoweverOftenTheySaySo) {
  using namespace DivorceManager;
  text("Send_Msg_Sucess", "Sent");
  couple(2);
  money(CurrencyType::coins, 1000);
  requestDivorce(inPeace);
  requestDivorce(inPeace);
  EXPECT_EQ(floatTexts(), "Sent") << "the second one didn't go out";
}

// The callback given to openScreen() has to survive the detour through the trial and back. It runs
// once, when the couple screen itself is quit, and not when the trial panel is.
TEST_F(CoupleScreens, LeadBackToWhereThePlayerCameFrom) {
  opens({139, 195});
  int64_t returns = 0;
  CoupleManager::openScreen([&] { ++returns; });
  press("CP_Single", "Top/Trial");
  EXPECT_FALSE(isOpen("CouplingMainPanel"));
  receive(msg::GS2U_sendDungeonCoupleInfo{});
  tick();
  press("LoversDungeonPanel", "Btn_Enter");
  EXPECT_FALSE(isOpen("LoversDungeonPanel"));
  tick();
  back();
  receive(msg::GS2U_sendDungeonCoupleInfo{});
  tick();
  press("LoversDungeonPanel", "Btn_Quit");
  EXPECT_EQ(returns, 0);
  EXPECT_TRUE(isOpen("CP_Single"));
  press("CouplingMainPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
  EXPECT_FALSE(isOpen("CP_Single"));
}

TEST_F(CoupleScreens, FindTheRightPageOnceTheyComeBack) {
  couple(2);
  CoupleManager::openScreen();
  EXPECT_TRUE(isOpen("CP_Couples") && !isOpen("CP_Single"));
  // The way back is taken while the couple is married, but back() runs after the state has dropped
  // to 0. The page must be picked by the state on return, not by the one on leaving.
  const WayBack way = CoupleManager::CoupleMainPanel.wayBack({});
  way.leave();
  couple(0);
  way.back();
  EXPECT_TRUE(isOpen("CouplingMainPanel") && isOpen("CP_Single") && !isOpen("CP_Couples"));
  back();
  EXPECT_FALSE(isOpen("CouplingMainPanel") || isOpen("CP_Single")) << "the page has no way out of its own";
}

TEST_F(CoupleScreens, HearWhatHasBecomeOfThem) {
  auto notice = [this](int64_t type) {
    receive(msg::GS2U_DivorceNotify{.m_type = type, .m_name = "Tom"});
    tick();
  };
  couple(2);
  receive(msg::GS2U_DivorceAgreementRet{.m_state = 2});
  tick();
  EXPECT_FALSE(isOpen("RedConfirmUI")) << "nobody was asked";
  receive(msg::GS2U_GenInviteNotice{.m_type = 3, .m_fromid = 5, .m_fromName = "Tom"});
  receive(msg::GS2U_DivorceAgreementRet{.m_state = 1});
  EXPECT_EQ(floatTexts(), "You and Tom are divorced.") << "whoever asked";
  for (auto [type, text] :
       {std::pair(10, "Tom doesn't want to part."), std::pair(11, "Tom hasn't answered in time."),
        std::pair(12, "Tom has taken the question back.")}) {
    notice(type);
    tick(1);
    press("MainMenuPanelDy", "About your marriage");
    EXPECT_EQ(read("DivorceResultPanel", "Text"), text);
    press("DivorceResultPanel", "Btn_Quit");
    // Types 10 and 11 leave the partner's own question in the menu; only 12 withdraws it.
    EXPECT_EQ(sees("MainMenuPanelDy", "Your partner wants to part"), type != 12) << text;
  }
  EXPECT_TRUE(sentNothing());
  // Type 12 has removed the question, so it is asked again for the next two notices: 4, a broken
  // engagement, leaves it in the menu, and 3 takes it away.
  receive(msg::GS2U_GenInviteNotice{.m_type = 3, .m_fromid = 5, .m_fromName = "Tom"});
  notice(4);
  EXPECT_TRUE(sees("MainMenuPanelDy", "Your partner wants to part"));
  tick(1);
  press("MainMenuPanelDy", "You are free again");
  EXPECT_EQ(read("DivorceCertificatePanel", "Text"), "You and Tom are no longer engaged.");
  press("DivorceCertificatePanel", "Btn_Quit");
  sent<msg::U2GS_DivorceNotifyConfirm>();
  notice(3);
  EXPECT_FALSE(sees("MainMenuPanelDy", "Your partner wants to part"));
}

TEST_F(CoupleScreens, SeeBothPartnersAndTheirWay) {
  text("LOVEMain_DESC65", "with {0}");
  // The value under key 101 is the step that is due. With 2, step 1 is done and step 2 isn't; with
  // 3, step 2 is done and step 3 shines; with 6, the steps are no longer shown.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{101, 2}}});
  CoupleManager::openScreen();
  EXPECT_TRUE(isOpen("CP_Single"));
  couple(1);
  EXPECT_FALSE(isOpen("CP_Single"));
  receive(msg::GS2U_GetWeddingParnterLookInfoRet{.m_name = "Tom", .m_career = 1004});
  EXPECT_EQ(read("CP_Couples", "Groom/Title"), "with <color=#FF6400>Tom</color>");
  unseen([] {});
  EXPECT_TRUE(sees("CP_Couples", "Bride/player")) << "both still stand there before the server answers again";
  EXPECT_TRUE(sees("CP_Couples", "Groom/player"));
  EXPECT_TRUE(sees("CP_Couples", "Steps/1/Done"));
  EXPECT_FALSE(sees("CP_Couples", "Steps/2/Done"));
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{101, 3}}});
  tick(1);
  EXPECT_TRUE(sees("CP_Couples", "Steps/2/Done"));
  EXPECT_TRUE(sees("CP_Couples", "Steps/3/UI_xianlushilian1")) << "the step that is due shines";
  press("CP_Couples", "Steps/4");
  EXPECT_TRUE(isOpen("CouplesProcedural_4HZSX"));
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{101, 6}}});
  CoupleManager::CoupleMainPanel.Hide();
  CoupleManager::openScreen();
  EXPECT_FALSE(sees("CP_Couples", "Steps"));
}

TEST_F(CoupleScreens, ReadAboutTheWholeWay) {
  int64_t back = 0;
  CoupleManager::openWayToMarriage([&] { ++back; });
  EXPECT_EQ(
      column("WeddingDocument", "Sections", "Heading"),
      "Grow close|Our love tasks|The wedding|The cruise|Life as a couple");
  EXPECT_EQ(column("WeddingDocument", "Sections/2/Lines", "Name"), "Book|Invite|Marry");
  press("WeddingDocument", "Btn_Go");
  EXPECT_EQ(back, 1);
}

TEST_F(CoupleScreens, SeeAtOnceWhatTheirPartnerHasChanged) {
  auto booked = [this](int64_t kind, double hours) {
    const auto begin = int64_t(timer::time() + hours * 3600);
    receive(msg::GS2U_WeddingInfo{
        .m_state = kind ? 2 : 0,
        .m_otherPlayerID = 5,
        .m_ceremonyType = kind,
        .m_ceremonyBeginTime = begin,
        .m_ceremonyEndTime = begin + 3600});
  };
  booked(1, 5);
  CoupleManager::openOwnWedding();
  const std::string before = read("MyWeddingPanel1", "Booked/Time");
  booked(1, 50);
  EXPECT_NE(read("MyWeddingPanel1", "Booked/Time"), before);
  DivorceManager::openDivorce();
  booked(0, 0);
  EXPECT_FALSE(isOpen("DivorcePanel")) << "there is nobody to part from";
  EXPECT_FALSE(sees("MyWeddingPanel1", "Booked"));
}

TEST_F(CoupleScreens, ReadTheirHistory) {
  // Each text is only its own number and its third argument, so the list shows which text was
  // picked and what was filled in.
  for (int64_t i = 1; i <= 21; ++i) text(str("MYLove_Desc", i), str(i, ":{2}"));
  CoupleManager::openOwnWedding(2);
  msg::GS2U_sendMarriageInfo facts;
  for (auto [type, how] : std::initializer_list<std::pair<int64_t, int64_t>>{
           {1, 1}, {1, 4}, {2, 3}, {3, 0}, {4, 1}, {5, 2}, {6, 0}, {6, 1}, {7, 6}, {8, 1}})
    facts.m_marriage_list.push_back({.m_type = type, .m_param_list = {how}});
  receive(facts);
  std::string told = column("MyWeddingPanel2", "List", "");
  EXPECT_EQ(told, "1: |6: |7:|8:A quiet wedding|9:A royal wedding|11: |21: ");
}

TEST_F(CoupleScreens, TakeTheRewardsOfTheirTasks) {
  timer::set_cur_ser_time(1772445600);  // 10:00
  // Rows 1, 2 and 5 make up the list. Row 3, whose CondPara2 is 0, and row 4, whose ResetType is
  // 0, stay out. The number behind a name is its CondPara2.
  table(
      "LoveTask",
      "ID ResetType CondPara1 CondPara2 Award AwardTitle\n"
      "1 1 1 2 [[0,2,5,0,10],[1001,2,6,0,10]] 0\n2 1 2 1 [] 71\n3 1 6 0 [] 0\n4 0 2 3 [] 0\n5 1 5 1 [] 0");
  CoupleManager::openCoupleTasks();
  EXPECT_EQ(column("LoveTaskPanel", "List", "Progress"), "") << "nothing is told yet";
  receive(msg::GS2U_sendWeddingTaskInfo{
      .m_task_list = {2}, .m_dayPro_list = {{1, 5}, {2, 1}}, .m_pro_list = {{2, 1}}});
  EXPECT_EQ(
      column("LoveTaskPanel", "List", "Name"),
      "Wins in the trial for two: 2|Dates with fireworks: 1|Letters to your partner: 1");
  // Moves the clock to a minute before midnight: 36000 seconds into the day, that is 86400 - 36000
  // - 60 = 50340 seconds. One more second leaves 59.
  tick(86400 - std::fmod(timer::time(), 86400) - 60);
  tick(1);
  EXPECT_EQ(read("LoveTaskPanel", "List/1/Left"), "New in 00:00:59");
  press("LoveTaskPanel", "List/0/Btn_Go");
  EXPECT_EQ(sent<msg::U2GS_getWeddingTaskReward>().m_id, 1);
  // A result other than 0 changes nothing. The next message sets none and counts as success, after
  // which task 1 drops behind task 2.
  receive(msg::GS2U_getWeddingTaskRewardResult{.m_result = 9, .m_id = 1});
  EXPECT_TRUE(sees("LoveTaskPanel", "List/0/Btn_Go")) << "it can still be taken";
  receive(msg::GS2U_getWeddingTaskRewardResult{.m_id = 1});
  tick();
  EXPECT_TRUE(isOpen("CommonAnim"));
  EXPECT_EQ(
      column("LoveTaskPanel", "List", "Name"),
      "Dates with fireworks: 1|Wins in the trial for two: 2|Letters to your partner: 1");
}

TEST_F(CoupleScreens, AreRanked) {
  CoupleManager::openRanks();
  EXPECT_EQ(sent<msg::U2GS_getWeddingRankInfo>().m_type, 1);
  text("LOVEMain_DESC134", "our {0}");
  text("LOVEMain_DESC184", "my {0}");
  text("LOVEMain_DESC185", "worth {0}");
  msg::GS2U_sendWeddingRankInfo couples{.m_type = 1, .m_value = 99};
  // The ranks arrive out of order, and the list has to sort them. The player is the bride of rank
  // 2, hence "our 2" further down.
  for (int64_t rank : {3, 2, 1, 4})
    couples.m_top_list.push_back(
        {.m_rank = rank,
         .m_bridegroomID = 10 + rank,
         .m_bridegroomName = str("He", rank),
         .m_brideID = rank == 2 ? PlayerInfo::me().id : 20 + rank,
         .m_brideName = str("She", rank)});
  receive(couples);
  EXPECT_EQ(column("CPRankBattleValue", "List", "Name2"), "She1|She2|She3|She4");
  EXPECT_EQ(column("CPRankBattleValue", "List", "Rank"), "|||4");
  EXPECT_EQ(read("CPRankBattleValue", "Mine/Rank"), "our 2");
  EXPECT_TRUE(sees("CPRankBattleValue", "List/0/Title1"));
  EXPECT_FALSE(sees("CPRankBattleValue", "List/1/Title1")) << "the bride's is missing";

  press("CPRank", "Guests of the week");
  EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, 24);
  EXPECT_FALSE(sees("CPRankGuestOutput", "List"));
  receive(msg::GS2U_TopRank{.m_type = 25, .m_topPlayers = {{.m_rank = 1, .m_name = "Ann"}}});
  EXPECT_FALSE(sees("CPRankGuestOutput", "List")) << "that was another ranking";
  // The player isn't in the guests' ranking, so their own worth can't be read from it; it is the
  // value under key 106.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{106, 700}}});
  receive(
      msg::GS2U_TopRank{.m_type = 24, .m_topPlayers = {{.m_rank = 1, .m_name = "Ann", .m_customInt = {8}}}});
  EXPECT_EQ(column("CPRankGuestOutput", "List", "First"), "8");
  EXPECT_TRUE(sees("CPRankGuestOutput", "List/0/Title1"));
  EXPECT_EQ(read("CPRankGuestOutput", "Mine/Rank"), "my none");
  EXPECT_EQ(read("CPRankGuestOutput", "Mine/Value"), "worth 700");
}

}  // namespace
