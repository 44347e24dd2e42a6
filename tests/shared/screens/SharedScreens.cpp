/*
 * Drives shared dialogs for missing items, weak players, attribute gains and stamina potions by
 * pressing their buttons and reading their texts. The fixture's does() makes callbacks that add a
 * word to did, so a single string shows which of them ran and in what order. Time passes only
 * through tick(), which the tests call where a panel needs a while to fill, to show or to go away.
 */
#include "shared/screens/SharedScreens.h"
#include "core/Module.h"
#include "headless/Frame.h"
#include "headless/Screens.h"
#include "host/Screens.h"
#include "schema/BossHuntManager.h"
#include "schema/PlayerInfo.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/notices/BattleValueNotice.h"
#include "shared/screens/CommonUI/Screens.h"
#include "tests/Game.h"

namespace {

struct Dialogs : Game {
  std::string did;
  // The callback keeps a view and not a copy of the text, so pass literals or strings that outlive
  // it. It also holds this, and must not run after the test.
  auto does(std::string_view what) {
    return [this, what] { did += (did.empty() ? "" : " ") + std::string(what); };
  }
  void owns(int64_t boundDiamonds, int64_t diamonds) {
    callByPath("MsgManager.initGlobalMsg");
    receive(msg::GS2U_currency_list{.m_currencyList = {{0, boundDiamonds}, {11, diamonds}}});
  }
};

TEST_F(Dialogs, MissingItemsAreOfferedWithTheirCost) {
  using namespace CommonNotice;
  table("Item", "ID Name\n7 Gem");
  // Taken before the panel opens, so that the last line can tell whether the panel left any event
  // handlers behind.
  int64_t others = eventHub::handlerCount();
  MissingItemsPanel.Open(
      {.buttons = {{"no"}, {"buy", does("buy")}},
       .items = {{.m_itemId = 7, .m_itemNum = 2}, {.m_itemId = 8}},
       .costText = "50",
       .changesWith = "buy",
       .closed = does("closed")});
  tick();
  EXPECT_TRUE(logged("没有道具8"));
  // Item 8 has no row: it is logged and gets no cell, while item 7 still gets its own.
  EXPECT_EQ(headless::handedOut().itemCells, 1);
  EXPECT_FALSE(sees("BuyWithItem", "Quit"));
  MissingItemsPanel.Hide();
  ScriptCallHost::TryShowUIScene("BuyWithItem");
  // The events end in the name given as changesWith, "buy". They must still reach the panel after
  // it was hidden and shown again.
  eventHub::emit("BuyWithItemRefreshLinTextbuy", "45");
  eventHub::emit("BuyWithItemRefreshConTextbuy");
  EXPECT_EQ(read("BuyWithItem", "Cost"), "45");
  press("BuyWithItem", "buy");
  // The closing callback runs before that of the button, so what the button opens is not met by a
  // late "closed".
  EXPECT_EQ(did, "closed buy");
  EXPECT_EQ(eventHub::handlerCount(), others);
}

TEST_F(Dialogs, AWeakPlayerIsWarned) {
  opens({68});
  table("globalSetupText", "ID Param2\nBattlePointWaringTime [[5000,1000,100,100,5]]");
  // The margin is no fixed share: 100 is warned from 150 on, half as much again, but 1000 from
  // 1400 on, which is two fifths more.
  EXPECT_FALSE(BattleValueNotice::needsWarning(100, 149));
  EXPECT_TRUE(BattleValueNotice::needsWarning(100, 150));
  EXPECT_FALSE(BattleValueNotice::needsWarning(1000, 1399));
  EXPECT_TRUE(BattleValueNotice::needsWarning(1000, 1400));

  BattleValueNotice::warn({.battleValue = 100, .needBattleValue = 149, .go = does("go")});
  // The suppression points beyond the list of one entry. That is logged, and the player goes on
  // without a warning, although 1 is far below 999.
  BattleValueNotice::warn({.battleValue = 1, .needBattleValue = 999, .go = does("on"), .suppression = 3});
  EXPECT_EQ(did, "go on") << "nothing tells how hard that place is";
  EXPECT_TRUE(logged("entry 3 of a list of 1"));
  BattleValueNotice::warn({100, 150, does("enter"), does("train")});
  BattleValueNotice::warn({100, 160, does("fight")});
  // The later warning, for 160, shows first, and its button runs "fight". Then the earlier one,
  // for 150, comes up; button_3 runs "train" and leaves it open, button_4 runs "enter" and closes
  // it.
  press("BattleValueNotice", "button_4");
  EXPECT_EQ(read("BattleValueNotice", "NeedBttletText"), "150");
  press("BattleValueNotice", "button_3");
  press("BattleValueNotice", "button_4");
  EXPECT_FALSE(isOpen("BattleValueNotice"));
  EXPECT_EQ(did, "go on fight train enter");
}

TEST_F(Dialogs, AttributesShowWithTheirNames) {
  text("BuffAttributeName14", "Attack");
  text("BuffAttributeName15", "Defence");
  CommonNotice::AttributeGainsPanel.Open({{14, 12.7}, {15, 3}});
  // The gain is not there after 0.2 seconds but is after 0.3. Its value is cut and not rounded:
  // 12.7 reads +12.
  tick(0.2);
  EXPECT_FALSE(sees("AttrChangeTweenPanel", "attr"));
  tick(0.1);
  EXPECT_EQ(read("AttrChangeTweenPanel", "attr/Text"), "Attack  +12");
  // Four seconds pass, after which the panel has closed by itself.
  for (int i = 0; i < 20; ++i) tick(0.2);
  EXPECT_FALSE(isOpen("AttrChangeTweenPanel"));

  CommonUI::CommonAttributePanel.Open({{{15, 0}, {14, 5}}, "All titles", "none yet"});
  tick();
  EXPECT_EQ(read("CommonAttributePanel", "1/AttributeText"), "Attack");
  EXPECT_FALSE(sees("CommonAttributePanel", "BgTip"));
  // Without any attributes the panel shows the last text as a tip, and a battle value of 0.
  CommonUI::CommonAttributePanel.Open({{}, "All titles", "none yet"});
  tick();
  EXPECT_EQ(read("CommonAttributePanel", "BgTip/Text"), "none yet");
  EXPECT_EQ(read("CommonAttributePanel", "ComUI_battleValue/Value"), "0");
}

TEST_F(Dialogs, ThePotionsThatCanBeBoughtAreListed) {
  // The empty entry in the middle is logged and must not keep item 20, which comes after it, from
  // being listed.
  table("globalSetupText", "ID Param2\nSpirit_Water [[21,0],[],[20,1]]");
  table("Item", "ID Name SDesc\n20 Water Refreshing");
  text("AutoString_Text4", "Buy");
  CommonNotice::QuickUseStaminaPanel.Open({does("leave"), does("back")});
  tick();
  EXPECT_EQ(read("QuickUseVitPanel", "Text_ExpAdd"), "Refreshing");
  EXPECT_TRUE(logged("entry 0 of a list of 0"));  // of a row that says nothing
  EXPECT_FALSE(sees("QuickUseVitPanel", "Text_None"));
  press("QuickUseVitPanel", "Buy");
  press("QuickUseVitPanel", "Btn_BG");
  EXPECT_FALSE(isOpen("QuickUseVitPanel"));
}

}  // namespace
