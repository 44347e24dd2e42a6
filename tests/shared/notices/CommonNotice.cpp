#include "schema/CommonNotice.h"
#include "core/Module.h"
#include "core/helper.h"
#include "headless/Asked.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Platform.h"
#include "headless/Screens.h"
#include "headless/Show.h"
#include "headless/Tasks.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "schema/FBManager.h"
#include "schema/ItemBagBaseClass.h"
#include "schema/MountManagerNew.h"
#include "schema/PetManager.h"
#include "schema/TaskManager.h"
#include "shared/buying/FunctionGates.h"
#include "shared/cells/CW.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/CommonCancel.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/CountDownManager.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "shared/notices/PromptPanel.h"
#include "shared/screens/CommonPrefabUI.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tips/Tips.h"
#include "tests/Game.h"

using namespace CommonNotice;

namespace {

struct Notices : Game {
  // What the player or a dialog did, in its order.
  std::string did;
  auto does(std::string_view what) {
    return [this, what] { did += (did.empty() ? "" : " ") + std::string(what); };
  }
  auto tells(std::string_view what) {
    return [this, what](int64_t value) { did += str(did.empty() ? "" : " ", what, "=", value); };
  }
  std::string asked(headless::Asked::Kind kind) {
    std::string all;
    for (const auto& asked : headless::asked())
      if (asked.kind == kind) all += (all.empty() ? "" : "|") + asked.text;
    return all;
  }
};

TEST_F(Notices, ErrorCodesShowTheirTexts) {
  table("ErrorMessage", "ID ErrorString\n7 poor");
  text("exceed_maxnumber", "too many");
  UpFloatTextE(0);
  UpFloatTextE(7);
  UpFloatTextE(7, "red");
  UpFloatTextE(7, "Red");
  UpFloatTextE(144124, "red");
  UpFloatTextE(8);
  EXPECT_EQ(floatTexts(), "poor|<color=#F00000>poor</color>|poor|too many");
  EXPECT_TRUE(logged("errorMessage表未配置该错误码Error Code:8"));
}

TEST_F(Notices, AQuestionEndsWithItsAnswer) {
  text("CANCEL", "no");
  text("SURE", "yes");
  SimpleConfirm("really?", does("sure"));
  EXPECT_FALSE(isOpen("NewConfirm"));
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "really?");
  press("NewConfirm", "no");
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "");

  SimpleConfirm("really?", [this] { SimpleConfirm("and this?", does("this")); });
  tick();
  press("NewConfirm", "yes");
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "and this?");
  press("NewConfirm", "yes");
  EXPECT_EQ(did, "this");
}

TEST_F(Notices, AQuestionCountsDownAndAnswersItself) {
  Confirm(
      {.m_toggleShow = true,
       .m_toggleIsOn = true,
       .m_toggleFun = tells("toggle"),
       .m_countDown = 2,
       .m_showCountDownOnBtn = true,
       .m_btns = {{"go ({0})", tells("go")}, {"stay ({0})", does("stay")}}});
  tick();
  EXPECT_FALSE(sees("NewConfirm", "Toggle/Text")) << "it is laid out in the frame after";
  tick();
  EXPECT_TRUE(sees("NewConfirm", "Toggle/Text"));
  EXPECT_TRUE(sees("NewConfirm", "go (2)"));
  EXPECT_TRUE(sees("NewConfirm", "stay ({0})"));
  press("NewConfirm", "Toggle");
  press("NewConfirm", "Toggle");
  tick(1);
  EXPECT_TRUE(sees("NewConfirm", "go (2)"));
  tick(1);
  EXPECT_TRUE(sees("NewConfirm", "go (1)"));
  tick(1);
  EXPECT_FALSE(isOpen("NewConfirm"));
  tick(5);
  EXPECT_EQ(did, "toggle=0 toggle=1 go=1");
}

TEST_F(Notices, ALaterQuestionTakesThePlaceOfTheFirst) {
  table("Item", "ID Name\n20001 Sword\n20002 Bow");
  Confirm(
      {.m_itemId = 20001,
       .m_toggleShow = true,
       .m_toggleIsOn = true,
       .m_countDown = 1,
       .m_btns = {{"a", does("a"), "red button"}}});
  tick();
  Confirm(
      {.m_itemId = List<ItemCellData>{{.m_itemId = 20002}, {.m_itemId = 20002}},
       .m_btns = {{"b", does("b")}}});
  tick(5);
  EXPECT_FALSE(sees("NewConfirm", "a"));
  EXPECT_FALSE(sees("NewConfirm", "Toggle"));
  EXPECT_EQ(headless::widget(headless::findScreen("NewConfirm").child("Buttons/0")).image, "");
  EXPECT_EQ(headless::held().itemCells, 2);
  press("NewConfirm", "b");
  EXPECT_EQ(did, "b");
  EXPECT_EQ(headless::held().itemCells, 0);
}

TEST_F(Notices, EveryQueuedQuestionIsAsked) {
  auto sure = [this] {
    did += "sure";
    ConfirmUI.Close();
  };
  ShowConfirmNotice("first", sure, does("back"), "no", "yes");
  ShowConfirmNotice("second", {}, does("late"), {}, {}, 2);
  ShowConfirmNotice("");
  EXPECT_TRUE(logged("ShowConfirmNotice str_ == nil"));
  EXPECT_EQ(read("ConfirmUI", "Text"), "first");
  tick(5);
  press("ConfirmUI", "yes");
  EXPECT_EQ(read("ConfirmUI", "Text"), "second");
  EXPECT_TRUE(sees("ConfirmUI", "Cancel"));
  text("Task_optimization15", "{0} s left");
  tick(1);
  EXPECT_EQ(read("ConfirmUI", "CloseTime"), "2 s left");
  tick(1);
  EXPECT_EQ(read("ConfirmUI", "CloseTime"), "1 s left");
  tick(1);
  EXPECT_FALSE(isOpen("ConfirmUI"));
  EXPECT_EQ(did, "sure late");
}

TEST_F(Notices, PopupsAreReadOldestFirst) {
  for (auto text : {"one", "two", "", "three"}) ShowPopupNotice(text);
  for (auto text : {"one", "two", "three"}) {
    press("PopupUI", text);
  }
  EXPECT_FALSE(isOpen("PopupUI"));

  for (int i = 0; i < 1000; ++i) ShowPopupNotice("again");
  tick();
  EXPECT_LE(headless::openScreens().size(), 60u) << "a server that never stops fills no memory";
}

TEST_F(Notices, TheRedBoxHasAButtonForEachText) {
  ShowRedBox("", {"one"}, "left", "right", does("left"), does("right"));
  EXPECT_EQ(read("RedConfirmUI", "Title"), "提示");
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "one");
  press("RedConfirmUI", "right");

  ShowRedBox("Title", {"one", "two", "three"}, "", "only", does("nobody"), does("only"));
  EXPECT_EQ(read("RedConfirmUI", "Lower"), "two");
  EXPECT_FALSE(sees("RedConfirmUI", "Btn_Right"));
  press("RedConfirmUI", "only");

  RedConfirmUI.Open({.lines = {"one"}, .leftText = "ok", .left = does("ok"), .toggled = tells("toggle")});
  press("RedConfirmUI", "Toggle");
  press("RedConfirmUI", "ok");
  EXPECT_EQ(did, "right only toggle=0 ok");
}

TEST_F(Notices, ShortBoundDiamondsAskOnceADay) {
  text("SURE", "yes");
  text("CANCEL", "no");
  showUnBindGoldCostNotice(100, 0, tells("cancel"), tells("sure"));
  showUnBindGoldCostNotice(100, 40, tells("cancel"), tells("sure"));
  tick();
  press("NewConfirm", "Toggle");
  press("NewConfirm", "no");
  showUnBindGoldCostNotice(100, 40, tells("cancel"), tells("sure"));
  tick();
  press("NewConfirm", "Toggle");
  press("NewConfirm", "yes");
  showUnBindGoldCostNotice(100, 40, tells("cancel"), tells("sure"));
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "cancel=1 sure=1 sure=1");
}

TEST_F(Notices, AQuestionOfTheDayIsAskedUntilThePlayerHasEnough) {
  text("SURE", "yes");
  for (bool askNoMore : {false, true, false}) {
    ConfirmOnceADay("melt", {.m_content = "Melt it?"}, does("melt"));
    tick();
    if (!isOpen("NewConfirm")) break;
    if (askNoMore) press("NewConfirm", "Toggle");
    press("NewConfirm", "yes");
  }
  EXPECT_EQ(did, "melt melt melt");
  EXPECT_FALSE(isOpen("NewConfirm"));
}

TEST_F(Notices, TheServersNoticesShowOnTheirChannels) {
  using headless::Asked;
  table(
      "NoticeChannel",
      "ID Index channel\n1 boss [[2,4]]\n2 boss [[9]]\n3 SongHua_text1 [[8]]\n4 odd [[77,3]]");
  table("ErrorMessage", "ID ErrorString\n143003 kicked\n143010 closed");
  InitMsg();
  InitMsg();
  receive(msg::GS2U_channelNotice{
      .m_noticeIndex = "boss", .m_notice = "<item=12>Sword</item> fell", .m_bossLevel = 6});
  for (int64_t level : {int64_t{7}, INT64_MAX, INT64_MIN})
    receive(msg::GS2U_channelNotice{.m_noticeIndex = "boss", .m_notice = "too far", .m_bossLevel = level});
  receive(msg::GS2U_channelNotice{.m_noticeIndex = "odd", .m_notice = "both sides"});
  receive(msg::GS2U_channelNotice{.m_noticeIndex = "unknown", .m_notice = "nowhere"});
  SendChannelNotice("SongHua_text1", "flowers");
  EXPECT_EQ(asked(Asked::marquee), "Sword fell");
  EXPECT_EQ(asked(Asked::localInfo), "<item=12>Sword</item> fell");
  EXPECT_EQ(asked(Asked::twoSideText), "both sides");
  EXPECT_EQ(asked(Asked::marryNotice), "flowers");
  EXPECT_TRUE(logged("system notice Error channel ID:77"));
  headless::platform().hidesNotices = headless::platform().hidesFlowers = headless::scene().guide = true;
  SendChannelNotice("SongHua_text1", "more flowers");
  receive(msg::GS2U_LoginAnnounce{.m_announce = "hidden while the player learns"});
  EXPECT_EQ(asked(Asked::marryNotice) + asked(Asked::marquee), "flowersSword fell");

  receive(msg::GS2U_KickMe{.m_reason = 143003});
  receive(msg::GS2U_KickMe{.m_reason = 143002});
  receive(msg::GS2U_KickMe{.m_reason = 143010});
  receive(msg::GS2U_KickMe{.m_reason = 5});
  EXPECT_EQ(floatTexts(), "<item=12>Sword</item> fell|kicked");
  EXPECT_EQ(headless::scene().asked, std::vector<std::string>{"ExitGame 143002"});
  press("PopupUI", "closed");
  press("PopupUI", "code:5");
}

TEST_F(Notices, ItemLinksReadAsTheirNames) {
  const std::pair<const char*, const char*> cases[] = {
      {"", ""},
      {"no link", "no link"},
      {"<item=1>a</item>", "a"},
      {"x<item=1001>Sword</item>, <item=>Bow</item>!", "xSword, Bow!"},
      {"<item=1>open", "<item=1>open"},
      {"item=1>a</item>", "item=1>a</item>"},
      {"<item=1>a/item b</item>", "a/item b"},
      {"<item=1>a</item", "<item=1>a</item"},
      {"<item=12", "<item=12"},
      {"<item=1><item=2>b</item>", "<item=2>b"},
  };
  for (auto [text, plain] : cases) EXPECT_EQ(withoutItemLinks(text), plain) << text;
}

TEST_F(Notices, TheNextScreenWaitsForLaterGainsToo) {
  SetCommonAnimFunc(does("next"));
  List<ItemCellData> gained(12);
  for (auto& item : gained) item = {.m_itemId = 20001};
  Common_animNoticeNew(gained);
  Common_animNoticeNew({{.m_itemId = 20001}});
  for (int64_t left = 2; left >= 0; --left) {
    EXPECT_EQ(GetRemainCommonAnimPanelCount(), left);
    EXPECT_EQ(did, "");
    tick(3);
    press("CommonAnim", "BG");
    tick(1);
  }
  EXPECT_EQ(did, "next");
}

TEST_F(Notices, GainsShowInPagesAndThenTheNextScreenOpens) {
  table("Item", "ID Name\n100 Experience\n1011 Diamond\n20001 Sword");
  List<ItemCellData> gained(18);
  for (auto& item : gained) item = {.m_itemId = 20001};
  for (ItemCellData more : {ItemCellData{0, 5}, {11, 7}, {100, 500}}) gained.push_back(more);
  SetCommonAnimFunc(does("next"));
  Common_animNoticeNew(gained, does("closed"));
  EXPECT_EQ(GetRemainCommonAnimPanelCount(), 2);
  const std::string cells = "scrollview/view/itemInfo/";
  press("CommonAnim", "BG");  // too early
  tick(1);
  EXPECT_TRUE(sees("CommonAnim", cells + "3"));
  EXPECT_FALSE(sees("CommonAnim", cells + "7"));
  EXPECT_EQ(read("CommonAnim", cells + "0/Name"), CW::WWhite("Experience"));
  EXPECT_EQ(read("CommonAnim", cells + "2/Name"), CW::WWhite("Diamond"));
  press("CommonAnim", "BG");
  EXPECT_EQ(headless::held().itemCells, 10);
  press("CommonAnim", "BG");
  tick(3);
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "");
  tick(1);
  EXPECT_FALSE(sees("CommonAnim", cells + "1"));
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "closed next");
  EXPECT_FALSE(isOpen("CommonAnim"));

  did.clear();
  gained.resize(12);
  Common_animNoticeNew(gained, does("closed"));
  CommonAnim.Hide();
  tick(2);
  EXPECT_EQ(headless::held().itemCells, 2) << "the next page took the place of the hidden one";
  EXPECT_EQ(did, "");
  UIManager::HideTopScene(100);  // from the tips of an item
  EXPECT_EQ(did, "closed");
  UIManager::ShowBeHideScene();
  EXPECT_FALSE(isOpen("CommonAnim"));

  Common_animNoticeNew({});
  EXPECT_TRUE(logged("恭喜获得数据为空，不弹出"));
}

TEST_F(Notices, TheNumberPadKeepsWithinItsMaximum) {
  struct Case {
    int64_t number, max;
    std::string keys, told;
  };
  const Case cases[] = {
      {12, 1000, "3 4 OK", "123 1000 =1000"},
      {50, 50, "1 C 3 OK", "50 1 3 =3"},
      {0, 5, "3 7 OK", "3 5 =5"},
      {0, 9, "7 8 0 OK", "7 8 0 =0"},
      {0, 3999999999, "9 9 9 9 9 9 9 9 9 9 OK",
       "9 99 999 9999 99999 999999 9999999 99999999 999999999 3999999999 =3999999999"},
      {INT64_MAX / 10, INT64_MAX, "9 OK", str(INT64_MAX, " =", INT64_MAX)},
      {7, 10, "C OK", "1 =0"},
      {12, 5, "OK", "=5"},
      {-3, -1, "2 OK", "0 =0"},
  };
  for (const auto& [number, max, keys, told] : cases) {
    std::string heard;
    ShowNumberPad(
        {}, [&](int64_t value) { heard += str(value, " "); },
        [&](int64_t value) { heard += str("=", value); }, number, max);
    tick();
    for (auto key : split(std::string_view(keys), " ")) press("NumberPad", key);
    EXPECT_EQ(heard, told);
    EXPECT_FALSE(isOpen("NumberPad"));
  }
}

TEST_F(Notices, AnNpcWaitsForTheAnswerToTheRedBox) {
  table("Npc", "ID name modelscal\n3 npc_priest 1");
  ShowRedBox("", {"one"}, "yes");
  CommonUI::openNpcDialogPanel(3, "Welcome.", {});
  tick();
  EXPECT_FALSE(isOpen("NpcDialoguePanel"));
  press("RedConfirmUI", "yes");
  CommonUI::openNpcDialogPanel(3, "Welcome.", {});
  tick();
  EXPECT_TRUE(isOpen("NpcDialoguePanel"));
}

TEST_F(Notices, AnNpcIsHeardOut) {
  table("Npc", "ID name modelscal\n3 npc_priest 1.5");
  text("npc_priest", "Priest");
  HelpPanel({.title = "behind"});
  NpcDialoguePanel.Open({3, "Welcome.", {{"Marry", does("marry")}, {"Leave", does("leave"), "yellow"}}});
  tick();
  EXPECT_EQ(read("NpcDialoguePanel", "Name"), "Priest");
  EXPECT_FALSE(isOpen("HelpPanel"));
  press("NpcDialoguePanel", "Marry");
  EXPECT_EQ(floatTexts(), "请等待对话结束!");
  tick(30);
  press("NpcDialoguePanel", "Marry");
  EXPECT_FALSE(isOpen("NpcDialoguePanel"));
  EXPECT_TRUE(isOpen("HelpPanel"));
  EXPECT_EQ(did, "marry");
}

TEST_F(Notices, AnAnsweredQuestionDoesNotComeBackAfterAnNpc) {
  table("Npc", "ID name\n3 npc_priest");
  text("SURE", "yes");
  SimpleConfirm("before", does("before"));
  tick();
  NpcDialoguePanel.Open({3});
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  SimpleConfirm("meanwhile", does("meanwhile"));
  tick();
  press("NewConfirm", "yes");
  NpcDialoguePanel.Close();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "meanwhile");
}

TEST_F(Notices, FloatTextsPushEachOtherUp) {
  for (auto text : {"a", "b", "c", "d"}) UpFloatTextData.push(text);
  UpFloatTextScreen.Open();
  for (int frames = 0; frames < 70; ++frames) headless::frame(1 / 60.0);
  EXPECT_EQ(headless::show(), "UpFloatText\n  Line \"b\"\n  Line \"c\"\n  Line \"d\"\n");
  tick(4);
  EXPECT_FALSE(isOpen("UpFloatText"));
}

TEST_F(Notices, GotItemsFloatOneAfterTheOther) {
  table("Item", "ID Name\n20001 Sword\n20002 Bow");
  UpFloatIcon({{.m_itemId = 20001, .m_itemNum = 3}});
  UpFloatIcon({{.m_itemId = 20002}});
  tick(1.5);
  EXPECT_EQ(read("UpFloatIconPanel", "Item/Name"), CW::WWhite("Sword") + "x3");
  tick(5);
  EXPECT_EQ(read("UpFloatIconPanel", "Item/Name"), CW::WWhite("Bow") + "x1");
  tick(5);
  EXPECT_FALSE(isOpen("UpFloatIconPanel"));
}

TEST_F(Notices, MarqueesRunOneAfterTheOther) {
  MarqueeNoticeData.push("<item=1>Sword</item> fell");
  MarqueeNoticeData.push("again");
  Marquee.Open();
  tick(14);
  EXPECT_EQ(read("Marquee", "Text"), "Sword fell");
  tick(2);
  EXPECT_EQ(read("Marquee", "Text"), "again");
  tick(16);
  EXPECT_FALSE(isOpen("Marquee"));
}

TEST_F(Notices, TheCountdownShowsATextInEachFrameUntilItIsSkipped) {
  using namespace CountDownManager;
  setNoLaunch();
  ShowCountDownNotice("dropped");
  setCountDownText("3");
  ShowCountDownNotice("2");
  EXPECT_EQ(read("CountDownPanle", "panel"), "3");
  tick();
  EXPECT_EQ(read("CountDownPanle", "panel"), "2");
  press("CountDownPanle", "btn_img_alhpa_bg");
  EXPECT_FALSE(isOpen("CountDownPanle"));
  EXPECT_EQ(headless::scene().asked, std::vector<std::string>{"OpenSettlement"});
}

TEST_F(Notices, ABubbleGoesByItself) {
  ShowStrTipsDelay("hint", {}, 5);
  tick(3);
  ShowStrTipsDelay("more", {}, 5);
  tick(4);
  EXPECT_EQ(read("TipsNotice", "Tip/Text"), "more");
  tick(2);
  EXPECT_FALSE(isOpen("TipsNotice"));
}

TEST_F(Notices, HelpAndRecordsAreRead) {
  text("PATTERN_TASK_TEXT4", "Rules");
  text("rules_pet", "Feed it.");
  ShowHelp("rules_pet");
  EXPECT_EQ(read("HelpPanel", "Title"), "Rules");
  EXPECT_EQ(read("HelpPanel", "Scroll View/Text"), "Feed it.");
  press("HelpPanel", "Btn_Quit");
  ShowHelp("rules_cat");
  EXPECT_EQ(read("HelpPanel", "Scroll View/Text"), "读取文字表规则说明：rules_cat");
  CommonUI::OpenCommonRecordPanel({"Won", {"a sword", "a bow"}});
  tick();
  EXPECT_EQ(read("CommonRecordPanel", "Lines/1"), "a bow");
}

TEST_F(Notices, OneButtonClosesATextOrLeavesTheMap) {
  text("SURE", "ok");
  table("Mapsetting", "ID MapAi\n5 25");
  GameSceneManager::LoadScene(5, false, 0, 0);
  tick();
  CommonCancel::CommonCancel_("The dungeon is over");
  press("CommonCancel", "ok");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  CommonCancel::noticeDialog("Well done");
  EXPECT_EQ(read("CommonCancel", "Text"), "Well done");
  press("CommonCancel", "ok");
  EXPECT_FALSE(isOpen("CommonCancel"));
}

TEST_F(Notices, NothingMissingNeedsNoPurchase) {
  EXPECT_FALSE(ShowBuyWithItem({}, does("go")));
  EXPECT_EQ(did, "go");
  table("Item", "ID BagType\n20007 1\n");
  PushCallFunction("MsgManager.initGlobalMsg");
  receive(msg::GS2U_item_bag_list{{{1, 50, 0, {{1, 20007, 9}}}}});
  EXPECT_FALSE(ShowBuyWithItem(
      {{.m_itemId = 20007, .m_itemNum = 5}, {.m_itemId = 20007, .m_itemNum = 4}}, does("on")));
  EXPECT_TRUE(ShowBuyWithItem(
      {{.m_itemId = 20007, .m_itemNum = 5}, {.m_itemId = 20007, .m_itemNum = 5}}, does("off")));
  EXPECT_EQ(did, "go on");
}

TEST_F(Notices, WhatThePlayerHasAlreadyTurnsIntoSomethingElse) {
  table(
      "Item",
      "ID Name UseType UseParam1\n37 Horse 37 1\n39 Fox 39 1\n40 Owl 39 2\n150 Hay 0 0\n151 Fish 0 0\n");
  table("MountBaseNew", "ID Open\n1 1\n");
  table("MountStarNew", "ID Star NeedItem\n1 0 [[150,30],[151,1]]\n");
  table("PetBase", "ID Open\n1 1\n2 1\n");
  table("PetStar", "ID Star NeedItem\n1 0 [[151,20]]\n");
  PushCallFunction("MsgManager.initGlobalMsg");
  EXPECT_FALSE(ShowRepeatGetWindow(900, 39)) << "a new pet";
  receive(msg::GS2U_PetUpdate{{{{.m_id = 1}, {.m_id = 2}}}});
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 1}}}});
  EXPECT_FALSE(ShowRepeatGetWindow(900, 40)) << "nothing tells what it turns into";
  for (auto [item, turnsInto, count] : {std::tuple(37, "Hay", "30"), {39, "Fish", "20"}}) {
    EXPECT_TRUE(ShowRepeatGetWindow(900, item));
    tick();
    EXPECT_NE(headless::show().find(turnsInto), std::string::npos) << headless::show();
    EXPECT_EQ(read("NewConfirm", "ItemCount"), count);
    press("NewConfirm", "取消");
  }
}

TEST_F(Notices, APromptLeadsOn) {
  table("Task", "ID target_num\n9 3");
  auto& task = headless::tasks().main;
  PromptPanel::ShowElite([this] { did = isOpen("PromptPanel") ? "open" : "closed"; });
  press("PromptPanel", "确定");
  EXPECT_EQ(did, "closed");
  ScriptCallHost::TryOpenUIScene("PromptPanel", 1802, "ui/Common/PromptPanel");  // as the host does
  Value::Function pressed = [this](std::span<const Value>) { return did = "host", Value(); };
  PushCallFunction("PromptPanel.Show", std::array{Value(pressed)});
  press("PromptPanel", "确定");
  EXPECT_EQ(did, "host");
  EXPECT_TRUE(isOpen("PromptPanel"));
  task = {.id = 9, .m_progress = 2};
  PromptPanel::Init();
  press("PromptPanel", "确定");
  EXPECT_EQ(headless::scene().asked, (std::vector<std::string>{"DealMainTask", "DealTask 9"}));
  task->m_progress = 3;
  PromptPanel::Init();
  press("PromptPanel", "确定");
  EXPECT_EQ(sent<msg::U2GS_TaskComplete>().m_taskID, 9);
}

TEST_F(Notices, AnOpenerWithoutAScreenOpensAnEmptyOne) {
  OpenRewardPreviewPanel({});
  EXPECT_TRUE(isOpen("RewardPreviewPanel"));
  BattleStarNoticeAnimById(5);
  EXPECT_EQ(ScriptCallHost::FindUISceneByName("BattleStarNoticeAnim").chain(), 100);
  ShowBattleSettlePanel({.m_hideScene = true});
  EXPECT_TRUE(isOpen("ChallengeNormalSettlePanel"));
  EXPECT_FALSE(isOpen("RewardPreviewPanel"));
  ScriptCallHost::TryOpenUIScene("AiFridayLogicCBash", 1);
  CloseBattleSettlePanel();
  EXPECT_TRUE(isOpen("ChallengeNormalSettlePanel"));
}

TEST_F(Notices, WhoeverWaitsAtTheEndOfAFightLeavesIt) {
  constexpr const char* end = "ChallengeNormalSettlePanel";
  ShowBattleSettlePanel(
      {.m_iswin = true,
       .m_autoCloseTime = 2,
       .m_autoCloseStr = "{0}s",
       .m_btn1CallBack = does("leave"),
       .m_btn3CallBack = does("next")});
  tick(1);
  EXPECT_EQ(read(end, "Countdown"), "1s");
  EXPECT_FALSE(sees(end, "Btn_2"));
  tick(1);
  EXPECT_FALSE(isOpen(end));
  ShowBattleSettlePanel(
      {.m_isAutoClose = false, .m_btn1CallBack = does("leave"), .m_btn3CallBack = does("next")});
  tick(60);
  press(end, "Btn_3");
  EXPECT_EQ(did, "leave next");
}

TEST_F(Notices, AMuchStrongerTargetIsWarnedOf) {
  table("globalSetupText", "ID Param2\nFightingSuppress [[0,500],[100,1000]]");
  struct Case {
    int64_t player, target;
    bool warns;
  };
  for (auto [player, target, warns] :
       {Case{150, 160, false},
        {150, 170, true},
        {50, 52, false},
        {50, 53, true},
        {100, 110, true},
        {200, 100, false},
        {0, 1, true}}) {
    did.clear();
    OpenPromoteBattleValueNotice({.playerValue = player, .targetValue = target, .go = does("go")});
    EXPECT_EQ(isOpen("PromoteBattleValueNotice"), warns) << player << " against " << target;
    EXPECT_EQ(did, warns ? "" : "go");
    PromoteBattleValueNotice.Close();
  }
}

TEST_F(Notices, AFightBeginsWhenNothingTellsWhoIsMuchStronger) {
  table("globalSetupText", "ID Param2\nFightingSuppress [[0]]");
  OpenPromoteBattleValueNotice({.playerValue = 1, .targetValue = 9, .go = does("go")});
  EXPECT_EQ(did, "go");
  EXPECT_TRUE(logged("entry 1 of a list of 1"));
}

TEST_F(Notices, OnlyTipsOfEquipmentCloseWithIt) {
  table("Item", "ID Name ItemType\n1 Ring 8\n2 Apple 2\n");
  Tips::ShowTips({.m_itemId = 1});
  Tips::ShowTips({.m_itemId = 2});
  Tips::CloseEquipTips();
  EXPECT_FALSE(isOpen("EquipTips"));
  EXPECT_NE(read("ItemTips", "Name").find("Apple"), std::string::npos);
}

TEST_F(Notices, AQuestionTellsItsCost) {
  table("Item", "ID Name\n1011 Diamond\n");
  ShowGoldConfirmWithTitle(
      {.question = {.m_btns = {{"pay", does("pay")}}},
       .cost = {{11, 50}},
       .opened = does("opened"),
       .closed = does("closed")});
  EXPECT_EQ(headless::held().itemCells, 1);
  press("GoldConfirmWithTitle", "pay");
  tick();
  EXPECT_EQ(did, "opened pay closed");
}

TEST_F(Notices, AFunctionTellsWhyItIsClosed) {
  table("Openaction", "ID Describe2 Describe4\n269 later \"at level 50\"");
  EXPECT_FALSE(IsOpen(269));
  EXPECT_FALSE(bFunctionOpen(269));
  opens({269});
  EXPECT_FALSE(IsOpen(269, 293));
  EXPECT_EQ(floatTexts(), "later|at level 50|服务器未开启该功能");
  EXPECT_EQ(FunctionOpenDes(269), "later");
  EXPECT_EQ(FunctionOpenDes(269, true), "at level 50");
  EXPECT_EQ(FunctionOpenDes(1), "");
  EXPECT_FALSE(bFunctionOpen(1));
  EXPECT_TRUE(bFunctionOpen(269));
}

}  // namespace
