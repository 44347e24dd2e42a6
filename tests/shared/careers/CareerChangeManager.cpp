/*
 * Follows a career card from its use to the return to the login screen. Using a card first runs
 * through the reasons against it, then opens a selection or a confirmation; pressing the button
 * sends the request, and the server's answer for that card starts a countdown. The tests send
 * right, wrong, late and refusing answers to see which of them count.
 */
#include "shared/careers/CareerChangeManager.h"

#include "core/timer.h"
#include "headless/GameStates.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/notices/CommonNotice.h"
#include "tests/Game.h"

using namespace CareerChangeManager;

namespace {

constexpr int64_t anyCareer = 801, mage = 802, warrior = 803, potion = 804;

struct CareerCards : InGame {
  CareerCards() : InGame(60) {
    table(
        "Item",
        "ID Name BagType UseType UseParam1 UseParam2 UseParam3\n801 Any 1 80 1 0 100\n802 Mage 1 80 1 1005 "
        "100\n"
        "803 Warrior 1 80 1 1004 100\n804 Potion 1 1 0 0 0\n901 Staff 1 0 0 0 0");
    table(
        "ChangeProMail",
        "ID MailEq MailItem\n0 [[1005,901,3,1,1],[1004,901,3,1,1]] [[1004,1,804,1],[1004,2,804,1]]");
    // Each text is its own number, so an expected "18" says that exactly ChangRoles18 was shown.
    for (int64_t number = 15; number <= 23; ++number) text(str("ChangRoles", number), str(number));
  }
  // Gives the player the card, uses it and returns the name of the screen that opened, or the
  // floating text if neither did.
  std::string use(int64_t item) {
    const int64_t id = own(item);
    ItemBags::useItem(*ItemBags::findStack(id));
    tick();
    for (auto screen : {"CareerSelectPanel", "CareerChangeTips"})
      if (isOpen(screen)) return screen;
    return floatTexts();
  }
  void allows() {
    ServerSwitchManager::setSwitch(449, true);
    opens({338});
    forgetSent();
  }
};

// One obstacle is removed at a time, so the texts also show the order of the checks. A fight is
// told before the recent time in variant 96: 50 seconds ago still stands in the way, 200 no longer
// does.
TEST_F(CareerCards, OnlyTheFirstReasonAgainstItIsTold) {
  EXPECT_EQ(use(warrior), "18");
  ServerSwitchManager::setSwitch(449, true);
  EXPECT_EQ(use(warrior), "19");
  opens({338});
  headless::scene().fighting = true;
  EXPECT_EQ(use(warrior), "21");
  headless::scene().fighting = false;
  const auto now = static_cast<int64_t>(timer::time());
  receive(msg::GS2U_VariantDataSet{1, {{96, now - 50}}});
  EXPECT_EQ(use(warrior), "23");
  receive(msg::GS2U_VariantDataSet{1, {{96, now - 200}}});
  EXPECT_EQ(use(warrior), "22");
  EXPECT_EQ(use(anyCareer), "CareerSelectPanel");
}

TEST_F(Game, OfWhatCareersStillWaitForTheFirstIsTold) {
  table("Openaction", "ID Type1\n338 [[5,0,0],[13,1,0],[7,60,0]]");
  text("ChangRoles16", "stage {0}");
  ServerSwitchManager::setSwitch(449, true);
  useCard({});
  EXPECT_EQ(floatTexts(), "stage 1");
}

TEST_F(CareerCards, NobodyIsThrownOutByTheAnswerToSomethingElse) {
  allows();
  const int64_t drink = own(potion);
  EXPECT_EQ(use(mage), "CareerChangeTips");
  const int64_t card = ItemBags::usableStacks(mage)[0].m_id;
  EXPECT_EQ(itemsByMail().size(), 2);
  receive(msg::GS2U_UseItem{.m_itemDBID = card});  // nobody has asked yet
  EXPECT_TRUE(sees("CareerChangeTips", "Box"));
  press("CareerChangeTips", "Box/Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_param, 1005);
  // The player is waiting for the card's answer, but this one names the potion. Without a
  // comparison of ids it would start the countdown.
  receive(msg::GS2U_UseItem{.m_itemDBID = drink});
  tick(5);
  EXPECT_FALSE(isOpen("NewConfirm"));

  receive(msg::GS2U_UseItem{.m_itemDBID = card});
  CareerConfirmPanel.Close();  // the career has changed anyway
  tick(5);
  EXPECT_TRUE(isOpen("NewConfirm"));
  // The countdown mustn't hang on its window: another question takes the window's place, and the
  // player still ends at the login screen.
  CommonNotice::askToConfirm("Do you want a rose?", {});  // replaces the question with the countdown
  tick(11);
  EXPECT_TRUE(isOpen("LoginPanel"));
}

TEST_F(CareerCards, ALostAnswerLeavesAWayAndALateOneCounts) {
  allows();
  use(mage);
  press("CareerChangeTips", "Box/Btn_Sure");
  const int64_t card = sent<msg::U2GS_UseItem>().m_itemDBID;
  // No answer comes in time, so the confirmation is offered again. The late answer still names the
  // card that was sent, and it counts.
  tick(11);
  use(mage);
  EXPECT_TRUE(sees("CareerChangeTips", "Box"));
  receive(msg::GS2U_UseItem{.m_itemDBID = card});
  EXPECT_TRUE(sees("CareerChangeTips", "Progress"));
  tick(5);
  EXPECT_TRUE(isOpen("NewConfirm"));
}

TEST_F(CareerCards, ARefusedCardCanBeUsedAgain) {
  allows();
  use(mage);
  press("CareerChangeTips", "Box/Btn_Sure");
  receive(msg::GS2U_UseItem{.m_errorCode = 7, .m_itemDBID = sent<msg::U2GS_UseItem>().m_itemDBID});
  EXPECT_FALSE(isOpen("CareerChangeTips"));
  tick(11);
  EXPECT_EQ(use(mage), "CareerChangeTips");
  press("CareerChangeTips", "Box/Btn_Sure");
  // A refusal may also come as a general error that names no card. It closes the screen just as
  // the refusal with the card's id does.
  receive(msg::GS2U_GenErrorNotify{7});
  EXPECT_FALSE(isOpen("CareerChangeTips"));
}

}  // namespace
