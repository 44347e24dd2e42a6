/*
 * Tests titles from the moment they are won until they are worn, and the achievements that share
 * their screen. The fixture brings seven titles that differ in tag, rank, time limit and
 * visibility. The tests play the server's messages and check the sorted lists, the requests sent
 * and the widgets. What the player owns, what is worn and what is claimed change with the server's
 * answers, not with the press of a button.
 */
#include "features/achievements/PlayerTitleManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "features/people/ViewPlayerManager.h"
#include "headless/GameStates.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/BestPlayersManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/guides/GuideTask.h"
#include "shared/player/ServerValue.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace PlayerTitleManager;

namespace {

constexpr char panel[] = "NewAchievementPanel";

struct Titles : InGame {
  Titles() {
    // 13 isn't open and 21 has Type 5, so both stay hidden until they are owned. 31 has the tag 0
    // and gives no tab. PointOrder ranks the titles when a new one is offered, and TimeLimit
    // counts hours.
    table(
        "title",
        "ID Icon Attribute EffectType TagLib PointOrder TimeLimit Type Open\n"
        "11 Oak [[1,100]] 3 2 5 0 1 1\n"
        "12 Ash [[1,20],[3,7]] 0 2 4 30 1 1\n"
        "13 Elm [] 0 2 5 0 1 0\n"
        "14 Fir [[3,1]] 0 2 6 0 1 1\n"
        "21 Ivy [] 0 3 9 0 5 1\n"
        "22 Yew [] 0 3 9 0 1 1\n"
        "31 Fog [] 0 0 1 0 1 1");
    opens({46});
    forgetSent();
  }
  void owns(const List<msg::OwnedTitle>& titles) { receive(msg::GS2U_SendPlayerTitleInfo{titles}); }
  static PropertyList sum(std::initializer_list<PropertyList::Property> all) { return all; }
};

TEST_F(Titles, AreListedWornOwnedAndThenTheOthersThatTheyMaySee) {
  // 99 has no row in the table and must not turn up in a list.
  owns({{.m_titleID = 14}, {.m_titleID = 12}, {.m_titleID = 99}});
  EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, 10);
  receive(msg::GS2U_equipTitleResult{.m_titleID = 14});
  EXPECT_EQ(tags(), (List<int64_t>{2, 3}));
  EXPECT_EQ(titles(2), (List<int64_t>{14, 12, 11}));
  EXPECT_EQ(titles(3), (List<int64_t>{22}));
  // This list replaces the first one. 14 is neither owned nor worn any more and falls back among
  // the others, which go by their IDs.
  owns({{.m_titleID = 13}, {.m_titleID = 21}});
  EXPECT_EQ(titles(2), (List<int64_t>{13, 11, 12, 14}));
  EXPECT_EQ(titles(3), (List<int64_t>{21, 22}));
}

TEST_F(Titles, TellHowLongTheyLastAndWhatTheyAdd) {
  EXPECT_EQ(duration(11), "for ever");
  EXPECT_EQ(duration(12), "1 d 6 h");
  const auto now = static_cast<int64_t>(timer::time());
  // Time left is rounded up to whole hours: 30 hours and 10 minutes make 31, told as 1 d 7 h, and
  // 20 minutes make 1 h. Five seconds short of 48 hours is 2 d without hours, and a time that has
  // passed is 0 h.
  const std::pair<int64_t, const char*> cases[] = {
      {30 * 3600 + 600, "1 d 7 h"}, {48 * 3600 - 5, "2 d"}, {1200, "1 h"}, {-9000, "0 h"}};
  for (auto [left, says] : cases) {
    owns({{.m_titleID = 12, .m_expireTime = now + left}});
    EXPECT_EQ(duration(12), says);
  }
  // 11 is won twice but adds its 100 once; with the 20 of 12, property 1 comes to 120. Winning 12
  // again has a text of its own, as it has a time limit.
  receive(msg::GS2U_getNewtitle{11});
  receive(msg::GS2U_getNewtitle{11});
  EXPECT_EQ(attributes(), sum({{1, 120}, {3, 7}})) << "each once, and at once";
  receive(msg::GS2U_getNewtitle{12});
  EXPECT_EQ(
      floatTexts(),
      "You have won a title.|You have won a title.|You have won the title again: it lasts longer now.");
}

TEST_F(Titles, ArePutOnAndTakenOff) {
  owns({{.m_titleID = 11}, {.m_titleID = 12}});
  forgetSent();
  receive(msg::GS2U_equipTitleResult{.m_titleID = 12});
  openTitles();
  tick();
  EXPECT_TRUE(sentNothing());
  const Node models = headless::findScreen("Common3DModelPanel1");
  EXPECT_EQ(models.child("modelRoot").children().size(), 1) << "the player's own figure";
  EXPECT_TRUE(models.child("turnRoot").children().empty()) << "it stands on no platform";
  press(panel, "List/1");
  press(panel, "Btn_Wear");
  EXPECT_EQ(sent<msg::U2GS_equipTitle>().m_titleID, 11);
  receive(msg::GS2U_equipTitleResult{.m_result = 9, .m_titleID = 11});
  EXPECT_EQ(wornTitle(), 12);
  // The player looks at 12 before the answer for 11 comes. The answer names its title, so 11 is
  // put on whatever is chosen by then.
  press(panel, "Btn_Wear");
  press(panel, "List/0");
  receive(msg::GS2U_equipTitleResult{.m_titleID = 11});
  EXPECT_EQ(titleState(11), worn);
  EXPECT_EQ(titleState(12), owned);
  constexpr int64_t howToWearTitles = 1870;
  EXPECT_TRUE(GuideTask::isLearned(howToWearTitles));
  forgetSent();
  // 11 now heads the list as the worn title, and the same button takes it off.
  press(panel, "Btn_Wear");
  EXPECT_EQ(sent<msg::U2GS_unEquipTitle>().m_titleID, 11);
  receive(msg::GS2U_unEquipTitleResult{.m_titleID = 11});
  EXPECT_EQ(wornTitle(), 0);
  EXPECT_FALSE(GuideTask::isLearned(howToWearTitles));
}

TEST_F(Titles, AScreenThatOpensBeforeTheListHasComeAsksForIt) {
  openTitles();
  tick();
  sent<msg::U2GS_getPlayerTitleInfo>();
  EXPECT_FALSE(sees(panel, "List/0/Worn"));
  // No answer to a wearing request comes here: the worn title is known from the player's base
  // data.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_titleID = 14});
  unseen([&] { owns({{.m_titleID = 14}}); });
  EXPECT_TRUE(sees(panel, "List/0/Worn"));
}

TEST_F(Titles, AreOfferedUnlessTheWornOneRanksHigher) {
  owns({{.m_titleID = 11}});
  receive(msg::GS2U_equipTitleResult{.m_titleID = 11});
  // 12 ranks 4 and the worn 11 ranks 5, so nothing is offered. 13 ranks 5 as well, and a tie is
  // enough for an offer.
  receive(msg::GS2U_getNewtitle{12});
  tick(1);
  EXPECT_FALSE(sees("PushItemPanel", "Push"));
  receive(msg::GS2U_getNewtitle{13});
  tick(1);
  EXPECT_TRUE(sees("PushItemPanel", "Push"));
  receive(msg::GS2U_equipTitleResult{.m_titleID = 13});
  tick(1);
  EXPECT_FALSE(sees("PushItemPanel", "Push"));
  receive(msg::GS2U_getNewtitle{13});
  tick(1);
  EXPECT_FALSE(sees("PushItemPanel", "Push")) << "she wears it";
  // Both rank at least as high as the worn 13. They are offered one after the other, and 14, with
  // 6, still passes once 11 is worn.
  receive(msg::GS2U_getNewtitle{11});
  receive(msg::GS2U_getNewtitle{14});
  for (int64_t id : {11, 14}) {
    tick(1);
    press("PushItemPanel", "Push/Btn_Use");
    EXPECT_EQ(sent<msg::U2GS_equipTitle>().m_titleID, id);
    tick(1);
    receive(msg::GS2U_equipTitleResult{.m_titleID = id});
  }
}

TEST_F(Titles, StandBesideWhatTheyHaveAchieved) {
  table("Achievement", "ID Name Type Attribute\n5 Walks [[3,20],[4,2]] []\n6 Wins [[24,3]] []");
  owns({});
  openTitles();
  tick();
  forgetSent();
  press(panel, "Tabs/btn_3");
  EXPECT_EQ(sent<msg::U2GS_getAchievementTarget>().m_achieveID, 5);
  EXPECT_FALSE(sees(panel, "Btn_Wear"));
  const Node condition = headless::findScreen(panel).child("Achievements/Chosen/Condition");
  EXPECT_EQ(condition.text(), "Not achieved yet");
  // The server tells the goals in another order than the table has them; the screen keeps to the
  // table's order.
  receive(msg::GS2U_SendAchievementTarget{5, {{4, 2}, {3, 19}}});
  EXPECT_EQ(column(panel, "Goals", ""), "19/20|2/2");
  press(panel, "Btn_Claim");
  EXPECT_TRUE(sentNothing()) << "one is missing";
  receive(msg::GS2U_SendAchievementTarget{5, {{4, 2}, {3, 20}}});
  EXPECT_EQ(condition.text(), "");
  // The second press finds the claim still unanswered and sends nothing.
  press(panel, "Btn_Claim"), press(panel, "Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_getAchieveRewards>().m_achieveID, 5);
  EXPECT_TRUE(sentNothing());
  press(panel, "Achievements/List/1");  // another one is chosen before the answer comes
  receive(msg::GS2U_SendAchievementTarget{6, {}});
  receive(msg::GS2U_getAchieveRewardsResult{.m_achieveID = 5});
  EXPECT_TRUE(isClaimed(5) && !isClaimed(6));
  // Tells the player's place in ranking 10. The goal [24,3] is met by place 3 or better, so 4
  // misses it.
  const auto place = [this](int64_t rank) {
    receive(msg::GS2U_TopRank{10, {{.m_rank = rank, .m_playerId = 1}}});
    return goals(6)[0].isReached();
  };
  EXPECT_FALSE(goals(6)[0].isReached()) << "not listed";
  EXPECT_TRUE(place(3));
  EXPECT_FALSE(place(4));
  press(panel, "Tabs/btn_1");
  EXPECT_TRUE(sees(panel, "Btn_Wear"));
}

TEST_F(Titles, AnAchievementTellsHowLongWhatItBringsLasts) {
  table(
      "Achievement",
      "ID Type Ranking\n1 [[9,3],[3,4]] 1\n2 [[10,1]] 1\n3 [[15,1]] 0\n4 [[16,1]] 1\n5 [[8,1]] 0\n6 [] 0");
  // Row 3 has Ranking 0 and still lasts one week, so the note can't be read from that column
  // alone. A row without goals counts as lasting.
  const char* all[] = {"28 days", "One week", "One week", "One day", "Lasting", "Lasting"};
  for (int64_t id = 1; id <= 6; ++id) EXPECT_EQ(durationNote(id), all[id - 1]) << id;
}

TEST_F(Titles, AClaimForAPlaceLastsUntilTheServersDayEnds) {
  table("Achievement", "ID Type Ranking\n1 [[24,2]] 1\n2 [[3,4]] 0");
  const auto tellDay = [this] {
    receive(msg::GS2U_VariantDataSetAll{valueOfToday});
    tick(5);
    tick();
  };
  tellDay();
  for (int64_t id : {1, 2}) receive(msg::GS2U_getAchieveRewardsResult{.m_achieveID = id});
  // After a lost connection the day is told again. That alone must not wipe the claims; the event
  // for a new day does, and just for row 1, whose Ranking is 1.
  headless::loseConnection();
  tellDay();
  EXPECT_TRUE(isClaimed(1)) << "it is the same day";
  eventHub::emit(TimeManager::serverDayBegins);
  EXPECT_FALSE(isClaimed(1));
  EXPECT_TRUE(isClaimed(2));
}

TEST_F(Titles, StandBesideTheNamesOfThoseWhoCompare) {
  owns({{.m_titleID = 11}});
  receive(msg::GS2U_equipTitleResult{.m_titleID = 11});
  ViewPlayerManager::openComparison(7);
  msg::GS2U_player_view other;
  other.m_player_id = 7, other.m_title_id = 14;
  receive(other);
  tick();
  tick();
  const Node screen = headless::findScreen("ContrastViewPanel");
  // The other player's title stands on the left, the player's own on the right.
  EXPECT_EQ(headless::widget(screen.child("Left/Achievement")).image, "UI/Atlas/NameTitle/Fir");
  EXPECT_EQ(headless::widget(screen.child("Right/Achievement")).image, "UI/Atlas/NameTitle/Oak");
}

TEST_F(Titles, ShowAsAPictureThatShines) {
  openTitles();
  tick();
  const Node place = headless::findScreen(panel).child("Place");
  const Node title = createTitle(11, place, 0.5);
  EXPECT_EQ(headless::widget(title.child("Image")).image, "UI/Atlas/NameTitle/Oak");
  EXPECT_EQ(headless::widget(title.child("Image")).titleEffect, 3);
  EXPECT_EQ(title.scale().x, 0.5);
  // A second call for the same place reuses the node and changes its picture, so titles don't pile
  // up there.
  EXPECT_EQ(createTitle(14, place), title);
  EXPECT_EQ(headless::widget(title.child("Image")).image, "UI/Atlas/NameTitle/Fir");
  // An unknown title is refused, and the picture is hidden so that the last one doesn't stay.
  EXPECT_FALSE(showTitle(title.child("Image"), 99));
  EXPECT_FALSE(title.child("Image").isActive());
}

}  // namespace
