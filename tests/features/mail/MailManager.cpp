/*
 * Plays the mailbox: mail is announced, listed, opened, emptied of its gifts and deleted, with the
 * test giving the server's answers. The answer to an action on one mail is given here as a result
 * and the kind of action, without the mail's ID, so the game has to remember which mail it asked
 * about. Opening a mail can send a request too, which several tests answer with readIt before they
 * go on.
 */
#include "features/mail/MailManager.h"

#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

using Mails = InGame;

TEST_F(Mails, AreReadTakenAndDeleted) {
  receive(msg::GS2U_NewMailArrive{1, 1});
  tick(1);
  press("MainMenuPanelDy", "Mail");
  tick();
  msg::MailHead old{.m_mailID = 5, .m_title = "Old", .m_sendTime = 10},
      gift{.m_mailID = 6, .m_title = "Gift", .m_sendTime = 20};
  gift.m_items = {{501, 2}};
  receive(msg::GS2U_RequestMailHeadRet{{old, gift}});
  EXPECT_EQ(column("EmailMainPanel", "Mails", "Title"), "Gift|Old");
  press("EmailMainPanel", "Mails/0");
  EXPECT_TRUE(sees("EmailMainPanel", "Mails/0/Chosen") && !sees("EmailMainPanel", "Mails/1/Chosen"));
  EXPECT_EQ(sent<msg::U2GS_MailOp>().m_mailID, 6);
  receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
  press("EmailMainPanel", "Btn_Take");
  forgetSent();
  receive(msg::GS2U_NewMailArrive{1, 1});
  sent<msg::U2GS_RequestMailHead>();
  // Mail 9 is newer and comes in ahead of the gift, which moves from row 0 to row 1 while its
  // answer is under way. The answer must mark mail 6, not whatever stands in row 0 now.
  receive(msg::GS2U_RequestMailHeadRet{{old, gift, {.m_mailID = 9, .m_sendTime = 30}}});
  receive(msg::GS2U_MailOpRet{0, MailManager::take});
  EXPECT_EQ(MailManager::mails()[1].m_state, MailManager::taken) << "another one came ahead of it meanwhile";
  press("EmailMainPanel", "Btn_DeleteAll");
  receive(msg::GS2U_MailOneKeyOpRet{0, MailManager::drop, {5, 6}});
  EXPECT_EQ(MailManager::mails().size(), 1);
  receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
  EXPECT_FALSE(MailManager::hasNewMail());
  // This one is announced after the last list, so dropping 9 and emptying the list doesn't settle
  // it.
  receive(msg::GS2U_NewMailArrive{1, 1});
  press("EmailMainPanel", "Btn_DeleteAll");
  receive(msg::GS2U_MailOneKeyOpRet{0, MailManager::drop, {9}});
  EXPECT_TRUE(MailManager::hasNewMail()) << "the list doesn't hold it yet";
  press("EmailMainPanel", "Btn_Quit");
}

TEST_F(Mails, WhoeverDeletesOneSeesItsNeighbour) {
  MailManager::openMails();
  tick();
  msg::GS2U_RequestMailHeadRet all;
  for (int64_t id = 1; id <= 4; ++id)
    all.m_head_list.push_back({.m_mailID = id, .m_title = str("Mail ", id), .m_sendTime = id});
  receive(all);
  receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
  // With the newest first, row 2 holds Mail 2. Deleting it shows Mail 3 above it, then Mail 4;
  // with nothing newer left, the turn comes to the older Mail 1.
  press("EmailMainPanel", "Mails/2");
  receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
  for (auto neighbour : {"Mail 3", "Mail 4", "Mail 1"}) {
    press("EmailMainPanel", "View/Btn_Delete");
    receive(msg::GS2U_MailOpRet{0, MailManager::drop});
    EXPECT_EQ(read("EmailMainPanel", "View/Title"), neighbour);
    receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
    tick(1);
  }
}

TEST_F(Mails, WhoeverTapsTwiceTakesTheGiftsAndKeepsTheMail) {
  MailManager::openMails();
  tick();
  receive(msg::GS2U_RequestMailHeadRet{{{.m_mailID = 1, .m_state = MailManager::seen, .m_items = {{7, 1}}}}});
  press("EmailMainPanel", "View/Btn_Take");
  sent<msg::U2GS_MailOp>();
  receive(msg::GS2U_MailOpRet{0, MailManager::take});
  tapAgain("EmailMainPanel", "View/Btn_Delete");  // it has come up under the player's finger
  EXPECT_TRUE(sentNothing());
  // A press of its own, no longer part of the double tap, does delete.
  press("EmailMainPanel", "View/Btn_Delete");
  EXPECT_EQ(sent<msg::U2GS_MailOp>().m_type, MailManager::drop);
}

TEST_F(Mails, WhoeverGoesThroughThemQuicklyTakesEachGift) {
  MailManager::openMails();
  tick();
  constexpr int64_t withoutGifts = 2;
  msg::GS2U_RequestMailHeadRet all;
  // Negative times put mail 1 on top, so row id - 1 holds mail id.
  for (int64_t id = 1; id <= 4; ++id)
    all.m_head_list.push_back({.m_mailID = id, .m_sendTime = -id, .m_state = MailManager::seen});
  for (auto& mail : all.m_head_list)
    if (mail.m_mailID != withoutGifts) mail.m_items = {{7, 1}};
  receive(all);
  forgetSent();
  for (int64_t id = 1; id <= 4; ++id) {
    tapAgain("EmailMainPanel", str("Mails/", id - 1));
    receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
    // The same short pause comes before both buttons: 'Take' must already work after it, 'Delete'
    // not yet.
    tick(0.15);
    forgetSent();
    tapAgain("EmailMainPanel", id == withoutGifts ? "View/Btn_Delete" : "View/Btn_Take");
    if (id == withoutGifts) {
      EXPECT_TRUE(sentNothing()) << "'Delete' stands where they take the others' gifts";
      continue;
    }
    EXPECT_EQ(sent<msg::U2GS_MailOp>().m_mailID, id);
    receive(msg::GS2U_MailOpRet{0, MailManager::take});
    tick(0.15);
  }
}

TEST_F(Mails, TheBoxOpensOnItsNewestMail) {
  msg::GS2U_RequestMailHeadRet all;
  for (const auto& [newest, isToldAtOnce] : {std::pair("Old", false), {"New", false}, {"Newest", true}}) {
    const int64_t number = all.m_head_list.size() + 1;
    all.m_head_list.push_back({.m_mailID = number, .m_title = newest, .m_sendTime = number});
    MailManager::openMails();
    // The list comes before the panel's first tick or after it. Either way the view has to turn to
    // the newest mail, even if an older list is still there from the last opening.
    if (isToldAtOnce) receive(all);
    tick();
    if (!isToldAtOnce) receive(all);
    EXPECT_EQ(read("EmailMainPanel", "View/Title"), newest);
    receive(msg::GS2U_MailOpRet{0, MailManager::readIt});
    press("EmailMainPanel", "Btn_Quit");
  }
  MailManager::openMails();
  tick();
  press("EmailMainPanel", "Mails/2");
  // With Last in front, Old moves from row 2 to row 3. The view has to stay with the mail, not
  // with the row or the newest.
  all.m_head_list.push_back({.m_mailID = 4, .m_title = "Last", .m_sendTime = 4});
  receive(all);
  EXPECT_EQ(read("EmailMainPanel", "View/Title"), "Old") << "the player has turned to it meanwhile";
}

TEST_F(Mails, StayInReach) {
  opens({179});
  press("NewMainMenuPanel", "Friends and mail");
  const Node mails = headless::findScreen("Social_FriendsPanel").child("Btn_Mail");
  EXPECT_FALSE(headless::widget(mails).redPoint);
  receive(msg::GS2U_NewMailArrive{1, 1});
  EXPECT_TRUE(headless::widget(mails).redPoint);
  press("Social_FriendsPanel", "Mail");
  tick();
  // The mail has been seen already, so its items alone keep the button in the main menu; once they
  // are taken, it goes.
  msg::MailHead gift{.m_mailID = 6, .m_title = "Gift", .m_state = MailManager::seen};
  gift.m_items = {{501, 2}};
  receive(msg::GS2U_RequestMailHeadRet{{gift}});
  press("EmailMainPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("Social_FriendsPanel")) << "where the player came from";
  press("Social_FriendsPanel", "Btn_Quit");
  tick(1);
  press("MainMenuPanelDy", "Mail");  // it shows as long as a mail has items to take
  tick();
  press("EmailMainPanel", "Btn_Take");
  receive(msg::GS2U_MailOpRet{0, MailManager::take});
  press("EmailMainPanel", "Btn_Quit");
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "MailBtn"));
}

}  // namespace
