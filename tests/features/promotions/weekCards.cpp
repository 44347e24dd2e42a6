/*
 * Plays a server that tells of week cards and checks when one shows, opens by itself, can be
 * claimed and closes. The fixture turns on switch 113 and builds cards whose times are counted
 * from noon. What is sold and what the player has of it come as separate records joined by the id,
 * so a test has to tell both before a day can be claimed. Tests move the clock with at(), and
 * tick() lets the screens and the popup queue follow.
 */
#include "features/promotions/weekCards.h"

#include "core/eventHub.h"
#include "schema/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/PopupManager.h"
#include "tests/features/promotions/Activities.h"

namespace {

using namespace PromotionCenterManager;
constexpr std::string_view page = "PromotionNew_WeekCard";

struct WeekCards : Activities {
  WeekCards() { ServerSwitchManager::setSwitch(113, true); }

  // A card is sold from 60 to 1000 seconds after noon and shows until 5000 to whoever has it. The
  // player has it from 300 recharged on: 299 isn't enough.
  static Activity card(int64_t id = 6) {
    Activity told{
        .m_id = id,
        .m_type = 107,
        .m_teamName = str("Card ", id),
        .m_startTime = noon + 60,
        .m_endTime = noon + 1000,
        .m_showEndTime = noon + 5000};
    told.m_weeklyCard = {300, {{1100300, 2, 1}, {1100301, 3, 1}, {1100300, 5, 1}}};
    return told;
  }
  // Gives the seconds from noon to the end of showing, or nothing while the card doesn't show.
  static std::string until(const Activity& card) {
    const auto end = showsUntil(card);
    return end ? str(int64_t(*end) - noon) : "";
  }
};

TEST_F(WeekCards, ACardShowsWhileItIsSoldAndLongerToWhoHasIt) {
  tell(card());
  EXPECT_EQ(until(card()), "") << "it hasn't begun";
  at(noon + 60);
  EXPECT_EQ(until(card()), "1000");
  tell({.m_id = 6, .m_recharge = 299});
  EXPECT_EQ(until(card()), "1000");
  at(noon + 1001);
  EXPECT_EQ(until(card()), "");
  Player me{.m_id = 6, .m_recharge = 300};
  tell(me);
  EXPECT_EQ(until(card()), "5000");
  me.m_playerWeeklyReward = {3, {1, 2, 3}};
  tell(me);
  EXPECT_EQ(until(card()), "") << "all is taken";
  ServerSwitchManager::setSwitch(113, false);
  // Without day 3 in the list there is something to take again, so only the switch can hide the
  // card now.
  me.m_playerWeeklyReward.m_day_list.pop_back();
  tell(me);
  EXPECT_EQ(until(card()), "");
}

TEST_F(WeekCards, EachComesByItselfOnceAndClosesAtItsOwnEnd) {
  at(noon + 100);
  Activity longer = card(7);
  // Both are on sale at 100, but card 6 ends at 1000 and this one at 3000, so the open screen must
  // go by the card it shows.
  longer.m_endTime = noon + 3000;
  receive(msg::GS2U_sendActivityBaseListEx{0, {card(), longer}});
  tick(4);
  EXPECT_EQ(read(page, "Name"), "Card 6");
  press(page, "Btn_Quit");
  tick(1);
  EXPECT_EQ(read(page, "Name"), "Card 7");
  at(noon + 1001);
  tick(2);
  EXPECT_TRUE(isOpen(page)) << "the other one has ended";
  at(noon + 3000);
  tick(2);
  EXPECT_FALSE(isOpen(page));
  receive(msg::GS2U_sendActivityBaseListEx{0, {card(), longer}});
  tick(4);
  EXPECT_FALSE(isOpen(page));
}

TEST_F(WeekCards, ManyRecordsGiveItOneTurnAmongThePopups) {
  at(noon + 100);
  const Screen<> first{.path = "tests/FirstPopup"};
  first.Open();
  PopupManager::makeOthersWaitFor(first.name);
  // The same record six times must queue one turn. A second turn would stand before the callback
  // below, and comesNext would stay false after one Btn_Quit.
  for (int64_t i = 0; i < 6; ++i) tell(card());
  bool comesNext = false;
  PopupManager::openInTurn([&] { comesNext = true; });
  first.Close();
  tick(2);
  press(page, "Btn_Quit");
  tick(2);
  EXPECT_TRUE(comesNext);

  first.Open();
  PopupManager::makeOthersWaitFor(first.name);
  tell(card(7));
  // This drops the waiting turn along with the queue. If the card still counted as queued, the
  // next record of it would open nothing.
  PopupManager::clearAll();
  first.Close();
  tell(card(7));
  tick(2);
  EXPECT_EQ(read(page, "Name"), "Card 7") << "its turn was dropped, and it gets another";
}

TEST_F(WeekCards, ANewOneDoesNotComeBetweenThePlayerAndTheHub) {
  at(noon + 100);
  openHub(7);
  receive(msg::GS2U_sendTop_activityInfo{});
  receive(msg::GS2U_sendActivityBaseListEx{7, {card()}});
  tick(4);
  EXPECT_FALSE(isOpen(page));
  receive(msg::GS2U_sendActivityBaseList{7, {}});
  press("PromotionCenterNewMainPanel", "Btn_Quit");
  // The card that came while the hub was open waits for the main menu to show again.
  eventHub::emit(MainMenuManager::shown);
  tick(1);
  EXPECT_TRUE(isOpen(page));
}

TEST_F(WeekCards, TheHostGivesEachOneTurn) {
  at(noon + 100);
  Activity ofFirstGroup = card(7);
  ofFirstGroup.m_teamType = 1;
  Activity first{.m_id = 3, .m_type = 109, .m_teamType = 1, .m_activityList = {{.m_id = 1}}};
  receive(  // outside of the main city no card opens by itself
      msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5});
  receive(msg::GS2U_sendActivityBaseListEx{0, {first, card(), ofFirstGroup}});
  forgetSent();
  // The second value of the answer tells whether another card waits after the one just opened.
  EXPECT_TRUE(openNextWeekCard().list()[1].truth()) << "another one waits";
  EXPECT_EQ(sent<msg::U2GS_requestActivityBaseinfoEx>().m_teamType, 1) << "the hub, for a card of no group";
  EXPECT_FALSE(openNextWeekCard().list()[1].truth());
  EXPECT_EQ(read(page, "Name"), "Card 7");
  EXPECT_FALSE(openNextWeekCard().truth());
  logged("no setting of map 5");
}

TEST_F(WeekCards, EachDayOfItIsClaimedOnce) {
  at(noon + 100);
  tell(card());
  Player me{.m_id = 6, .m_recharge = 300};
  me.m_playerWeeklyReward = {2, {1}};
  tell(me);
  EXPECT_TRUE(isRed(card()));
  openWeekCard(6, {});
  forgetSent();
  EXPECT_ANY_THROW(press(page, "Lines/0/Button")) << "taken";
  EXPECT_ANY_THROW(press(page, "Lines/2/Button")) << "to come";
  press(page, "Lines/1/Button");
  EXPECT_EQ(asks(), "1 2 1 0");
  me.m_playerWeeklyReward = {2, {1, 2}};
  tell(me);
  EXPECT_FALSE(isRed(card())) << "the player has looked today";
  ServerSwitchManager::setSwitch(113, false);
  tick(2);
  EXPECT_FALSE(isOpen(page)) << "it was switched off";
}

}  // namespace
