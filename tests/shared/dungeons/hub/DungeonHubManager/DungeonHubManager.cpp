/*
 * Checks the hub where daily dungeons are chosen, run, swept and topped up with bought runs, by
 * pressing its buttons and playing the server. Opening a tab sends a question, and the page is
 * filled by the answer. A sweep of all runs is a chain: the player confirms a price, the shop and
 * the purchases answer, and then the sweep itself goes out. Counts, the chosen dungeon and the
 * state of that chain outlive the screens, so many tests close the hub, change the map or lose the
 * connection in between. Requests are taken in the order of the steps, and leftovers have to be
 * forgotten before silence is checked.
 */
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "features/trials/layers/SeaOfAbyssManager.h"
#include "headless/GameStates.h"
#include "host/PlayerPrefs.h"
#include "schema/DemonSquareManager.h"
#include "schema/FunctionFore.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBags.h"
#include "schema/MoreRuns.h"
#include "schema/PlayerInfo.h"
#include "schema/SeaOfAbyssManager.h"
#include "schema/SecretDungeonManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "schema/StoryDungeonManager.h"
#include "schema/VipManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/hub/SecretDungeonManager.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/start/SessionManager.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/wayFrom.h"

using namespace DungeonHubManager;

namespace {

struct Hub : Game {
  Hub() {
    // A sweep takes the tickets in CleanItem: two of item 7001 for Den. The level to enter is the
    // last number in EntryCond: Cave's 90 is beyond the player's 80. Nowhere has no place in the
    // order, and Moor has the pets' type but belongs to another trial, so neither may show up
    // among the pets' dungeons.
    table(
        "DungeonBaseNew",
        "ID Type Oder MapID DungeonName BattlePoint EntryCond Consume CleanItem ShowItem FirstItem\n"
        "2340001 21 [1,1,1] 2340001 Den 100 [[1,1,60]] [[1,3,5,1]] [[7001,2]] [[0,1],[1009,7002]] "
        "[[0,2,11,1,50]]\n"
        "2340002 21 [1,2,2] 2340001 Cave 200 [[1,1,90]] [] [[7001,2]] [] []\n"
        "2380001 21 [4,1,1] 2380001 Vault 100 [] [] [] [] []\n"
        "2380002 21 [] 2380001 Nowhere 100 [] [] [] [] []\n"
        "2510001 29 [1,1,1] 2510001 Grotto 100 [[1,3,103103],[1,1,40]] [[1,3,5,1]] [[7001,1]] [] []\n"
        "2510002 29 [1,2,1] 2510002 Crypt 100 [] [] [[7001,1]] [] []\n"
        "2430001 37 [1,1,1] 2430001 Reef 100 [] [[1,3,5,1]] [[7001,1]] [] []\n"
        "2101101 21 [1,1,1] 2101101 Moor 100 [] [] [] [] []\n"
        "2120001 20 [1,1,1] 2120001 Boneyard 100 [[1,1,70]] [] [[7001,1]] [] []\n");
    table("DungeonChapter", "Type Chapter MaxOder\n21 1 3\n21 4 1\n");
    // Row 31 of vipFun holds the free runs of a day and row 32 how many may be bought: one up to
    // VIP 1, three at VIP 5.
    table("SuitTime", "ID RecTimeID MaxBuyTimeID\n5 31 32\n");
    table("vipFun", "ID VIP0 VIP1 VIP5\n31 2 2 2\n32 1 1 3\n");
    table("vipLevelNew", "ID NeedExp\n1 10\n5 50\n");
    // The first bought run costs 20 of currency 0, and later ones 30 of currency 1.
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n9 1 0 20\n9 2 1 30\n");
    table("globalSetup", "ID Param\nPetTimesConsum 9\nChibang_SweepOpen 50\n");
    table("globalSetupText", "ID Param2\nGrfb_sd [[0,1]]\n");
    text("Fbdiffcult_desc1", "Easy|Normal|Hard");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80});
    opens({150, 152, 153, 43, 64, 184, 270});
    receive(msg::GS2U_ActivityOpenList{
        .m_activity_list = {
            {.m_activityID = 140},
            {.m_activityID = 143},
            {.m_activityID = 106},
            {.m_activityID = 50},
            {.m_activityID = 62},
            {.m_activityID = 214}}});
    // Logging in sends requests of its own, which would spoil the checks for silence.
    forgetSent();
  }
  // Opens a tab and answers its question. The page stays without content until the counts have
  // come, so tell has to follow the requests.
  void open(int64_t tab = pet, int64_t used = 0, int64_t stars = 3) {
    openHubTab(tab);
    tick();
    sent<msg::U2GS_ActiveExtendDungeonInfo>();
    sent<msg::U2GS_DungeonTeamExpInfo>();  // the hub also asks for the demon square's red dot
    tell(used, stars);
  }
  // Two runs a day are free, so the runs left are 2 - used. The stars are those of Den, the one
  // dungeon that the answer names.
  void tell(int64_t used, int64_t stars = 3) {
    receive(msg::GS2U_ActiveExtendDungeonInfo{
        {{.m_type = pet,
          .m_fightCount = used,
          .m_maxFightCount = 2,
          .m_dungeonList = {{.m_dungeonID = 2340001, .m_star = stars}}}}});
  }
  void money(int64_t type, int64_t amount) { receive(msg::GS2U_currency_list{{{type, amount}}}); }
  void tickets(int64_t count) {
    // The stack is named by the same id 9 in each call, with the amount that it now has.
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7001, .m_amount = count}}, {}});
  }
  // The question opens with a tick, so its button can't be pressed before one has passed.
  void sure() {
    tick();
    press("NewConfirm", "Buttons/1");
  }
  static constexpr auto branch = "AcquireBranchPanel";
};

TEST_F(Hub, ShowsTheOpenTabsOfOneGroup) {
  open();
  EXPECT_EQ(shownTabs().size(), 1);  // the mounts' switch is off
  EXPECT_TRUE(isOpen(branch));
  EXPECT_EQ(column(branch, "Difficulty/List", "Text"), "Easy|Normal|Hard");
  press("AcquireMainPanel", "Btn_Quit");
  EXPECT_FALSE(isOpen(branch));

  open(treasury);
  EXPECT_EQ(shownTabs().size(), 4);
  press("AcquireMainPanel", "Elite dungeons");
  EXPECT_FALSE(isOpen(branch)) << "the elite dungeons have a screen of their own";
  press("AcquireMainPanel", "Treasury");
  EXPECT_TRUE(isOpen(branch));
  openHubTab(mount);
  EXPECT_EQ(floatTexts(), "This isn't open yet.");
  press("AcquireMainPanel", "Elite dungeons");
  // The switch goes off for the very tab that shows, so the hub has to choose another open one of
  // the same group.
  ServerSwitchManager::setSwitch(tab(elite)->tabSwitchId, false);
  EXPECT_TRUE(isOpen(branch)) << "the player goes on with what is left";
}

TEST_F(Hub, CountsOfTheUnchartedTrialAreNotItsOwn) {
  constexpr int64_t moor = 2101101;
  // Three entries have the pets' type, and only the one with Den counts. Had Moor's been taken,
  // its 9 unused runs would turn the tab red; the last entry names no dungeon at all.
  receive(msg::GS2U_ActiveExtendDungeonInfo{
      {{pet, 2, 2, 0, {{2340001}}}, {pet, 0, 9, 0, {{moor}}}, {pet, 0, 8}}});
  EXPECT_EQ(countsOf(pet).m_maxFightCount, 2);
  EXPECT_FALSE(isTabRed(pet));
  EXPECT_EQ(allDungeons(pet).size(), 2) << "nor are its dungeons";
}

TEST_F(Hub, ADungeonOfAnotherWeekdayIsntRedWhicheverGroupShows) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n150 1 0 86400 [1]\n");
  open();
  // The group that shows changes within each day, so the red dot is checked both while the pets'
  // tab is visible and while it isn't.
  for (auto [date, isRed] : {std::pair{1772445600, true}, {1772532000, false}}) {  // a Monday and a Tuesday
    timer::set_cur_ser_time(date);
    for (int64_t shown : {pet, treasury}) {
      openHubTab(shown);
      EXPECT_EQ(isTabRed(pet), isRed) << date << " " << shown;
    }
  }
}

TEST_F(Hub, OpensOnAnotherTabWhileItShows) {
  open();
  // The refusal has to come before the current tab is changed, or the hub would show one tab and
  // take another for chosen.
  openHubTab(mount);
  EXPECT_EQ(floatTexts(), "This isn't open yet.");
  EXPECT_EQ(chosenTab(), pet) << "the tab that shows stays the current one";
  open(treasury);
  press("AcquireMainPanel", "Elite dungeons");
}

TEST_F(Hub, ATabWhosePageWasRefusedCanBePressedAgain) {
  open(elite);
  sent<msg::U2GS_GetExcellenceDungeonInfo>();
  // The refusal doesn't name its request. It still has to end the wait for the page, otherwise the
  // second press would send nothing.
  receive(msg::GS2U_GenErrorNotify{7});
  EXPECT_FALSE(isOpen("EliteCopyPanel"));
  press("AcquireMainPanel", "Elite dungeons");
  sent<msg::U2GS_GetExcellenceDungeonInfo>();
  receive(msg::GS2U_GetExcellenceDungeonInfoResult{});
  EXPECT_TRUE(isOpen("EliteCopyPanel"));
}

TEST_F(Hub, WhoeverIsLedToATabThatIsClosedStaysWhereTheyAre) {
  table("Jump", "ID OpenAction Pram1\n4 152 2\n");  // the switch of function 152 is off
  bool isThere = true;
  // The flag ends up true if the way never left, and also if it left and came straight back.
  // Either will do, as long as the player isn't left without a screen.
  UIJumpManager::jumpTo(4, {[&] { isThere = false; }, [&] { isThere = true; }});
  EXPECT_EQ(floatTexts(), "This isn't open yet.");
  EXPECT_TRUE(isThere);
}

TEST_F(Hub, AsksForTheNewDaysCountsAfterItClosed) {
  open();
  press("AcquireMainPanel", "Btn_Quit");
  // A full day and ten seconds pass a midnight whatever the hour was at the start.
  tick(86'410);
  sent<msg::U2GS_ActiveExtendDungeonInfo>();
}

TEST_F(Hub, AnArgumentIsForTheTabThatItOpens) {
  auto chosen = [this] {
    sent<msg::U2GS_DungeonDragonInfo>();
    receive(msg::GS2U_DungeonDragonInfoRet{0, 2, 0, {{2510001}, {2510002}}});
    return chosenDungeon(secret);
  };
  openHubTab(secret, {}, 2510001);
  tick();
  forgetSent();
  // The page asks for its own data only after the hub has its counts: the requests before this
  // line were forgotten, and the question that chosen() takes comes after it.
  tell(0);
  EXPECT_EQ(chosen(), 2510001);
  press("AcquireMainPanel", "Treasury");
  press("AcquireMainPanel", "Secret dungeons");
  // The argument was used up by the first opening. On the way back the tab chooses for itself
  // again.
  EXPECT_EQ(chosen(), 2510002) << "the hardest one";
}

TEST_F(Hub, ADungeonIsRunWhenAllOfItsConditionsAreMet) {
  open(pet, 2);
  press(branch, "Difficulty/List/1");
  press(branch, "Btn_Challenge");
  EXPECT_EQ(floatTexts(), "Reach level 90 first.");
  press(branch, "Difficulty/List/2");
  press(branch, "Btn_Challenge");  // there is no such dungeon
  EXPECT_NE(floatTexts(), "");
  EXPECT_TRUE(sentNothing());
  press(branch, "Difficulty/List/0");
  press(branch, "Btn_Challenge");
  EXPECT_EQ(floatTexts(), "You have no runs left today.");
  press("VipBuyCountPanel", "CancelBtn");
  money(0, 20);
  auto buy = [this] {
    press(branch, "Fights/Btn_Add");
    press("VipBuyCountPanel", "BuyBtn");
    return sent<msg::U2GS_buyDungeonFightCount>();
  };
  buy();
  // Without a dungeon in the answer, it has to be matched to the purchase that is under way. If it
  // were dropped, the second buy would stay blocked.
  receive(msg::GS2U_buyDungeonFightCountResult{.m_result = 5});  // a refusal doesn't name the dungeon
  EXPECT_NE(floatTexts(), "");
  auto bought = buy();
  EXPECT_EQ(bought.m_dungeonID, 2340001);
  EXPECT_EQ(bought.m_times, 1);
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340001, 1});
  // Two free runs and one bought make three, of which two are used.
  EXPECT_EQ(countsOf(pet).left(), 1);
  press(branch, "Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterActiveExtendDungeon>().m_dungeonID, 2340001);
}

TEST_F(Hub, TheChosenDifficultyIsRunThoughTheWayHasLedThroughTheHubOnceMore) {
  auto tell = [this] {
    receive(msg::GS2U_ActiveExtendDungeonInfo{
        {{.m_type = pet, .m_maxFightCount = 2, .m_dungeonList = {{2340001}, {2340002}}},
         {.m_type = treasury, .m_maxFightCount = 2, .m_dungeonList = {{2380001}}}}});
  };
  // The second way through the hub uses once the same tab and once a tab of the other group. Its
  // way back is handed to the new opening, so quitting the hub leads to the first visit, where the
  // choice has to be intact.
  for (const int64_t through : {pet, treasury}) {
    openHubTab();
    tick();
    tell();
    press(branch, "Difficulty/List/0");
    const WayBack way = wayFrom(branch);
    way.leave();
    openHubTab(through, way.back);
    tick();
    tell();
    press("AcquireMainPanel", "Btn_Quit");
    tick();
    tell();
    EXPECT_TRUE(sees(branch, "Difficulty/List/0/Selected")) << through;
    press("AcquireMainPanel", "Btn_Quit");
    tick();
  }
}

TEST_F(Hub, TheFightShowsItsWavesAndEndsInTheHub) {
  open();
  openBattleInfo(2340001);
  EXPECT_EQ(read("AcquireBattleInfoPanel", "Info/Name"), "Den");
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetCombatWait true");
  // The wait before the fight is over within these six seconds. What comes next redraws or reopens
  // the panel, and none of it may ask the host to wait again.
  tick(6);
  eventHub::emit(TimeManager::newDay);  // a new day doesn't stop the fight again
  detours::cover(0);
  detours::uncover();
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetCombatWait false");
  ScriptCallHost::TryCloseUIScene("AcquireBattleInfoPanel");
  openBattleInfo(2340001);  // the connection was lost, and the map has loaded again
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetCombatWait false");
  text("FuBenText015", "{0}");
  setTotalWaves(5);
  // Waves may come as fractions and are rounded up: 2.2 belongs to the third wave.
  setCurrentWave(2.2);
  EXPECT_EQ(read("AcquireBattleInfoPanel", "Info/Wave"), "3/5");
  closeHub();
  // Cleared so that the check below sees just what the result asks of the host.
  headless::scene().hostRequests.clear();
  receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = 2340001, .m_cur_star = 3});
  EXPECT_FALSE(isOpen("AcquireBattleInfoPanel"));
  EXPECT_FALSE(contains(headless::scene().hostRequests, "UnloadFollowObject")) << "the player is in the city";
  EXPECT_EQ(currentWaves().current, 1);
  openBattleInfo(2380001);
  EXPECT_TRUE(isOpen("StorehouseBattleInfoPanel"));
  // The number comes while the panel can't be seen, so it has to be kept and drawn once the panel
  // is back.
  unseen([&] { receive(msg::GS2U_DeathGoblinNum{3}); });
  EXPECT_TRUE(isOpen("ChallengeNormalSettlePanel")) << "it covers others itself, and is there again";
  back();
  tick();
  EXPECT_TRUE(sees("StorehouseBattleInfoPanel", "Info/Goblins"));
}

TEST_F(Hub, WhoIsLetInAgainAfterALostConnectionHasBeatenTheSameFoes) {
  table("Mapsetting", "ID MapAi Type\n2380001 21 1\n");
  text("FuBenText018", "{0}");
  callFeature("FBManager.FBInit");
  auto enter = [this] {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2380001});
    tick(1);
  };
  auto goblins = [this] { return read("StorehouseBattleInfoPanel", "Info/Goblins"); };
  enter();
  receive(msg::GS2U_DeathGoblinNum{3});
  setCurrentWave(2);
  tick();
  EXPECT_EQ(goblins(), "3/0");
  // The map is the same in both later entries. What tells a return from a new run is the lost
  // connection: with it the goblins and the wave are kept, without it they are cleared.
  headless::loseConnection();
  enter();
  setTotalWaves(5);  // the server tells the waves again
  EXPECT_EQ(goblins(), "3/0");
  EXPECT_EQ(currentWaves().current, 2);
  enter();
  EXPECT_FALSE(sees("StorehouseBattleInfoPanel", "Info/Goblins")) << "another run";
}

TEST_F(Hub, TheWayOutOfARunLeadsThroughTheHubOrPastIt) {
  table("Mapsetting", "ID MapAi Type\n2380001 21 1\n2340001 21 1\n");
  callFeature("FBManager.FBInit");
  auto wins = [&](int64_t dungeon) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = dungeon});
    tick(1);
    receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = dungeon, .m_cur_star = 3});
    tick();
    forgetSent();
    press("ChallengeNormalSettlePanel", "Btn_1");
    tick();
  };
  wins(2340001);
  EXPECT_TRUE(isOpen("AcquireMainPanel"));
  openHubTab(chosenTab());  // the player comes back from a detour
  tick();
  forgetSent();
  press("AcquireMainPanel", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  // The hub closed on the way to the city. A refusal has to bring it back, or the player would
  // stand on a finished map without a screen.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  tick();
  EXPECT_TRUE(isOpen("AcquireMainPanel")) << "the city didn't let them in";
  closeHub();

  // With its tab closed, the hub can't be the stop after the run, so the button leads straight to
  // the city.
  ServerSwitchManager::setSwitch(tab(treasury)->tabSwitchId, false);
  wins(2380001);
  EXPECT_FALSE(isOpen("AcquireMainPanel"));
  sent<msg::U2GS_RequestEnterMap>();

  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2380001});  // the player enters the same map again
  tick(1);
  openHubTab(pet);
  tick();
  forgetSent();
  // The hub was opened in the middle of a new run on the map of the last one. Quitting it must not
  // lead out, so the earlier win has to be forgotten on entry.
  press("AcquireMainPanel", "Btn_Quit");
  EXPECT_TRUE(sentNothing()) << "the player fights";
}

TEST_F(Hub, ALostConnectionShowsNoResultThatThePlayerHasSeen) {
  constexpr auto result = "ChallengeNormalSettlePanel";
  table("Mapsetting", "ID MapAi Type\n2340001 21 1\n3 18 1\n");
  callFeature("FBManager.FBInit");
  auto enter = [&](int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
  };
  auto loseConnection = [&](int64_t map) {
    headless::loseConnection();
    enter(map);
  };
  auto sweeps = [&] {
    receive(msg::GS2U_MopupDungeonActiveExtend{
        .m_dungeonID = 2340001, .m_coinList = {{.m_type = 1, .m_amount = 9}}});
    press(result, "Btn_1");
    tick();
  };
  enter(3);  // a map without a fight
  // The result of a sweep was looked at and closed, so coming back to the map has nothing to show.
  sweeps();
  loseConnection(3);
  EXPECT_FALSE(isOpen(result));

  enter(2340001);
  receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = 2340001, .m_cur_star = 3});
  tick();
  // Here the result is still open when the connection goes. It has to come back, since its button
  // is the way out of the finished run.
  loseConnection(2340001);
  EXPECT_TRUE(isOpen(result));
  press(result, "Btn_1");
  tick();
  sweeps();
  loseConnection(2340001);
  EXPECT_FALSE(isOpen(result));
  forgetSent();
  press("AcquireMainPanel", "Btn_Quit");
  // The run stays finished through the loss of the connection and the sweep after it, so quitting
  // the hub still leads to the city.
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(Hub, ASweepTakesTicketsAndThreeStars) {
  open(pet, 0, 2);
  press(branch, "Btn_Sweep");
  EXPECT_EQ(floatTexts(), "Only three stars let you sweep it.");
  tell(0);
  press(branch, "Btn_Sweep");
  sure();
  EXPECT_EQ(floatTexts(), "You lack sweep tickets.");
  // Two tickets are exactly what one sweep of Den takes.
  tickets(2);
  press(branch, "Btn_Sweep");
  sure();
  EXPECT_EQ(sent<msg::U2GS_MopupDungeonActiveExtend>().m_dungeonID, 2340001);
  receive(msg::GS2U_MopupDungeonActiveExtend{
      .m_dungeonID = 2340001, .m_coinList = {{.m_type = 1, .m_amount = 9}}});
  // The answer to the sweep raises the used runs from 0 to 1 by itself; no new counts have come.
  EXPECT_EQ(countsOf(pet).m_fightCount, 1);
}

TEST_F(Hub, AllRunsAreSweptOnceWhatIsMissingWasBought) {
  money(0, 100);
  tickets(20);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  // One free run is left and VIP 1 may buy one more, so the sweep is for two and takes four of the
  // 20 tickets.
  open(pet, 1);
  press(branch, "Btn_OneKeyKill");
  sure();
  auto bought = sent<msg::U2GS_buyDungeonFightCount>();
  EXPECT_EQ(bought.m_times, 1);
  EXPECT_TRUE(sentNothing()) << "the sweep waits for the run";
  press(branch, "Btn_OneKeyKill");
  EXPECT_EQ(floatTexts(), "The last one isn't over yet.") << "which is paid";
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340001, 1});
  auto sweep = sent<msg::U2GS_OneKeyMopUp>();
  EXPECT_EQ(sweep.m_times, 2);
  EXPECT_EQ(sweep.m_type, 1);
  BoneYardManager::BoneYardMainPanel.Open();  // it hears the same answer to its own sweeps
  forgetSent();
  floatTexts();
  text("AssistantPlay_Text066", "swept");
  receive(msg::GS2U_HelperMopUpRet{});
  // With two screens listening, the text still has to appear once, not twice.
  EXPECT_EQ(floatTexts(), "swept");
  // 2 + 1 bought - 1 used - 2 swept = 0.
  EXPECT_EQ(countsOf(pet).left(), 0);
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340001, 1});  // a run that was bought outside this sweep
  // The chain ended with its sweep. A later purchase must not set off another one.
  EXPECT_TRUE(sentNothing());
  DungeonHubManager::DungeonHubPanel.Close();
  floatTexts();
  receive(msg::GS2U_buyDungeonFightCountResult{5, 2340001});
  EXPECT_FALSE(floatTexts().empty()) << "other screens sell such runs as well";
}

TEST_F(Hub, ASweepWhoseRunsComeOnAnotherMapCanBeAskedForAgain) {
  callFeature("FBManager.FBInit");
  money(0, 100);
  tickets(20);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  auto sweeps = [&] {
    open(pet, 1);
    press(branch, "Btn_OneKeyKill");
    sure();
  };
  sweeps();
  sent<msg::U2GS_buyDungeonFightCount>();
  // The player leaves while the purchase is under way. The runs that come now are kept, but the
  // sweep isn't sent from another map, neither at once nor with the next tick.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2380001});
  tick(1);
  forgetSent();
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340001, 1});
  tick(1);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick(1);
  floatTexts();
  sweeps();
  // No complaint that the last sweep isn't over: the change of map has ended it.
  EXPECT_EQ(floatTexts(), "");
  sent<msg::U2GS_buyDungeonFightCount>();
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340001, 1});
  sent<msg::U2GS_OneKeyMopUp>();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2380001});
  text("AssistantPlay_Text066", "swept");
  receive(msg::GS2U_GenErrorNotify{7});  // refuses another request
  floatTexts();
  receive(msg::GS2U_HelperMopUpRet{});
  EXPECT_EQ(floatTexts(), "swept") << "wherever the player is";
}

TEST_F(Hub, ASweepCallsBossesWhenThePlayerWantsThemToday) {
  money(0, 100);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  // The offer is handed over as a function, so it can be worked out afresh when the player says
  // yes.
  offerSweeps([] {
    return SweepAllOffer{
        .tab = boneYardTrial,
        .runsLeft = 3,
        .bossCalls = 12,
        .bossCallCost = {CurrencyItem::boundDiamonds, 5}};
  });
  tick();
  toggle("NewConfirm", "Toggle");
  // The key holds the player and the day, so the wish ends with the day and isn't shared between
  // characters.
  EXPECT_EQ(
      PlayerPrefs::GetInt(str("OneKeyKillCallBoss", 5, PlayerInfo::me().id, timer::daysSinceOpening())), 1);
  sure();
  // The message counts bosses per run: 12 calls over 3 runs make 4.
  EXPECT_EQ(sent<msg::U2GS_OneKeyMopUp>().m_callBossNum, 4);
}

TEST_F(Hub, ASweepWhoseRunsWereRefusedIsOver) {
  money(0, 100);
  tickets(20);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  open(pet, 1);
  press(branch, "Btn_OneKeyKill");
  sure();
  sent<msg::U2GS_buyDungeonFightCount>();
  receive(msg::GS2U_GenErrorNotify{7});
  tick(11);
  sent<msg::U2GS_OneKeyMopUp>();  // goes out all the same: the server sweeps what there is
  // Runs bought by hand after the chain has ended must not be taken for those that it waited for.
  offerRuns(pet);
  tick();
  press("VipBuyCountPanel", "BuyBtn");
  sent<msg::U2GS_buyDungeonFightCount>();
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340001, 1});
  EXPECT_TRUE(sentNothing());
}

TEST_F(Hub, RunsAreBoughtOnlyWithTicketsToSweepThem) {
  money(0, 100);
  // Two runs need four tickets and there is one. This has to be found out before the run is paid
  // for, as it would be of no use to the sweep.
  tickets(1);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  open(pet, 1);
  press(branch, "Btn_OneKeyKill");
  sure();
  tick();
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(floatTexts().ends_with("|You lack sweep tickets."));
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(Hub, NoRunIsPaidForWhereTheShopHasTooFewTickets) {
  table("ItemShortcutShop", "ID ShopId\n7001 1");
  money(0, 1000);
  tickets(1);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  // Two runs take four tickets and one is there. With three on sale the purchase goes ahead; with
  // two nothing may be paid, not even for the run.
  for (const int64_t left : {2, 3}) {  // how many the shop has, while three tickets are missing
    open(pet, 1);
    press(branch, "Btn_OneKeyKill");
    sure();
    // Drops the question to the shop, so that what remains comes from its answer.
    forgetSent();
    constexpr int64_t aDay = 1;
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1, 100, {{.m_item = {.m_itemDataID = 7001}, .m_limitType = aDay, .m_limitParam = left}}}}});
    EXPECT_EQ(sentNothing(), left == 2);
    EXPECT_EQ(floatTexts().ends_with("You lack sweep tickets."), left == 2);
    tick();
    // The window that tells where to get tickets would otherwise lie over the hub in the next
    // round.
    if (left == 2) press("GainWayPanel", "Btn_Quit");
  }
}

TEST_F(Hub, TicketsThatComeWhileTheSweepIsAskedAboutAreNotBought) {
  table("ItemShortcutShop", "ID ShopId\n7001 1");
  money(0, 1000);
  tickets(1);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  open(pet, 1);
  press(branch, "Btn_OneKeyKill");
  tick();
  // The open question still includes three tickets. The yes to it is not carried out but leads to
  // a new question, after which just the run is bought.
  tickets(20);
  sure();
  EXPECT_TRUE(sentNothing()) << "it costs less by now";
  sure();
  sent<msg::U2GS_buyDungeonFightCount>();
  EXPECT_TRUE(sentNothing());
}

TEST_F(Hub, ASweepIsAskedAboutAnewOnceItsRunsHaveBecomeDearer) {
  money(1, 1000);
  money(0, 1000);
  tickets(20);
  receive(msg::GS2U_VipInfoSync{.m_lv = 5, .m_expire_time = 1});
  open();
  press(branch, "Btn_OneKeyKill");
  tick();
  // One of the three purchases is gone, and it was the cheap one. What is left is two at the
  // second step, 30 + 30 = 60 of currency 1, where the player was told 20 of currency 0 and 60 of
  // currency 1.
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2340002, 1});  // a dungeon that shares these runs
  sure();
  EXPECT_TRUE(sentNothing());
  tick();
  EXPECT_NE(read("NewConfirm", "Content").find("cfgid=1001>60"), std::string::npos);
  sure();
  EXPECT_EQ(sent<msg::U2GS_buyDungeonFightCount>().m_times, 2);
}

TEST_F(Hub, ASweepGoesOutOnceItsTicketsHaveCome) {
  table("ItemShortcutShop", "ID ShopId\n7001 1");
  money(0, 1000);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  open(pet);
  auto sweep = [&](int64_t code) {
    press(branch, "Btn_OneKeyKill");
    sure();
    const auto shop = sent<msg::U2GS_GetShopDataInfoReq>().m_data_list[0];
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {{shop.m_shop_id, 100, {{.m_shopDataID = 5, .m_item = {.m_itemDataID = 7001}}}}}});
    EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_shopDataID, 5);
    // Runs and tickets are answered separately, and the sweep needs both. The runs come first
    // here, so the shop's answer decides.
    receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = 2340001});
    forgetSent();
    receive(msg::GS2U_ShopBuyAckNew{.m_errorCode = code});
  };
  sweep(117008);
  tick(1);
  EXPECT_TRUE(sentNothing()) << "there are no tickets";
  sweep(0);
  floatTexts();
  // The tickets are bought but the sweep goes out with a later tick. In between the chain still
  // has to count as running, or they could be paid for twice.
  press(branch, "Btn_OneKeyKill");
  EXPECT_EQ(floatTexts(), "The last one isn't over yet.") << "which is paid";
  tick(1);
  sent<msg::U2GS_OneKeyMopUp>();
}

TEST_F(Hub, WhoeverWasToldACheaperTicketIsAskedAboutAllOnceMore) {
  table("ItemShortcutShop", "ID ShopId\n7001 1");
  text("Yjsd_text3", "{0} tickets for {1}");
  money(0, 5000);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  open(pet);
  const auto shopTells = [this](int64_t price) {
    sent<msg::U2GS_GetShopDataInfoReq>();
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1,
             100,
             {{.m_shopDataID = 5,
               .m_item = {.m_itemDataID = 7001},
               .m_currency1 = {.m_currencyType = 0, .m_price = price}}}}}});
    tick();
  };
  press(branch, "Btn_OneKeyKill");
  sure();
  shopTells(90);
  EXPECT_TRUE(sentNothing()) << "they were told 10";
  // Two free runs and a bought one take 3 * 2 = 6 tickets, at 90 each 540.
  EXPECT_NE(
      read("NewConfirm", "Content").find("6 tickets for <Item size=30 style=1 cfgid=1000>540"),
      std::string::npos);
  press("NewConfirm", "Buttons/1");
  // On the new day there are enough runs: none is bought.
  receive(msg::GS2U_ActiveExtendDungeonInfo{
      {{.m_type = pet, .m_maxFightCount = 3, .m_dungeonList = {{.m_dungeonID = 2340001, .m_star = 3}}}}});
  // Each yes puts the question to the shop again, and tickets are bought only when the total still
  // is the one that was confirmed. Here the bought run has dropped out of it, so the player is
  // asked once more.
  shopTells(90);
  EXPECT_TRUE(sentNothing());

  sure();
  shopTells(90);
  sure();
  shopTells(90);
  sent<msg::U2GS_ShopBuyNew>();
  receive(msg::GS2U_ShopBuyAckNew{});
  tick(1);
  EXPECT_GT(sent<msg::U2GS_OneKeyMopUp>().m_times, 0);
}

TEST_F(Hub, ASweepOfAllTellsWhatItsRunsCost) {
  // Both steps use the same currency, so they add up to one sum. The third run has no step of its
  // own and costs as much as the second: 20 + 30 + 30 = 80.
  table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n9 1 0 20\n9 2 0 30\n");
  text("Yjsd_text2", "{0} for {1}");
  tickets(50);
  receive(msg::GS2U_VipInfoSync{.m_lv = 5, .m_expire_time = 1});
  open();
  press(branch, "Btn_OneKeyKill");
  tick();
  EXPECT_NE(
      read("NewConfirm", "Content").find("3 for <Item size=30 style=1 cfgid=1000>80"), std::string::npos);
}

TEST_F(Hub, TheNextRunCostsWhatItsStepSays) {
  auto next = [this](int64_t bought) {
    // The fourth number is how many runs were bought today. With none the first step counts, with
    // one the second. Items 1000 and 1001 stand for currencies 0 and 1.
    receive(msg::GS2U_ActiveExtendDungeonInfo{{{pet, 0, 1, bought, {{2340001}}}}});
    return nextRunPrice(pet);
  };
  EXPECT_EQ(next(0).item, 1000);
  EXPECT_EQ(next(1).count, 30);
  EXPECT_EQ(next(1'000'000'000).item, 1001);  // after the last step, the price stays
}

TEST_F(Hub, ARunBoughtForCoinsIsBoughtBeforeTheSweepToo) {
  tickets(20);
  receive(msg::GS2U_VipInfoSync{.m_lv = 1, .m_expire_time = 1});
  table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n9 1 1 20\n");
  constexpr int64_t coins = 1;
  // Both free runs are used, so the sweep rests on the bought one alone. Its price is checked in
  // the currency that the step names: 19 coins stop the chain, 20 let it go on.
  money(coins, 19);
  open(pet, 2);
  press(branch, "Btn_OneKeyKill");
  sure();
  EXPECT_TRUE(sentNothing()) << "a coin short";
  money(coins, 20);
  press(branch, "Btn_OneKeyKill");
  sure();
  sent<msg::U2GS_buyDungeonFightCount>();
  // The sweep waits for the answer to the purchase, whichever currency paid for it.
  EXPECT_TRUE(sentNothing());
}

TEST_F(Hub, SecretDungeonsAndTheSeaShareTheirRuns) {
  tickets(5);
  open(secret);
  sent<msg::U2GS_DungeonDragonInfo>();
  receive(msg::GS2U_DungeonDragonInfoRet{1, 2, 0, {{2510001, 3}, {2510002, 1}}});
  EXPECT_EQ(column("SecretCopyPanel", "Difficulty/List", "Text"), "Grotto|Crypt");
  EXPECT_EQ(chosenDungeon(secret), 2510002) << "the hardest one";
  press("SecretCopyPanel", "Grotto");
  // New counts redraw the page but must not undo the choice of Grotto, which the sweep after it
  // relies on.
  receive(msg::GS2U_DungeonDragonInfoRet{1, 2, 0, {{2510001, 3}, {2510002, 1}}});  // the new day's runs
  press("SecretCopyPanel", "Btn_Sweep");
  sure();
  receive(msg::GS2U_MopUpCopyMapResult{.m_dungeonID = 2510001, .m_exp = 9});
  EXPECT_EQ(SecretDungeonManager::counts().left(), 0);
  EXPECT_FALSE(isTabRed(secret));
  receive(msg::GS2U_buyDungeonFightCountResult{0, 2510001, 1});
  EXPECT_EQ(SecretDungeonManager::counts().left(), 1);
  // 39 and 40 lie on either side of the limit, and 40 itself is enough.
  for (const int64_t level : {39, 40, 80}) {
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = level});
    EXPECT_EQ(isTabRed(secret), level >= 40);
  }

  back();
  press("AcquireMainPanel", "Sea of the abyss");
  EXPECT_FALSE(isOpen("SecretCopyPanel"));
  // The tab has changed since this was asked. The late answer may be stored, but must not open a
  // page over the one that the player went to.
  receive(msg::GS2U_DungeonDragonInfoRet{});  // an answer to an earlier question
  EXPECT_FALSE(isOpen("SecretCopyPanel"));
  receive(msg::GS2U_DungeonOrnamentInfoRet{0, 1, 0, {{2430001, 3}}});
  table("OrnamentDungeon", "ID CallBossConsume\n2430001 [0,40]");
  // Exactly the price of calling the boss, which the question names beside its toggle.
  money(0, 40);
  press("SeaOfAbyssPanel", "Btn_Sweep");
  tick(0.2);
  EXPECT_TRUE(read("NewConfirm", "Toggle/Text").ends_with("x40"));
  toggle("NewConfirm", "Toggle");
  sure();
  EXPECT_EQ(sent<msg::U2GS_OrnamentSweep>(), (msg::U2GS_OrnamentSweep{2430001, true}));
  receive(msg::GS2U_OrnamentSweepRet{.m_dungeon_id = 2430001});
  EXPECT_EQ(SeaOfAbyssManager::counts().left(), 0);
}

TEST_F(Hub, TheSeaIsSweptAlsoWhereNoBossCanBeCalled) {
  // With no price there is no boss to call. The question still has to open, and the flag in the
  // request stays off.
  table("OrnamentDungeon", "ID CallBossConsume\n2430001 []");
  tickets(1);
  open(secret);
  press("AcquireMainPanel", "Sea of the abyss");
  receive(msg::GS2U_DungeonOrnamentInfoRet{0, 1, 0, {{2430001, 3}}});
  press("SeaOfAbyssPanel", "Btn_Sweep");
  sure();
  EXPECT_EQ(sent<msg::U2GS_OrnamentSweep>(), msg::U2GS_OrnamentSweep{2430001});
}

TEST_F(Hub, WhoeverGoesToAnotherTabForWhatTheyLackComesBackToTheirs) {
  table("Item", "ID Name GetWay\n1001 Coins [7]\n7001 Ticket [7]");
  table("Jump", "ID OpenAction Pram1\n7 153 4\n");
  for (const std::string_view what : {"coin", "RawImg"}) {
    bool wentBack = false;
    // Answers the pets' and the secret dungeons' questions alike, so the same steps serve
    // whichever tab is on show.
    const auto shows = [this] {
      tick();
      tell(0);
      receive(msg::GS2U_DungeonDragonInfoRet{1, 2, 0, {{2510001, 3}}});
    };
    openHubTab(secret, [&] { wentBack = true; });
    shows();
    press("AcquireMainPanel", str("ComUI_currencyBar_", what, "/addBtn"));
    tick();
    press("GainWayPanel", "Btn_Go");
    shows();
    EXPECT_EQ(chosenTab(), treasury);
    // The first quit ends the detour and leads back to the secret dungeons. Only the second one
    // may run the callback of the original visit.
    press("AcquireMainPanel", "Btn_Quit");
    shows();
    EXPECT_EQ(chosenTab(), secret) << what;
    EXPECT_TRUE(isOpen("SecretCopyPanel"));
    press("AcquireMainPanel", "Btn_Quit");
    EXPECT_TRUE(wentBack) << what;
  }
}

TEST_F(Hub, WhoeverGoesForARewardComesBackToTheChosenDungeon) {
  table("Item", "ID Name GetWay\n1001 Pearl [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  table(
      "DungeonBaseNew",
      "ID Type Oder DungeonName ShowItem\n2340001 21 [1,1,1] Den [[0,1],[1009,1]]\n"
      "2340002 21 [1,2,2] Cave [[0,1],[1009,1]]");
  open();
  press(branch, "Difficulty/List/1");
  press(branch, "Pearl");
  tick();
  // The hub is built anew on the way back. The second difficulty has to be chosen both on the
  // screen and in what chosenDungeon tells, once the counts have come again.
  goForItemAndBack();
  tell(0);
  EXPECT_TRUE(sees(branch, "Difficulty/List/1/Selected"));
  EXPECT_EQ(chosenDungeon(pet), 2340002);
}

}  // namespace
