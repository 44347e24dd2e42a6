/*
 * Tests the list of feats, the claiming of their rewards and the popups that announce them. The
 * list needs two answers from the server, the progress and the feats reached, and a feat counts as
 * claimed once the server has agreed. The fixture brings a small table and an open() that plays
 * both answers in turn; the tests then press buttons and compare columns, requests and states. The
 * last test checks how conditions become sentences, without a screen.
 */
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"

#include "core/eventHub.h"
#include "schema/PlayerInfo.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/player/ServerValueManager.h"
#include "tests/Game.h"

using namespace LongTermGoalManager;

namespace {

constexpr char panel[] = "AccomplishmentPanel", popup[] = "AccomplishAchieveShowPanel";

struct Accomplishments : InGame {
  Accomplishments() {
    // Page holds the tab and the class within it. 3101 has no page, so no tab lists it, yet its
    // reward can be claimed. Param is the condition, with its kind first: [1,30] asks for 30.
    table(
        "AttainmentsNew",
        "ID Page AttaVal Param Contentstring Name Award IconPath Interface\n"
        "1101 [1,1] 5 [[1,30]] level Start [[0,1,501,0,2]] a 0\n"
        "2101 [2,1] 10 [[1,40]] level Two [[0,2,1,0,70]] b 9\n"
        "2102 [2,1] 20 [[178,50]] level Three [] c 0\n"
        "2103 [2,1] 40 [[1,60]] level Four [] d 0\n"
        "2201 [2,2] 80 [[126,70,12]] gems Five [] e 0\n"
        "3101 [] 99 [[1,80]] level Six [] f 0");
    text("level", "reach {0}");
    text("gems", "{0} taken up by {1}");
    opens({197});
    ServerSwitchManager::setSwitch(68, true);
    forgetSent();
  }
  void open(const decltype(msg::GS2U_sendAttainmentReachList::m_reachList)& told, Callback<> back = {}) {
    openScreen(std::move(back));
    // The progress goes first and alone, to show that one answer doesn't open the screen. A
    // progress of -1, as for 1101, is displayed as 0.
    receive(
        msg::GS2U_sendAttainmentProgress{.m_progressList = {{1101, -1}, {2101, 15}, {2102, 33}, {2103, 60}}});
    EXPECT_FALSE(isOpen(panel)) << "half of it is missing";
    receive(msg::GS2U_sendAttainmentReachList{told});
    tick();
    tick();
  }
};

TEST_F(Accomplishments, AreListedByWhatCanBeClaimed) {
  receive(msg::GS2U_sendAttainmentReachList{{{2103, 0}}});
  tick();
  EXPECT_FALSE(isOpen(panel)) << "nobody asked";
  open({{2103, 0}, {2101, 1}, {2201, 0}});
  // The points of claimed feats stand against those of the whole tab. 2101 is claimed and brings
  // 10; 2103 and 2201 are reached but don't count yet. The total is 5+10+20+40+80 = 155, without
  // the 99 of 3101, and tab 2 alone has 150.
  EXPECT_EQ(read(panel, "Home/Bar1/Points"), "10/155");
  EXPECT_EQ(read(panel, "Home/Bar2/Points"), "10/150");
  EXPECT_EQ(read(panel, "Home/Bar3/Points"), "0/0");
  EXPECT_EQ(column(panel, "List", "Progress"), "(0/30)");

  press(panel, "Categories/btn_2");
  // Reached feats come first, then open ones, then claimed ones. Two was told with a progress of
  // 15, but as it is claimed it shows its goal in full, 40/40.
  EXPECT_EQ(column(panel, "List", "Name"), "Four|Three|Two");
  EXPECT_EQ(
      column(panel, "List", "Progress"),
      "<color=#00F000>(60/60)</color>|(best so far: 33)|<color=#00F000>(40/40)</color>");
  press(panel, "HideClaimed");
  EXPECT_EQ(column(panel, "List", "Name"), "Four|Three");
  press(panel, "Classes/btn_2");
  EXPECT_EQ(column(panel, "List", "Text"), "70 taken up by 2");

  LongTermGoalPanel.Close();
  tick();
  // The new list replaces the old one: nothing is reached now, so the rows stand in the order of
  // the table.
  open({});
  press(panel, "Categories/btn_2");
  EXPECT_EQ(column(panel, "List", "Name"), "Two|Three|Four") << "the wish to hide is remembered";
  press(panel, "HideClaimed");
}

TEST_F(Accomplishments, AClaimCountsOnceTheServerAgrees) {
  open({{2103, 0}, {2201, 0}, {1101, 0}, {3101, 0}});
  EXPECT_TRUE(anyWaits());
  press(panel, "Categories/btn_2");
  press(panel, "List/0/Btn_Get");
  // Pressed while the claim for 2103 is still unanswered.
  press(panel, "Btn_GetAll");
  EXPECT_EQ(sent<msg::U2GS_getAttainmentProgress>(), msg::U2GS_getAttainmentProgress());
  EXPECT_EQ(sent<msg::U2GS_getAttainmentReward>().m_prize_list, (List<int64_t>{2103}));
  receive(msg::GS2U_getAttainmentRewardRet{7});
  EXPECT_FALSE(floatTexts().empty());
  EXPECT_EQ(statusOf(2103), reached);

  // The refusal has left 2103 reached, so it is asked for again with the others, 3101 among them,
  // although no tab shows that one.
  press(panel, "Btn_GetAll");
  EXPECT_EQ(sent<msg::U2GS_getAttainmentReward>().m_prize_list, (List<int64_t>{1101, 2103, 2201, 3101}));
  receive(msg::GS2U_getAttainmentRewardRet{});
  EXPECT_EQ(column(panel, "List", "Name"), "Two|Three|Four");
  EXPECT_FALSE(waitsIn(1));
  claimAll();
  EXPECT_EQ(floatTexts(), "There are no feats to claim.");

  receive(msg::GS2U_sendReachAttainment{3101});
  EXPECT_FALSE(anyWaits()) << "no tab shows it";
}

TEST_F(Accomplishments, EachWayOutLeadsBackToTheList) {
  // Both ways lead through jump 9 to the titles screen, one from the feat 2101, whose Interface is
  // 9, the other from the ways to get item 1011.
  table("Jump", "ID OpenAction Pram1 Pram2\n9 46 0 0");
  table("Item", "ID Name GetWay\n1011 Diamonds [9]");
  table("title", "ID TagLib Open\n1 1 1");
  opens({46});
  const Callback<> ways[] = {
      [this] {
        press(panel, "Categories/btn_2");
        EXPECT_FALSE(sees(panel, "List/1/Btn_Go"));
        press(panel, "List/0/Btn_Go");
      },
      [this] {
        press(panel, "ComUI_currencyBar_Zuan/addBtn");
        tick();
        press("GainWayPanel", "Btn_Go");
      }};
  for (const auto& way : ways) {
    bool returned = false;
    open({{1101, 1}}, [&] { returned = true; });
    way();
    tick();
    EXPECT_FALSE(isOpen(panel));
    forgetSent();
    press("NewAchievementPanel", "Btn_Quit");
    // Leaving the titles screen leads back to the list, which asks the server anew before it
    // opens. The callback has to wait until the player quits the list itself.
    EXPECT_FALSE(returned);
    sent<msg::U2GS_getAttainmentReachList>();
    receive(msg::GS2U_sendAttainmentReachList{{{1101, 1}}});
    sent<msg::U2GS_getAttainmentProgress>();
    receive(msg::GS2U_sendAttainmentProgress{.m_progressList = {{1101, 30}}});
    sent<msg::U2GS_getAttainmentReachList>();
    receive(msg::GS2U_sendAttainmentReachList{{{1101, 1}}});
    EXPECT_EQ(statusOf(1101), claimed);
    tick();
    tick();
    press(panel, "Btn_Quit");
    EXPECT_TRUE(returned);
  }
}

TEST_F(Accomplishments, ShowOneAfterTheOtherOverTheMainMenu) {
  eventHub::emit(ServerValueManager::vipRisen, 5);
  receive(msg::GS2U_sendReachAttainment{2101});
  receive(msg::GS2U_sendReachAttainment{2201});
  tick(1);
  EXPECT_EQ(read("VipUpShowPanel", "Text"), "You have reached VIP 5.");
  EXPECT_FALSE(isOpen(popup)) << "the VIP level comes first";
  tick(1);
  EXPECT_EQ(read(popup, "Text"), "reach 40");
  press("VipUpShowPanel", "Btn_Quit");
  tick(1);
  EXPECT_EQ(read(popup, "Text"), "70 taken up by 2");
  // The second popup still stands after 2.4 more seconds and has gone after 2.6.
  tick(2.4);
  EXPECT_TRUE(isOpen(popup));
  tick(0.2);
  EXPECT_FALSE(isOpen(popup));

  // News that comes while the feature is switched off is dropped, not kept for later: switching it
  // on again brings no popup.
  ServerSwitchManager::setSwitch(68, false);
  receive(msg::GS2U_sendReachAttainment{2103});
  tick(1);
  ServerSwitchManager::setSwitch(68, true);
  tick(1);
  EXPECT_FALSE(isOpen(popup)) << "that one is gone";
}

TEST_F(Accomplishments, AreDescribedWithNamesForNumbers) {
  // The tables and texts cover some numbers and leave others out on purpose. 3 becomes the title
  // 3_3 because the player has career 3, and [220,1,6] finds the Prophecy row 6_1. Where no name
  // exists, as for the 5 in [226,5,8], the number itself stays.
  table("TitlePromotion", "Index StrengthLv HeadPic ConsumeItem Power name\n3_3 3 x [] 0 Knight");
  table("Fight1V1Base", "ID Name\n4 Duke");
  table("Prophecy", "Index Name\n6_1 Dusk");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 3, .m_level = 80});
  text("Knight", "knight");
  text("Duke", "duke");
  text("Character2", "rare");
  text("AutoExport944", "armour");
  text("goods_normal", "fine");
  text("all", "{0} {1} {2} {3}");
  const struct {
    std::string condition, says;
  } cases[] = {
      {"[205,3]", "knight   "},        {"[226,4]", "duke   "},
      {"[226,5,8]", "5 8  "},          {"[126,1,12]", "1 2  "},
      {"[220,1,6]", "1 Dusk  "},       {"[220,1,7]", "1 7  "},
      {"[110,1,2,3]", "1 rare 3 "},    {"[110,1,9]", "1 9  "},
      {"[158,1,2,2,5]", "1 2 rare 5"}, {"[131,4,5,2,1]", "4 5 armour fine"},
      {"[131,4,5,3,9]", "4 5 3 9"},
  };
  // Each condition becomes a row whose text is \"{0} {1} {2} {3}\". Places without a value turn
  // out empty, which is why the expected strings end in spaces.
  std::string rows = "ID Page Param Contentstring";
  for (int64_t id = 0; id < std::ssize(cases); ++id)
    rows += str("\n", id + 1, " [2,1] [", cases[id].condition, "] all");
  table("AttainmentsNew", rows);
  for (int64_t id = 0; id < std::ssize(cases); ++id)
    EXPECT_EQ(describe(id + 1), cases[id].says) << cases[id].condition;
  EXPECT_EQ(describe(99), "");
}

}  // namespace
