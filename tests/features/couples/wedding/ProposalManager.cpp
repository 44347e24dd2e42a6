/*
 * Tests both sides of a proposal: the player who asks and must then wait some minutes, and the
 * player who is asked. Questions and news share ProposeMarryResultPanel, so much of this is about
 * which of them shows first and what comes back afterwards. Questions line up behind each other,
 * news goes ahead of them, and a yes holds back the next question until the server has told its
 * outcome. Whatever arrives before the player is on a map is kept until they are.
 */
#include "features/couples/wedding/ProposalManager.h"

#include "schema/ProposalManager.h"
#include "schema/SocialManager.h"
#include "tests/features/couples/Palace.h"

using namespace ProposalManager;

namespace {

struct Proposals : Palace {
  Proposals() {
    table("ErrorMessage", "ID ErrorString\n164009 Poor\n7 Later");
    text("Tiqin_text57", "{0} minutes");
    // Each text begins with its own stage and ends with the name, so a single comparison proves
    // both: "Asks Tom" is Tom's question. Where the message has no name, the space remains, as in
    // "Refused ".
    for (auto stage : {"Waits", "Asks", "OutOfTime", "Refused", "Engaged"})
      text(str("ProposeMarry_", stage), str(stage, " {0}"));
  }
  // The tick comes first since the panel follows a message or a press only with the next one. A
  // closed panel gives an empty text.
  std::string result() {
    tick();
    return isOpen("ProposeMarryResultPanel") ? read("ProposeMarryResultPanel", "Text") : "";
  }
};

TEST_F(Proposals, WhoHasProposedWaitsSomeMinutes) {
  logIn();
  openProposals();
  tick();
  receive(msg::GS2U_FriendsInfo{.m_friendList = {{.m_playerID = tom, .m_playerName = "Tom"}}});
  press("ProposeMarry", "Friends/0/Btn_Propose");
  EXPECT_EQ(sent<msg::U2GS_RequestEngage>().m_playerID, tom);
  // Even a failed request starts the wait, so the player can't ask again at once.
  receive(msg::GS2U_RequestEngageRet{.m_errorCode = 164010});  // Tom is offline
  EXPECT_EQ(secondsToWait(), 120) << "since they asked";
  press("ProposeMarry", "Friends/0/Btn_Propose");
  receive(msg::GS2U_RequestEngageRet{.m_playerName = "Tom"});
  EXPECT_EQ(result(), "Waits Tom");
  EXPECT_FALSE(isOpen("ProposeMarry"));

  // The minutes are rounded up. Of 120 seconds, 119 remain after the first step and 61 after the
  // second, both told as 2 minutes, and then 59, told as 1.
  for (auto [seconds, text] : {std::pair(1, "2 minutes"), {58, "2 minutes"}, {2, "1 minutes"}}) {
    tick(seconds);
    openProposals();
    EXPECT_EQ(box(), text) << secondsToWait();
  }
  // With the clock a day back, the request seems to lie in the future. That has to count as no
  // wait, or the player would be locked out for a day more. The clock is then put right and the
  // last minute runs out as usual.
  timer::set_cur_ser_time(timer::time() - 86400);
  EXPECT_EQ(secondsToWait(), 0) << "the clock was wrong as they asked";
  timer::set_cur_ser_time(timer::time() + 86400);
  tick(60);
  openProposals();
  tick();
  EXPECT_TRUE(isOpen("ProposeMarry"));

  couple(1);
  openProposals();
  EXPECT_EQ(box(), "You are engaged already.");
}

TEST_F(Proposals, TheEndIsToldInItsOwnWords) {
  logIn();
  struct Case {
    int64_t code, state;
    std::string shows = {}, box = {}, floats = {};
  };
  // Without an error, 1 means yes and 2 means no, and both 0 and 3 are told as out of time. An
  // error outweighs the state: although the last two rows say 1, they show no result, and 164009
  // gets a box while 7 just floats by.
  const Case cases[] = {{0, 1, "Engaged"},   {0, 2, "Refused"},       {0, 0, "OutOfTime"},
                        {0, 3, "OutOfTime"}, {164009, 1, "", "Poor"}, {7, 1, "", "", "Later"}};
  for (const Case& one : cases) {
    receive(msg::GS2U_WeddingEngageNotify{.m_errorCode = one.code, .m_state = one.state});
    EXPECT_EQ(result(), one.shows.empty() ? "" : one.shows + " ");
    EXPECT_EQ(box(), one.box);
    EXPECT_EQ(floatTexts(), one.floats);
  }
}

TEST_F(Proposals, TheQuestionWaitsUntilThePlayerIsSomewhere) {
  logIn(0);
  receiveProposal({.m_type = 2, .m_fromid = 8, .m_fromName = "Rob"});
  receiveProposal({.m_type = 2, .m_fromid = tom, .m_fromName = "Tom"});
  EXPECT_EQ(result(), "");
  enter(city);
  tick(3);
  // Rob asked first, yet the later question is the one on the screen at arrival.
  EXPECT_EQ(result(), "Asks Tom");
  // Leaving the question counts as a no: a reply of 0 goes out.
  back();
  EXPECT_EQ(
      sent<msg::U2GS_GenInviteNoticeReply>(),
      (msg::U2GS_GenInviteNoticeReply{.m_fromid = tom, .m_type = 2, .m_reply = 0}))
      << "Tom isn't left waiting";
}

TEST_F(Proposals, OneAfterAnotherIsAnsweredForGood) {
  logIn();
  const auto proposes = [](int64_t id, std::string name) {
    receiveProposal({.m_type = 2, .m_fromid = id, .m_fromName = std::move(name)});
  };
  receive(msg::GS2U_EngageInfo{.m_playerName = "Ann"});
  EXPECT_EQ(result(), "Waits Ann");
  proposes(tom, "Tom");
  EXPECT_EQ(result(), "Asks Tom") << "the player's own news holds nobody back";
  proposes(8, "Rob");
  EXPECT_EQ(result(), "Asks Tom");
  // News of the player's own proposal covers Tom's question, which comes back once the news has
  // been confirmed.
  receive(msg::GS2U_WeddingEngageNotify{.m_state = 2});
  EXPECT_EQ(result(), "Refused ");
  press("ProposeMarryResultPanel", "Btn_Sure");
  EXPECT_EQ(result(), "Asks Tom");

  press("ProposeMarryResultPanel", "Btn_Accept");
  EXPECT_EQ(sent<msg::U2GS_GenInviteNoticeReply>().m_fromid, tom);
  EXPECT_EQ(result(), "");
  // The yes closed the panel before the server had replied. Since the reply failed, the question
  // has to return, or Tom would never get an answer.
  receive(msg::GS2U_GenInviteNoticeReplyRet{.m_errorCode = 7, .m_type = 2});
  EXPECT_EQ(result(), "Asks Tom") << "the yes wasn't heard";
  enter(palace);
  tick(3);
  EXPECT_EQ(result(), "Asks Tom") << "also on the next map";
  detours::cover(0);  // a vote covers the screens, and leads the player to another map
  enter(city);
  tick(3);
  EXPECT_EQ(result(), "Asks Tom") << "also there";
  // After a no there is no outcome to wait for, so Rob's question follows even before the server's
  // reply.
  press("ProposeMarryResultPanel", "Btn_Refuse");
  EXPECT_EQ(result(), "Asks Rob");
  receive(msg::GS2U_GenInviteNoticeReplyRet{.m_type = 2});
  proposes(9, "Sam");
  press("ProposeMarryResultPanel", "Btn_Accept");
  // This confirms only that the yes has arrived. Sam stays in line until the notify below tells
  // how the engagement with Rob went, and as it failed, Sam's turn comes.
  receive(msg::GS2U_GenInviteNoticeReplyRet{.m_type = 2});
  EXPECT_EQ(result(), "") << "nobody is asked before it is known what has come of Rob's";
  receive(msg::GS2U_WeddingEngageNotify{.m_errorCode = 7});
  EXPECT_EQ(result(), "Asks Sam");
  press("ProposeMarryResultPanel", "Btn_Accept");
  receive(msg::GS2U_GenInviteNoticeReplyRet{.m_type = 2});
  receive(msg::GS2U_WeddingEngageNotify{.m_state = 1});
  EXPECT_EQ(result(), "Engaged ");
  press("ProposeMarryResultPanel", "Btn_Sure");
  EXPECT_EQ(result(), "");
  // One came from the reply that failed, the other from the engagement that did.
  EXPECT_EQ(floatTexts(), "Later|Later");
}

TEST_F(Proposals, AYesIsReadOnceThePlayerIsSomewhere) {
  logIn(0);
  receive(msg::GS2U_WeddingEngageNotify{.m_state = 1});
  enter(city);
  tick(3);
  EXPECT_EQ(result(), "Engaged ");
}

TEST_F(Proposals, AQuestionThatHasEndedOnTheWayIsntAsked) {
  logIn(0);
  // The question ends at now + 2, and three seconds pass on arrival. Proposals that leave
  // m_time_out unset, as in the tests above, don't run out this way.
  receiveProposal({.m_type = 2, .m_fromid = tom, .m_fromName = "Tom", .m_time_out = now + 2});
  enter(city);
  tick(3);
  EXPECT_EQ(result(), "");
}

}  // namespace
