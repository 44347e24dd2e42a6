/*
 * Checks what entering a map sets off: which panel or feature answers, when interrupted travel
 * resumes, and what remains once the player has left. The Maps tests use fake features whose calls
 * are appended as lines to the shared text asked, so comparing one string checks the calls and
 * their order at once. The AllMaps tests walk through a generated table with one map for each pair
 * of MapAi and kind, first for missing features, then for leftovers. The last test feeds server
 * messages to a player who stands on a different map.
 */
#include "core/codec.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/GameSceneManager.h"
#include "host/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "shared/dungeons/DungeonManager/DungeonManagerPrivate.h"
#include "shared/ways/FindWayManager.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

using fakeFeatures::answer, fakeFeatures::asked, fakeFeatures::FakeFeature;

constexpr char path[] = "tests/features/maps";
// A call to a fake shows up in asked as the method's name and its argument, if there is one, such
// as "OnShowGuide 70".
const FakeFeature<1> abyss(path, "AbysmalSeaChiefManager", "OpenAbysmalSeaChiefBattlePanel");
const FakeFeature<1> relic(path, "RelicChiefManager", "OpenRelicChiefBattlePanel");
const FakeFeature<1> guide(path, "GuideTask", "OnShowGuide");

const FakeFeature<1> flameDemon(path, "YanMoGuideManager", "SetBossid64");
const FakeFeature<1> voices(path, "GameSoundNoticeManager", "BossCreat");
const FakeFeature<1> border(path, "BorderInvasionManager", "EnterMapCamp");

struct Maps : Game {
  Maps() {
    headless::start();
    LoadScript(path);
    // This variable outlives a test, so the 1 that the border test leaves in it must not reach the
    // next one.
    answer = 0;
  }

  std::string enter(int64_t map) {  // the player is on the way to this map, and goes on once it has loaded
    DungeonManager::mutableMap().id = map;
    FindWayManager::continueOnArrival({.mapId = map, .arrived = [] { asked += "goes on\n"; }});
    GameSceneManager::LoadScene(map, false, 0, 0);
    // Drops what the load call itself has set off, so the result shows just what the first tick
    // brings. Afterwards asked keeps growing, and a test may tick on and compare it again.
    asked.clear();
    tick();
    return asked;
  }
};

TEST_F(Maps, GoToTheFeatureThatOwnsThem) {
  // The expected text is in order: with MapAi 31 and kind 11 the relic panel opens before travel
  // goes on. The empty text of MapAi 6 means that travel is still held back after the first tick.
  struct {
    int64_t ai, kind;
    std::string asked;
    int64_t answer = 0;
  } const maps[] = {
      {105, 0, "goes on\n"},
      {16, 0, "goes on\n"},  // nobody's
      {6, 0, ""},
      {115, 0, "goes on\n"},
      {31, 0, "OpenAbysmalSeaChiefBattlePanel\ngoes on\n"},
      {31, 11, "OpenRelicChiefBattlePanel\ngoes on\n"},
      {31, 5, "goes on\n"},
  };
  std::string settings = "ID MapAi MapAi1_Type";
  // A map's id is its row's index plus 100, so {31, 11} at index 5 becomes the table row "105 31
  // 11". The loop below finds the id in the same way.
  for (const auto& map : maps) settings += str("\n", &map - maps + 100, " ", map.ai, " ", map.kind);
  table("Mapsetting", settings);
  for (const auto& map : maps) EXPECT_EQ(enter(&map - maps + 100), map.asked) << map.ai << " " << map.kind;
}

// A rule for one kind of a map wins over the usual rule, whichever is declared first.
TEST_F(Maps, OfTheStoryShowTheWayOrTheFirstBoss) {
  // Maps 1 and 2 share MapAi 1, so the difference between their panels has to come from
  // MapAi1_Type.
  table("Mapsetting", "ID MapAi MapAi1_Type\n1 1 6\n2 1 3\n3 999 0");
  const std::string_view way = "MainLineInfoAndStarPanel", boss = "TheOmenBossStatePanel";
  enter(1);
  tick();
  EXPECT_TRUE(isOpen(boss) && !isOpen(way));
  // Map 3 has another MapAi, so map 2 isn't entered straight from a map of its own sort.
  enter(3);
  enter(2);
  tick();
  EXPECT_TRUE(isOpen(way) && !isOpen(boss));
}

TEST_F(Maps, BelongToTheDemonSquareWhileItIsAGuide) {
  // MapAi is 1 as on the story's maps, yet this map id has to bring up the demon square's panel.
  table("Mapsetting", "ID MapAi\n2910002 1");
  EXPECT_EQ(enter(2910002), "goes on\n");
  EXPECT_TRUE(isOpen("DemonSquareBattleInfoPanel"));
}

TEST_F(Maps, WithoutASettingStillLetTravelGoOn) {
  EXPECT_EQ(enter(123), "goes on\n");
  EXPECT_TRUE(logged("no setting of map 123"));
}

TEST_F(Maps, ExplainThemselvesOnceAwayFromTheCity) {
  table("Mapsetting", "ID MapAi\n1 999\n2 14\n3 15");
  // The ID here matches a map's MapAi: map 2 has 14 and leads to guide 70, map 3 has 15 and leads
  // to guide 71.
  table("FunctionGuide", "ID GuideLV GuideNum Level\n14 [[1,9]] 70 20\n15 [[1,9]] 71 0");
  enter(2);
  tick();
  press("TeachBasePanel", "Btn_Quit");
  EXPECT_EQ(asked, "goes on\nOnShowGuide 70\n");
  // Map 3 is left for map 1 before its guide has come. If that first visit's guide were still
  // pending, the last comparison would find a second "OnShowGuide 71".
  EXPECT_EQ(enter(3), "goes on\n");
  enter(1);
  EXPECT_EQ(enter(3), "goes on\n");
  tick(3);
  EXPECT_EQ(asked, "goes on\nOnShowGuide 71\n") << "too high a level for the explanation";
}

TEST_F(Maps, TellWhatHappensBeforeFeaturesActOnIt) {
  asked.clear();
  auto listening = eventHub::subscribe(
      "OnMonsterCreate", [](const Value& id) { asked += str(id.whole(), " is there\n"); });
  // The listener and BossCreat get the first value, SetBossid64 the second. The listener's line
  // has to stand first, as subscribers may not hear of a monster after the features do.
  callByPath("HostInfoToScript.OnMonsterCreate", std::array<Value, 2>{1305006, 77});
  EXPECT_EQ(asked, "1305006 is there\nSetBossid64 77\nBossCreat 1305006\n");
}

TEST_F(Maps, TakeMonstersOfTheBorderForFriendsOfTheUnion) {
  table("Mapsetting", "ID MapAi\n9 998");
  enter(9);
  auto appears = [](Value monster) {
    // Cleared first, so that the result holds the requests for this monster alone.
    headless::scene().hostRequests.clear();
    callByPath("HostInfoToScript.OnMonsterEntityInited", std::array{monster});
    return headless::scene().hostRequests;
  };
  const Value monster = Value::object(Entity{5});
  answer = 2;
  EXPECT_EQ(appears(monster).size(), 0);
  answer = 1;
  // The answer is now the one that makes a friend, so it is the empty value that must keep the
  // host from being asked.
  EXPECT_EQ(appears({}).size(), 0);
  EXPECT_EQ(
      appears(monster), (std::vector<std::string>{
                            "ServerID 1 of 5", "CheckEntity 5", "EnableHUD 5 false", "EnableHUD 5 true"}));
}

// Builds one map for each MapAi from 1 to 998 and each of six kinds. The id is ai * 100 + kind:
// MapAi 31 with kind 11 gives map 3111, of Type 31 % 3 + 1 = 2. Map 7 is the city; it can't
// collide, since the smallest generated id is 100.
struct AllMaps : Game {
  AllMaps() {
    std::string settings = "ID MapAi MapAi1_Type Type\n7 999 0 0";
    for (int64_t ai = 1; ai < 999; ++ai)
      for (int64_t kind : {0, 6, 8, 9, 11, 12}) {
        maps.push_back(ai * 100 + kind);
        settings += str("\n", maps.back(), " ", ai, " ", kind, " ", ai % 3 + 1);
      }
    table("Mapsetting", settings);
    headless::start();
  }
  // In ascending order, as each kind is below 100. LeaveNothingBehind relies on this when it stops
  // at the first id above its limit.
  std::vector<int64_t> maps;
};

TEST_F(AllMaps, AskTheFeaturesForWhatTheyHave) {
  for (int64_t map : maps) {
    GameSceneManager::LoadScene(map, false, 0, 0);
    tick();
  }
  // Gives delayed work of the last maps time to run before the log is searched.
  tick(6);
  EXPECT_FALSE(logged("missing: "));
}

TEST_F(AllMaps, LeaveNothingBehind) {
  GameStates::LoggedIn();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = 80});
  auto enter = [&](int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick();
    receive(msg::GS2U_EnterMapResult{.m_mapDataID = map});
    tick(0.5);
  };
  auto screens = [] {
    // A set of names ignores the order of the screens and counts two of the same name once.
    std::set<std::string> names;
    for (const auto& screen : headless::openScreens()) names.insert(screen.name);
    return names;
  };
  enter(7);
  const auto city = screens();
  constexpr int64_t lastOwned = 11800;
  for (int64_t map : maps) {
    if (map > lastOwned) break;
    enter(map);  // which may explain itself once
    enter(7);
    enter(map);
    // Taken on the second entry, when an explanation that comes once is out of the way and can't
    // spoil the comparison below.
    const std::string fresh = headless::show();
    receive(msg::GS2U_dungeons_map_state{1, static_cast<int64_t>(timer::time()) + 9});
    receive(msg::GS2U_MonsterTotalWave{3});
    headless::loseConnection();
    enter(map);
    receive(msg::GS2U_dungeons_round{1});
    receive(msg::GS2U_dungeons_map_state{3, static_cast<int64_t>(timer::time()) + 9});
    // Turns the id back into its parts: map 3111 reports type 31 and a win, map 3106 type 31 and a
    // defeat, since ai * 100 is even and the kind alone decides.
    receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = map / 100, .m_isWin = map % 2});
    enter(7);
    tick(6);
    // Stops the whole test here, because a screen left open would make the checks of the following
    // maps fail too.
    ASSERT_EQ(screens(), city) << "after map " << map;
    enter(map);
    EXPECT_EQ(headless::show(), fresh) << "the second visit to map " << map;
    enter(7);
  }
}

// The server may tell the result of a fight when the player is on another map by now. Its countdown must not
// lead them out of that one.
TEST_F(InGame, NoFightElsewhereEndsTheStayOnAMap) {
  constexpr int64_t here = 2108001, elsewhere = 2340001;
  auto hasLeft = [] {
    return std::ranges::any_of(headless::net::sentRecords(), [](const headless::Record& sent) {
      return sent.id == msg::U2GS_RequestEnterMap::id;
    });
  };
  for (const RecordType* type : recordTypes()) {
    // The skipped message is the one that moves the player, so it would spoil the premise of
    // staying here.
    if (!type->name().starts_with("GS2U_") || type->id == msg::GS2U_RequestEnterMapResult::id) continue;
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = here});
    tick();
    // Forgets the requests made while arriving, so that hasLeft() sees just those that the message
    // causes.
    forgetSent();
    const auto screens = headless::openScreens().size();
    auto record = type->make();
    // The records are handled by their shape alone, so the field is written through its offset.
    // This needs m_dungeonID to be kept as an int64_t.
    if (const Field* dungeon = type->shape.find("m_dungeonID"))
      *reinterpret_cast<int64_t*>(static_cast<char*>(record.get()) + dungeon->offset) = elsewhere;
    headless::net::receive(type->id, encode(type->shape, record.get()));
    // Runs at least 2 seconds, and up to 100 while the message has more screens open than before,
    // so that a countdown on them can run out.
    for (int seconds = 0; seconds < 2 || (headless::openScreens().size() > screens && seconds < 100);
         ++seconds)
      headless::runFrame(1);
    EXPECT_FALSE(hasLeft()) << type->name();
  }
  logged("in message");  // empty records name what isn't there
}

}  // namespace
