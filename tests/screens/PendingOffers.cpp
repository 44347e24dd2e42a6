/*
 * Follows offers from being added until they are taken, dropped, cleared, answered or out of time.
 * An answered offer leaves the queue at once, but an accepted one can come back to its old place
 * when the server refuses, reports an error or stays silent. Answers holds the queue for the later
 * tests: answer sends the reply through it, a message is then received or time passes, and waiting
 * reads what is left.
 */
#include "screens/PendingOffers.h"

#include "core/ModuleState.h"
#include "schema/DateManager.h"
#include "schema/GameMessageManager.h"
#include "tests/Game.h"

namespace {

using OffersTest = Game;

TEST_F(OffersTest, EachWaitsUntilItIsTakenOrItsTimeHasPassed) {
  tick();  // the clock is set in the first frame
  int ended = 0;
  PendingOffers<std::string> offers;
  // The callback counts offers whose time runs out: after tick(31) the dance, due at 30, has
  // ended, while the fight, due at 60, can still be taken.
  offers.add("dance", timer::time() + 30, [&] { ++ended; });
  offers.add("marry");
  offers.add("fight", timer::time() + 60);
  EXPECT_EQ(*offers.first(), "dance");
  // Descending by text gives marry, fight, dance, so take returns the one that was added second.
  offers.sort(std::greater<>());
  EXPECT_EQ(offers.take(), "marry");
  EXPECT_EQ(offers.first([](auto& offer) { return offer == "sing"; }), nullptr);
  tick(31);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(offers.take(), "fight");
  EXPECT_TRUE(offers.empty());
  offers.add("rest", timer::time() + 600, [&] { ++ended; });
  timer::set_cur_ser_time(timer::time() + 600);  // the phone has slept for ten minutes
  tick(2);
  EXPECT_EQ(ended, 2);
}

TEST_F(OffersTest, OfFarTooManyTheLastStay) {
  PendingOffers<int> offers;
  // With 130 added and 31 in front, the oldest 30 have gone and the hundred from 31 to 130 are
  // left.
  for (int i = 1; i <= 130; ++i) offers.add(i);
  EXPECT_EQ(*offers.first(), 31);
}

struct Answers : InGame {
  PendingOffers<int> offers;
  void answer(int which, bool accepts) {
    offers.answer(
        [which](int one) { return one == which; }, msg::U2GS_GenInviteNoticeReply{.m_reply = accepts},
        accepts);
    EXPECT_EQ(sent<msg::U2GS_GenInviteNoticeReply>().m_reply, accepts);
  }
  // Takes each offer it lists, so the queue is empty afterwards and the next case can add its own.
  std::string waiting() {
    std::string all;
    while (const auto one = offers.take()) all += str(*one, " ");
    return all;
  }
};

TEST_F(Answers, OnlyAYesThatWasntHeardIsOfferedAgain) {
  const auto hears = [this](int64_t code) { receive(msg::GS2U_GenInviteNoticeReplyRet{code}); };
  struct Case {
    bool accepts;
    Callback<> then;
    std::string_view waits;
  };
  // Code 0 means the yes was heard, so 2 stays away; code 7, an error notice or eleven seconds
  // without a reply bring it back between 1 and 3. A no never returns. The last two rows show that
  // drop and clear also reach the offer whose answer is still awaited: after dropping all above 1,
  // a refusal doesn't bring back 2.
  const Case cases[] = {
      {true, [=] { hears(0); }, "1 3 "},
      {true, [=] { hears(7); }, "1 2 3 "},
      {true, [this] { receive(msg::GS2U_GenErrorNotify{}); }, "1 2 3 "},
      {true, [this] { tick(11); }, "1 2 3 "},
      {false, [=] { hears(7); }, "1 3 "},
      {true, [=, this] { offers.drop([](int one) { return one > 1; }), hears(7); }, "1 "},
      {true, [=, this] { offers.clear(), hears(7); }, ""}};
  for (const Case& one : cases) {
    for (int i = 1; i <= 3; ++i) offers.add(i);
    answer(2, one.accepts);
    EXPECT_EQ(*offers.first(), 1);
    EXPECT_EQ(offers.first([](int which) { return which == 2; }), nullptr) << "answered twice";
    one.then();
    EXPECT_EQ(waiting(), one.waits) << &one - cases;
    floatTexts();
  }
}

TEST_F(Answers, AYesIsHeardOnAnyMap) {
  offers.add(1);
  offers.add(2);
  answer(1, true);
  EXPECT_TRUE(offers.awaitsAnswer());
  AnyModuleState::renewMap();
  receive(msg::GS2U_GenInviteNoticeReplyRet{});
  EXPECT_FALSE(offers.awaitsAnswer());
  EXPECT_EQ(waiting(), "2 ");
}

TEST_F(Answers, AYesThatIsHeardLateIsntOfferedAgain) {
  const struct {
    Callback<> before;
    int64_t code;
    std::string_view waits;
  } cases[] = {
      {[this] { receive(msg::GS2U_GenErrorNotify{}); }, 0, "2 "},
      {[this] { receive(msg::GS2U_GenErrorNotify{}); }, 7, "1 2 "},
      {[this] { tick(11); }, 0, "2 "},
      {[this] { tick(11), AnyModuleState::renewMap(); }, 0, "2 "}};
  for (const auto& [before, code, waits] : cases) {
    offers.add(1);
    offers.add(2);
    answer(1, true);
    before();
    // The offer is already back before the late reply arrives; code 0 then has to remove it again,
    // and code 7 leaves it there.
    EXPECT_EQ(*offers.first(), 1);
    receive(msg::GS2U_GenInviteNoticeReplyRet{code});
    EXPECT_EQ(waiting(), waits);
    offers.clear();
    floatTexts();
  }
}

TEST_F(Answers, WhatWasAnsweredTwiceAlikeIsOfferedAgain) {
  offers.add(1);
  // The second answer finds the queue empty and must not make it forget offer 1, which the refusal
  // brings back.
  for (int i = 0; i < 2; ++i)
    offers.answer([](int) { return true; }, msg::U2GS_GenInviteNoticeReply{.m_reply = true}, true);
  EXPECT_TRUE(offers.awaitsAnswer());
  receive(msg::GS2U_GenInviteNoticeReplyRet{7});
  EXPECT_EQ(waiting(), "1 ");
}

TEST_F(Answers, WhoHadToPayFirstMayAnswerLate) {
  offers.add(1, timer::time() + 5);
  tick(6);
  offers.add(2);
  // Offer 1 ran out a second ago, yet its answer is still sent. The refusal doesn't revive it, so
  // just 2 waits.
  answer(1, true);
  receive(msg::GS2U_GenInviteNoticeReplyRet{7});
  EXPECT_EQ(waiting(), "2 ");
}

}  // namespace
