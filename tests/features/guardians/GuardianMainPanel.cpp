/*
 * Plays the guardians' screens against a server whose answers the tests write by hand. The fixture
 * gives the tables and a list of two guardians with their end times; a test then presses buttons,
 * looks at the request that went out and feeds back a result, a new list or both. The two do
 * different work: a result closes a panel or starts an effect, while new end times come with the
 * next list. Several tests turn on the gap between them.
 */
#include "core/timer.h"
#include "features/guardians/GuardianManager.h"
#include "headless/HostAnnouncements.h"
#include "headless/Screens.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace GuardianManager;

namespace {

// The player has a fairy, which can advance to a pixie, and an owl. They have never had the stag.
constexpr int64_t fairy = 11, owl = 21, dust = 901, acorn = 902;

struct Guardians : InGame {
  static constexpr std::string_view screen = "GuardMainPanel";
  Guardians() : InGame(80, [] { table("globalSetup", "ID Param\nGuard2 3600"); }) {
    table("Item", "ID Name GetWay DetailedType\n901 Dust [7] 0\n902 Acorn [7] 0\n1000 Diamonds [7] 0");
    table("Jump", "ID OpenAction\n7 182");
    table("GuardBaseNew", "ID Type NameText Character\n11 1 Fairy 2\n12 1 Pixie 3\n21 2 Owl 2\n31 3 Stag 2");
    table(
        "EquipGhostNew",
        "ID Type ActivationItem ActivationShow CoinCost CoinShow AdvancedTarget AdvancedItem Skill\n"
        "11 1 [[901,1]] [[901,1]] [[1,1,901,2]] 1 12 [[902,4]] []\n12 1 [] [] [] 0 0 [] []\n"
        "21 2 [[902,1]] [[902,1]] [[1,1,902,3]] 1 0 [] []\n31 3 [[901,5],[903,4]] [[901,5]] [] 0 0 [] []");
    table(
        "GuardAwaken",
        "Type AwLevel AwakenConsume AttriAwaken\n1 1 [[901,2]] [[1,5]]\n2 1 [[902,2]] [[1,7]]");
    table("GuardUnlock", "ID ForeverCost\n1 [1000,50]\n2 [1000,70]");
    opens({154, 182, 220, 365});
    receive(msg::GS2U_ActivityOpenList{{{144}}});
    has({{fairy, in(600)}, {owl, in(900)}});
    forgetSent();
  }
  static int64_t in(double seconds) { return static_cast<int64_t>(timer::time() + seconds); }
  // The second list stays the same whatever the first holds, so a guardian missing from the first
  // is one the player has had and lost, unlike the stag, which is in neither.
  void has(List<msg::Guard> all) { receive(msg::GS2U_sendGuardList{all, {fairy, owl}}); }
};

TEST_F(Guardians, AGuardianFollowsOrWaitsAtHome) {
  openGuard({}, owl);
  tick();
  press(screen, "Btn_Wear");
  EXPECT_EQ(sent<msg::U2GS_equipGuard>().m_guard_id, owl);
  receive(msg::GS2U_equipGuardResult{0, owl});
  receive(msg::PlayerBasePropertyChanged{.m_index = 143, .m_value = owl});
  EXPECT_FALSE(sees(screen, "Btn_Wear")) << "'Wait at home' takes its place";
  press(screen, "Btn_TakeOff");
  EXPECT_EQ(sent<msg::U2GS_equipGuard>().m_guard_id, 0);
}

TEST_F(Guardians, ARenewalIsPaidForOnce) {
  // The owl's CoinCost asks for three acorns, so nine would pay for three renewals and the silence
  // further down isn't for want of them.
  own(acorn, 9);
  openGuard({}, owl);
  tick();
  auto renew = [&] {
    press(screen, "Btn_Renew");
    tick();
    press("GuardRenewalPanel", "Btn_Yes");
    tick();
  };
  renew();
  EXPECT_EQ(sent<msg::U2GS_renewGuard>().m_guard_id, owl);
  // The result alone doesn't move the end time, so until the next list the owl still has its 900
  // seconds and Btn_Renew stays.
  receive(msg::GS2U_renewGuard{0, 1});
  EXPECT_FALSE(isOpen("GuardRenewalPanel"));
  renew();
  EXPECT_TRUE(sentNothing()) << "it still looks due";
  has({{fairy, in(600)}, {owl, in(90000)}});
  EXPECT_FALSE(sees(screen, "Btn_Renew"));
}

TEST_F(Guardians, WhatIsDoneForOneDoesntAnswerForAnother) {
  own(acorn, 9);
  openGuard({}, owl);
  tick();
  press(screen, "Btn_Renew");
  tick();
  press("GuardRenewalPanel", "Btn_Yes");
  back();
  press(screen, "Guards/0");
  press(screen, "Btn_Renew");
  tick();
  // This answers the owl's request, whose panel is closed by now. If it closed whichever panel is
  // open, the fairy would seem renewed.
  receive(msg::GS2U_renewGuard{0, 1});
  EXPECT_TRUE(isOpen("GuardRenewalPanel")) << "the fairy's";
}

TEST_F(Guardians, AfterADetourTheSameOneAwakens) {
  openGuard();
  tick();
  press(screen, "Guards/1");
  // Awakening the owl takes two acorns, so one leads to the ways of getting more instead of to a
  // request.
  own(acorn, 1);
  press(screen, "Awakening/Btn_Up");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen(screen));
  own(acorn, 2);
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  press(screen, "Awakening/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_awakenGuard>().m_guard_id, owl);
}

TEST_F(Guardians, TellHowNearOneIsThatThePlayerLacks) {
  own(dust, 3);
  openGuard();
  tick();
  auto bars = [] {
    std::string bars;
    for (Node cell : headless::findScreen(screen).child("Guards").children())
      if (const Node bar = cell.child("Progress"); bar.isActive())
        bars += str(std::lround(*headless::widget(bar).fill * 100), "% ");
    return bars;
  };
  // The stag asks for 5 dust or 4 of item 903. The bar shows the nearer choice: 3 / 5 = 60%, then
  // 3 / 4 = 75%, and 9 / 5 is capped at 100%. A single entry in the string means that those the
  // player has show no bar.
  EXPECT_EQ(bars(), "60% ");
  own(903, 3);
  tick();
  EXPECT_EQ(bars(), "75% ") << "another choice is nearer";
  own(dust, 9);
  tick();
  EXPECT_EQ(bars(), "100% ");
}

TEST_F(Guardians, TheNextOfItsTypeTakesThePlaceOfTheLast) {
  openGuard();
  tick();
  EXPECT_EQ(read(screen, "Name"), "Fairy");
  // Rows 11 and 12 share Type 1, so the screen has to follow the type: number 11 is gone from the
  // new list.
  unseen([&] { has({{12, in(600)}}); });
  EXPECT_EQ(read(screen, "Name"), "Pixie");
}

TEST_F(Guardians, SomeCanBeBlessed) {
  table("GuardUnlock", "ID IsBlessing ForeverCost\n1 1 []\n2 0 []");
  table(
      "GuardBless",
      "Type BlLevel BlessCondition AttriBless\n1 1 [[902,1]] [[1,5]]\n1 2 [[902,3]] [[1,9]]\n2 1 [[902,1]] "
      "[]");
  // The fairy would need dust to awaken, so canAwaken is true here for her blessing alone: level 1
  // takes one acorn. Level 2 takes three, and with two it turns false.
  own(acorn, 2);
  EXPECT_TRUE(canAwaken(fairy));
  openGuard({}, owl);
  tick();
  // The owl has a row in GuardBless too, but its IsBlessing of 0 outweighs that.
  EXPECT_FALSE(sees(screen, "Blessing"));
  press(screen, "Guards/0");
  press(screen, "Blessing/Btn_Up");
  press(screen, "Blessing/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_blessGuard>().m_guard_id, fairy);
  has({{fairy, in(600), 0, 1}, {owl, in(900)}});
  receive(msg::GS2U_blessGuard{0, fairy});
  EXPECT_FALSE(canAwaken(fairy)) << "one acorn is missing";
}

TEST_F(Guardians, OneThatStaysForGoodCostsNothingMore) {
  money(0, 69);
  openGuard({}, owl);
  tick();
  press(screen, "Btn_Forever");
  tick();
  press("GuardForeverPanel", "Btn_Yes");
  tick();
  EXPECT_TRUE(sentNothing());
  back();
  money(0, 70);
  press("GuardForeverPanel", "Btn_Yes");
  EXPECT_EQ(sent<msg::U2GS_renewGuard>().m_cost_group_id, 0);
  // An end time of 0 means that the owl never leaves, so neither button has anything left to sell.
  has({{fairy, in(600)}, {owl, 0}});
  receive(msg::GS2U_renewGuard{});
  EXPECT_FALSE(isOpen("GuardForeverPanel"));
  EXPECT_FALSE(sees(screen, "Btn_Forever") || sees(screen, "Btn_Renew"));
}

TEST_F(Guardians, WhoIsBackNeedntBeCalled) {
  own(dust, 9);
  has({{owl, in(900)}});
  openGuard({}, fairy, 4);
  tick();
  EXPECT_TRUE(isOpen("GuardExpirePanel"));
  has({{fairy, in(90000)}, {owl, in(900)}});
  EXPECT_FALSE(isOpen("GuardExpirePanel"));
}

TEST_F(Guardians, LightTellsThatOneIsBack) {
  own(dust, 9);
  for (bool onTheirScreen : {false, true}) {
    has({{owl, in(900)}});
    if (onTheirScreen) GuardianMainPanel.Open({fairy});
    openGuard({}, fairy, 4);
    tick();
    press("GuardExpirePanel", "Btn_Yes");
    headless::announcements().clear();
    receive(msg::GS2U_activeGuardResult{0, fairy});
    const std::string effect = str("Prefabs/VFX/UI/Fx_UI_shouhu_xuqi_", onTheirScreen ? 2 : 1);
    EXPECT_EQ(std::ranges::count(headless::announcements(), effect, &headless::HostAnnouncement::text), 1);
    tick(3);
  }
}

}  // namespace
