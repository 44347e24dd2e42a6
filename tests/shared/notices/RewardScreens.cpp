/*
 * Plays through the screens that show won items, cards and new levels, and checks how they share
 * the display with popups. Buttons and close handlers write into did, whose order shows what ran
 * first. Server answers are fed in with receive, and requests are taken out with sent. Several
 * cases depend on one screen opening while another still shows, so the order of the calls matters.
 */
#include "core/Module.h"
#include "core/StoredCall.h"
#include "headless/HostAnnouncements.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "schema/GameMessageManager.h"
#include "schema/WinSelectRewardPanel.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/gains/GotItems.h"
#include "shared/gains/ItemCard.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

namespace {

struct RewardScreens : InGame {
  std::string did;
  auto does(std::string_view what) {
    return [this, what] { did += (did.empty() ? "" : " ") + std::string(what); };
  }
  RewardScreens() { table("Item", "ID Name Character\n7 Gem 1\n8 Herb 1\n"); }
};

TEST_F(RewardScreens, ListsOfItemsCloseBeforeTheirButtonActs) {
  using namespace CommonNotice;
  ShowItemPanel.Open(
      {.items = {{.m_itemId = 7}, {.m_itemId = 8}}, .buttonText = "Burn them", .press = [this] {
         // Looks at the screen at the moment of the press: "burnt" means it had already closed
         // when the handler ran.
         does(isOpen("ShowItemPanel") ? "early" : "burnt")();
       }});
  tick();
  EXPECT_EQ(
      column("ShowItemPanel", "List", "Text"), ItemDisplay::itemName(7) + "|" + ItemDisplay::itemName(8));
  press("ShowItemPanel", "Commit");
  EXPECT_EQ(did, "burnt");

  RewardClaimPanel.Open([] {
    return RewardClaim{.title = "Chest", .text = "Not yet", .items = {{.m_itemId = 7, .m_itemNum = 3}}};
  });
  tick();
  EXPECT_EQ(column("RewardGainOrPreview", "Content", "Text"), "3");
  press("RewardGainOrPreview", "Sure");
  // Pressing Sure on a claim that cannot be taken yet floats its text and closes the screen.
  EXPECT_EQ(floatTexts(), "Not yet");
  EXPECT_FALSE(isOpen("RewardGainOrPreview"));

  CommonUI::CommonRewardShowPanel.Open({.title = "Won", .items = {{.m_itemId = 8}}});
  tick();
  EXPECT_EQ(column("CommonRewardShowPanel", "Content", "Name"), ItemDisplay::itemName(8));
  EXPECT_FALSE(sees("CommonRewardShowPanel", "Btn_Rule"));
  // With no items there is nothing to show, so the screen does not stay open.
  CommonUI::CommonRewardShowPanel.Open({.title = "Nothing"});
  tick();
  EXPECT_FALSE(isOpen("CommonRewardShowPanel"));
}

TEST_F(RewardScreens, OneCardIsTurnedOver) {
  CommonUI::RewardCardsPanel.Open({.cardIds = {31, 32}, .buttons = {{"Leave", does("left"), true}}});
  press("WinSelectRewardPanel", "Button_Pai2");
  // The second press is swallowed while the first request is unanswered, as sentNothing confirms
  // below.
  press("WinSelectRewardPanel", "Button_Pai2");
  EXPECT_EQ(sent<msg::U2GS_FlipCard>().m_cardID, 32);
  EXPECT_TRUE(sentNothing());
  // A refusal frees the cards, so the same one can be pressed and sent again.
  receive(msg::GS2U_FlipCardResult{.m_result = 5});
  press("WinSelectRewardPanel", "Button_Pai2");
  EXPECT_EQ(sent<msg::U2GS_FlipCard>().m_cardID, 32) << "it was refused once";
  // A general error does not say which request it belongs to; the card can be pressed again after
  // a wait.
  receive(msg::GS2U_GenErrorNotify{});
  tick(3);
  press("WinSelectRewardPanel", "Button_Pai2");
  EXPECT_EQ(sent<msg::U2GS_FlipCard>().m_cardID, 32) << "perhaps something else was refused";
  // The answer carries no error and 50 coins, which later appear on the card that was pressed. The
  // other card is hidden at once, and the Leave button comes only after some frames.
  unseen([&] { receive(msg::GS2U_FlipCardResult{.m_coinType = 1, .m_coinAmount = 50}); });
  EXPECT_FALSE(sees("WinSelectRewardPanel", "Button_Pai1"));
  EXPECT_FALSE(sees("WinSelectRewardPanel", "Leave"));
  for (int frame = 0; frame < 21; ++frame) tick();
  unseen([] {});
  EXPECT_EQ(read("WinSelectRewardPanel", "Button_Pai2/UIItem/Count"), "50");
  press("WinSelectRewardPanel", "Leave");
  EXPECT_EQ(did, "left");
  EXPECT_FALSE(isOpen("WinSelectRewardPanel"));
}

TEST_F(RewardScreens, CardsAndTheNewLevelHoldPopupsUpOnlyWhileTheyShow) {
  using namespace PopupManager;
  CommonUI::LevelUpShowPanel.Open(600);
  // The popup waits behind the level screen, which closes by itself within 5 and lets it run.
  openInTurn(guidance, does("guide"));
  EXPECT_EQ(did, "");
  EXPECT_EQ(read("LevelUpShowPanel", "LevelText"), "600");
  tick(5);
  EXPECT_FALSE(isOpen("LevelUpShowPanel"));
  EXPECT_EQ(did, "guide");

  callFeature("ItemCard.OpenCard", {7, asValue(does("closed")), 5, 2, 1, 0});
  EXPECT_EQ(read("ItemCardPanel", "Name"), "Gem");
  EXPECT_EQ(read("ItemCardPanel", "Stars"), "0 → 2");
  press("ItemCardPanel", "Background");
  EXPECT_EQ(did, "guide closed");
  callFeature("ItemCard.OpenCards", {Value::Values{7, 8}});
  ASSERT_TRUE(isOpen("ItemCardPanel")) << "the next one";
  openInTurn(guidance, does("on"));
  // One step back is enough to let the waiting popup run, although two cards were asked for.
  headless::pressBack();
  EXPECT_EQ(did, "guide closed on");
}

TEST_F(RewardScreens, ANewLevelAboveAGainReplacesNothing) {
  using namespace CommonNotice;
  table("Item", "ID Name\n2001 Sword\n2002 Axe\n");
  showGained({{.m_itemId = 2001}}, does("seen"));
  tick(0.5);
  CommonUI::openLevelUp(60);
  tick(0.5);
  ASSERT_TRUE(isOpen("LevelUpShowPanel"));
  // Arrives while the level screen covers the first gain. It must wait its turn: the first gain is
  // still there afterwards, its handler runs when it is closed, and only then does the axe show.
  showGained({{.m_itemId = 2002}});
  tick(5);
  EXPECT_EQ(read("CommonAnim", "itemInfo/0/Name"), ItemDisplay::itemName(2001));
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "seen");
  tick(3);
  EXPECT_EQ(read("CommonAnim", "itemInfo/0/Name"), ItemDisplay::itemName(2002));
}

TEST_F(RewardScreens, WhatFollowsGainsComesAlsoWhenACardStoodForThem) {
  using namespace CommonNotice;
  callFeature("ItemCard.OpenCard", {7});
  showGained({{.m_itemId = 8}}, does("closed"));
  callAfterPopups(does("next"));
  // Only the call that follows counts as waiting; the gain of item 8 is not counted.
  EXPECT_EQ(waitingPopups(), 1);
  press("ItemCardPanel", "Background");
  // One press on the card runs the handler of the gain and then the call after it, in that order.
  EXPECT_EQ(did, "closed next");
  EXPECT_EQ(waitingPopups(), 0);
}

}  // namespace
