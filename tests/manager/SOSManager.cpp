/*
 * Tests the way from a call for help to the place of the caller, and the conditions for entering
 * each kind of map. A call is answered in steps: the request to help, the server's consent, the
 * request to enter the map, and the walk once the player is there. The fixture sets up one map for
 * each condition and a player of level 80.
 */
#include "manager/SOSManager.h"

#include "core/Module.h"
#include "host/Walking.h"
#include "manager/FBManager.h"
#include "manager/MsgManager.h"
#include "manager/PlayerInfo.h"
#include "schema/FBManager.h"
#include "schema/PlayerInfo.h"
#include "tests/Game.h"

using namespace SOSManager;

namespace {

constexpr int64_t invasion = 3100001, boss = 3200001, relicFloor = 3300001, meadow = 3400001;

struct Help : Game {
  Help() {
    table("Mapsetting",
          "ID MapAi MapType MapOpenaction\n3100001 110 1 125\n3200001 101 1 183\n3300001 117 1 340\n"
          "3400001 1 1 0\n2000000 999 0 0");
    // Each kind of map has its conditions in a table of its own; the boss needs level 90, ten more
    // than the player has.
    table("Demon", "ID Entry MapType TimePrize\n3100001 [[1,60]] [1] [3]");
    table("WildBossNew", "ID NeedLevel\n3200001 90");
    table("HolyWarRelic", "ID Consume\n3300001 [[1,1,200],[2,1,50]]");
    table("GuildHelpBase", "ID HelpPres\n125 10");
    table("GuildHelpPres", "ID PresLimit\n0 100");
    text("Yuehui_text8", "level {0}");
    callFeature("FBManager.FBInit");
    MsgManager::initGlobalMsg();
    receive(msg::PlayerBaseInfo{.m_id = 1001, .m_level = 80});
  }
  void enter(int64_t mapId) { receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId}); }
};

TEST_F(Help, TakesThePlayerToTheCall) {
  const msg::SOSData call{.m_help_id = 4, .m_map_data_id = invasion, .m_x = 3, .m_y = 5};
  ReqGoHelp(call);
  EXPECT_EQ(sent<msg::U2GS_respondHelp>().m_help_id, 4);
  // The default result is consent, and only then is the map asked for.
  receive(msg::GS2U_respondHelpRet{});
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, invasion);
  EXPECT_EQ(currSOSData()->m_help_id, 4);

  enter(invasion);
  EXPECT_EQ(FBManager::map().id, invasion);
  // On the right map no entry is requested; the player walks to the position in the call.
  ReqGoHelp(call);  // the player is there already
  receive(msg::GS2U_respondHelpRet{});
  tick(), tick();
  EXPECT_EQ(LocalPlayer::place(), (LocalPlayer::Place{3, 5}));

  receive(msg::GS2U_helpState{1});
  // The numbers are hits used and hits allowed. At 3 of 3 only a helper may go on; at 2 of 3
  // anyone may.
  EXPECT_FALSE(CanNotHitBoss(3, 3));  // who helps fights on
  receive(msg::GS2U_helpState{2});
  EXPECT_FALSE(isHelpState());
  EXPECT_TRUE(CanNotHitBoss(3, 3));
  EXPECT_FALSE(CanNotHitBoss(2, 3));
}

TEST_F(Help, AsksWhatTheMapNeeds) {
  EXPECT_TRUE(IsEnterPass(invasion, true));
  EXPECT_FALSE(IsEnterPass(boss, false));
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(IsEnterPass(boss, true));
  EXPECT_EQ(floatTexts(), "level 90");
  EXPECT_TRUE(IsEnterPass(relicFloor, false));  // one group is enough
  EXPECT_TRUE(IsEnterPass(meadow, false));
  // A map without a row in Mapsetting can't be entered.
  EXPECT_FALSE(IsEnterPass(5, false));
  EXPECT_EQ(GetHelpAward(125), 10);
}

}  // namespace
