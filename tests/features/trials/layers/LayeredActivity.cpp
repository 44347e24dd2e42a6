/*
 * Tests two activities that are built on the same layered dungeon logic, mostly through the sea
 * and at the end through the forest. The server's list says what can be played and at which hours;
 * a separate count of used entries decides whether entering is free or has to be bought. After the
 * map is entered, layer news drives the battle panels and the gate dialogue, until the settlement
 * ends the run. Many tests change one of these facts while a question is on the screen, since an
 * answer may count only for what the player has read. The clock must be set before anything that
 * depends on the hours.
 */
#include "features/trials/layers/LayeredActivity.h"

#include "core/Module.h"
#include "core/timer.h"
#include "features/trials/layers/ColdWindForestManager.h"
#include "features/trials/layers/SeaOfDemonsManager.h"
#include "headless/Clock.h"
#include "headless/EngineFlaws.h"
#include "headless/GameStates.h"
#include "schema/ColdWindForestManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/PropertiesManager.h"
#include "schema/SeaOfDemonsManager.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/tapAgain.h"

namespace {

using SeaOfDemonsManager::sea;

constexpr int64_t midnight = 1'700'006'400;
constexpr int64_t hour = 3600, key = 77, activityId = 9, map = 2115001;
constexpr std::string_view panel = "TheSeaOfDemonsPanel", dialogue = "GoNextDialoguePanel",
                           overlay = "TheSeaOfDemonsBattleUIPanel";

struct SeaOfDemons : InGame {
  // Map 2115001 belongs to the sea through its MapAi of 115. Map 2000000 has a different one and
  // serves as the city outside.
  SeaOfDemons() : InGame(80, [] { table("Mapsetting", "ID MapAi\n2115001 115\n2000000 999"); }) {
    opens({86, 294});
    for (int64_t number : {12, 238}) ServerSwitchManager::setSwitch(number, true);
    table("Item", "ID Name ItemType\n77 Key 1\n78 Pearl 1\n179 Ticket 1\n1011 Diamonds 0");
  }
  // Sets the server's time and the local clock together, then ticks once so that whatever watches
  // the hours notices the jump.
  void at(int64_t secondOfDay) {
    const auto now = static_cast<double>(midnight + secondOfDay);
    timer::set_cur_ser_time(now);
    headless::clock::set(now);
    tick();
  }
  // Sends a list with two activities: the sea, running from 10:00 to 10:30 and from 20:00 to
  // 20:30, and a forest with one play of default values. The given plays belong to the sea alone.
  void told(List<msg::ActivityPlay> plays, int64_t team = 0) {
    receive(msg::GS2U_sendActivityBaseListEx{
        team,
        {{.m_id = activityId,
          .m_type = 111,
          .m_teamName = "The red sea",
          .m_interval_list = {{10 * hour, 10 * hour + 1800}, {20 * hour, 20 * hour + 1800}},
          .m_ac_play_list = std::move(plays)},
         {.m_id = 10, .m_type = 121, .m_teamName = "A forest", .m_ac_play_list = {{}}}}});
  }
  // Tells how many entries are used up. The server sends this count apart from the activity list,
  // so either can change without the other.
  void entered(int64_t times) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{63, times}, {64, midnight}}});
  }
  // Puts the player on a layer out of five and names the number of keys that the gate to the next
  // one takes.
  void dive(int64_t layer, int64_t keys) {
    receive(msg::GS2U_GetAcMapInfoSync{
        {.m_now_layer = layer, .m_total_layer = 5, .m_to_next_cost = {{key, keys}}, .m_dead_ret_layer = 1}});
  }
};

TEST_F(SeaOfDemons, OnlyWhatCanBePlayedIsListed) {
  at(0);
  sea.openScreen(activityId);
  EXPECT_EQ(floatTexts(), "This activity isn't open.");
  // An activity without plays counts as not listed, even though its name and hours were sent.
  told({});
  EXPECT_EQ(SeaOfDemonsManager::activityName(), "");
  told({{.m_q_id = 4}});
  EXPECT_EQ(SeaOfDemonsManager::activityName(), "The red sea");
  // An empty list for team type 3 must not wipe the one held for type 0. The empty list of type 0
  // further down does.
  receive(msg::GS2U_sendActivityBaseListEx{.m_teamType = 3});
  EXPECT_TRUE(sea.find(activityId)) << "the list was that of another group";
  ServerSwitchManager::setSwitch(238, false);
  sea.openScreen(activityId);
  EXPECT_EQ(floatTexts(), "This isn't open.");
  receive(msg::GS2U_sendActivityBaseListEx{});
  EXPECT_FALSE(sea.find(activityId));
}

TEST_F(SeaOfDemons, IsEnteredWhileItRuns) {
  told({{.m_q_id = 4, .m_free_num = 1}});
  // 15:00 lies between the two runs, so the countdown aims at 20:00, five hours away.
  at(15 * hour);
  sea.openScreen(activityId);
  EXPECT_EQ(sent<msg::U2GS_GetAcPlayUI>().m_q_id, 4);
  EXPECT_EQ(read(panel, "IntoTimeCountText"), "It starts in: 05:00:00");
  EXPECT_FALSE(sees(panel, "AddIntoCountBtn"));
  unseen([&] { told({{.m_q_id = 4, .m_free_num = 1, .m_buy_cost = {{2, 3}}}}); });
  EXPECT_TRUE(sees(panel, "AddIntoCountBtn"));
  press(panel, "GetIntoBtn");
  EXPECT_EQ(floatTexts(), "It hasn't begun yet.");
  // Both runs are past, so there is no start left to wait for today and the text differs from the
  // one at 15:00.
  at(21 * hour);
  press(panel, "GetIntoBtn");
  EXPECT_EQ(floatTexts(), "It is over for today. Come back tomorrow.");
  // 360 seconds into a run of 1800: 6 minutes are gone and 1440 seconds, or 24 minutes, remain.
  // Entering this late takes a confirmation first.
  at(20 * hour + 360);
  press(panel, "GetIntoBtn");
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "It began 6 min ago and ends in 24 min. Enter all the same?");
  press("NewConfirm", "OK");
  auto asked = sent<msg::U2GS_AcPlayEnterMap>();
  EXPECT_EQ(asked.m_ac_id, activityId);
  EXPECT_EQ(asked.m_q_id, 4);
  // Only this reply puts the player on the map; the request alone doesn't.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
  tick(0.5);
  at(20 * hour + 60);
  sea.enter(activityId);
  EXPECT_EQ(floatTexts(), "You are there already.");
}

// The activity's end at 23:00 cuts through its run from 22:00 to 24:00. The panel goes on showing
// the full hours, while the state and the enter button obey the earlier end.
TEST_F(SeaOfDemons, EndsForGoodInTheMiddleOfItsHours) {
  receive(msg::GS2U_sendActivityBaseListEx{
      .m_activity_list = {
          {.m_id = activityId,
           .m_type = 111,
           .m_teamName = "The red sea",
           .m_endTime = midnight + 23 * hour,
           .m_interval_list = {{22 * hour, 24 * hour}},
           .m_ac_play_list = {{.m_free_num = 1}}}}});
  // Ten seconds before the end the entry still stands in the main menu; a tick after the end it
  // must be gone.
  at(23 * hour - 10);
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "The red sea");
  sea.openScreen(activityId);
  EXPECT_NE(read(panel, "OpenTimeText").find("22:00~24:00"), std::string::npos);
  EXPECT_EQ(sea.hours(*sea.find(activityId)).state, LayeredActivity::Hours::open);
  at(23 * hour);
  forgetSent();
  press(panel, "GetIntoBtn");
  EXPECT_EQ(floatTexts(), "It is over for today. Come back tomorrow.");
  EXPECT_TRUE(sentNothing());
  press(panel, "QuitBtn");
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "");
}

TEST_F(SeaOfDemons, ADetourComesBackWhileItRuns) {
  told({{}});
  int64_t returns = 0;
  sea.openScreen(activityId, [&] { ++returns; });
  // The way back holds the caller's callback as well. After leaving and coming back, the quit
  // button must still call it, and exactly once.
  WayBack way = sea.way(activityId);
  way.leave();
  EXPECT_FALSE(isOpen(panel));
  way.back();
  way = sea.way(activityId);
  press(panel, "QuitBtn");
  EXPECT_EQ(returns, 1);
  // With the activity gone, the saved way has no screen to return to and tells the player so
  // instead.
  receive(msg::GS2U_sendActivityBaseListEx{});
  way.back();
  EXPECT_FALSE(isOpen(panel));
  EXPECT_EQ(floatTexts(), "This activity isn't open.");
}

TEST_F(SeaOfDemons, EntriesAreCountedWhileThePlayerLooks) {
  told({{.m_free_num = 2, .m_buy_cost = {{11, 30}}}, {}});
  at(10 * hour);
  sea.openScreen(activityId);
  // The number stands between markup tags, so the tests look for it with the brackets around it.
  auto left = [this] { return read(panel, "IntoCountText"); };
  EXPECT_NE(left().find(">2<"), std::string::npos);
  EXPECT_TRUE(sea.canEnter(*sea.find(activityId)));  // it has a red dot
  // Both free entries are used: 2 - 2 leaves 0. The open panel picks this up by itself within a
  // second.
  entered(2);
  tick(1);
  EXPECT_NE(left().find(">0<"), std::string::npos);
  EXPECT_FALSE(sea.canEnter(*sea.find(activityId)));
  EXPECT_TRUE(sees(panel, "AddIntoCountBtn"));
  // The same play without a price: the button for buying entries has to vanish from the open
  // panel.
  told({{.m_free_num = 2}});
  EXPECT_FALSE(sees(panel, "AddIntoCountBtn")) << "no others can be bought";
  press(panel, "GetIntoBtn");
  EXPECT_EQ(floatTexts(), "You have no free entry left today.");
  receive(msg::GS2U_sendActivityBaseListEx{});
  press(panel, "GetIntoBtn");
  EXPECT_EQ(floatTexts(), "This activity isn't open.");
}

TEST_F(SeaOfDemons, FurtherEntriesCostItemsOrMoney) {
  at(10 * hour);
  auto presses = [&](List<msg::ActivityPlay> plays) {
    told(std::move(plays));
    sea.enter(activityId);
    tick();
  };
  // Two free entries and none used, so buying is refused before any price is looked at.
  told({{.m_free_num = 2}});
  sea.buyEntry(activityId);
  EXPECT_EQ(floatTexts(), "You still have a free entry.");
  entered(2);

  money(CurrencyType::diamonds, 50);
  presses({{.m_q_id = 4, .m_free_num = 2, .m_buy_cost = {{11, 30}}}});
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_AcPlayBuyTimes>().m_q_id, 4);
  receive(msg::GS2U_AcPlayBuyTimesRet{});
  // The purchase was answered, but the count of entries hasn't moved yet. Agreeing a second time
  // now must not pay twice.
  sea.buyEntry(activityId);
  tick();
  press("NewConfirm", "OK");
  EXPECT_TRUE(sentNothing()) << "the one that was bought isn't counted yet";
  // A count of 1 out of 2 leaves one entry, as the purchase should. Going back to 2 uses it up, so
  // that the next attempt has to ask for a price again.
  entered(1);
  entered(2);

  // The price is two tickets and names no money in their place. Owning none, the player is shown
  // where to get them and nothing is sent.
  presses({{.m_free_num = 2, .m_buy_cost = {{179, 2}}}});
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
  own(179, 2);
  presses({{.m_free_num = 2, .m_buy_cost = {{179, 2}}}});
  press("NewConfirm", "OK");
  sent<msg::U2GS_AcPlayBuyTimes>();
}

TEST_F(SeaOfDemons, NobodyPaysForOrGoesToWhatHasEnded) {
  const msg::ActivityPlay play{.m_free_num = 1, .m_buy_cost = {{11, 30}}};
  auto dearer = play;
  dearer.m_buy_cost[0].m_p2 = 90;
  money(CurrencyType::diamonds, 500);
  // Leaves a question open at 10:06. With no entry used it is the one about entering late; with
  // the single free entry used it is the one about paying for another.
  auto asks = [&](int64_t entries) {
    at(10 * hour + 360);
    told({play});
    entered(entries);
    sea.enter(activityId);
    tick();
    EXPECT_TRUE(isOpen("NewConfirm"));
  };
  auto agrees = [&] {
    // Reading the texts also empties them, so this drops older ones and the result holds just
    // those that the answer caused.
    floatTexts();
    press("NewConfirm", "OK");
    return floatTexts();
  };
  const std::string changed = "This has changed meanwhile. Look again.";
  for (int64_t entries : {0, 1}) {  // 0: a question before entering late; 1: one before buying an entry
    asks(entries);
    // Moves past the end of both runs, 10:30 and 20:30, while the question stays open.
    at(11 * hour);
    at(21 * hour);
    EXPECT_EQ(agrees(), changed) << entries;
    asks(entries);
    receive(msg::GS2U_sendActivityBaseListEx{});
    EXPECT_EQ(agrees(), changed) << entries;
  }
  asks(1);
  // The player owns 500 and could pay 90, yet agreed to 30. What counts is the price they saw, not
  // whether they can afford the new one.
  told({dearer});
  EXPECT_EQ(agrees(), changed) << "it was offered for less";
  EXPECT_TRUE(sentNothing());
  asks(1);
  // A new list with the same price is no change, so the agreement holds and the purchase goes out.
  told({play});
  agrees();
  sent<msg::U2GS_AcPlayBuyTimes>();
}

TEST_F(SeaOfDemons, WhoeverCannotPayAMiscalculatedPriceSeesWhereMoneyIs) {
  // Any balance would be enough for -30 in a plain comparison. Here the player must end up at the
  // ways to get money, with no purchase sent.
  told({{.m_free_num = 1, .m_buy_cost = {{11, -30}}}});
  at(10 * hour);
  entered(1);
  sea.enter(activityId);
  tick();
  press("NewConfirm", "OK");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
}

TEST_F(SeaOfDemons, MoneyMakesUpForMissingTickets) {
  // An entry costs 7 tickets or 100 diamonds. With 3 tickets owned, 4 are missing; 100 / 7 is
  // rounded up to 15, so they cost 60 and 59 diamonds aren't enough.
  const msg::ActivityPlay play{.m_q_id = 4, .m_free_num = 1, .m_buy_cost = {{179, 7}, {11, 100}}};
  told({play});
  at(10 * hour);
  entered(1);
  own(179, 3);
  money(CurrencyType::diamonds, 59);
  auto enter = [&] {
    sea.openScreen(activityId);
    press(panel, "GetIntoBtn");
    tick();
  };
  enter();
  press("RotaryBuyAndUsePanel", "Btn_Buy");  // four items for 15 each, a price that is rounded up
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  press("GainWayPanel", "Btn_Quit");
  forgetSent();
  money(CurrencyType::diamonds, 60);
  press("RotaryBuyAndUsePanel", "AsksNoMore");
  press("RotaryBuyAndUsePanel", "Btn_Buy");
  EXPECT_FALSE(isOpen("RotaryBuyAndUsePanel"));
  // The purchase from the dialogue is still unanswered, so this press must not send a second one.
  press(panel, "AddIntoCountBtn");
  EXPECT_EQ(sent<msg::U2GS_AcPlayBuyTimes>().m_q_id, 4);
  EXPECT_TRUE(sentNothing()) << "one entry at a time";
  // A refusal is an answer too: it ends the waiting, or no further entry could be bought.
  receive(msg::GS2U_AcPlayBuyTimesRet{{.m_err_code = 3}});
  // Four sevenths of 100 are 57.14, rounded up once to 58. This path skips the dialogue and asks
  // for less than the 60 shown there.
  money(CurrencyType::diamonds, 58);  // the price of four without rounding up each
  press(panel, "AddIntoCountBtn");
  EXPECT_FALSE(isOpen("RotaryBuyAndUsePanel")) << "the player wants to be asked no more";
  sent<msg::U2GS_AcPlayBuyTimes>();
}

TEST_F(SeaOfDemons, FindsTellWhatTheyAre) {
  told({{}});
  sea.openScreen(activityId);
  // The last two numbers of a find are its kind and its id. The second one has kind 2 and id 77,
  // which is also the key's number in the item table, so reading the id without the kind would
  // show a key.
  receive(
      msg::GS2U_GetAcPlayUIRet{{{{midnight, "Tom", "a pearl", 1, 78}, {midnight, "Una", "a sword", 2, 77}}}});
  press(panel, "HistoryBtn");
  EXPECT_EQ(column("TheSeaOfDemonsDropPanel", "Grid", "itemName"), "a pearl|a sword");
  press("TheSeaOfDemonsDropPanel", "Grid/1/itemName");
  EXPECT_EQ(sent<msg::U2GS_EquipProperty>().m_equipmentID, 77) << "its id isn't that of an item";
  // The details of a piece of equipment come from the server, so its tips can open only after this
  // reply.
  receive(msg::GS2U_EquipProperty{.m_equipmentID = 77, .m_objectProperty = {{{14, 60}}}});
  EXPECT_EQ(read("FoundPieceTips", "Title"), "a sword");
  EXPECT_EQ(read("FoundPieceTips", "Sections/0/Lines/0/Value"), "60");
  press("FoundPieceTips", "Btn_Quit");
  press("TheSeaOfDemonsDropPanel", "Grid/0/itemName");
  tick();
  EXPECT_TRUE(sees("ItemTips", "Name"));
}

TEST_F(SeaOfDemons, WhoeverGoesOnFromAFindComesBackToTheList) {
  // The pearl's GetWay points to row 7 of Jump, whose OpenAction 182 is opened below. Without this
  // chain the tips would offer no place to go to.
  table("Item", "ID Name GetWay\n178 Pearl [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  told({{}});
  sea.openScreen(activityId);
  receive(msg::GS2U_GetAcPlayUIRet{{{{midnight, "Tom", "a pearl", 1, 178}}}});
  press(panel, "HistoryBtn");
  press("TheSeaOfDemonsDropPanel", "Grid/0/itemName");
  goForItemAndBack();
  // Pressing both quit buttons in turn shows that the list and the panel beneath it have come
  // back.
  press("TheSeaOfDemonsDropPanel", "quitBtn");
  press(panel, "QuitBtn");
}

TEST_F(SeaOfDemons, KeysLeadDeeper) {
  told({{.m_q_id = 4, .m_free_num = 1}});
  at(10 * hour);
  sea.openGateDialogue();
  tick();
  EXPECT_FALSE(isOpen(dialogue)) << "nothing is known of the layer";
  sea.enter(activityId);
  sent<msg::U2GS_AcPlayEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
  tick(0.5);
  tick();
  // The gate out of layer 2 takes two keys and the player has one. The run lasts until 10:30, so
  // 30:00 is left on the battle panel.
  dive(2, 2);
  own(key, 1);
  EXPECT_EQ(read("TheSeaOfDemonsBattlePanel", "Text_FloorCount"), "Layer 2/5");
  EXPECT_EQ(read("TheSeaOfDemonsBattlePanel", "Text_TimeEnd"), "30:00");
  headless::scene().hostRequests.clear();
  // The same button does two things: away from the gate it makes the player walk there, and once
  // the gate's trigger has fired it opens the dialogue.
  press(overlay, "CallBossBtn");
  EXPECT_EQ(headless::scene().hostRequests, std::vector<std::string>{"LocalPlayerMoveToTrigger 9998"});
  callFeature("UITriggerManager.showInMainMenu", {32});
  press(overlay, "CallBossBtn");
  tick();
  press(dialogue, "Go on");
  EXPECT_EQ(floatTexts(), "You lack keys.");
  own(key, 2);
  press(overlay, "CallBossBtn");
  tick();
  press(dialogue, "Go on");
  auto asked = sent<msg::U2GS_AcPlayEnterNextLayer>();
  EXPECT_EQ(asked.m_ac_id, activityId);
  // The request names the layer being left, 2, not the one it leads to.
  EXPECT_EQ(asked.m_now_layer, 2);
  // A refusal must free the gate again, or the player would have to walk away and return to ask
  // once more.
  receive(msg::GS2U_GenErrorNotify{});
  press(overlay, "CallBossBtn");
  tick();
  EXPECT_TRUE(isOpen(dialogue)) << "who was refused still stands at the gate";
  back(), dive(5, 2);
  EXPECT_FALSE(sees(overlay, "CallBossBtn")) << "there is no deeper one";
}

TEST_F(SeaOfDemons, GoesOnForWhoStartsTheGameAnewInIt) {
  told({{.m_q_id = 4}});
  at(10 * hour);
  // The layer arrives though nobody has entered in this session, as after a restart. The ids for
  // the request then have to come from the activity list.
  dive(2, 0);
  sea.openGateDialogue();
  tick();
  press(dialogue, "Go on");
  auto asked = sent<msg::U2GS_AcPlayEnterNextLayer>();
  EXPECT_EQ(asked.m_ac_id, activityId);
  EXPECT_EQ(asked.m_q_id, 4);
}

TEST_F(SeaOfDemons, WhoIsAskedAtTheGatePaysOnlyForWhatTheyHaveRead) {
  told({{.m_q_id = 4}});
  at(10 * hour);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
  tick(1);
  // A failed ASSERT leaves only this lambda, not the test that calls it.
  auto ask = [this] {
    dive(2, 0);
    sea.openGateDialogue();
    tick(0.1);
    ASSERT_TRUE(isOpen(dialogue));
  };
  ask();
  forgetSent();
  tapAgain(dialogue, "Panel_Dialogue/Button1");
  EXPECT_TRUE(sentNothing()) << "a double tap at the gate";
  unseen([] {});
  EXPECT_EQ(read(dialogue, "Need_Content"), "Keys for layer 3: <color=#00C800FF>0</color>");
  // The open dialogue spoke of leaving layer 2. Now the player is on layer 1, so agreeing must
  // send nothing for the old gate.
  dive(1, 0);
  press(dialogue, "Go on");
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.") << "they died, and fell back";
  // Three keys would cover the new price, so the refusal below is due to the price having changed
  // from 0, not to a lack of keys.
  own(key, 3);
  ask();
  dive(2, 3);
  press(dialogue, "Go on");
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.") << "the gate takes more keys now";
  ask();
  receive(msg::GS2U_AcPlaySettleAccounts{});
  EXPECT_FALSE(isOpen(dialogue)) << "the run is over";

  // Makes screens take two seconds to load, so that the change of map falls into the middle of
  // opening the dialogue.
  headless::engineFlaws.screenSeconds = 2;
  sea.openGateDialogue();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick(5);
  // These settings are shared by all tests, so they have to be put back.
  headless::engineFlaws = {};
  EXPECT_FALSE(isOpen(dialogue)) << "the screen was still loading there";
}

TEST_F(SeaOfDemons, BossesComeAnewWithEachLayer) {
  table("MonsterBase", "ID Name\n5 Kraken\n6 Siren");
  at(10 * hour);
  sea.openBesideFight();
  tick();
  dive(1, 1);
  const int64_t back = midnight + 10 * hour + 90;
  receive(msg::GS2U_AcPlayBossListUpdate{{{{1, 5, 80, 0}, {2, 6, 90, back}}}});
  // An update with one boss changes that boss and leaves the other in the list: the first rises to
  // level 81 while the second stays.
  receive(msg::GS2U_AcPlayBossListUpdate{{{{1, 5, 81, back}}}});
  press(overlay, "BossStatusBtn");
  EXPECT_EQ(column(overlay, "Grid", "Name"), "Kraken (Lv. 81)|Siren (Lv. 90)");
  EXPECT_EQ(read(overlay, "Grid/0/Time"), "<color=#C80000FF>Back in 00:01:30</color>");
  // Another layer has its own bosses, so the list is emptied rather than carried over.
  dive(2, 1);
  EXPECT_TRUE(sea.bosses().empty());
}

TEST_F(SeaOfDemons, TheEndTellsWhatWasWon) {
  told({{}});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2115001});
  tick();
  dive(1, 1);
  // The experience comes first, then the items. The three keys are left out, which gives 5 and 2.
  const msg::GS2U_AcPlaySettleAccounts end{{.m_exp = 5, .m_item_list = {{key, 3}, {78, 2}}}};
  receive(end);
  EXPECT_EQ(column("TheSeaOfDemonsEndResultPanel", "IconGrid", "Count"), "5|2")
      << "keys are worth nothing outside";
  forgetSent();
  press("TheSeaOfDemonsEndResultPanel", "Leave");
  sent<msg::U2GS_RequestEnterMap>();

  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  forgetSent();
  headless::scene().hostRequests.clear();
  receive(end);  // comes late: the player has left the map already
  EXPECT_TRUE(headless::scene().hostRequests.empty()) << "they go on with what they do in the city";
  back();
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(isOpen("TheSeaOfDemonsEndResultPanel"));
}

TEST_F(SeaOfDemons, TheForestIsAnotherOne) {
  opens({322});
  ServerSwitchManager::setSwitch(265, true);
  table("Npc", "ID name modelscal\n5005 Keeper 1");
  text("Keeper", "The keeper");
  told({{}});
  at(10 * hour);
  EXPECT_EQ(ColdWindForestManager::activityName(), "A forest");
  ColdWindForestManager::forest.openScreen(10);
  EXPECT_EQ(sent<msg::U2GS_GetBlzForestUI>().m_ac_id, 10);
  EXPECT_TRUE(isOpen("ColdWindForestPanel"));
  ColdWindForestManager::forest.openBesideFight();
  EXPECT_EQ(floatTexts(), "Nothing is known about activity 0.");
  tick();
  // The forest has its own layer message. The sea must keep its empty layer, as both share their
  // logic but not their state.
  receive(msg::GS2U_GetBlzForestMapInfoSync{{.m_now_layer = 1, .m_total_layer = 2, .m_vip_lv = 4}});
  EXPECT_TRUE(sea.layer().orEmpty() == msg::LayerInfo());
  headless::scene().hostRequests.clear();
  back();
  press("ColdWindForestBattleUIPanel", "CallBossBtn");
  // The layer asks for VIP level 4. With that level still valid the button teleports the player,
  // where before it made them walk.
  receive(msg::GS2U_VipInfoSync{.m_lv = 4, .m_expire_time = midnight * 2});
  press("ColdWindForestBattleUIPanel", "CallBossBtn");
  EXPECT_EQ(
      headless::scene().hostRequests,
      (std::vector<std::string>{
          "LocalPlayerMoveToTrigger 9998", "LocalPlayerTeleportNextFloorNpc_ColdWindForest"}));
  ColdWindForestManager::forest.openGateDialogue();
  tick();
  EXPECT_EQ(read("ColdWindForestDialoguePanel", "Text_Name"), "The keeper");
}

}  // namespace
