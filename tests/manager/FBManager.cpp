/*
 * Tests which map counts as the current one, which maps may follow it, and what is put off until
 * an arrival. Messages from the server drive everything: the accepted request sets the map, and
 * the later enter result releases what waited. Travel brings small tables of its own, while Fight
 * runs in a started game and watches what the scene was asked to show.
 */
#include "manager/FBManager.h"

#include <algorithm>

#include "core/Module.h"
#include "core/timer.h"
#include "headless/GameStates.h"
#include "schema/FBManager.h"
#include "tests/Game.h"

namespace {

struct Travel : Game {
  Travel() {
    callFeature("FBManager.FBInit");
    // The second column links a map to its row in BackmapNew. From 25 only 999 and 25 can be
    // reached; the empty list of 999 restricts nothing.
    table("Mapsetting", "ID MapAi MapType\n2000000 999 0\n5001 25 1\n5002 20 1\n5003 101 0");
    table("BackmapNew", "ID GotoMapAI\n999 []\n25 [999,25]");
  }
  void enter(int64_t mapId) { receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId}); }
};

TEST_F(Travel, TheCurrentMapIsThatOfTheLastAcceptedEntry) {
  EXPECT_TRUE(FBManager::IsMainCity());
  // The mark outlasts the entry into 5003 and is cleared by the one into 5001.
  FBManager::marks().MainDy_falg = true;
  enter(5003);
  EXPECT_TRUE(FBManager::IsFieldScene());
  EXPECT_TRUE(FBManager::marks().MainDy_falg);
  enter(5001);
  EXPECT_EQ(FBManager::map().ai, 25);
  EXPECT_FALSE(FBManager::marks().MainDy_falg);
  // A result other than 0 is a refusal, so the map stays 5001.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 2000000});
  EXPECT_EQ(FBManager::map().id, 5001);
}

TEST_F(Travel, SomeMapsMustBeLeftFirst) {
  EXPECT_TRUE(FBManager::isCanEnterMap(5002));
  enter(5001);
  EXPECT_TRUE(FBManager::isCanEnterMap(999));
  EXPECT_TRUE(FBManager::isCanEnterMap(5001));
  // The false keeps the refusal silent; the same kind of refusal below tells the player.
  EXPECT_FALSE(FBManager::isCanEnterMap(5003, false));
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(FBManager::isCanEnterMap(5002));
  EXPECT_EQ(floatTexts(), "正在约会，请退出后再前往");
  // 5003 has the value 101, which BackmapNew doesn't list, so the row of 999 applies.
  enter(5003);
  EXPECT_TRUE(FBManager::isCanEnterMap(5001)) << "a map without a row follows the city's";
}

bool asked(std::string_view what) {
  const auto& all = headless::scene().asked;
  return std::find(all.begin(), all.end(), what) != all.end();
}

TEST_F(Travel, WhatWaitsForTheArrivalIsSentOnceAndOnlyForThisAccount) {
  auto later = [] { FBManager::AddDelaySendMessage([] { FBManager::U2GS_GetStageAward(3); }); };
  later();
  // Switching accounts drops what waits, so the arrival after it sends nothing.
  FBManager::SwitchAccount();
  receive(msg::GS2U_EnterMapResult{.m_mapDataID = 5001});
  EXPECT_TRUE(sentNothing());
  later();
  // Even an arrival with a failure result releases the queue, and the next one finds it empty.
  receive(msg::GS2U_EnterMapResult{.m_result = 1, .m_mapDataID = 5001});
  EXPECT_EQ(sent<msg::U2GS_GetStageAward>().m_stage, 3);
  receive(msg::GS2U_EnterMapResult{.m_mapDataID = 5001});
  EXPECT_TRUE(sentNothing());
}

struct Fight : InGame {
  void enter(int64_t mapId) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId});
    tick();
  }
};

TEST_F(Fight, TheStartOfAFightIsAnnouncedAnewAndNeverOnTheNextMap) {
  enter(2370001);
  auto startsIn = [&](int64_t seconds) {
    // The server tells the moment of the start, not the seconds that remain.
    receive(msg::GS2U_dungeons_map_state{1, static_cast<int64_t>(timer::time()) + seconds});
  };
  startsIn(30);
  // Replaces the first start: after six seconds 4 remain, where the first would still leave 24.
  startsIn(10);
  tick(6);
  EXPECT_TRUE(std::any_of(headless::scene().asked.begin(), headless::scene().asked.end(),
                          [](auto& what) { return what.starts_with("ShowStartCountDown"); }));
  startsIn(10);
  enter(2000000);
  tick();
  // Forgets what was asked before the map change, so that only a countdown surviving it could show
  // in the next 12 seconds.
  headless::scene().asked.clear();
  tick(12);
  EXPECT_TRUE(std::none_of(headless::scene().asked.begin(), headless::scene().asked.end(),
                           [](auto& what) { return what.starts_with("ShowStartCountDown"); }));
}

TEST_F(Travel, AMapThatIsEnteredAgainAfterALostConnectionResumes) {
  enter(5001);
  // Entering the same map resumes only as a reconnection, so the flag is set between the two
  // entries.
  headless::scene().reconnected = true;
  enter(5001);
  EXPECT_TRUE(asked("HeartResume"));
}

}  // namespace
