/*
 * Opens the shared dialogs without a display, presses their buttons, and checks what they show,
 * what they send and which callbacks run. Tests lay down the tables and texts they need before the
 * dialog opens, and several let time pass with tick before they read the screen. Dialogs notes
 * callbacks in `did`, in the order they ran; Buying adds a ladder of prices.
 */
#include "core/Module.h"
#include "headless/Frame.h"
#include "headless/Screens.h"
#include "host/Screens.h"
#include "manager/CommonUI/Screens.h"
#include "manager/PlayerInfo.h"
#include "manager/Prefabs/Attributes.h"
#include "manager/Prefabs/Cells.h"
#include "manager/Prefabs/Colours.h"
#include "manager/Prefabs/Costs.h"
#include "schema/FBManager.h"
#include "schema/PlayerInfo.h"
#include "schema/TheOmenManager.h"
#include "tests/Game.h"
#include "ui/Common/BattleValueNotice.h"
#include "ui/Common/BuyNumber.h"
#include "ui/Common/FloatTextPanel.h"
#include "ui/Common/FunctionGates.h"
#include "ui/Common/SharedScreens.h"

namespace {

struct Dialogs : Game {
  std::string did;
  // The callback keeps a view of `what`, not a copy: pass literals, or texts that outlive the
  // dialog.
  auto does(std::string_view what) {
    return [this, what] { did += (did.empty() ? "" : " ") + std::string(what); };
  }
  // Currency 0 is the bound diamonds and 11 the diamonds, the same numbers as in CostCurrType
  // below.
  void owns(int64_t boundDiamonds, int64_t diamonds) {
    PushCallFunction("MsgManager.initGlobalMsg");
    receive(msg::GS2U_currency_list{.m_currencyList = {{0, boundDiamonds}, {11, diamonds}}});
  }
};

struct Buying : Dialogs {
  Buying() {
    // Ladder 5 costs 10, 20 and then 40; the tests also count on there being no ladder 6.
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n5 1 0 10\n5 2 0 20\n5 3 11 40");
    text("today_number", "{0} left");
    text("one_number", "{0} more");
  }
  std::string count() { return read("BuyNumber", "AddValue/Image/Text"); }
  std::string cost() { return read("BuyNumber", "CostGold/Image/Text"); }
};

// One is bought already, so the next costs 20. Three cost 20 + 40 + 40 = 100, just what the player
// owns, as the third step is used again beyond the end of the ladder. A fourth would make 140.
TEST_F(Buying, EachPurchaseCostsTheNextStepOfTheLadder) {
  owns(100, 0);
  BuyNumber::screen({.costId = 5, .title = "Entries", .bought = 1, .left = 4, .dungeonId = 77});
  EXPECT_EQ(read("BuyNumber", "Tips"), "4 left");
  EXPECT_EQ(cost(), "<color='green'>20</color>");
  press("BuyNumber", "AddButton");
  press("BuyNumber", "AddButton");
  EXPECT_EQ(cost(), "<color='green'>100</color>");
  press("BuyNumber", "AddButton");
  EXPECT_EQ(count(), "3") << "a fourth one is too dear";
  press("BuyNumber", "BuyBtn");
  auto request = sent<msg::U2GS_BuyDungeonCount>();
  EXPECT_EQ(request.m_dungeonID, 77);
  EXPECT_EQ(request.m_count, 3);
  EXPECT_FALSE(isOpen("BuyNumber"));

  BuyNumber::screen({.costId = 5, .bought = 9, .left = 1, .kind = BuyNumber::Kind::fightValue});
  EXPECT_EQ(cost(), "<color='green'>40</color>") << "the last step goes on";
}

// `left` is huge, so that money is the limit. Both currencies make 35: two purchases cost 10 + 20
// = 30, a third would bring it to 70. The 15 bound diamonds are used up, and 15 diamonds are shown
// as the extra cost.
TEST_F(Buying, TheMostIsWhatThePlayerCanPay) {
  owns(15, 20);
  BuyNumber::screen({.costId = 5, .left = 1'000'000'000'000, .kind = BuyNumber::Kind::bossMapTimes});
  press("BuyNumber", "AddTenButton");
  EXPECT_EQ(count(), "2");
  EXPECT_EQ(read("BuyNumber", "m_ExCost/CostText"), "15") << "diamonds make up for the rest";
  press("BuyNumber", "BuyBtn");
  EXPECT_EQ(sent<msg::U2GS_RequestBuyCMMapTimes>().m_buyTimes, 2);
}

TEST_F(Buying, NothingIsBoughtWithoutMoneyOrPrice) {
  owns(3, 3);
  // Both currencies together make 6, less than the first step of 10.
  BuyNumber::screen({.costId = 5, .left = 4});
  EXPECT_EQ(cost(), "<color='red'>10</color>");
  EXPECT_THROW(press("BuyNumber", "BuyBtn"), std::exception);

  int64_t finished = 0;
  auto finish = iochandler::subscribe("ioc_buynumberfinish", [&] { ++finished; });
  press("BuyNumber", "CancelBtn");
  // Cancelling reports the end as well, so whoever waits for it isn't left hanging.
  EXPECT_EQ(finished, 1);

  // Without a price for the ladder the dialog doesn't open at all.
  BuyNumber::screen({.costId = 6, .left = 4});
  EXPECT_FALSE(isOpen("BuyNumber"));
  EXPECT_TRUE(sentNothing());
}

TEST_F(Dialogs, MissingItemsAreOfferedWithTheirCost) {
  using namespace CommonNotice;
  table("Item", "ID Name\n7 Gem");
  ShowBuyWithItemShow({.m_btns = {{"no"}, {"buy", does("buy")}},
                       .m_itemList = {{.m_itemId = 7, .m_itemNum = 2}, {.m_itemId = 8}},
                       .m_linText = "50",
                       .m_tag = "buy",
                       .m_callBack = does("closed")});
  tick();
  // Item 8 has no row: it is logged and left out, and the dialog shows the one cell for item 7.
  EXPECT_TRUE(logged("没有道具8"));
  EXPECT_EQ(headless::held().itemCells, 1);
  EXPECT_FALSE(sees("BuyWithItem", "Quit"));
  ShowBuyWithItemShow.Hide();
  ScriptCallHost::TryShowUIScene("BuyWithItem");
  // The names of these messages end in the tag "buy" given above. The new text replaces the "50",
  // even after the dialog was hidden and shown again.
  iochandler::onmsg("BuyWithItemRefreshLinTextbuy", "45");
  iochandler::onmsg("BuyWithItemRefreshConTextbuy");
  EXPECT_EQ(read("BuyWithItem", "Cost"), "45");
  press("BuyWithItem", "buy");
  // The dialog's own callback runs before that of the button.
  EXPECT_EQ(did, "closed buy");
  // No handler may outlive the dialog, or later messages would still reach it.
  EXPECT_EQ(iochandler::handlers(), 0);
}

TEST_F(Dialogs, AWeakPlayerIsWarned) {
  table("globalSetupText", "ID Param2\nBattlePointWaringTime [[5000,1000,100,100,5]]");
  // The bounds are exact: a player of 100 is warned from 150 on, half as much again, and one of
  // 1000 from 1400 on, which is 40% more.
  EXPECT_FALSE(BattleValueNotice::isWaring(100, 149));
  EXPECT_TRUE(BattleValueNotice::isWaring(100, 150));
  EXPECT_FALSE(BattleValueNotice::isWaring(1000, 1399));
  EXPECT_TRUE(BattleValueNotice::isWaring(1000, 1400));

  // 149 is below the bound, so `go` runs at once without a question. With Repress the same happens
  // even at 1 against 999.
  BattleValueNotice::Show({.battleValue = 100, .needBattleValue = 149, .go = does("go")});
  BattleValueNotice::Show({.battleValue = 1, .needBattleValue = 999, .go = does("on"), .Repress = 3});
  EXPECT_EQ(did, "go on") << "nothing tells how hard that place is";
  BattleValueNotice::Show({100, 150, does("enter"), does("train")});
  // The later warning is answered first: button_4 runs "fight", and then the one with 150 is back.
  // Its button_3 runs "train" and leaves it open, until button_4 runs "enter".
  BattleValueNotice::Show({100, 160, does("fight")});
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
  CommonNotice::OpenAttrChangeTweenPanel({{14, 12.7}, {15, 3}});
  // Nothing is to be seen after 0.2 seconds, but at 0.3 the text is there, with 12.7 cut to 12.
  // Four seconds later the panel has closed by itself.
  tick(0.2);
  EXPECT_FALSE(sees("AttrChangeTweenPanel", "attr"));
  tick(0.1);
  EXPECT_EQ(read("AttrChangeTweenPanel", "attr/Text"), "Attack  +12");
  for (int i = 0; i < 20; ++i) tick(0.2);
  EXPECT_FALSE(isOpen("AttrChangeTweenPanel"));

  // Attack takes the first row although 15, with a value of 0, is ahead of it in the list.
  CommonUI::OpenCommonAttributePanel({{15, 0}, {14, 5}}, "All titles", "none yet");
  tick();
  EXPECT_EQ(read("CommonAttributePanel", "1/AttributeText"), "Attack");
  EXPECT_FALSE(sees("CommonAttributePanel", "BgTip"));
  CommonUI::OpenCommonAttributePanel({}, "All titles", "none yet");
  tick();
  EXPECT_EQ(read("CommonAttributePanel", "BgTip/Text"), "none yet");
  EXPECT_EQ(read("CommonAttributePanel", "ComUI_battleValue/Value"), "0");
}

TEST_F(Dialogs, ThePotionsThatCanBeBoughtAreListed) {
  // The list has to cope with an empty entry and with item 21, which has a 0 and no row in Item;
  // the text shown is that of item 20.
  table("globalSetupText", "ID Param2\nSpirit_Water [[21,0],[],[20,1]]");
  table("Item", "ID Name SDesc\n20 Water Refreshing");
  text("AutoString_Text4", "Buy");
  CommonNotice::OpenQuickUseVitPanel(does("leave"), does("back"));
  tick();
  EXPECT_EQ(read("QuickUseVitPanel", "Text_ExpAdd"), "Refreshing");
  EXPECT_FALSE(sees("QuickUseVitPanel", "Text_None"));
  press("QuickUseVitPanel", "Buy");
  press("QuickUseVitPanel", "Btn_BG");
  EXPECT_FALSE(isOpen("QuickUseVitPanel"));
}

TEST_F(Dialogs, FloatTextsRiseOneAfterTheOther) {
  using namespace Prefabs;
  FloatTextData.push({"+5", 60, 2});
  FloatTextData.push({"+7", 60, 0});
  openFloatTextPanel({1, 2, 0});
  // One node carries both texts in turn: it is at 30 after the first tick, shows "+7" at 60 after
  // the third, and the panel is gone after the fourth.
  Node line = headless::findScreen("FloatTextPanel").child("Grid/Text");
  tick();
  EXPECT_EQ(line.position().y, 30);
  tick();
  tick();
  EXPECT_EQ(line.text(), "+7");
  EXPECT_EQ(line.position().y, 60);
  tick();
  EXPECT_FALSE(isOpen("FloatTextPanel"));
}

TEST_F(Dialogs, TextsFollowQualityCostAndAttribute) {
  // Way 0 shows the plain number, and so does attribute 4, which has no entry. Way 1 counts
  // hundredths of a percent: 1500 is 15.0%. The results of way 2 fit value / (value + 10000):
  // 10000 gives 50.0%, and 5000 gives 5000 / 15000 = 0.33.
  table("globalSetupText", "ID Param2\nAttributeShowWay [[1,0],[],[2,1],[3,2]]");
  // Hero 9 at Chara 1 has Character 3 and level 2, hence the "+2" in the cases below.
  table("HeroCharacter", "ID Chara Character CharacterLv\n9 1 3 2");
  using namespace Prefabs;
  // In getCostStr the third argument adds what is owned, and the fourth keeps the text green even
  // with 3 of 5. An unknown quality such as 7 leaves the name bare, and ten stars give an empty
  // text.
  const std::pair<std::string, const char*> cases[] = {
      {addColorByCharacter("Mira", 2, 3), "<color=#228BCF>Mira+3</color>"},
      {addColorByCharacter("Mira", 7), "Mira"},
      {addSpecialColorByCharacter("Mira", 1), "<color=#0BDB0E>Mira</color>"},
      {addColorByHeroCharacter("Mira", 9, 1), "<color=#8534E9>Mira+2</color>"},
      {addCharacterName(9, 1), "<color=#8534E9>紫色品质+2</color>"},
      {addColorByFateLevel("Mira"), "<color=#FF6400>Mira</color>"},
      {getCostStr(5, 3, true), "<color=#C32E03>3/5</color>"},
      {getCostStr(5, 3, true, true), "<color=#03A90A>3/5</color>"},
      {getCostStr(5, 8, false, true), "<color=#03A90A>5</color>"},
      {formatNumberStr(99999), "99999"},
      {formatNumberStr(100000), "10万"},
      {getHeroStarStr(9), "九星"},
      {getHeroStarStr(10), ""},
      {getAttrStr(1, 1500), "1500"},
      {getAttrStr(2, 1500), "15.0%"},
      {getAttrStr(3, 10000), "50.0%"},
      {getAttrStr(4, 1500), "1500"},
      {str(getAttrValue(2, 1525)), "15.25"},
      {str(getAttrValue(3, 5000)), "0.33"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(Dialogs, CellsShowTheirCountsAndStars) {
  table("Item", "ID Name Character\n5 Sword 4");
  Node under = ScriptCallHost::TryOpenUIScene("Cells", 1);
  using namespace Prefabs;
  // Item counts are shortened from 10000 on, coins are written out, while formatNumberStr above
  // still leaves 99999 as it is.
  EXPECT_EQ(addItem(under, 5, 10000).child("Text_Count").text(), "1万");
  EXPECT_EQ(addCoin(under, 1, 10000).child("Text_Count").text(), "10000");
  Node mount = addFullMount(under, 5, 2, 7, true, 3);
  // A star of a mount is 21 wide: seven are split into 5 * 21 = 105 and 2 * 21 = 42. Those of a
  // hero are 28 wide, so two make 56.
  EXPECT_EQ(mount.child("Image_Star").size(), (Size{105, 21}));
  EXPECT_EQ(mount.child("Image_Star_2").size(), (Size{42, 21}));
  EXPECT_EQ(mount.child("WakenLv").text(), "+3");
  EXPECT_EQ(addFullHero(under, 5, 0, 2).child("Image_Star").size(), (Size{56, 30}));
  Node name = under.child("Name");
  setItem({.name = name}, 5);
  EXPECT_EQ(name.text(), "<color=#DD852B>Sword</color>");
  table("vipLevel", "ID IconShow\n0 V0\n3 V3");
  // With this setup level 0 is hidden, although vipLevel has an icon for it.
  table("globalSetup", "ID Param\nVIPLevel_UIShow 1");
  setVIP(name, 0);
  EXPECT_FALSE(name.isActive());
  setVIP(name, 3);
  EXPECT_TRUE(name.isActive());
}

}  // namespace
