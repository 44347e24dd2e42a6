/*
 * Checks the windows that ask the player something: the plain question, the red box, the queue of
 * questions, the number pad and the speech of an NPC. The tests give a question, let frames or
 * seconds pass with tick, press a button, and compare the words that the callbacks have left in
 * one string. Much of it is about who goes first: a question of the player's own goes before news,
 * later news replaces earlier news of its kind, and red boxes wait for each other. Another part
 * keeps a purchase from being repeated by mistake when its reply arrives while a question is open.
 */
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "headless/EngineFlaws.h"
#include "headless/PlayerView.h"
#include "headless/Tasks.h"
#include "host/GameStates.h"
#include "schema/ActiveCareers.h"
#include "schema/ArenaManager.h"
#include "schema/BossHuntManager.h"
#include "schema/DragonGodManager.h"
#include "schema/DungeonManager.h"
#include "schema/RedPoint.h"
#include "schema/ShopManager.h"
#include "schema/StoryDungeonManager.h"
#include "schema/TaskManager.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/notices/MessageBoxManager.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/TimeManager.h"
#include "tests/LoggedIn.h"
#include "tests/coverAndDetour.h"
#include "tests/shared/notices/Notices.h"

using namespace CommonNotice;

namespace {

TEST_F(Notices, AQuestionEndsWithItsAnswer) {
  text("CANCEL", "no");
  text("SURE", "yes");
  askToConfirm("really?", does("sure"));
  // The question is only noted by the call and opens in the next frame, so a tick is needed before
  // it can be read or pressed.
  EXPECT_FALSE(isOpen("NewConfirm"));
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "really?");
  press("NewConfirm", "no");
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "");

  // The second question is asked while the first is being answered. Closing the first must not
  // take the second away.
  askToConfirm("really?", [this] { askToConfirm("and this?", does("this")); });
  tick();
  press("NewConfirm", "yes");
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "and this?");
  press("NewConfirm", "yes");
  EXPECT_EQ(did, "this");
}

TEST_F(Notices, WhatIsAgreedToIsDoneUnlessItHasChangedMeanwhile) {
  text("Notice_Changed", "look again");
  int64_t price = 100, sent = 0;
  // The price is read once when the action is wrapped and again at each call, and the action runs
  // only if both agree.
  auto costs = [&] { return price; };
  const Function<bool(int64_t)> buy =
      unlessChanged(costs, [&](int64_t count) { return sent += count, count < 9; });
  // sent becomes 2 and then 11. The result of the action is passed on, so 9 gives false. After the
  // change of price the 5 is not added, and true lets the window close.
  EXPECT_TRUE(buy(2));
  EXPECT_FALSE(buy(9));  // held back: the window still waits
  price = 300;
  EXPECT_TRUE(buy(5));
  EXPECT_EQ(sent, 11);
  EXPECT_EQ(floatTexts(), "look again");
  // This one is wrapped at 300, so the first call buys. When the price goes back to 100, that is a
  // change as well, and the third argument runs in place of the floating text.
  const Callback<int64_t> asksAnew = unlessChanged(costs, does("bought"), does("asked"));
  asksAnew(1);
  price = 100;
  asksAnew(1);
  EXPECT_EQ(did, "bought asked");
}

TEST_F(Notices, TheBackKeyDeclines) {
  const ConfirmQuestion::Button agrees{"yes", tells("yes")}, closes{"no"}, refuses{"never", tells("never")};
  const struct {
    List<ConfirmQuestion::Button> buttons;
    // Within the loop this name hides the fixture's method of the same name. The calls after the
    // loop reach the method again.
    std::string_view does;
  } cases[] = {{{agrees, closes}, ""}, {{refuses, agrees}, "never=0"}, {{agrees}, "yes=0"}, {{}, ""}};
  // A button without an action is preferred, even in second place. Otherwise the back key presses
  // the first button, also when it is the only one. Without buttons the window just closes.
  for (const auto& [buttons, does] : cases) {
    did.clear();
    confirm({.buttons = buttons});
    tick();
    back();
    EXPECT_FALSE(isOpen("NewConfirm"));
    EXPECT_EQ(did, does);
  }
  did.clear();
  // In a red box the back key stands for the left button.
  showRedBox("", {"really?"}, "no", "yes", does("no"), does("yes"));
  tick();
  back();
  EXPECT_FALSE(isOpen("RedConfirmUI"));
  EXPECT_EQ(did, "no");
}

TEST_F(Notices, ARedBoxWaitsUntilTheOneBeforeItIsAnswered) {
  showRedBox("", {"first"}, "no", "yes", {}, does("first"));
  showRedBox("", {"second"}, "no", "yes", {}, does("second"));
  // A red box opens at once, without a tick. The next one comes only after a pause, so that a
  // double tap cannot answer it unread.
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "first");
  press("RedConfirmUI", "Btn_Right");
  EXPECT_FALSE(isOpen("RedConfirmUI")) << "the player may tap twice";
  tick(1);
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "second");
  press("RedConfirmUI", "Btn_Right");
  tick(1);
  EXPECT_FALSE(isOpen("RedConfirmUI"));
  EXPECT_EQ(did, "first second");
}

TEST_F(Notices, NoRedBoxIsLostOrAskedTwice) {
  const auto ask = [this](std::string_view what) {
    showRedBox("", {std::string(what)}, "no", "yes", {}, does(what));
  };
  const auto answer = [this] {
    press("RedConfirmUI", "Btn_Right");
    tick(1);
  };
  ask("first");
  ask("second");
  // A box that is already shown or waiting is not added again, so four calls leave two boxes.
  ask("first");
  ask("second");
  answer();
  answer();
  EXPECT_FALSE(isOpen("RedConfirmUI")) << "the same was pressed again";
  EXPECT_EQ(did, "first second");

  did.clear();
  ask("covered");
  detours::cover(100);
  EXPECT_FALSE(isOpen("RedConfirmUI"));
  ask("later");
  EXPECT_FALSE(isOpen("RedConfirmUI")) << "it would lie above what covers the first one";
  // The covered box returns first and the one asked meanwhile follows it.
  detours::uncover();
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "covered");
  answer();
  answer();
  EXPECT_EQ(did, "covered later");

  did.clear();
  ask("left");
  // A hidden box has not been answered. It goes back into the queue, behind the one that is asked
  // right after.
  TwoButtonPanel.Hide();  // as the player goes elsewhere for good
  ask("asked now");
  answer();
  answer();
  EXPECT_EQ(did, "asked now left");

  did.clear();
  ask("patient");
  // Opening the panel directly goes past the queue. The box that showed gives way and returns once
  // the urgent one is answered.
  TwoButtonPanel.Open({.lines = {"urgent"}, .rightText = "yes", .right = does("urgent")});
  press("RedConfirmUI", "yes");
  tick(1);
  answer();
  EXPECT_EQ(did, "urgent patient");

  did.clear();
  // The new box is asked from within an answer, while the old one is just closing, and must not be
  // lost.
  showRedBox("", {"one"}, "", "yes", {}, [&] { ask("two"); });
  press("RedConfirmUI", "yes");
  tick(1);
  answer();
  EXPECT_EQ(did, "two") << "an answer leads to it";
}

TEST_F(Notices, ANewDayDeclinesOnceWhatStillStandsOpen) {  // the question's price is yesterday's
  auto dayBegins = [] { eventHub::emit(TimeManager::newDay); };
  auto asks = [&] {
    did.clear();
    confirm({.buttons = {{"never", does("never")}, {"buy", does("bought")}}});
    tick();
  };
  asks();
  // The new day begins while the question is covered. It closes all the same and takes its first
  // button as the answer. The second new day finds nothing left to decline.
  unseen(dayBegins);
  EXPECT_FALSE(isOpen("NewConfirm"));
  dayBegins();
  EXPECT_EQ(did, "never");
  asks();
  press("NewConfirm", "buy");
  // A question that has been answered is not declined afterwards.
  dayBegins();
  EXPECT_EQ(did, "bought");
}

struct Purchases : Notices {
  static void buy() { send(msg::U2GS_ResetMainFightCount{5}, quietly); }
  // Reading the message also takes it off the record, so a later sentNothing looks only at what
  // has been sent since. Some tests call this just for that effect.
  bool isSent() { return sent<msg::U2GS_ResetMainFightCount>().m_dungeonID == 5; }
  void arrives() { receive(msg::GS2U_ResetMainFightCountResult{}); }
  static constexpr std::string_view hasCome =
      "Your last one has only just gone through. Press again if you want another one";
};

TEST_F(Purchases, WhoeverAgreesOnlyOnceTheLastOneHasComeBuysNoOther) {
  // The same rule holds for nine different windows. A row names the screen, how it is opened with
  // buy as its action, and the button that agrees, if that is not "yes".
  const struct {
    std::string_view screen;
    Callback<> ask;
    std::string_view yes = "yes";
  } questions[] = {
      {"NewConfirm", [] { confirm({.buttons = {{"no"}, {"yes", [](bool) { buy(); }}}}); }},
      {"MutiGoodsConfirmPanel", [] { confirmGoods({.buttons = {{"yes", [](bool) { buy(); }}}}); }},
      {"ConfirmUI", [] { askInTurn("Pay 20?", buy, {}, "no", "yes"); }},
      {"RedConfirmUI", [] { showRedBox("", {"Pay 20?"}, "no", "yes", {}, buy); }},
      {"MessageBoxUIPanel",
       [] { MessageBoxManager::MessageBoxPanel.Open({.sure = [](bool) { buy(); }, .sureText = "yes"}); }},
      {"BuyWithItem", [] { MissingItemsPanel.Open({.buttons = {{"yes", [](bool) { buy(); }}}}); }},
      {"NpcDialoguePanel", [] { NpcDialoguePanel.Open({.buttons = {{"yes", buy}}, .atOnce = true}); }},
      {"RotaryBuyAndUsePanel", [] { BuyAndUsePanel.Open({.callback = [](bool) { buy(); }}); }, "Btn_Buy"},
      {"buyPreviewPanel", [] { GoodsPurchase::GoodsPurchasePanel.Open({.buy = [](int64_t) { buy(); }}); },
       "Btn_Buy"}};
  for (const auto& [screen, ask, yes] : questions) {
    buy();
    EXPECT_TRUE(isSent()) << screen;
    // The order matters: the question opens while the first purchase still waits for its reply,
    // and the reply comes before the player agrees. The tap may have been meant for the first one,
    // so nothing is sent.
    ask();
    tick();
    arrives();
    tick(1);
    press(screen, yes);
    EXPECT_TRUE(sentNothing()) << screen;
    EXPECT_EQ(floatTexts(), hasCome) << screen;
    // Asked again after the reply, the same question is a new decision and goes through.
    ask();
    tick();
    press(screen, yes);
    EXPECT_TRUE(isSent()) << screen << ": that one is meant";
    // The reply settles the purchase just made, so the next row starts with none outstanding.
    arrives();
    tick(1);
  }
}

TEST_F(Purchases, ARedBoxThatHasWaitedIsANewQuestion) {
  buy();
  isSent();
  showRedBox("", {"Something else?"}, "no", "yes");
  // This box was asked before the reply but shows only after the first one is answered, and by
  // then the reply has come. What counts is when the player sees it.
  showRedBox("", {"Go there?"}, "no", "yes", {}, buy);
  arrives();
  for (int i = 0; i < 2; ++i) {
    tick(1);
    press("RedConfirmUI", "yes");
  }
  EXPECT_TRUE(isSent());
}

TEST_F(Purchases, AQuestionThatAnAnswerLeadsToIsANewOne) {
  text("SURE", "yes");
  const auto agrees = [this] {
    tick(1);
    press("NewConfirm", "yes");
  };
  // The question is opened by the reply itself, so it cannot have been on the screen before it.
  send(msg::U2GS_ResetMainFightCount{5}, quietly, {.then = [] { askToConfirm("Another one?", buy); }});
  sent<msg::U2GS_ResetMainFightCount>();
  arrives();
  agrees();
  EXPECT_TRUE(isSent()) << "the server's answer";

  // The purchase sent just above is still without a reply, and the block depends on that. The
  // first answer leads to a second question, which shows only after the reply and is therefore
  // new.
  askToConfirm("Pay 20?", [] { askToConfirm("By now it costs 30.", buy); });
  arrives();
  agrees();
  agrees();
  EXPECT_TRUE(isSent()) << "the player's";

  // Again the last purchase is outstanding. The question about diamonds continues the first one
  // and does not count as new, so two taps still buy nothing.
  askToConfirm("Pay 20?", [] { askToUseDiamonds(15, 5, {}, [](bool) { buy(); }); });
  arrives();
  agrees();
  agrees();
  EXPECT_TRUE(sentNothing()) << "how to pay belongs to what is paid for";
  EXPECT_EQ(floatTexts(), hasCome);
}

TEST_F(Purchases, WhatIsForSomethingElseIsMeant) {  // such as removing one member of a guild after the other
  text("SURE", "yes");
  // Plays one round: last is sent, the question about next opens, the reply arrives, the player
  // agrees. The result is true if next went out, which means it was taken for something else than
  // last.
  const auto isMeant = [this](const auto& last, const auto& next, const auto& reply) {
    send(last, quietly);
    forgetSent();
    askToConfirm("The next one, too?", [next] { send(next, quietly); });
    receive(reply);
    tick(1);
    press("NewConfirm", "yes");
    const bool isSent = !sentNothing();
    forgetSent();
    // Settles next if it was sent. Together with reading the floating texts and waiting a second
    // it keeps a round from affecting the one after it.
    receive(reply);
    floatTexts();
    tick(1);
    return isSent;
  };
  using Reset = msg::U2GS_ResetMainFightCount;
  EXPECT_TRUE(isMeant(Reset{5}, Reset{6}, msg::GS2U_ResetMainFightCountResult{}));
  using Beat = msg::U2GS_ArenaDirectWin;
  EXPECT_TRUE(isMeant(Beat{30}, Beat{20}, msg::GS2U_ArenaDirectWinRet{})) << "another rival";
  using Buy = msg::U2GS_BuyMainMopUpValue;
  // The field that differs is a quantity here, so it does not make a new purchase. For the dungeon
  // and the rival above, the differing number names the target.
  EXPECT_FALSE(isMeant(Buy{1}, Buy{3}, msg::GS2U_BuyMainMopUpValueResult{})) << "more of the same";
  using Stay = msg::U2GS_requireDemonKeepTime;
  EXPECT_FALSE(isMeant(Stay{7, 600}, Stay{7, 900}, msg::GS2U_requireDemonKeepTimeResult{})) << "a longer one";
  using Activate = msg::U2GS_ActiveCareer;
  EXPECT_FALSE(isMeant(Activate{1006, 1}, Activate{1006, 2}, msg::GS2U_CareerInfoList{}))
      << "paid another way";
  using Skill = msg::U2GS_dg_eq_pos_skill_active;
  // The second field counts here, while for ActiveCareer the first one alone decides.
  EXPECT_TRUE(isMeant(Skill{1, 2}, Skill{1, 4}, msg::GS2U_dg_eq_pos_skill_active_ret{})) << "another skill";
  const auto goods = [](std::initializer_list<int64_t> ids, int64_t time) {
    msg::U2GS_ShopBuyNew all;
    for (const int64_t id : ids) all.m_buy_list.push_back({1, time, id, time});
    return all;
  };
  const msg::GS2U_ShopBuyAckNew bought;
  EXPECT_TRUE(isMeant(goods({4, 5}, 100), goods({6}, 100), bought)) << "another good";
  // Lists of goods are compared by what they share: {4, 5} and {6} have nothing in common, while
  // {5} is part of the first list, whatever its time.
  EXPECT_FALSE(isMeant(goods({4, 5}, 100), goods({5}, 200), bought)) << "one of those";
}

TEST_F(Purchases, WhatTheServerAsksIsAnsweredWhateverHasCome) {
  // The question comes from a handler of a server message, not from the player. It opens before
  // the reply to the purchase, just as in the cases that are held back, and yet the answer is
  // sent.
  const auto invites = message::subscribe<msg::GS2U_BuyDungeonCountResult>(
      [] { confirm({.buttons = {{"no"}, {"yes", [](bool) { buy(); }}}}); });
  buy();
  isSent();
  receive(msg::GS2U_BuyDungeonCountResult{});
  arrives();
  tick(1);
  press("NewConfirm", "yes");
  EXPECT_TRUE(isSent());
}

TEST_F(Notices, NewsWaitsUntilNoQuestionShows) {
  auto call = [this](std::string_view from, double seconds) {
    confirm(
        {.content = str(from, " calls"),
         .countdown = 30,
         .buttons = {{"stay"}, {"come", tells(from)}},
         .news = {{"call", timer::time() + seconds}}});
  };
  confirm({.content = "buy?", .buttons = {{"no"}, {"yes", tells("bought")}}});
  tick();
  call("Ada", 30);
  call("Bo", 30);
  // This one lapses after five seconds, during the six that follow, and so is not asked.
  confirm({.content = "old", .buttons = {{"stay"}}, .news = {{"other", timer::time() + 5}}});
  tick(6);
  EXPECT_EQ(read("NewConfirm", "Content"), "buy?");
  press("NewConfirm", "yes");
  tick();
  EXPECT_FALSE(isOpen("NewConfirm")) << "a second tap would answer it";
  tick(1);
  EXPECT_EQ(read("NewConfirm", "Content"), "Bo calls") << "the later of two";
  // The player's own question takes the place of news without a pause. Bo's call is put back, not
  // dropped, and returns after the answer.
  confirm({.content = "sell?", .buttons = {{"no"}, {"yes"}}});
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "sell?") << "the player asked for it";
  press("NewConfirm", "no");
  tick(1);
  EXPECT_EQ(read("NewConfirm", "Content"), "Bo calls");
  press("NewConfirm", "come");
  tick(1);
  EXPECT_FALSE(isOpen("NewConfirm")) << "what else there was is over";
  EXPECT_EQ(did, "bought=0 Bo=0");
}

TEST_F(Notices, NewsThatComesWithAQuestionWaitsForItsAnswer) {
  auto news = [](std::string_view what) {
    // The text serves as the kind too, so two different texts do not replace each other.
    confirm({.content = std::string(what), .buttons = {{"ok"}}, .news = {{std::string(what)}}});
  };
  news("a cart is lost");
  // Asked in the same frame as the news before it, the question still goes first. The news then
  // follows in the order in which it came.
  confirm({.content = "buy?", .buttons = {{"ok", does("bought")}}});
  news("a rival stayed away");
  std::string asked;
  // The bound keeps a question that returns again and again from running the test forever. It
  // would show up as repeated text.
  for (int i = 0; i < 4; ++i) {
    tick(1);
    if (!isOpen("NewConfirm")) break;
    asked += read("NewConfirm", "Content") + ". ";
    press("NewConfirm", "ok");
  }
  EXPECT_EQ(asked, "buy?. a cart is lost. a rival stayed away. ");
  EXPECT_EQ(did, "bought");
}

// They come at once when a map has loaded that took a while.
TEST_F(Notices, OfManyNewsAtOnceTheLatestOfEachKindIsAsked) {
  auto news = [](std::string_view kind, std::string_view what) {
    confirm({.content = std::string(what), .buttons = {{"ok"}}, .news = {{std::string(kind)}}});
  };
  askToConfirm("buy?", {});
  tick();
  news("duel", "Ada's duel");
  // The button has no known caption here, so it is pressed by its place.
  press("NewConfirm", "Buttons/0");
  news("call", "Ada calls");
  news("duel", "Bo's duel");
  news("call", "Bo calls");
  const auto answerAll = [this] {
    std::string asked;
    for (int i = 0; i < 4; ++i) {
      tick(1);
      if (!isOpen("NewConfirm")) break;
      asked += read("NewConfirm", "Content") + ". ";
      press("NewConfirm", sees("NewConfirm", "ok") ? "ok" : "Buttons/0");
    }
    return asked;
  };
  // Four pieces of news of two kinds leave two questions, the later one of each kind.
  EXPECT_EQ(answerAll(), "Bo's duel. Bo calls. ");
  askToConfirm("sell?", {});
  news("call", "Cy calls");
  news("call", "Di calls");
  EXPECT_EQ(answerAll(), "sell?. Di calls. ");
}

TEST_F(Notices, NewsThatWasLeftComesBackUnlessThereIsNewer) {
  auto news = [](std::string_view kind, std::string_view what) {
    confirm({.content = std::string(what), .buttons = {{"ok"}}, .news = {{std::string(kind)}}});
  };
  for (const bool isAnswered : {false, true})
    for (const std::string_view kind : {"call", "duel"}) {
      news("call", "Ada");
      tick();
      const WayBack way = leavingAll({[] {}});
      way.leave();
      news(kind, "Bo");
      tick(1);
      EXPECT_EQ(read("NewConfirm", "Content"), "Bo");
      if (isAnswered) press("NewConfirm", "ok");
      way.back();
      std::string asked;
      for (int i = 0; i < 4; ++i) {
        tick(1);
        if (!isOpen("NewConfirm")) break;
        asked += read("NewConfirm", "Content") + ". ";
        press("NewConfirm", "ok");
      }
      // For an unanswered Bo this gives "Bo. " or "Bo. Ada. ", for an answered one nothing or
      // "Ada. ".
      EXPECT_EQ(asked, str(isAnswered ? "" : "Bo. ", kind == "duel" ? "Ada. " : ""));
    }
}

struct NewsOnMaps : LoggedIn {
  static constexpr int64_t field = 3100001;
  NewsOnMaps() { logIn(); }
  static void news(std::string_view what) {
    confirm({.content = std::string(what), .buttons = {{"ok"}}, .news = {{std::string(what)}}});
  }
  std::string answerAll() {
    std::string all;
    for (int i = 0; i < 4; ++i) {
      // A second passes for the pause between two questions, and one more frame for the window to
      // open.
      tick(1);
      tick();
      if (!isOpen("NewConfirm")) break;
      all += read("NewConfirm", "Content") + ". ";
      press("NewConfirm", "Buttons/0");
    }
    return all;
  }
};

TEST_F(NewsOnMaps, NewsEndsWithTheMapOnWhichItWasAsked) {
  // The ways cover the places where news can be when the map changes: on the screen, covered, left
  // behind, replaced by newer news, or waiting behind a question.
  const std::pair<std::string_view, void (*)()> ways[] = {
      {"it shows", [] {}},
      {"a guide covers it", [] { detours::cover(0); }},
      {"the player has gone elsewhere", [] { leavingAll({[] {}}).leave(); }},
      {"another one has come since",
       [] {
         leavingAll({[] {}}).leave();
         news("Bo");
       }},
      {"it makes way for their own", [] { askToConfirm("buy?", {}); }}};
  int64_t next = city;
  for (const auto& [when, happens] : ways) {
    news("Ada");
    tick(1);
    EXPECT_EQ(read("NewConfirm", "Content"), "Ada") << when;
    happens();
    tick(1);
    // The target alternates between the two maps, so each round really changes the map.
    enter(next = next == city ? field : city);
    EXPECT_EQ(answerAll(), "") << when;
  }
}

TEST_F(NewsOnMaps, NobodyIsAskedWhatConcernsAnotherAccount) {
  news("Ada");
  tick(1);
  // The question is dropped with the account and must not turn up after the next login.
  GameStates::BackToLogin();
  tick();
  logIn();
  EXPECT_EQ(answerAll(), "");
}

TEST_F(NewsOnMaps, NewsIsAskedAgainAfterALostConnectionUntilItIsAnswered) {
  // Checks both news on the screen and news that was left for another screen. After the first lost
  // connection it is asked once more. Once answered, it stays away, even after the way back and a
  // second loss.
  for (const bool isLeft : {false, true}) {
    news("Ada");
    tick(1);
    const WayBack way = leavingAll({[] {}});
    if (isLeft) way.leave();
    loseConnection();
    EXPECT_EQ(answerAll(), "Ada. ") << isLeft;
    if (isLeft) way.back();
    loseConnection();
    EXPECT_EQ(answerAll(), "") << isLeft;
  }
}

TEST_F(NewsOnMaps, WhatComesWhileAMapLoadsBelongsToThat) {
  // Loading takes ten seconds here, so the news arrives in the middle of it. It is held until the
  // map is there and counts as news of the new map.
  headless::engineFlaws.mapSeconds = 10;
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = field});
  tick(1);
  news("Ada");
  news("Bo");
  tick(5);
  EXPECT_FALSE(isOpen("NewConfirm"));
  tick(5);
  tick(1);
  EXPECT_EQ(read("NewConfirm", "Content"), "Ada");
  // The next change of map is to finish at once. It ends Ada's news on the screen and Bo's, which
  // is still waiting.
  headless::engineFlaws.mapSeconds = 0;
  enter(city);
  EXPECT_EQ(answerAll(), "");
}

TEST_F(Notices, NewsThatWasAnsweredDoesntComeBackFromADetour) {
  confirm({.content = "Ada calls", .buttons = {{"ok"}}, .news = {{"call"}}});
  tick();
  const WayBack way = leavingAll({[] {}});
  way.leave();
  // This question takes the screen while the news belongs to what was left. The news returns after
  // the answer, is answered here, and must not be restored by the way back.
  askToConfirm("buy?", {});
  tick(1);
  press("NewConfirm", "Buttons/0");
  tick(1);
  press("NewConfirm", "ok");
  way.back();
  tick(1);
  EXPECT_FALSE(isOpen("NewConfirm"));
}

TEST_F(Notices, AQuestionThatWasLeftHoldsNoNewsBack) {
  askToConfirm("really?", {});
  tick();
  // A question that was left is off the screen, so it no longer counts as one that news has to
  // wait for.
  leavingAll({[] {}}).leave();
  confirm({.content = "Bo calls", .buttons = {{"come"}}, .news = {{"call"}}});
  tick(1);
  EXPECT_EQ(read("NewConfirm", "Content"), "Bo calls");
}

TEST_F(Notices, AQuestionCountsDownAndAnswersItself) {
  // The countdown goes onto the first button, whose {0} is replaced. The second button keeps its
  // text as it is.
  confirm(
      {.showsToggle = true,
       .toggleIsOn = true,
       .onToggle = tells("toggle"),
       .countdown = 2,
       .countdownIsOnButton = true,
       .buttons = {{"go ({0})", tells("go")}, {"stay ({0})", does("stay")}}});
  tick();
  EXPECT_FALSE(sees("NewConfirm", "Toggle/Text")) << "it is laid out in the frame after";
  tick();
  EXPECT_TRUE(sees("NewConfirm", "Toggle/Text"));
  EXPECT_TRUE(sees("NewConfirm", "go (2)"));
  EXPECT_TRUE(sees("NewConfirm", "stay ({0})"));
  // Two taps bring the toggle back to on, and each one reports its new state.
  press("NewConfirm", "Toggle");
  press("NewConfirm", "Toggle");
  // The number lags behind: after one second it still reads 2, after the next 1, and then the
  // window closes.
  tick(1);
  EXPECT_TRUE(sees("NewConfirm", "go (2)"));
  // Drawing the window again must neither restart the countdown nor take a step off it.
  eventHub::emit(message::givenUp);
  EXPECT_TRUE(sees("NewConfirm", "go (2)")) << "it is only drawn anew";
  tick(1);
  EXPECT_TRUE(sees("NewConfirm", "go (1)"));
  tick(1);
  EXPECT_FALSE(isOpen("NewConfirm"));
  // The first button is pressed once, with the toggle on, hence go=1. The extra time shows that no
  // second answer follows.
  tick(5);
  EXPECT_EQ(did, "toggle=0 toggle=1 go=1");
}

TEST_F(Notices, AQuestionWhoseTimeIsOverClosesAlsoBeneathACover) {
  auto ask = [this](std::optional<int64_t> countDown, std::optional<ConfirmQuestion::News> news) {
    confirm({.countdown = countDown, .buttons = {{"stay", does("stays")}, {"come"}}, .news = news});
    tick();
    tick();
    EXPECT_TRUE(isOpen("NewConfirm"));
  };
  ask(2, {});
  detours::cover(0);
  // The countdown goes on beneath the cover. The first button answers once, and the window does
  // not return when uncovered.
  tick(2);
  tick(2);
  detours::uncover();
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "stays");
  // When news lapses, the window closes without pressing a button. That is different from a
  // countdown, which answers.
  ask({}, {{"call", timer::time() + 5}});
  tick(6);
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "stays") << "nobody has answered";
  // Both times end together here, and the jump of 2400 seconds passes both in one step. The lapse
  // of the news wins, so no button is pressed.
  ask(30, {{"call", timer::time() + 30}});
  timer::set_cur_ser_time(timer::time() + 2400);  // the phone has slept
  tick(1);
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "stays") << "nobody has answered";
}

TEST_F(Notices, NewsWhoseTimeIsNearlyOverDoesntComeBackToAnswerItself) {
  tick();
  confirm(
      {.content = "Bo calls",
       .countdown = 5,
       .buttons = {{"stay", does("stays")}, {"come"}},
       .news = {{"call", timer::time() + 5}}});
  tick(3);
  confirm({.content = "sell?", .buttons = {{"no"}}});
  // About 3.7 of the five seconds are gone, and a second more goes by before news returns. What is
  // left would be too short to read, and the countdown would then press "stay".
  tick(0.7);
  press("NewConfirm", "no");
  for (int i = 0; i < 20; ++i) {
    tick(0.1);
    EXPECT_FALSE(isOpen("NewConfirm")) << i;
  }
  EXPECT_EQ(did, "");
}

TEST_F(Notices, ALaterQuestionTakesThePlaceOfTheFirst) {
  table("Item", "ID Name\n20001 Sword\n20002 Bow");
  confirm(
      {.items = 20001,
       .showsToggle = true,
       .toggleIsOn = true,
       .countdown = 1,
       .buttons = {{"a", does("a"), "red button"}}});
  tick();
  confirm(
      {.items = List<ItemCellData>{{.m_itemId = 20002}, {.m_itemId = 20002}}, .buttons = {{"b", does("b")}}});
  // Five seconds would be enough for the first countdown to press "a". Nothing of the first
  // question may remain: its timer, toggle, button image and item cell.
  tick(5);
  EXPECT_FALSE(sees("NewConfirm", "a"));
  EXPECT_FALSE(sees("NewConfirm", "Toggle"));
  EXPECT_EQ(headless::widget(headless::findScreen("NewConfirm").child("Buttons/0")).image, "");
  // The second question has two cells, so the one from the first has been given back. Answering
  // gives back these two as well.
  EXPECT_EQ(headless::handedOut().itemCells, 2);
  press("NewConfirm", "b");
  EXPECT_EQ(did, "b");
  EXPECT_EQ(headless::handedOut().itemCells, 0);
}

TEST_F(Notices, EveryQueuedQuestionIsAsked) {
  auto sure = [this] {
    did += "sure";
    // The callback closes the panel itself, while the answer is closing it anyway. The second
    // question must still be shown.
    QueuedConfirmPanel.Close();
  };
  askInTurn("first", sure, does("back"), "no", "yes");
  askInTurn("second", {}, does("late"), {}, {}, 2);
  // An empty text is logged and not queued.
  askInTurn("");
  EXPECT_TRUE(logged("ShowConfirmNotice str_ == nil"));
  EXPECT_EQ(read("ConfirmUI", "Text"), "first");
  // The second question has two seconds, but they do not run while it waits. That is why these
  // five do not end it.
  tick(5);
  press("ConfirmUI", "yes");
  EXPECT_EQ(read("ConfirmUI", "Text"), "second");
  EXPECT_TRUE(sees("ConfirmUI", "Cancel"));
  // The text is set before the next second passes, as the window reads it when it draws the time.
  text("Task_optimization15", "{0} s left");
  tick(1);
  EXPECT_EQ(read("ConfirmUI", "CloseTime"), "2 s left");
  tick(1);
  EXPECT_EQ(read("ConfirmUI", "CloseTime"), "1 s left");
  // When the time is over the third argument runs, as if the player had declined.
  tick(1);
  EXPECT_FALSE(isOpen("ConfirmUI"));
  EXPECT_EQ(did, "sure late");
}

TEST_F(Notices, ACallEndsWithWhatItCallsTo) {
  bool isOver = false;
  auto calls = [&](const char* where) {
    isOver = false;
    // The last argument is asked again and again while the question stands. Once it returns true
    // the window closes, and neither of the two callbacks runs.
    askInTurn(where, does("went"), does("stayed"), {}, {}, 0, [&] { return isOver; });
  };
  calls("Come now.");
  tick(2);
  EXPECT_EQ(read("ConfirmUI", "Text"), "Come now.");
  isOver = true;
  tick(1);
  EXPECT_FALSE(isOpen("ConfirmUI"));

  calls("Come here.");
  // The call ends while it is covered, so it must not be there to come back.
  unseen([&] {
    isOver = true;
    tick(1);
    EXPECT_FALSE(QueuedConfirmPanel.isThere());
  });

  calls("Come there.");
  // If the call ends beneath a cover, the next question moves up in the queue but opens only when
  // the cover is gone.
  askInTurn("And this?", does("this"), {}, "no", "yes");
  unseen([&] {
    isOver = true;
    tick(1);
    EXPECT_FALSE(isOpen("ConfirmUI")) << "the next one waits below as well";
  });
  EXPECT_EQ(read("ConfirmUI", "Text"), "And this?");
  press("ConfirmUI", "yes");
  EXPECT_EQ(did, "this");
}

TEST_F(Notices, TheRedBoxHasAButtonForEachText) {
  showRedBox("", {"one"}, "left", "right", does("left"), does("right"));
  // An empty title falls back to a standard one.
  EXPECT_EQ(read("RedConfirmUI", "Title"), "Please note");
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "one");
  press("RedConfirmUI", "right");

  // With an empty left text the box has a single button. It carries the right text and runs the
  // right action, so "nobody" is not heard, and the button on the right is hidden.
  showRedBox("Title", {"one", "two", "three"}, "", "only", does("nobody"), does("only"));
  EXPECT_EQ(read("RedConfirmUI", "Lower"), "two");
  EXPECT_FALSE(sees("RedConfirmUI", "Btn_Right"));
  press("RedConfirmUI", "only");

  TwoButtonPanel.Open({.lines = {"one"}, .leftText = "ok", .left = does("ok"), .toggled = tells("toggle")});
  // The toggle starts on, so one tap reports 0.
  press("RedConfirmUI", "Toggle");
  press("RedConfirmUI", "ok");
  EXPECT_EQ(did, "right only toggle=0 ok");
}

TEST_F(Notices, ShortBoundDiamondsAskOnceADay) {
  text("SURE", "yes");
  text("CANCEL", "no");
  // This question never shows: the next call, made in the same frame, takes its place. That is why
  // the record begins with a single cancel.
  askToUseDiamonds(100, 0, tells("cancel"), tells("sure"));
  askToUseDiamonds(100, 40, tells("cancel"), tells("sure"));
  tick();
  // A toggle set before declining does not silence the question, so it is asked again below. Set
  // before agreeing, it does, and the last call goes straight to the action with 1.
  press("NewConfirm", "Toggle");
  press("NewConfirm", "no");
  askToUseDiamonds(100, 40, tells("cancel"), tells("sure"));
  tick();
  press("NewConfirm", "Toggle");
  press("NewConfirm", "yes");
  askToUseDiamonds(100, 40, tells("cancel"), tells("sure"));
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "cancel=1 sure=1 sure=1");
}

TEST_F(Notices, AQuestionOfTheDayIsAskedUntilThePlayerHasEnough) {
  text("SURE", "yes");
  // The first round agrees without the toggle and is asked again. The second sets it, so the third
  // runs the action at once and the loop ends there, which makes three.
  for (bool askNoMore : {false, true, false}) {
    confirmOnceADay("melt", {.content = "Melt it?"}, does("melt"));
    tick();
    if (!isOpen("NewConfirm")) break;
    if (askNoMore) press("NewConfirm", "Toggle");
    press("NewConfirm", "yes");
  }
  EXPECT_EQ(did, "melt melt melt");
  EXPECT_FALSE(isOpen("NewConfirm"));
}

TEST_F(Notices, TheNumberPadKeepsWithinItsMaximum) {
  struct Case {
    int64_t number, max;
    std::string keys, told;
  };
  // The texts list what the pad reports for each key, then "=" and what OK returns. For example 12
  // and the key 3 give 123, and another 4 would give 1234, which is cut to 1000.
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
    openNumberPad(
        {}, [&](int64_t value) { heard += str(value, " "); },
        [&](int64_t value) { heard += str("=", value); }, number, max);
    tick();
    // The keys go in one by one, so each report follows from the number left by the key before. At
    // INT64_MAX / 10 the key 9 would overflow, and the pad must notice this before it multiplies.
    for (auto key : split(std::string_view(keys), " ")) press("NumberPad", key);
    EXPECT_EQ(heard, told);
    EXPECT_FALSE(isOpen("NumberPad"));
  }
}

TEST_F(Notices, AnNpcWaitsForTheAnswerToTheRedBox) {
  table("Npc", "ID name modelscal\n3 npc_priest 1");
  showRedBox("", {"one"}, "yes");
  CommonUI::openNpcDialogue(3, "Welcome.", {});
  tick();
  // The red box keeps the speech from opening. After the answer the speech is asked for once more
  // and opens.
  EXPECT_FALSE(isOpen("NpcDialoguePanel"));
  press("RedConfirmUI", "yes");
  CommonUI::openNpcDialogue(3, "Welcome.", {});
  tick();
  EXPECT_TRUE(isOpen("NpcDialoguePanel"));
}

TEST_F(Notices, AnNpcIsHeardOut) {
  table("Npc", "ID name modelscal\n3 npc_priest 1.5");
  text("npc_priest", "Priest");
  HelpPanel.Open({.title = "behind"});
  NpcDialoguePanel.Open({3, "Welcome.", {{"Marry", does("marry")}, {"Leave", does("leave"), "yellow"}}});
  tick();
  EXPECT_EQ(read("NpcDialoguePanel", "Name"), "Priest");
  EXPECT_FALSE(isOpen("HelpPanel"));
  // While the text is still being spoken, a button only brings a hint and its action does not run.
  // Half a minute is enough for the speech to end.
  press("NpcDialoguePanel", "Marry");
  EXPECT_EQ(floatTexts(), "Wait until they have finished.");
  tick(30);
  press("NpcDialoguePanel", "Marry");
  EXPECT_FALSE(isOpen("NpcDialoguePanel"));
  // The window that the speech had hidden returns once the speech is closed.
  EXPECT_TRUE(isOpen("HelpPanel"));
  EXPECT_EQ(did, "marry");
}

TEST_F(Notices, AnAnsweredQuestionDoesNotComeBackAfterAnNpc) {
  table("Npc", "ID name\n3 npc_priest");
  text("SURE", "yes");
  askToConfirm("before", does("before"));
  tick();
  NpcDialoguePanel.Open({3});
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  // This question takes the place of the one hidden by the speech. After it is answered, closing
  // the speech must bring back neither of them.
  askToConfirm("meanwhile", does("meanwhile"));
  tick();
  press("NewConfirm", "yes");
  NpcDialoguePanel.Close();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(did, "meanwhile");
}

TEST_F(Notices, AQuestionTellsItsCost) {
  table("Item", "ID Name\n1011 Diamond\n");
  CostConfirmPanel.Open(
      {.question = {.buttons = {{"pay", does("pay")}}},
       .cost = {{11, 50}},
       .opened = does("opened"),
       .closed = does("closed")});
  EXPECT_EQ(headless::handedOut().itemCells, 1);
  press("GoldConfirmWithTitle", "pay");
  tick();
  EXPECT_EQ(did, "opened pay closed");
}

}  // namespace
