/*
 * Tests calls for help within a guild, from both the helper's and the caller's side. A helper's
 * way has fixed stages: goToHelp() answers the call, the server's consent triggers the request for
 * the map, and after arrival the player walks to the caller's position. GS2U_helpState then tells
 * whether the player is away helping. Most of the tests break this chain at one stage and check
 * that nothing of it takes effect later. The rest deal with the needs of maps, thanks, and the
 * panel shown in a fight.
 */
#include "features/guild/help/SOSManager.h"

#include "core/Module.h"
#include "features/teams/TeamManager.h"
#include "headless/Battle.h"
#include "headless/Networker.h"
#include "host/Walking.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

using namespace SOSManager;

namespace {

constexpr int64_t invasion = 3100001, boss = 3200001, relicFloor = 3300001, meadow = 3400001,
                  dragonFlame = 3500001, city = 2000000;

struct Help : Game {
  Help() {
    // MapAi decides which table holds a map's needs, so the maps differ in it; the meadow's needs
    // nothing. MapOpenaction is the key into GuildHelpBase.
    table(
        "Mapsetting",
        "ID MapAi Type MapOpenaction\n3100001 110 1 125\n3200001 101 1 183\n3300001 117 1 340\n"
        "3400001 1 1 0\n3500001 7 1 398\n2000000 999 0 0");
    table("Demon", "ID Entry MapType TimePrize\n3100001 [[1,60]] [1] [3]");
    table("WildBossNew", "ID NeedLevel\n3200001 90");
    // An entry is group, kind of need, level. One group that is met suffices, so level 80 passes
    // by group 2 (50) though group 1 asks for 200.
    table("HolyWarRelic", "ID Consume\n3300001 [[1,1,200],[2,1,50]]");
    table("GuildHelpBase", "ID HelpPres\n125 10");
    table("GuildHelpPres", "ID PresLimit\n0 100");
    // Plevel is the lowest level for a row: 69 still gets the row of 50, while 70 to 89 get that
    // of 70.
    table(
        "GuildHelpAward",
        "Type Plevel Award\n1 50 [[1,7001,2]]\n1 70 [[1,7001,3],[2,33,4]]\n1 90 [[1,7002,1]]");
    text("Yuehui_text8", "level {0}");
    callFeature("FBManager.FBInit");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1001, .m_level = 80});
  }
  // Stands for the server's consent to a change of map, as m_result stays 0; refusals are sent by
  // hand with a code.
  void enter(int64_t mapId) { receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId}); }
};

TEST_F(Help, TakesThePlayerToTheCall) {
  const msg::SOSData call{.m_help_id = 4, .m_map_data_id = invasion, .m_x = 3, .m_y = 5};
  goToHelp(call);
  EXPECT_EQ(sent<msg::U2GS_respondHelp>().m_help_id, 4);
  receive(msg::GS2U_respondHelpRet{});
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, invasion);
  // Cleared so that the count below sees just what the reconnection sends. A travel request must
  // not be repeated then, unlike a request that is merely waiting for its answer.
  headless::net::sentRecords().clear();
  eventHub::emit(message::reconnected);
  EXPECT_EQ(
      std::ranges::count(headless::net::sentRecords(), msg::U2GS_EnterDemonMap::id, &headless::Record::id), 0)
      << "nobody is taken anywhere later";

  enter(invasion);
  EXPECT_EQ(DungeonManager::map().id, invasion);
  tick(0.3);
  goToHelp(call);  // the player is on that map already
  receive(msg::GS2U_respondHelpRet{});
  // No travel is needed this time, so the walk starts at once and needs these ticks to reach the
  // caller's position.
  tick(), tick();
  EXPECT_EQ(LocalPlayer::place(), (LocalPlayer::Place{3, 5}));

  // State 1 means the player is away to help, state 2 that the help is over. Three of three uses
  // count as used up only in the second case.
  receive(msg::GS2U_helpState{1});
  EXPECT_FALSE(isUsedUp(3, 3));  // limits don't hold for helpers
  receive(msg::GS2U_helpState{2});
  EXPECT_FALSE(isAwayToHelp());
  EXPECT_TRUE(isUsedUp(3, 3));
  EXPECT_FALSE(isUsedUp(2, 3));
}

TEST_F(Help, WhoeverHasTravelledMeanwhileStaysThere) {
  // The first pass stays in the city and must travel. The second moves to the meadow between the
  // answer to the call and the server's consent, which cancels the journey.
  for (int64_t map : {city, meadow}) {
    enter(city);
    goToHelp({.m_help_id = 4, .m_map_data_id = invasion});
    if (map != city) enter(map);
    receive(msg::GS2U_respondHelpRet{});
    EXPECT_EQ(underWay<msg::U2GS_EnterDemonMap>().has_value(), map == city);
    receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = city});
  }
}

TEST_F(Help, NamesComeWithoutTheirMarkup) {
  SOSListPanel.Open({});
  tick();
  receive(msg::GS2U_getHelpRequstRet{.m_list = {{.m_player_info = {2, "<size=90>Tom</size>"}}}});
  // The opening bracket becomes a full-width one, so a name can't be read as a rich text tag and
  // change how the line looks.
  EXPECT_EQ(column("SOSListPanel", "Calls", "Name"), "＜size=90>Tom＜/size>");
  text("ZhanMengSOS_Text16", "{0} helps");
  receive(msg::GS2U_playerStartHelpU{"<size=90>Tom</size>"});
  EXPECT_EQ(floatTexts(), "＜size=90>Tom＜/size> helps");
}

TEST_F(Help, WhoComesTooLateTravelsToNobodyElse) {
  auto call = [](int64_t id) {
    return msg::SOSData{.m_help_id = id, .m_map_data_id = invasion, .m_player_info = {id}};
  };
  SOSListPanel.Open({});
  tick();
  receive(msg::GS2U_getHelpRequstRet{.m_list = {call(4), call(5)}});
  press("SOSListPanel", "Calls/0/Btn_Help");
  EXPECT_EQ(sent<msg::U2GS_respondHelp>().m_help_id, 4);
  receive(msg::GS2U_respondHelpRet{.m_err = 3});
  // Call 5 moves up into row 0, where call 4 was. A second tap meant for call 4 would now answer
  // call 5, so it must be ignored.
  receive(msg::GS2U_getHelpRequstRet{.m_list = {call(5)}});
  forgetSent();
  tapAgain("SOSListPanel", "Calls/0/Btn_Help");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Help, EndsWhereTheWayIsRefused) {
  goToHelp({.m_help_id = 4, .m_map_data_id = invasion});
  receive(msg::GS2U_respondHelpRet{});
  receive(msg::GS2U_helpState{1});
  headless::net::sentRecords().clear();
  // The refusal is for another map than the one travelled to, so it must not end the help; the one
  // for the invasion map does.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = meadow});
  EXPECT_TRUE(sentNothing()) << "nobody helps there";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = invasion});
  EXPECT_EQ(sent<msg::U2GS_cancelHelp>().m_type, 1);
}

TEST_F(Help, NobodyIsLedOnWhoWasRefused) {
  const auto before = LocalPlayer::place();
  goToHelp({.m_help_id = 4, .m_map_data_id = invasion, .m_x = 30, .m_y = 50});
  receive(msg::GS2U_respondHelpRet{});
  // A general error ends the journey too. The target of 30, 50 has to be forgotten with it, or the
  // visit below would make the player walk there.
  receive(msg::GS2U_GenErrorNotify{});
  tick();
  enter(invasion);  // later the player goes there on their own account
  tick(), tick();
  EXPECT_EQ(LocalPlayer::place(), before);
}

TEST_F(Help, AsksWhatTheMapNeeds) {
  EXPECT_TRUE(mayHelpOnOrSays(invasion));
  // mayHelpOn() asks silently, and mayHelpOnOrSays() gives the same answer but also floats the
  // reason.
  EXPECT_FALSE(mayHelpOn(boss));
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(mayHelpOnOrSays(boss));
  EXPECT_EQ(floatTexts(), "level 90");
  EXPECT_TRUE(mayHelpOnOrSays(relicFloor));  // one group of needs is met, which is enough
  // At level 40 neither group is met, so the needs of both are told.
  receive(msg::PlayerBaseInfo{.m_id = 1001, .m_level = 40});
  EXPECT_FALSE(mayHelpOnOrSays(relicFloor));
  EXPECT_EQ(floatTexts(), "level 200|level 50");
  EXPECT_TRUE(mayHelpOn(meadow));
  EXPECT_FALSE(mayHelpOn(5));
  EXPECT_EQ(floatTexts(), "");
  table("LongyanBossBase", "ID LongyanLv\n3500001 3");
  // One map is in no table, the other has a need the player doesn't meet; both must give a text,
  // or the button would seem dead.
  for (int64_t unknown : {int64_t{5}, dragonFlame}) {
    EXPECT_FALSE(mayHelpOnOrSays(unknown));
    EXPECT_NE(floatTexts(), "") << "who presses \"Help\" reads that nothing is there";
  }
  EXPECT_EQ(coinsForHelp(125), 10);
}

TEST_F(Help, ThanksGoByLevel) {
  auto first = [](int64_t level) { return thanksReward(1, level)[0]; };
  EXPECT_EQ(first(69).m_itemNum, 2);
  // Level 0 stands for the player's own level, here 80, which falls into the row of 70.
  EXPECT_EQ(first(0).m_itemNum, 3);
  EXPECT_EQ(first(90).m_itemId, 7002);
  EXPECT_EQ(thanksReward(1)[1].m_itemId, coinItem);
  EXPECT_TRUE(thanksReward(2).empty());

  enter(city);
  tick(1);
  receive(msg::GS2U_receiveTksMsg{{4, 5}});
  tick(1);
  press("MainMenuPanelDy", "Thanks");
  EXPECT_EQ(sent<msg::U2GS_getHelpBoxMsg>().m_id, 4);
  receive(msg::GS2U_getHelpBoxMsgRet{.m_err = 1});
  tick(1);
  press("MainMenuPanelDy", "Thanks");
  EXPECT_EQ(sent<msg::U2GS_getHelpBoxMsg>().m_id, 5);  // the refused one has gone behind it

  receive(msg::GS2U_getHelpBoxMsgRet{.m_id = 5});
  tick();
  press("SOSGetThxPanel", "Btn_Take");
  press("SOSGetThxPanel", "Btn_Quit");
  // The take of 5 has not been answered yet when both messages are reported again and 4 is opened.
  receive(msg::GS2U_receiveTksMsg{{4, 5}});
  tick(1);
  press("MainMenuPanelDy", "Thanks");
  receive(msg::GS2U_getHelpBoxMsgRet{.m_id = 4});
  tick();
  // This late answer belongs to the take of 5. It must neither close the panel of 4 nor remove 4
  // from the waiting ones.
  receive(msg::GS2U_getHelpBoxAwardRet{});
  EXPECT_TRUE(isOpen("SOSGetThxPanel")) << "those of before were taken";
  press("SOSGetThxPanel", "Btn_Quit");
  forgetSent();
  press("MainMenuPanelDy", "Thanks");
  EXPECT_EQ(sent<msg::U2GS_getHelpBoxMsg>().m_id, 4);
}

TEST_F(Help, TellsWhatTheHelperDidAlsoAfterAQuestion) {
  text("SOS_Damage", "{0}");
  enter(invasion);
  tick(1);
  SOSFightPanel.Open();
  tick();
  receive(msg::GS2U_helpState{.m_state = 1});
  receive(msg::GS2U_myHelpDamage{500});
  receive(msg::GS2U_getHelpDamageInfoRet{.m_list = {{.m_playerName = "Ann"}}});
  detours::cover(0);
  // The damage changes while the panel is covered, so it has to be drawn again on return, with the
  // list of helpers still in place.
  receive(msg::GS2U_myHelpDamage{700});
  detours::uncover();
  EXPECT_EQ(read("SOSPlayerBattlePanel", "Own"), "700");
  EXPECT_TRUE(sees("SOSPlayerBattlePanel", "Helpers/List/0"));
}

TEST_F(Help, CallsAgainstTheBossThatIsFought) {
  opens({364});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{463}}});
  // Property 47 holds the player's guild: a value other than 0 lets the call button show, and 0 at
  // the end hides it.
  receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = 7});
  enter(invasion);
  tick(1);
  MainMenuManager::BattleTeamPanel.Open(false);
  SOSFightPanel.Open();
  headless::fight().boss = 9001;
  receive(msg::GS2U_helpState{.m_state = 1});
  press("SOSPlayerBattlePanel", "Btn_Stop");
  receive(msg::GS2U_cancelHelpRet{});
  receive(msg::GS2U_helpState{});
  forgetSent();
  // Btn_Call appears where Btn_Stop was, so a quick second tap must not send a call; the
  // deliberate press after it does, with the map and the boss being fought.
  tapAgain("SOSPlayerBattlePanel", "Btn_Call");  // it has come up under the player's finger
  EXPECT_TRUE(sentNothing());
  press("SOSPlayerBattlePanel", "Btn_Call");
  EXPECT_EQ(sent<msg::U2GS_requestHelp>(), (msg::U2GS_requestHelp{invasion, 9001}));
  receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = 0});
  EXPECT_FALSE(sees("SOSPlayerBattlePanel", "Btn_Call")) << "no guild hears it any more";
}

}  // namespace
