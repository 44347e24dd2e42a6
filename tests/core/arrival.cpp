/*
 * Plays the ten seconds in which a map loads while the server goes on sending, and checks that
 * records and delays are held until the map is there and then come in order. enters() receives the
 * record that starts the change of map, buys() sends a request with a note for either outcome, and
 * the subscription marks each reply. They all write to told, which came() reads and empties, and
 * tick() moves the time on.
 */
#include "core/arrival.h"

#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/timer.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "host/GameSceneManager.h"
#include "host/GameStates.h"
#include "schema/CommonNotice.h"
#include "schema/DungeonManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"

namespace {

using Reply = msg::GS2U_ResetMainFightCountResult;

// Maps take some seconds to load here, as on a phone, while the server goes on sending.
struct SlowMaps : InGame {
  static constexpr int64_t cave = 3100001;

  // The base is constructed first, so the ten seconds hold for maps that are entered after the
  // login, not for the map of the login itself.
  explicit SlowMaps(void (*give)() = [] {}) : InGame(80, give) { headless::engineFlaws.mapSeconds = 10; }
  // The flaws are shared by all tests, so slow maps would otherwise last into the next one.
  ~SlowMaps() override { headless::engineFlaws = {}; }
  void enters(int64_t map) { receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map}); }
  void buys(int64_t dungeon) {
    send(msg::U2GS_ResetMainFightCount{dungeon}, quietly, {note("then"), note("otherwise")});
  }
  Callback<> note(std::string what) {
    return [this, what] { told += what + " "; };
  }
  std::string came() { return std::exchange(told, ""); }

  std::string told;
  // Declared after told and so destroyed before it, as the handler writes there. Being elsewhere
  // is asked first: such a reply isn't noted as an answer even if it has a request.
  const Subscription hears = message::subscribe<Reply>([this] {
    told += message::isElsewhere()                   ? "elsewhere "
            : asked<msg::U2GS_ResetMainFightCount>() ? "answer "
                                                     : "news ";
  });
};

TEST_F(SlowMaps, LetTheWorldWait) {
  message::setPlace(7);  // the player is on a screen that closes with the old map
  enters(cave);
  tick(1);
  timer::delay(2, note("delay"));
  buys(5);
  receive(Reply{});
  tick(8);
  // The same purchase is still under way, so this press sends nothing and leaves no note: the
  // second reply counts as news.
  buys(5);
  EXPECT_EQ(came(), "");
  tick(1);
  ASSERT_EQ(GameSceneManager::mapId(), cave);
  // Arrives when the map is there, but the reply from the first second is still told ahead of it.
  // The delay of 2 seconds comes last, with the next tick.
  receive(Reply{});
  EXPECT_EQ(came(), "answer then news ") << "in their order";
  tick();
  EXPECT_EQ(came(), "delay ");
}

TEST_F(SlowMaps, LetNoCountdownPressAButton) {
  CommonNotice::openBattleResult({.closesAfter = 2, .leave = note("leaves")});
  // One of the two seconds is left when the load begins. The nine that follow lie within its ten,
  // so the countdown must stand still.
  tick(1);
  enters(cave);  // the server sends the player to another map
  for (int second = 0; second < 9; ++second) tick(1);
  EXPECT_EQ(came(), "");
}

TEST_F(SlowMaps, MakeNoRequestOld) {
  floatTexts();
  enters(cave);
  buys(5);
  // Ten of the 17 seconds belong to the load and don't count as silence of the server. The seven
  // that remain are too few for giving the request up.
  tick(17);
  EXPECT_EQ(came(), "");
  receive(Reply{});
  EXPECT_EQ(came(), "answer then ");
}

TEST_F(SlowMaps, DontHideWhyThePlayerIsThrownOut) {
  table("ErrorMessage", "ID ErrorString\n143004 Banned");
  enters(cave);
  tick(1);
  receive(Reply{});
  floatTexts();
  receive(msg::GS2U_KickMe{143004});
  EXPECT_EQ(floatTexts(), "Banned");
  GameStates::BackToLogin();
  tick(12);
  EXPECT_EQ(came(), "") << "nobody is there any more whom it concerns";
}

TEST_F(SlowMaps, HearWhatCameBeforeTheConnectionWasLostAsItWas) {
  static MapState<int64_t> here;
  enters(cave);
  *here = 1;
  tick(1);
  buys(5);
  receive(Reply{});
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9, .m_mapDataID = 2000000});
  headless::loseConnection();
  receive(Reply{});
  EXPECT_EQ(came(), "");
  // Entering the same map over the new connection lets out at once what was held, without waiting
  // for the ten seconds to pass.
  enters(cave);
  EXPECT_EQ(came(), "answer then news ") << "the second tells what may have been missed";
  EXPECT_EQ(*here, 1) << "it is the same map";
  tick(11);
  EXPECT_EQ(GameSceneManager::mapId(), cave);
}

// The player isn't let into the map for which they had asked. But the connection is back, and answers count
// again.
TEST_F(SlowMaps, DontKeepTheConnectionFromBeingBack) {
  enters(cave);
  tick(1);
  headless::loseConnection();
  receive(Reply{});
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9, .m_mapDataID = 2000000});
  EXPECT_FALSE(headless::scene().reconnected);
  // Asked after the first reply had arrived but before it was told. That reply stays news all the
  // same; what counts is the order of arrival.
  buys(5);
  receive(Reply{});
  tick(10);
  EXPECT_EQ(came(), "news answer then ");
}

TEST_F(SlowMaps, LetDelaysRunInTheOrderOfTheirMoments) {
  enters(cave);
  // The later one is set first. Both are due before the map is there, so they must be sorted by
  // their moments, as also after a single frame of 300 seconds.
  timer::delay(7, note("hides"));
  timer::delay(2, note("shows"));
  tick(12);
  EXPECT_EQ(came(), "shows hides ");
  timer::delay(7, note("hides"));
  timer::delay(2, note("shows"));
  headless::runFrame(300);  // the phone has slept
  tick();
  EXPECT_EQ(came(), "shows hides ");
}

TEST_F(SlowMaps, AreLeftForTheNextAtOnce) {
  enters(cave);
  tick(1);
  receive(Reply{});
  enters(2000000);
  EXPECT_EQ(came(), "news ");
  // Passes the tenth second of the first load, 1 + 9.5, at which the cave would have appeared,
  // while the second load still has half a second to go.
  tick(9.5);
  EXPECT_EQ(GameSceneManager::mapId(), 2000000) << "the first was on its way";
  EXPECT_TRUE(GameSceneManager::IsLoading());
}

TEST_F(SlowMaps, KeepWhatTheServerSaysAtTheEnd) {
  enters(cave);
  tick(1);
  receive(msg::GS2U_KickMe{99});
  receive(msg::GS2U_KickMe{143009});
  tick(10);
  EXPECT_TRUE(isOpen("PopupUI"));
  EXPECT_EQ(read("NewConfirm", "Content"), "You are somebody else now. Please log in again.");
}

struct SlowLogin : SlowMaps {
  // give sets three seconds in time for the map of the login. The constructor of SlowMaps then
  // sets ten for later ones.
  SlowLogin() : SlowMaps([] { headless::engineFlaws.mapSeconds = 3; }) {}
};
TEST_F(SlowLogin, KnowsWhatThePlayerOwnsBeforeTheMenuOpens) {
  timer::delay(0, note("delay"));
  own(2001, 3);
  EXPECT_EQ(ItemBags::countOf(2001), 3);
  tick(2);
  EXPECT_FALSE(isOpen("NewMainMenuPanel"));
  EXPECT_EQ(came(), "");
  tick(2);
  EXPECT_TRUE(isOpen("NewMainMenuPanel"));
  EXPECT_EQ(came(), "delay ");
}

}  // namespace
