/*
 * Checks the ruins, whose bosses and finds come from a config row picked by map and weekday. The
 * fixture sets the clock to a Monday, logs in and opens the feature at stage 3 of the world
 * server. Tests then pass in lists and changes from the server, press buttons and compare
 * requests, panels and stored lists. Following something changes the stored list only once the
 * server has agreed.
 */
#include "features/wars/ruins/StarrySkyRuinsManager.h"

#include "core/timer.h"
#include "schema/DungeonManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/LoggedIn.h"

using namespace StarrySkyRuinsManager;

namespace {

struct Ruins : LoggedIn {
  static constexpr int64_t steppe = 2110135, lake = 2110136, day = 86400, monday = 1704067200;

  Ruins() {
    table("Mapsetting", "ID MapAi Type Name\n2000000 999 0 City\n2110135 6 3 Steppe\n2110136 6 3 Lake");
    // The digit after the underscore is the weekday, 1 for Monday. The steppe has a second row for
    // Tuesday, in which boss 305 has moved to 40, 41 and boss 101 is gone.
    table(
        "StarrySkyRuins",
        "MapID Index BossBorn CollectionBorn\n2110135 2110135_1 [[0,305,10,11],[0,101,20,21]] [[2,7],[1,8]]\n"
        "2110136 2110136_1 [[0,204,30,31]] []\n2110135 2110135_2 [[0,305,40,41]] [[1,7]]");
    table("FunctionFore", "ID Oder TimeStart TimeEnd\n361 1 36000 79200");
    table("MonsterBase", "ID Name MonsterType\n101 Mole 10\n204 Bat 3\n305 Worm 10");
    timer::set_cur_ser_time(monday);
    logIn();
    opens({361});
    ServerSwitchManager::setSwitch(460, true);
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 3});
  }
};

TEST_F(Ruins, ChangeWithTheWeekday) {
  EXPECT_EQ(maps(), (List<int64_t>{steppe, lake}));
  EXPECT_EQ(placeOfBoss(steppe, 305), (LocalPlayer::Place{10, 11}));
  EXPECT_EQ(placeOfBoss(lake, 305), LocalPlayer::Place());
  EXPECT_FALSE(isHighGrade(steppe, 8));
  EXPECT_TRUE(isHighGrade(steppe, 7));
  timer::set_cur_ser_time(monday + day);
  EXPECT_EQ(placeOfBoss(steppe, 305), (LocalPlayer::Place{40, 41}));
  // Tuesday's row gives find 7 a 1, but the 2 of Monday was seen first and is remembered. The
  // check on Monday must therefore come before the clock moves.
  EXPECT_TRUE(isHighGrade(steppe, 7)) << "once found, it stays so";
  EXPECT_EQ(placeOfBoss(steppe, 101), LocalPlayer::Place());
}

TEST_F(Ruins, OpenAsTheWorldServerGrows) {
  auto jump = [this] {
    int backs = 0;
    UIJumpManager::jumpToFunction(361, {.back = [&] { ++backs; }});
    tick();
    return str(backs, isOpen("StarrySkyRuinsPanel") ? " ruins" : " none ", floatTexts());
  };
  // Stage 2 undoes the fixture's stage 3: the tab is missing, and the jump calls back once and
  // shows a text. At 3 the panel opens and the callback stays uncalled.
  for (int64_t stage : {2, 3}) {
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = stage});
    WorldServerManager::panel.Open();
    EXPECT_EQ(sees("WorldServerMainPanel", "Tabs/btn_4"), stage == 3);
    WorldServerManager::panel.Close();
    EXPECT_EQ(jump(), stage == 3 ? "0 ruins" : "1 none This isn't open yet.");
  }
}

TEST_F(Ruins, FollowWhatThePlayerChooses) {
  WorldServerManager::panel.Open(4, {}, lake);
  sent<msg::U2GS_GetHolyRuinsUI>();
  receive(msg::GS2U_GetHolyRuinsUIRet{
      .m_boss_list = {{steppe, 305, 50, 1}, {lake, 204, 60, 0}},
      .m_collection_list = {{steppe, 7}, {steppe, 8}}});
  EXPECT_EQ(column("StarrySkyRuinsPanel", "Bosses", "Name"), "Bat");
  press("StarrySkyRuinsPanel", "Maps/0");
  EXPECT_EQ(column("StarrySkyRuinsPanel", "Bosses", "Name"), "Worm");
  press("StarrySkyRuinsPanel", "Finds/1/Btn_Follow");
  const auto request = sent<msg::U2GS_HolyRuinsAttention>();
  EXPECT_EQ(request, (msg::U2GS_HolyRuinsAttention{steppe, collectable, 8, 1}));
  // The answer names no find, so it is applied to the request that is waiting: find 8 becomes
  // followed, find 7 stays as it was.
  receive(msg::GS2U_HolyRuinsAttentionRet{});
  EXPECT_EQ(overview().m_collection_list[1].m_is_attention, 1);
  EXPECT_TRUE(sees("StarrySkyRuinsPanel", "Maps/0/Followed"));
  EXPECT_FALSE(sees("StarrySkyRuinsPanel", "Maps/1/Followed"));
  EXPECT_EQ(overview().m_collection_list[0].m_is_attention, 0);
  press("StarrySkyRuinsPanel", "Bosses/0/Btn_Follow");
  EXPECT_EQ(sent<msg::U2GS_HolyRuinsAttention>().m_is_attention, 0);
  // A refusal leaves the stored 1, although the request asked for 0.
  receive(msg::GS2U_HolyRuinsAttentionRet{.m_err_code = 4});
  EXPECT_EQ(overview().m_boss_list[0].m_is_attention, 1) << "refused";
  press("StarrySkyRuinsPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, steppe);
}

TEST_F(Ruins, ListWhatIsThere) {
  enter(steppe);
  msg::GS2U_HolyRuinsInfoSync all;
  all.m_boss_list = {{305, 0, 50}, {101, 9, 40}, {204, 0, 30}};
  all.m_collection_list = {{7}};
  receive(all);
  msg::GS2U_HolyRuinsInfoUpdate news;
  // The update raises boss 101 to level 41 but doesn't add the unknown 999, so 3 stay stored.
  // bossesHere() leaves out 204, whose MonsterType is 3 and not 10, while the battle list shows it
  // too.
  news.m_boss_list = {{101, 5, 41}, {999, 0, 1}};
  receive(news);
  std::string bosses;
  for (const auto& boss : bossesHere()) bosses += str(boss.bossId, ':', boss.level, ' ');
  EXPECT_EQ(bosses, "101:41 305:50 ") << "those of a kind that the hub lists";
  EXPECT_EQ(ruinsHere().m_boss_list.size(), 3);
  press("StarrySkyRuinsBattleUI", "Bosses/BossStatusBtn");
  EXPECT_EQ(
      column("StarrySkyRuinsBattleUI", "Bosses/Panel/ScrollView/Grid", "Name"),
      "Mole (Lv. 41)|Bat (Lv. 30)|Worm (Lv. 50)");
}

TEST_F(Ruins, TellWhatBossesHaveDropped) {
  showDrops(BossHuntManager::HolyWarRelics);
  EXPECT_EQ(sent<msg::U2GS_getDemonsDropMsg>().m_type, 9);
  showDrops(BossHuntManager::StarryRuins);
  EXPECT_EQ(sent<msg::U2GS_getDemonsDropMsg>().m_type, 10);
  // The placeholders {1}, {2} and {3} take the player, the item and the name that MonsterBase
  // gives boss 305.
  text("StarrySkyRuinsPanel_Drop", "{1}: {2} of {3}");
  receive(msg::GS2U_sendDemonsDropMsg{{{305, monday, "Tom", "a ring"}}});
  tick();
  EXPECT_EQ(read("CommonRecordPanel", "Lines/0/Text"), "Tom: a ring of Worm");
}

}  // namespace
