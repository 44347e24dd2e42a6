/*
 * Follows a wedding from the choice of its kind and hour, through the news of the booking and a
 * change of date, to the start both partners agree to. The times are requested from the server,
 * and a press on a slot sends the booking or the move. The answer to the player's own request is
 * told apart from a change the partner made: the first shows by itself, the second waits as a menu
 * entry. At the start, WeddingPrepareInfo carries the state that opens and closes the questions
 * and the start panel. The tests count from now, which is 10:00 on 3/2.
 */
#include "features/couples/wedding/WeddingBookingManager.h"

#include "features/couples/CoupleManager.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "schema/GameMessageManager.h"
#include "shared/notices/CommonNotice.h"
#include "tests/features/couples/Palace.h"
#include "tests/tapAgain.h"

using namespace WeddingBookingManager;

namespace {

struct Bookings : Palace {
  // Rows of Yuyue_dianli hold a slot, its kind and its second of the day: 39600 is 11:00, 72000 is
  // 20:00 and 32400 is 9:00, while 43200 belongs to kind 2. Of the awards, a booking of kind 1
  // shows only the two rows that begin with 1,3, hence +50 and +20. The 9002 is the matchmaker
  // that the start is measured from.
  Bookings()
      : Palace(
            "Jiehun_03 9002\n",
            "Yuyue_dianli [[1,1,39600],[2,2,43200],[3,1,72000],[4,1,32400]]\nYinqin_time1 [[1,1800]]\n"
            "LoveCereAward [[1,3,50],[2,3,70],[1,1,5],[1,3,20]]\n") {
    text("Yingqin_text36", "Love tasks first");
    text("Yingqin_text38", "Quiet");
    text("Yingqin_text44", "+{0}");
    text("Yingqin_text64", "Taken");
    text("Yingqin_text89", "Today");
    text("Yingqin_text97", "Now on ");
    text("Yingqin_text105", "{0}/{1} {2}:{3}");
    text("LOVEMain_DESC161", "Nothing booked");
    text("doudizhu_text", "Early");
    text("MainMenu_WeddingOrder", "News of your wedding");
  }
};

TEST_F(Bookings, AFreeHourIsBookedAndBothHearOfIt) {
  logIn(palace);
  couple(1);
  openWeddingKinds();
  EXPECT_EQ(box(), "Love tasks first");

  couple(2);
  // Counts how often the way back is taken: a booking that goes through must lead back exactly
  // once.
  int returned = 0;
  openWeddingKinds([&] {
    ++returned;
    CoupleManager::CoupleMainPanel.Open({});
  });
  tick();
  press("MarryOrderCelebration", "Kinds/0/Btn_Choose");
  EXPECT_EQ(sent<msg::U2GS_WeddingOrderList>().m_type, 1);
  // Now + 10 hours is 20:00, so the second slot is taken. Nine o'clock isn't listed, and noon is
  // of another kind.
  receive(msg::GS2U_WeddingOrderList{.m_orderList = {{.m_beginTime = now + 10 * hour, .m_number = 3}}});
  tick();
  EXPECT_EQ(column("OrderMarryTimePanel", "Slots", "Time"), "11:00|20:00") << "nine has passed";
  tapAgain("OrderMarryTimePanel", "Slots/0/Btn_Order");
  EXPECT_TRUE(sentNothing()) << "nobody has read the hour";
  EXPECT_TRUE(sees("OrderMarryTimePanel", "Slots/1/Taken"));
  // A later list replaces the earlier one: 11:00 is now taken and 20:00 free again, which is why
  // slot 1 can be pressed.
  receive(msg::GS2U_WeddingOrderList{.m_orderList = {{.m_beginTime = now + hour, .m_number = 1}}});
  EXPECT_TRUE(sees("OrderMarryTimePanel", "Slots/0/Taken")) << "somebody was faster";
  press("OrderMarryTimePanel", "Slots/1/Btn_Order");
  EXPECT_EQ(sent<msg::U2GS_WeddingOrderApply>().m_beginTime, now + 10 * hour);

  // A refused booking means that the list on the screen was out of date, so confirming the box
  // requests it anew.
  receive(msg::GS2U_WeddingOrderApply{.m_errorCode = 1});
  tick();
  press("RedConfirmUI", "OK");
  EXPECT_EQ(sent<msg::U2GS_WeddingOrderList>().m_type, 1);
  receive(msg::GS2U_WeddingOrderApply{});
  EXPECT_EQ(floatTexts(), "Your wedding has its date.|+50|+20");
  const msg::GS2U_WeddingOrderApplyNotify news{.m_name1 = "Tom", .m_name2 = "Mira"};
  receive(news);
  sent<msg::U2GS_WeddingOrderReceive>();
  tick();
  EXPECT_EQ(read("OrderMarrySendPanel", "Names"), "Tom & Mira");
  EXPECT_FALSE(isOpen("OrderMarryTimePanel"));
  EXPECT_EQ(returned, 1);
  // The news must lie on top, though the way back has opened the couple's panel at the same time.
  EXPECT_EQ(headless::screenAbove(headless::findScreen("OrderMarrySendPanel")), "");
  press("OrderMarrySendPanel", "Btn_Sure");
  EXPECT_TRUE(isOpen("CouplingMainPanel")) << "where they began";
  CoupleManager::CoupleMainPanel.Close();

  // This time no booking of the player's own is under way, so the same message becomes just a menu
  // entry, which is used up by pressing it.
  receive(news);  // the partner has booked: nothing opens by itself
  ASSERT_TRUE(menuShows("News of your wedding"));
  press("MainMenuPanelDy", "News of your wedding");
  tick();
  EXPECT_TRUE(isOpen("OrderMarrySendPanel"));
  EXPECT_FALSE(menuShows("News of your wedding"));
}

TEST_F(Bookings, ADayStaysTheSameAfterMidnight) {
  logIn(palace);
  couple(2);
  // It is 23:59:50 on 3/2 when the panel opens, and the tick of 20 seconds carries it past
  // midnight. The button 3-3 must still mean that date and not the day after: 20:00 there is now +
  // 24 + 10 hours.
  timer::set_cur_ser_time(double(now + 14 * hour - 10));
  openWeddingTimes(booking, 1);
  receive(msg::GS2U_WeddingOrderList{});
  tick(20);
  press("OrderMarryTimePanel", "3-3");
  press("OrderMarryTimePanel", "Slots/1/Btn_Order");
  EXPECT_EQ(sent<msg::U2GS_WeddingOrderApply>().m_beginTime, now + day + 10 * hour);
}

TEST_F(Bookings, TheNewsMayComeAheadOfTheAnswer) {
  logIn(palace);
  couple(2);
  openWeddingTimes(booking, 1);
  receive(msg::GS2U_WeddingOrderList{});
  tick();
  press("OrderMarryTimePanel", "Slots/0/Btn_Order");
  // The news may overtake the answer to the booking. It still counts as the player's own and opens
  // the panel, but that right is used up, so the next news doesn't open it.
  receive(msg::GS2U_WeddingOrderApplyNotify{});
  receive(msg::GS2U_WeddingOrderApply{});
  tick();
  EXPECT_TRUE(isOpen("OrderMarrySendPanel"));
  back();
  receive(msg::GS2U_WeddingOrderApplyNotify{});
  tick();
  EXPECT_FALSE(isOpen("OrderMarrySendPanel")) << "the partner has booked this one";
}

TEST_F(Bookings, NewsOfAWeddingEndWithItsStart) {
  logIn(palace);
  couple(2);
  receive(msg::GS2U_WeddingOrderApplyNotify{});
  EXPECT_TRUE(menuShows("News of your wedding"));
  receive(msg::GS2U_WeddingPrepareInfo{.m_state = 5});
  EXPECT_FALSE(menuShows("News of your wedding"));
}

TEST_F(Bookings, ThePlayerIsCalledToTheirWeddingOnWhateverPhone) {
  text("MainMenu_WeddingNow", "Your wedding");
  logIn(palace);
  // The call begins at exactly 600 seconds before the start: 660 is too early, 600 is in time.
  couple(2, 1, now + 660);
  EXPECT_FALSE(menuShows("Your wedding")) << "in more than ten minutes";
  couple(2, 1, now + 600);
  EXPECT_TRUE(menuShows("Your wedding"));
  receive(msg::GS2U_WeddingPrepareInfo{.m_state = 5});
  EXPECT_FALSE(menuShows("Your wedding")) << "it has begun";
}

TEST_F(Bookings, OnlyAWeddingOnAnotherDayIsPutOff) {
  logIn(palace);
  couple(2);
  openWeddingTimes(change);
  EXPECT_EQ(floatTexts(), "You have no wedding that you could move.");
  EXPECT_TRUE(sentNothing());

  // The wedding is an hour away and thus on the same day. No panel opens, so the callback must
  // run, or the player would be left without the screen they came from.
  couple(2, 1, now + hour, now + 2 * hour);
  bool back = false;
  openWeddingTimes(change, 0, [&] { back = true; });
  receive(msg::GS2U_WeddingOrderList{});
  EXPECT_EQ(floatTexts(), "Today");
  EXPECT_TRUE(back) << "nothing else would show";

  back = false;
  openWeddingTimes(change, 0, [&] { back = true; });
  // A general error in place of the list must end the request too and lead back.
  receive(msg::GS2U_GenErrorNotify{});
  tick();
  EXPECT_TRUE(back) << "refused";

  couple(2, 1, now + day, now + day + hour);
  back = false;
  openWeddingTimes(change, 0, [&] { back = true; });
  receive(msg::GS2U_WeddingOrderList{});
  tick();
  press("OrderMarryTimePanel", "Slots/0/Btn_Order");
  EXPECT_EQ(sent<msg::U2GS_WeddingOrderModify>().m_number, 1);
  // The player made this change, so a floating text is enough and no menu entry appears.
  receive(msg::GS2U_WeddingOrderModify{.m_ceremonyTime = now + hour});
  EXPECT_EQ(floatTexts(), "The wedding has been moved.");
  EXPECT_TRUE(back);
  EXPECT_FALSE(menuShows("News of your wedding"));

  openWeddingTimes(change);
  receive(msg::GS2U_WeddingOrderList{});
  tick();
  press("OrderMarryTimePanel", "Slots/0/Btn_Order");
  // The failed move must no longer count as the player's own request. Otherwise the partner's
  // change that follows would be taken for its answer and leave no menu entry.
  receive(msg::GS2U_WeddingOrderModify{.m_errorCode = 1});
  floatTexts();
  receive(msg::GS2U_WeddingOrderModify{.m_ceremonyTime = now + 3 * hour});  // the partner has changed it
  ASSERT_TRUE(menuShows("News of your wedding"));
  // The local variable back hides the function of that name, so it has to be called by its
  // qualified name.
  Game::back();
  press("MainMenuPanelDy", "News of your wedding");
  EXPECT_EQ(box(), "Now on 3/2 13:00");
}

TEST_F(Bookings, ItBeginsBesideTheMatchmakerWithBothThere) {
  logIn(palace);
  couple(2);
  offerStart();
  EXPECT_EQ(floatTexts(), "Nothing booked");
  // The start stays possible for 1800 seconds after the hour, as Yinqin_time1 has it for kind 1.
  // This wedding is one second past that.
  couple(2, 1, now - 1801);
  offerStart();
  EXPECT_EQ(floatTexts(), "Nothing booked") << "its time has passed";

  couple(2, 1, now + hour);
  struct Case {
    double x, z;
    bool apart;
    std::string_view says;
  };
  // The two axes are checked separately, and not as a distance: 8 and -6 together pass, while 8.1
  // or -6.1 fails even with the other at 0. The third row stands near enough but lacks the
  // partner. Being early is told each time and doesn't prevent the question.
  const Case cases[] = {
      {8.1, 0, false, "Early|Go to the matchmaker to begin the wedding."},
      {0, -6.1, false, "Early|Go to the matchmaker to begin the wedding."},
      {-8, 6, true, "Early|Your partner isn't near."},
      {8, -6, false, "Early"}};
  for (const Case& one : cases) {
    headless::weddingScene() = {{{9002, {one.x, one.z}}}, one.apart};
    offerStart();
    press("RedConfirmUI", "OK");
    EXPECT_EQ(floatTexts(), one.says);
  }
  // Just the last row may have sent a request. Taking it out must leave nothing, so the three
  // refused ones sent none.
  sent<msg::U2GS_WeddingPrepareRequest>();
  EXPECT_TRUE(sentNothing());
}

TEST_F(Bookings, BothAgreeToTheStart) {
  logIn(0);
  text("Yingqin_text74", "{0} wants to begin");
  msg::GS2U_WeddingPrepareInfo info{
      .m_state = 1,
      .m_playerID1 = tom,
      .m_playerName1 = "Tom",
      .m_isConfirm1 = true,
      .m_playerID2 = me,
      .m_confirmEndTime = now + 100};
  receive(info);
  tick();
  EXPECT_FALSE(isOpen("RedConfirmUI")) << "there is no map yet";
  enter(palace);
  tick(3);
  tick();
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "Tom wants to begin");
  press("RedConfirmUI", "Agree");
  // The map is opened to see that the start panel hides it and gives it back.
  ScriptCallHost::TryOpenUIScene("Map", 1000, "");
  EXPECT_TRUE(sent<msg::U2GS_WeddingPrepareResponse>().m_isAgree);

  info.m_isConfirm2 = true;
  receive(info);
  tick();
  EXPECT_TRUE(isOpen("WeddingStartOpenPanel"));
  // An end time equal to now is already too late.
  info.m_confirmEndTime = now;
  receive(info);
  EXPECT_EQ(floatTexts(), "It is too late to begin this wedding.");
  receive(msg::GS2U_WeddingPrepareInfo{.m_state = 6, .m_confirmEndTime = now + 100});
  tick();
  EXPECT_TRUE(isOpen("WeddingStartOpenPanel"));
  EXPECT_FALSE(isOpen("Map"));
  // Earlier requests are dropped, so that the one looked for below must come from the message with
  // state 5.
  headless::net::sentRecords().clear();
  receive(msg::GS2U_WeddingPrepareInfo{.m_state = 5});
  tick();
  EXPECT_FALSE(isOpen("WeddingStartOpenPanel"));
  EXPECT_TRUE(isOpen("Map")) << "it was only hidden";
  sent<msg::U2GS_WeddingOrderReceive>();
  // Neither 8 nor 9 is this player, so no question may appear although the state asks for one.
  receive(msg::GS2U_WeddingPrepareInfo{.m_state = 1, .m_playerID1 = 8, .m_playerID2 = 9});
  tick();
  EXPECT_FALSE(isOpen("RedConfirmUI")) << "it is somebody else's";
}

TEST_F(Bookings, TheQuestionToBeginEndsWithTheWedding) {
  logIn(palace);
  const msg::GS2U_WeddingPrepareInfo asks{
      .m_state = 1, .m_playerID1 = tom, .m_isConfirm1 = true, .m_playerID2 = me, .m_confirmEndTime = now + 9};
  // Each of these states ends the wedding's question, whichever of them comes.
  for (int64_t ended : {0, 4, 5}) {
    receive(asks);
    tick();
    ASSERT_TRUE(isOpen("RedConfirmUI")) << ended;
    receive(msg::GS2U_WeddingPrepareInfo{.m_state = ended});
    tick();
    EXPECT_FALSE(isOpen("RedConfirmUI")) << ended;

    receive(asks);
    // Another question has taken the place of the wedding's. Ending the wedding, with or without
    // an agreement before, may only close its own question and must leave this one alone.
    CommonNotice::showRedBox("", {"Another question"}, "OK");
    receive(msg::GS2U_WeddingPrepareInfo{.m_state = ended});
    tick(1);
    receive(msg::GS2U_WeddingPrepareInfo{.m_state = 6, .m_confirmEndTime = now + 100});  // both have agreed
    receive(msg::GS2U_WeddingPrepareInfo{.m_state = ended});
    tick();
    EXPECT_EQ(box(), "Another question");
  }
}

}  // namespace
