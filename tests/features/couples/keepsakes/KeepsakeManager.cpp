/*
 * Checks the rings of a couple: when a red dot shows, how a ring is unlocked, raised and given
 * stars, and what its attributes and its soul add up to. The fixture fills small tables for the
 * rings 7, 8 and 9, and most tests replace the ring list by a server record and then read the
 * manager or its screen. As results are derived from table rows, owned items and the latest ring
 * record together, a change to a number in the tables usually shifts what several tests expect.
 */
#include "features/couples/keepsakes/KeepsakeManager.h"

#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace KeepsakeManager;

namespace {

// Ring 7 alone is on the first tab and is unlocked with two of item 900; rings 8 and 9 share the
// second tab and depend on conditions that the server counts.
struct Keepsakes : InGame {
  Keepsakes() {
    table(
        "LoveTokenBase",
        "ID Name LabelType Condition PoteLvMax PotePro PoteValue\n"
        "8 Dusk 2 [[6,30,0]] 10 [] [[30,500]]\n9 Noon 2 [[4,10,0]] 10 [] []\n"
        "7 Dawn 1 [[1,900,2]] 10 [[0,0,901,2,902,1],[20,0,901,4]] [[10,500],[10,9],[30,1000],[60,1500]]");
    table(
        "LoveTokenLv",
        "ID Level LevelMax Exp Consume AttrBase\n7 3 5 100 [[903,50]] [[1,1000]]\n7 5 5 0 [] []");
    table(
        "LoveTokenStar",
        "ID Star StarMax UpConsume\n7 1 4 [904,1]\n7 2 4 [904,1]\n7 3 4 [904,1]\n7 4 4 [904,1]");
    table(
        "LoveTokenOLv",
        "ID Number NumbMax Condition AttrBase\n7 1 2 [[1,3]] [[2,10]]\n7 2 2 [[2,3]] [[2,5]]");
    SessionManager::beginSession();
  }
  // The defaults lie just below two limits: 40 of the 100 experience that level 3 asks for, and a
  // partner's level of 2 where LoveTokenOLv asks for 3.
  msg::Ring dawn(int64_t level = 3, int64_t star = 1) {
    return {.m_ringID = 7, .m_level = level, .m_exp = 40, .m_star = star, .m_partnerLevel = 2};
  }
};

TEST_F(Keepsakes, DotsTellWhatCanBeDone) {
  // The items for ring 7 are all there, but before the first ring list nobody knows whether it is
  // unlocked already. 0 means that no tab is red.
  own(900, 2);
  EXPECT_EQ(firstRedTab(), 0) << "the player may have that ring already";
  receive(msg::GS2U_RingList{{dawn()}});
  EXPECT_EQ(firstRedTab(), 0);
  own(903);
  EXPECT_EQ(firstRedTab(), 0);  // one gives 50 experience, and the level needs 60 more
  own(903, 2);
  EXPECT_EQ(firstRedTab(), 1);

  own(904);
  receive(msg::GS2U_RingList{{dawn(5, 3)}});
  EXPECT_FALSE(anyRingIsRed());  // the last star has no red dot
  EXPECT_TRUE(nextStar(*ring(7)).can());
  openScreen(2);
  tick();
  EXPECT_TRUE(sees("KeepSakePanel", "StarPage/Btn_Up"));
  press("KeepSakePanel", "Tabs/btn_2");
  EXPECT_FALSE(sees("KeepSakePanel", "StarPage")) << "the player hasn't that ring yet";
  unseen([&] { receive(msg::GS2U_RingList{{dawn(5, 3), {.m_ringID = 8}}}); });
  EXPECT_TRUE(sees("KeepSakePanel", "StarPage"));
  receive(msg::GS2U_RingList{{dawn(5, 3)}});
  // A step at the start takes two of 901 and one of 902, so these pay for five.
  own(901, 10), own(902, 5);
  EXPECT_FALSE(anyRingIsRed());  // waking attributes isn't open yet
  bool isBack = false;
  // The page is still closed, so the screen leads straight back instead of opening.
  openScreen(wokenAttributes, 0, [&] { isBack = true; });
  EXPECT_TRUE(isBack);
  opens({234});
  EXPECT_TRUE(anyRingIsRed());  // red, as there is enough for five steps
}

TEST_F(Keepsakes, ConditionsUnlockRings) {
  receive(msg::GS2U_RingList{});
  receive(
      msg::GS2U_WeddingRingGetActiveConditionRet{{{.m_key = 6, .m_value = 30}, {.m_key = 4, .m_value = 9}}});
  EXPECT_EQ(firstRedTab(), 0);
  // For the key 6 the value 30 wasn't enough above; ring 8 counts as ready once m_param is 1 as
  // well.
  receive(msg::GS2U_WeddingRingGetActiveConditionRet{{{.m_key = 6, .m_value = 30, .m_param = 1}}});
  EXPECT_EQ(firstRedTab(), 2);
  // Now both tabs have something to unlock, and the first of them is told.
  own(900, 2);
  EXPECT_EQ(firstRedTab(), 1);

  opens({119});
  openScreen(1, 2);
  tick();
  press("KeepSakePanel", "Rings/1");
  receive(msg::GS2U_WeddingRingGetActiveConditionRet{{{.m_key = 4, .m_value = 9}}});
  EXPECT_NE(read("KeepSakePanel", "Progress").find("9/10"), std::string::npos);
  forgetSent();
  press("KeepSakePanel", "Btn_Active");
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_WeddingRingGetActiveConditionRet{{{.m_key = 4, .m_value = 10}}});
  press("KeepSakePanel", "Btn_Active");
  EXPECT_EQ(sent<msg::U2GS_RingActive>().m_ringID, 9);
  // An error has to end the wait for the answer, or the button would stay dead after one refusal.
  receive(msg::GS2U_RingRet{.m_errorCode = 7});
  press("KeepSakePanel", "Btn_Active");
  EXPECT_EQ(sent<msg::U2GS_RingActive>().m_ringID, 9) << "the server has refused the first one";
}

TEST_F(Keepsakes, ANewRingShinesBeforeItsCard) {
  table(
      "LoveTokenBase",
      "ID Name LabelType Condition\n7 Dawn 1 [[2,0,0]]\n8 Dusk 2 [[2,0,0]]\n9 Noon 2 [[2,0,0]]");
  // Ring 9 is the last row and on the second tab, so the screen shows it because the player owns
  // it and not because it comes first.
  receive(msg::GS2U_RingList{{{.m_ringID = 9}}});
  openScreen();
  tick();
  EXPECT_EQ(read("KeepSakePanel", "Name"), "Noon") << "that the player has";
  receive(msg::GS2U_RingAdd{{{.m_ringID = 7}, {.m_ringID = 8}}});
  tick(2);
  EXPECT_FALSE(isOpen("RingsCombActive"));
  // More news arrives before the card has opened. The card still takes its time, and then names
  // ring 8.
  receive(msg::GS2U_RingAdd{{{.m_ringID = 8}}});
  tick(1);
  EXPECT_FALSE(isOpen("RingsCombActive"));
  tick(1);
  EXPECT_EQ(read("RingsCombActive", "Name"), "Dusk");
}

TEST_F(Keepsakes, StarsTellWhatTheyBring) {
  table(
      "LoveTokenStar",
      "ID Star StarMax UpConsume AttrBase\n7 1 3 [904,1] [[1,30]]\n7 2 3 [904,1] [[1,70]]\n7 3 3 [904,1] "
      "[[1,120]]");
  // The rows hold totals, not steps: from star 2 to star 3 the attribute goes from 70 to 120,
  // which is the gain of 50.
  receive(msg::GS2U_RingList{{dawn(3, 2)}});
  openScreen(stars);
  tick();
  EXPECT_EQ(column("KeepSakePanel", "StarPage/Attributes", "Gain"), "(+50)");
}

TEST_F(Keepsakes, WokenAttributesAddToTheSoul) {
  table("LoveTokenBase", "ID LabelType PoteLvMax PoteValue PoteSoulExp\n7 1 10 [[10,500],[30,1000]] 0.1");
  table("LoveTokenLv", "ID Level SoulExp\n7 3 60");
  table("LoveTokenSoul", "ID SoulExp\n0 100\n1 0");
  table("globalSetupText", "ID Param2\nMount_Beast [[1,1]]");
  auto ring = dawn();
  receive(msg::GS2U_RingList{{ring}});
  EXPECT_EQ(soulLevelsReady(), 0);
  // Level 3 gives the soul 60. Ten woken levels are worth 500, and a tenth of that adds 50, which
  // makes 110 and passes the 100 of the first soul level.
  ring.m_prop = {{.m_index = 1, .m_level = 10}};
  receive(msg::GS2U_RingList{{ring}});
  openSoul();
  EXPECT_EQ(read("WingsSoul", "Sections/0/Lines/0/Value"), "110/100");
  EXPECT_EQ(soulLevelsReady(), 1);
}

TEST_F(Keepsakes, TheirSoulRisesBySeveralLevelsAtOnce) {
  table("LoveTokenLv", "ID Level SoulExp\n7 3 60\n8 1 40\n7 4 39");
  // The experience is compared with each row and not spent. Ring 7 at level 3 and ring 8 give 60 +
  // 40 = 100, which reaches the rows 10, 50, 99 and 100, so four levels are within reach. At level
  // 4 they give 39 + 40 = 79 and reach two. The row with 0 is the end.
  table("LoveTokenSoul", "ID SoulExp\n0 10\n1 50\n2 99\n3 100\n4 101\n5 0");
  table("globalSetupText", "ID Param2\nMount_Beast [[1,1],[3,4],[9,5]]");
  constexpr std::string_view soul = "WingsSoul";
  const auto opens = [&](int64_t level) {
    receive(msg::GS2U_RingList{{dawn(level), {.m_ringID = 8, .m_level = 1}}});
    openSoul();
    forgetSent();
  };
  opens(4);
  EXPECT_EQ(soulLevelsReady(), 1) << "only two are within reach";
  opens(3);
  // Of the four levels three are offered at once, and the last one by itself afterwards.
  press(soul, "Raise the soul by 3");
  EXPECT_EQ(sent<msg::U2GS_RingSoulLevelUp>().m_levels, 3);
  receive(msg::GS2U_RingSoulLevelUpRet{.m_errorCode = 7});
  press(soul, "Raise the soul by 3");
  receive(msg::GS2U_RingSoulLevelUpRet{.m_levels = 3});
  EXPECT_EQ(read(soul, "Sections/0/Title"), "Soul level 3");
  press(soul, "Raise the soul by 1");
  receive(msg::GS2U_RingSoulLevelUpRet{.m_levels = 1});
  EXPECT_EQ(soulLevelsReady(), 0);
  EXPECT_FALSE(sees(soul, "Buttons/0"));
  receive(msg::GS2U_RingSoulLevelUpRet{.m_levels = 1});
  openSoul();
  EXPECT_EQ(read(soul, "Sections/0/Lines/0/Value"), "As high as it gets");
}

TEST_F(Keepsakes, ARingRisesByItselfUntilThePlayerLooksAtAnotherOne) {
  own(903, 9);
  receive(msg::GS2U_RingList{{dawn(), {.m_ringID = 8, .m_level = 1}, {.m_ringID = 9, .m_level = 1}}});
  openScreen(levels);
  tick();
  forgetSent();
  press("KeepSakePanel", "LevelPage/Btn_Auto");
  for (int step = 0; step < 2; ++step) {
    EXPECT_EQ(sent<msg::U2GS_RingLevelUp>().m_ringID, 7);
    EXPECT_TRUE(sentNothing());
    own(903, 8 - step);
    // The answer, not the press, starts the next request, half a second later. It repeats the same
    // level, so the ring never gets finished and the loop goes on.
    receive(msg::GS2U_RingRet{.m_ringInfo = dawn()});
    tick(0.5);
  }
  // An answer that comes after the change of tab must not start another request, or items would be
  // spent on a ring that is out of sight.
  press("KeepSakePanel", "Tabs/btn_2");
  forgetSent();
  receive(msg::GS2U_RingRet{.m_ringInfo = dawn()});
  tick(1);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Keepsakes, BothRingsAdd) {
  // The steps add up: 5 percent at 10, 10 more at 30 and 15 more at 60. So 45 gives 15 + 7.5,
  // rounded up to 23, and beyond 60 the last slope goes on. The second entry for 10 is ignored.
  for (auto [potential, percent] : {std::pair{0, 0}, {5, 3}, {10, 5}, {20, 10}, {45, 23}, {60, 30}, {70, 35}})
    EXPECT_EQ(potentialBonus(7, potential), percent) << potential;
  EXPECT_EQ(potentialBonus(8, 30), 5) << "just what the table tells, without the rounding error of the slope";
  receive(msg::GS2U_RingList{{dawn()}});
  EXPECT_EQ(attributes()[2], 5);
  // The player's own level 3 already gives 5. The partner reaching 3 meets the other row as well
  // and adds its 10.
  receive(msg::GS2U_OnPartnerRingLevelUp{7, 3});
  EXPECT_EQ(attributes()[2], 15);
}

}  // namespace
