/*
 * Sends requests and receives records over the headless network, and checks when a request goes
 * out, is held, repeated or turned away, and which callback follows it. Once sent, a request is
 * under way until its reply, a general refusal, about ten seconds of silence or a lost connection
 * ends it. One that costs nothing may be held or asked again; one that costs something goes out
 * once or not at all. Handlers and callbacks write to the shared heard, sentNames() takes what
 * went out, and tick() moves the time on.
 */
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/start.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/InspireManager.h"
#include "schema/MSG_LS2User.h"
#include "schema/MSG_xy.h"
#include "schema/StoryDungeonManager.h"
#include "tests/Game.h"

namespace {

std::vector<std::string> heard;
void first(const msg::LS2U_LoginResult& result) { heard.push_back("first " + result.m_msg); }
void fails(const msg::LS2U_LoginResult&) { throw std::runtime_error("second fails"); }
void third(const msg::LS2U_LoginResult& result) { heard.push_back("third " + result.m_msg); }
void other(const msg::GS2U_AFCreateRoomRet&) { heard.push_back("room"); }

class Messages : public Game {
 protected:
  Messages() { heard.clear(); }
  // Takes the records away as it reads them, so each call tells what went out since the one
  // before. Some tests call it just to start from nothing.
  std::vector<std::string> sentNames() {
    std::vector<std::string> names;
    for (const auto& record : std::exchange(headless::net::sentRecords(), {}))
      names.emplace_back(findRecord(record.id)->name());
    return names;
  }
  static constexpr uint16_t id = msg::LS2U_LoginResult::id;
};

using Names = std::vector<std::string>;

TEST_F(Messages, ReachEveryHandlerInOrder) {
  EXPECT_EQ(message::hook(0), Value());
  EXPECT_EQ(message::hook(id), Value(false));  // the record has no handler
  const Handlers handlers{first, fails, third, other};
  handlers.reg();
  // Binding them twice changes nothing: each handler hears the record once. The one that throws is
  // logged, and third still runs.
  handlers.reg();
  receive(msg::LS2U_LoginResult{.m_msg = "hello"});
  EXPECT_EQ(heard, (Names{"first hello", "third hello"}));
  EXPECT_TRUE(logged("second fails"));

  message::unreg(id);  // takes away all handlers; the next login binds them again
  receive(msg::LS2U_LoginResult{});
  handlers.reg();
  receive(msg::GS2U_AFCreateRoomRet{});
  receive(msg::LS2U_LoginResult{.m_msg = "again"});
  EXPECT_EQ(heard, (Names{"first hello", "third hello", "room", "first again", "third again"}));
}

TEST_F(Messages, HandlersHearFromTheLoginToTheLogoutByThemselves) {
  const Handlers own{other};
  // The + turns the lambda into a plain function pointer. These handlers are bound and unbound by
  // hand, and regAll() then leaves them alone, so that "apart" is not heard.
  const Handlers apart{+[](const msg::GS2U_AFCreateRoomRet&) { heard.push_back("apart"); }};
  apart.reg();
  apart.unreg();
  receive(msg::GS2U_AFCreateRoomRet{});
  EXPECT_TRUE(headless::log::holds("nobody hears GS2U_AFCreateRoomRet"));
  Handlers::regAll();
  Handlers::regAll();
  receive(msg::GS2U_AFCreateRoomRet{});
  Handlers::unregAll();
  receive(msg::GS2U_AFCreateRoomRet{});
  EXPECT_EQ(heard, Names{"room"});
}

TEST_F(Messages, ARecordThatLiesReachesNobody) {
  const Handlers handlers{first};
  handlers.reg();
  std::string bytes = encode(msg::LS2U_LoginResult{.m_account = "mira", .m_msg = "hello"});
  // Lacks the last byte. Neither this record nor the next may reach the handler in part.
  headless::net::receive(id, bytes.substr(0, bytes.size() - 1));
  bytes[4] = '\x7f';  // the length of the account's name: too long
  headless::net::receive(id, bytes);
  EXPECT_EQ(heard, Names{});
  EXPECT_TRUE(logged("no LS2U_LoginResult"));
}

TEST_F(Messages, WaitUntilTheGameServerIsReady) {
  headless::net::setReady(false);
  // This request and the next are held until the game server is ready, while U2LS_Login goes out
  // at once.
  send(msg::U2LS_Return_ReLogin{.m_account = "mira"});
  send(msg::C2S_PlayerUseSkill{.m_skillId = 7});
  send(msg::U2LS_Login{});
  EXPECT_EQ(sentNames(), Names{"U2LS_Login"});
  EXPECT_TRUE(headless::net::isWaiting());
  receive(msg::LS2U_LoginResult{});  // the wait panel closes, though the record has no handler
  EXPECT_FALSE(headless::net::isWaiting());

  message::sendcachemsg();  // the game server isn't ready yet
  EXPECT_EQ(sentNames(), Names{});
  // Sends what was held, in the order in which it was asked. The sendcachemsg() below finds
  // nothing left, so nothing goes out twice.
  headless::net::setReady(true);
  EXPECT_EQ(sentNames(), (Names{"U2LS_Return_ReLogin", "C2S_PlayerUseSkill"}));
  EXPECT_FALSE(headless::net::isWaiting());  // the requests that were held await no reply
  message::sendcachemsg();
  EXPECT_EQ(sentNames(), Names{});
}

TEST_F(Messages, WhatIsAskedAgainAndAgainWithoutAConnectionGoesOutOnce) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  std::vector<int64_t> answered;
  const auto hears = message::subscribe<Reply>([&] {
    answered.push_back(
        asked<msg::U2GS_ResetMainFightCount>().value_or(msg::U2GS_ResetMainFightCount{}).m_dungeonID);
  });
  headless::net::setReady(false);
  for (int second = 0; second < 120; ++second) {
    send(msg::U2GS_ResetMainFightCount{5}, quietlyForFree);
    if (second < 2) send(msg::U2GS_ResetMainFightCount{6}, quietlyForFree);
    tick(1);
  }
  headless::net::setReady(true);
  EXPECT_EQ(sentNames().size(), 2u);
  // 6 was last asked for in the second round and 5 up to the end, so 6 goes out first and is
  // answered first. The third reply finds no request and gives the default 0.
  for (int i = 0; i < 3; ++i) receive(Reply{});
  EXPECT_EQ(answered, (std::vector<int64_t>{6, 5, 0})) << "also what was given up meanwhile";
}

TEST_F(Messages, ASilentServerHoldsThePlayerUpForAWhileOnly) {
  send(msg::U2LS_Login{});
  // The limit lies between 9 and 11 seconds. When it has passed, the panel closes and a text tells
  // the player.
  tick(9);
  EXPECT_TRUE(headless::net::isWaiting());
  tick(2);
  EXPECT_FALSE(headless::net::isWaiting());
  EXPECT_FALSE(floatTexts().empty());
}

TEST_F(Messages, APhoneThatSleptHearsTheAnswerWithTheNextFrame) {
  std::string followed;
  send(msg::U2GS_MopUpCopyMap{5}, {[&] { followed += "then"; }, [&] { followed += "otherwise"; }});
  // One frame of 300 seconds is far beyond the limit. The request must not be given up within it,
  // because the reply may be waiting for the next frame.
  headless::runFrame(300);
  receive(msg::GS2U_MopUpCopyMapResult{});
  EXPECT_EQ(followed, "then");
  EXPECT_EQ(floatTexts(), "");
}

// A request that costs something. Its answer doesn't tell for which dungeon it was.
bool reset(int64_t dungeonId) { return send(msg::U2GS_ResetMainFightCount{dungeonId}, quietly); }

TEST_F(Messages, APurchaseGoesOutOnceOrNotAtAll) {
  headless::net::setReady(false);
  // A purchase isn't held for later. It is refused at once with a text, and nothing goes out when
  // the server is ready again.
  EXPECT_FALSE(reset(5));
  EXPECT_EQ(floatTexts(), "There is no connection to the server");
  headless::net::setReady(true);
  EXPECT_EQ(sentNames(), Names{});

  EXPECT_TRUE(reset(5));
  EXPECT_FALSE(reset(6)) << "it doesn't matter what for";
  EXPECT_TRUE(send(msg::U2GS_MopUpCopyMap{5}));
  receive(msg::GS2U_ResetMainFightCountResult{});
  EXPECT_TRUE(reset(6));
  // These are 5, the U2GS_MopUpCopyMap, which another purchase doesn't keep back, and 6 after the
  // reply. The 6 that was turned away is not among them.
  EXPECT_EQ(sentNames().size(), 3u);
  EXPECT_FALSE(reset(6));
  tick(11);
  EXPECT_TRUE(reset(6)) << "the answer was lost";
  EXPECT_FALSE(reset(6));
  eventHub::emit("ioc_reconnect");
  EXPECT_TRUE(reset(6));
}

TEST_F(Messages, AGeneralRefusalEndsEveryWait) {
  send(msg::U2GS_MopUpCopyMap{5});
  reset(5);
  EXPECT_TRUE(headless::net::isWaiting());
  EXPECT_FALSE(reset(5));
  receive(msg::GS2U_GenErrorNotify{});
  EXPECT_FALSE(headless::net::isWaiting());
  // The refusal doesn't say which request it meant. The panel closes at once, but the purchase
  // stays locked for a while: still after 1 second, no longer after 2.5.
  tick(1);
  EXPECT_FALSE(reset(5)) << "something else may have been refused";
  tick(1.5);
  EXPECT_TRUE(reset(5));
}

TEST_F(Messages, AfterAGeneralRefusalNothingIsPaidTwice) {
  const msg::U2GS_ResetMainFightCount five{5}, six{6};
  using Reply = msg::GS2U_ResetMainFightCountResult;
  using News = msg::GS2U_BuyDungeonCountResult;
  // With news set, the purchase is over when both its reply and the record with the new count have
  // come.
  auto buys = [&] { return send(five, Awaited{.news = News::id, .quietly = true}); };
  buys();
  receive(msg::GS2U_GenErrorNotify{});  // of something else
  // The reply shows that the refusal meant something else. So the purchase isn't let go after the
  // usual short while, not even after 3 seconds, but waits for its news.
  receive(Reply{});
  tick(3);
  EXPECT_FALSE(buys()) << "its count is still the old one";
  receive(News{});
  EXPECT_TRUE(buys());
  receive(News{});
  receive(Reply{});
  tick(1);

  // each lets several equal requests be under way together. After a general refusal an equal one
  // has to wait for a while, but one with other content may go out at once.
  EXPECT_TRUE(send(five, each) && send(five, each));
  receive(msg::GS2U_GenErrorNotify{});
  EXPECT_FALSE(send(five, each)) << "perhaps it was that bet, perhaps not";
  EXPECT_TRUE(send(six, each)) << "another one is meant as well";
  tick(2.5);
  EXPECT_TRUE(send(five, each));
}

const After tells{[] { heard.push_back("then"); }, [] { heard.push_back("otherwise"); }};
void saysNo(const msg::GS2U_ResetMainFightCountResult& reply) {
  // Marks the reply as a refusal while it is being handled, so that otherwise follows instead of
  // then. The handler must do this before it returns.
  if (reply.m_errorCode) message::refuse();
  heard.push_back("reply");
}

TEST_F(Messages, OneThingFollowsARequest) {
  const Handlers handlers{saysNo};
  handlers.reg();
  using Reply = msg::GS2U_ResetMainFightCountResult;
  struct Case {
    const char* what;
    Function<void()> happens;
    Names heard;
  };
  // Each case ends the request in another way. The last three must call nothing at that moment: a
  // clock set forward by an hour isn't an hour of silence, and callbacks of an old map or another
  // player must not run.
  const Case cases[] = {
      {"accepted", [this] { receive(Reply{}); }, {"reply", "then"}},
      {"refused", [this] { receive(Reply{.m_errorCode = 5}); }, {"reply", "otherwise"}},
      {"something is refused", [this] { receive(msg::GS2U_GenErrorNotify{}); }, {"otherwise"}},
      {"silence", [this] { tick(10.5); }, {"otherwise"}},
      {"the clock is set", [] { timer::set_cur_ser_time(timer::time() + 3600); }, {}},
      {"another map", [] { AnyModuleState::renewMap(); }, {}},
      {"somebody else", [] { AnyModuleState::renewAccount(); }, {}}};
  // Goes through the cases with a request that costs something and with one that is free.
  for (bool once : {false, true})
    for (const Case& one : cases) {
      heard.clear();
      if (once) send(msg::U2GS_ResetMainFightCount{5}, quietly, tells);
      else send(msg::U2GS_ResetMainFightCount{5}, forFree, tells);
      one.happens();
      EXPECT_EQ(heard, one.heard) << one.what;
      receive(Reply{});  // the answer comes late, or once more
      tick(70);
      // A late reply and 70 seconds must not call a second callback. Where the case itself called
      // none, the reply may still lead to one or to nothing: the number expected is then the size
      // of heard without its one "reply".
      EXPECT_EQ(
          std::ranges::count(heard, "then") + std::ranges::count(heard, "otherwise"),
          one.heard.empty() ? heard.size() - 1 : 1)
          << one.what;
    }
}

TEST_F(Messages, OnAnotherMapOnlyWhatIsTakenBackFollowsAndOpensNothing) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  const Handlers handlers{saysNo};
  handlers.reg();
  auto tellsWhere = [] { heard.push_back(message::isElsewhere() ? "elsewhere" : "here"); };
  const auto hears = message::subscribe<msg::GS2U_MopUpCopyMapResult>(tellsWhere);
  // The way back sends a request of its own, to see whether that belongs to the same place as the
  // request it follows.
  const After takesBack{
      [] { heard.push_back("then"); },
      [=] {
        tellsWhere();
        send(msg::U2GS_MopUpCopyMap{5});
      }};
  for (bool isMoved : {false, true}) {
    const std::string where = isMoved ? "elsewhere" : "here";
    send(msg::U2GS_ResetMainFightCount{5}, takesBack);
    if (isMoved) AnyModuleState::renewMap();
    receive(msg::GS2U_GenErrorNotify{});
    // On the old map this new request shows the wait panel. After a move it must not hold the
    // player up.
    EXPECT_EQ(headless::net::isWaiting(), !isMoved);
    receive(msg::GS2U_MopUpCopyMapResult{});
    EXPECT_EQ(std::exchange(heard, {}), (Names{where, where})) << "what it asks for belongs there, too";
    // Lets the lock that follows a general refusal run out, so that the next round can send again.
    tick(3);
  }
  send(msg::U2GS_ResetMainFightCount{5}, takesBack);
  AnyModuleState::renewMap();
  // Success on another map calls no then: the handler hears the reply, and that is all.
  receive(Reply{});
  EXPECT_EQ(heard, Names{"reply"});
}

TEST_F(Messages, ALostConnectionAsksAgainWhatCostsNothing) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  send(msg::U2GS_ResetMainFightCount{5}, quietlyForFree, tells);
  // The free request goes out a second time and its callbacks stay, so the reply still leads to
  // then. The purchase below isn't repeated and ends with otherwise.
  eventHub::emit(message::reconnected);
  EXPECT_EQ(heard, Names{});
  EXPECT_EQ(sentNames().size(), 2u);
  receive(Reply{});
  EXPECT_EQ(std::exchange(heard, {}), Names{"then"});
  send(msg::U2GS_ResetMainFightCount{5}, quietly, tells);
  eventHub::emit(message::reconnected);
  EXPECT_EQ(std::exchange(heard, {}), Names{"otherwise"});
  EXPECT_EQ(sentNames().size(), 1u);
  headless::net::setReady(false);
  send(msg::U2GS_ResetMainFightCount{5}, quietly, tells);
  EXPECT_EQ(std::exchange(heard, {}), Names{"otherwise"});
  EXPECT_FALSE(floatTexts().empty());
}

TEST_F(Messages, WhatCostsGoesOutOnceHoweverManyAreUnderWay) {
  const msg::U2GS_ResetMainFightCount five{5};
  for (int i = 0; i < 2; ++i) send(five, each, tells);
  EXPECT_EQ(sentNames().size(), 2u);
  // Ends both requests, each with its own otherwise, and sends neither again.
  eventHub::emit(message::reconnected);
  EXPECT_EQ(std::exchange(heard, {}), (Names{"otherwise", "otherwise"}));
  headless::net::setReady(false);
  EXPECT_FALSE(send(five, each, tells));
  EXPECT_EQ(floatTexts(), "There is no connection to the server");
  headless::net::setReady(true);
  EXPECT_TRUE(sentNothing()) << "the server may have taken the first ones";
}

TEST_F(Messages, WhoeverPressesBeforeTheLastOneIsOverIsToldSo) {
  reset(5);
  reset(5);
  EXPECT_EQ(floatTexts(), "") << "it is on its way";
  reset(6);
  EXPECT_EQ(floatTexts(), "The last one isn't over yet.");
  // This request shows the wait panel, and while it is open a turned away press needs no text.
  send(msg::U2GS_MopUpCopyMap{5});
  reset(6);
  EXPECT_EQ(floatTexts(), "") << "they see that they have to wait";
  receive(msg::GS2U_GenErrorNotify{});
  floatTexts();
  // Before the refusal a second press for 5 was passed over in silence. Now that it is unclear
  // what became of the first one, the player is told.
  reset(5);
  EXPECT_EQ(floatTexts(), "The last one isn't over yet.");
}

TEST_F(Messages, WhoeverIsOnTheWayToAMapPaysForNoOther) {
  // Two different records, but both lead to a map, so the second is turned away while the first is
  // under way. A refused entry ends this. holdNobodyUp() comes first so that the text is shown.
  send(msg::U2GS_EnterCopyMap{5});
  message::holdNobodyUp();
  send(msg::U2GS_EnterExceCopyMap{6});
  EXPECT_EQ(sentNames(), Names{"U2GS_EnterCopyMap"});
  EXPECT_EQ(floatTexts(), "The last one isn't over yet.");
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 3});
  floatTexts();
  send(msg::U2GS_EnterExceCopyMap{6});
  EXPECT_EQ(sentNames(), Names{"U2GS_EnterExceCopyMap"});
}

TEST_F(Messages, WhatIsBoughtOnceAConnectionIsBackGoesOutOnce) {
  send(msg::U2GS_BuyDungeonCount{3}, quietlyForFree);
  // The lost connection ends this purchase, and its otherwise buys 6 at once. That new request
  // belongs to the new connection: it goes out ahead of the repeated free one and isn't ended or
  // repeated itself.
  send(msg::U2GS_ResetMainFightCount{5}, quietly, {{}, [] { reset(6); }});
  sentNames();
  eventHub::emit(message::reconnected);
  EXPECT_EQ(sentNames(), (Names{"U2GS_ResetMainFightCount", "U2GS_BuyDungeonCount"}));
}

// followPress() follows a request that another feature sends: if that is turned away, the player is led back
// at once.
TEST_F(Messages, APressThatIsTurnedAwayLeadsBackAtOnce) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  // Tells whether asks() pressed anything that reply would answer, be it sent, already under way
  // or turned away. With 0 the kind is left open.
  auto press = [](Callback<> asks, uint16_t reply = Reply::id) {
    return message::followPress(asks, tells, reply);
  };
  const Callback<> resetsFive = [] { reset(5); }, resetsSix = [] { reset(6); };
  EXPECT_FALSE(press([] {}));
  EXPECT_TRUE(press(resetsFive));
  EXPECT_EQ(heard, Names{}) << "it is on its way";
  EXPECT_FALSE(press([] {})) << "what was pressed before belongs to another press";
  EXPECT_TRUE(press(resetsSix));
  EXPECT_EQ(std::exchange(heard, {}), Names{"otherwise"}) << "the last one isn't over";
  EXPECT_FALSE(press(resetsSix, msg::GS2U_MopUpCopyMapResult::id)) << "nothing of that kind";
  // The 5 is under way already, so nothing new is sent, and both the inner and the outer press
  // follow it. With the first press that makes three callbacks for one reply.
  EXPECT_TRUE(press([&] { press(resetsFive); }, 0)) << "one press within another, for what is under way";
  receive(Reply{});
  EXPECT_EQ(std::exchange(heard, {}), (Names{"then", "then", "then"}));
  headless::net::setReady(false);
  EXPECT_TRUE(press(resetsFive));
  EXPECT_EQ(heard, Names{"otherwise"});
}

// Over the lost connection the player had asked to go somewhere. The first record of the new one tells that
// they are there.
TEST_F(Messages, WhatSucceededWhileTheConnectionWasLostIsAnsweredOnce) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  const auto hears = message::subscribe<Reply>([] {
    // Counts what the lost connection carried as answered by this record. It has to come before
    // asked(), which then tells the last of them, 6, and before reconnected is emitted, which
    // would otherwise send 5 and 6 again.
    message::takeLostAsAnswered(Reply::id);
    const auto reset = asked<msg::U2GS_ResetMainFightCount>();
    heard.push_back(str("answers ", reset ? reset->m_dungeonID : 0));
    eventHub::emit(message::reconnected);
  });
  for (int64_t dungeon : {5, 6}) send(msg::U2GS_ResetMainFightCount{dungeon}, quietlyForFree, tells);
  headless::loseConnection();
  headless::net::setReady(false);
  // Held while there is no connection and sent over the new one. The reply isn't its answer, so it
  // must still be under way at the end.
  send(msg::U2GS_ResetMainFightCount{7}, forFree, tells);
  sentNames();
  headless::net::setReady(true);
  EXPECT_EQ(sentNames().size(), 1u);
  receive(Reply{});
  EXPECT_EQ(std::exchange(heard, {}), (Names{"answers 6", "then"}));
  EXPECT_TRUE(sentNothing()) << "neither those, nor what went out over the new connection";
  EXPECT_TRUE(isUnderWay(msg::U2GS_ResetMainFightCount{7}));
}

TEST_F(Messages, WhatWentOutOverAConnectionThatWasLostAtOnceIsAskedAgain) {
  headless::net::setReady(false);
  send(msg::U2GS_ResetMainFightCount{5}, quietlyForFree, tells);
  headless::loseConnection();
  headless::net::setReady(true);
  EXPECT_EQ(sentNames().size(), 1u);
  // The connection goes once more before a reply has come. The request went out over the lost one,
  // so it is sent anew, as one record.
  headless::net::setReady(false);
  headless::net::setReady(true);
  eventHub::emit(message::reconnected);
  EXPECT_EQ(sentNames().size(), 1u);
}

TEST_F(Messages, OneAnswerIsEnoughForAllThatAskedTheSameBeforeTheConnectionWasLost) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  for (int i = 0; i < 2; ++i) send(msg::U2GS_ResetMainFightCount{5}, quietlyForFree);
  // Joins the request that is under way and sends nothing. Its callback survives the merging of
  // the two equal requests.
  EXPECT_TRUE(message::follow(Reply::id, tells));
  sentNames();
  eventHub::emit(message::reconnected);
  EXPECT_EQ(sentNames().size(), 1u);
  receive(Reply{});
  EXPECT_EQ(heard, Names{"then"});
}

TEST_F(Messages, TheSameQuestionGoesOutOnceForTheLastWish) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  // The second call sends nothing, as the same question is under way, but its callback takes the
  // place of the first one, so "first" is never heard.
  for (const char* wish : {"first", "last"})
    send(msg::U2GS_ResetMainFightCount{5}, quietlyForFree, {[wish] { heard.push_back(wish); }});
  EXPECT_EQ(sentNames().size(), 1u);
  EXPECT_TRUE(message::follow(Reply::id, tells)) << "somebody else waits for it, too";
  // No request under way awaits this record, so there is nothing to follow and tells is not kept.
  EXPECT_FALSE(message::follow(id, tells));
  receive(Reply{});
  EXPECT_EQ(heard, (Names{"last", "then"}));
  EXPECT_FALSE(message::follow(0, tells));
}

TEST_F(Messages, WhoeverPressesWhatIsAskedAlreadyIsHeldUpAndAnsweredWhereTheyAre) {
  // Starts as true, so that the test also fails if the handler isn't called.
  bool isElsewhere = true;
  const auto hears =
      message::subscribe<msg::GS2U_ResetMainFightCountResult>([&] { isElsewhere = message::isElsewhere(); });
  message::setPlace(1);
  send(msg::U2GS_ResetMainFightCount{5}, quietlyForFree);
  tick(1);
  message::setPlace(2);
  EXPECT_FALSE(headless::net::isWaiting());
  // The same question without quietly: no second record is needed, but the wait panel opens, and
  // the request now belongs to place 2, where the player is.
  send(msg::U2GS_ResetMainFightCount{5}, forFree, {[] {}});
  EXPECT_TRUE(headless::net::isWaiting());
  receive(msg::GS2U_ResetMainFightCountResult{});
  EXPECT_FALSE(headless::net::isWaiting() || isElsewhere);
}

// The news may come again and again, as other players cause it, too.
TEST_F(Messages, NewsKeepsNoSilentPurchaseUnderWay) {
  const msg::U2GS_ResetMainFightCount five{5};
  using News = msg::GS2U_BuyDungeonCountResult;
  auto buys = [&] { return send(five, Awaited{.news = News::id, .quietly = true}, tells); };
  buys();
  // News comes each second for 11 seconds. It must not put off the limit for the missing reply,
  // which ends the purchase with otherwise.
  for (int second = 0; second < 11; ++second) {
    receive(News{});
    tick(1);
  }
  EXPECT_EQ(heard, Names{"otherwise"});
  EXPECT_TRUE(buys());
  receive(msg::GS2U_GenErrorNotify{});
  // Nor may news prolong the short lock after a general refusal: three seconds are enough to buy
  // again.
  for (int second = 0; second < 3; ++second) {
    receive(News{});
    tick(1);
  }
  EXPECT_TRUE(buys());
}

// Used with when<>: a record for which this is false doesn't end the request, even if it is of the
// awaited kind.
bool isOfFive(const msg::GS2U_BuyDungeonCountResult& reply) { return reply.m_maxFightCount == 5; }

TEST_F(Messages, APurchaseIsUnderWayUntilItsNewCountHasCome) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  using News = msg::GS2U_BuyDungeonCountResult;
  const msg::U2GS_ResetMainFightCount five{5}, six{6};
  auto buys = [&] { return send(five, Awaited{.news = News::id, .quietly = true}); };
  const Handlers handlers{saysNo};
  handlers.reg();
  EXPECT_TRUE(buys());
  EXPECT_TRUE(isUnderWay(five));
  EXPECT_FALSE(isUnderWay(six));
  EXPECT_EQ(underWay<msg::U2GS_ResetMainFightCount>()->m_dungeonID, 5);
  receive(Reply{});
  EXPECT_FALSE(buys()) << "the count is still the old one";
  receive(News{});
  EXPECT_FALSE(isUnderWay(five));
  EXPECT_TRUE(buys());
  // News ahead of the reply is kept in mind, and the reply then completes the purchase. Either
  // order will do, but one of the two is not enough.
  receive(News{});
  EXPECT_FALSE(buys());
  receive(Reply{});
  EXPECT_TRUE(buys()) << "the news came first";
  // A refusal ends the purchase at once, without news, as no new count will come.
  receive(Reply{.m_errorCode = 3});
  EXPECT_FALSE(underWay<msg::U2GS_ResetMainFightCount>());

  send(msg::U2GS_MopUpCopyMap{5}, Awaited{.reply = News::id}.when<isOfFive>());
  receive(News{.m_maxFightCount = 4});
  EXPECT_TRUE(headless::net::isWaiting()) << "that was for somebody else";
  receive(News{.m_maxFightCount = 5});
  EXPECT_FALSE(headless::net::isWaiting());
}

TEST_F(Messages, AfterAGoodAnswerTheSamePressRests) {
  using Reply = msg::GS2U_ResetMainFightCountResult;
  const Handlers handlers{saysNo};
  handlers.reg();
  reset(5);
  receive(Reply{});
  EXPECT_FALSE(isUnderWay(msg::U2GS_ResetMainFightCount{5}));
  // The same request right after its good answer is turned away and its otherwise called. Other
  // content may go out at once, and so may a request that was refused.
  EXPECT_FALSE(send(msg::U2GS_ResetMainFightCount{5}, quietly, tells)) << "its new count may come now";
  EXPECT_EQ(heard.back(), "otherwise");
  EXPECT_TRUE(reset(6));
  receive(Reply{.m_errorCode = 3});
  EXPECT_TRUE(reset(6)) << "it was refused";
  receive(Reply{.m_errorCode = 3});
  EXPECT_EQ(sentNames().size(), 3u);
  receive(Reply{});
  EXPECT_FALSE(asked<msg::U2GS_ResetMainFightCount>());
  // A tenth of a second is enough to end the rest after a good answer.
  tick(0.1);
  EXPECT_TRUE(reset(5)) << "quick taps count";
  receive(Reply{});

  tick(0.1);
  // The then sends the same purchase again in the moment of the good answer. It must pass: with
  // the 5 before this one, three records have gone out.
  send(msg::U2GS_ResetMainFightCount{5}, quietly, {.then = [] { reset(5); }});
  receive(Reply{});
  EXPECT_EQ(sentNames().size(), 3u) << "what an answer leads to is no second press";
}

TEST_F(Messages, NothingIsAwaitedForThePlayerBefore) {
  send(msg::U2GS_MopUpCopyMap{5});
  // Forgets what was awaited so far. The old reply that still arrives below must not close the
  // panel that now waits for the login.
  message::clearcache();
  EXPECT_FALSE(headless::net::isWaiting());
  send(msg::U2LS_Login{});
  receive(msg::GS2U_MopUpCopyMapResult{});
  EXPECT_TRUE(headless::net::isWaiting()) << "for the login";
}

TEST_F(Messages, OnlyWhatHoldsThePlayerUpShowsTheWaitPanel) {
  reset(5);
  EXPECT_FALSE(headless::net::isWaiting());
  // Unlike a purchase made with reset(), this request may go out again while the first is
  // unanswered.
  EXPECT_TRUE(send(msg::U2GS_dungeons_inspire_buy{1, 0, 1}));
  EXPECT_TRUE(send(msg::U2GS_dungeons_inspire_buy{1, 0, 1})) << "nobody could let it out again";
}

int64_t resetDungeon = 0, sweptDungeon = 0;
void wasReset(const msg::GS2U_ResetMainFightCountResult&) {
  auto reset = asked<msg::U2GS_ResetMainFightCount>();
  resetDungeon = reset ? reset->m_dungeonID : -1;
  // Holds 1 if a request of another kind is taken for the question and 0 otherwise. It has to stay
  // 0 even while a U2GS_MopUpCopyMap is under way.
  sweptDungeon = asked<msg::U2GS_MopUpCopyMap>().has_value();
}

TEST_F(Messages, AnAnswerTellsWhatWasAsked) {
  const Handlers handlers{wasReset};
  handlers.reg();
  auto answer = [&] {
    // 0 is neither a dungeon asked for here nor the -1 of news, so it would show that the handler
    // wasn't called.
    resetDungeon = 0;
    receive(msg::GS2U_ResetMainFightCountResult{});
    EXPECT_FALSE(sweptDungeon);
    return resetDungeon;
  };
  send(msg::U2GS_MopUpCopyMap{4});
  EXPECT_EQ(answer(), -1) << "news";
  reset(5);
  EXPECT_EQ(answer(), 5);
  EXPECT_EQ(answer(), -1);
  EXPECT_FALSE(asked<msg::U2GS_ResetMainFightCount>()) << "outside a handler";

  // Requests that cost nothing go out at once, and are answered in their order.
  for (int64_t dungeon : {6, 7}) send(msg::U2GS_ResetMainFightCount{dungeon}, quietlyForFree);
  EXPECT_EQ(answer(), 6);
  EXPECT_EQ(answer(), 7);

  reset(8);
  receive(msg::GS2U_GenErrorNotify{});  // of something else
  EXPECT_EQ(answer(), 8);
  reset(9);
  // Eleven seconds of silence give 9 up. The next reply belongs to 10, and one that comes after it
  // is news.
  tick(11);
  reset(10);
  EXPECT_EQ(answer(), 10);
  EXPECT_EQ(answer(), -1);

  headless::net::setReady(false);
  send(msg::U2GS_ResetMainFightCount{11}, forFree);
  headless::net::setReady(true);
  EXPECT_EQ(answer(), 11) << "held until the server was ready";
}

TEST_F(Messages, ANumberThatDoesNotFitIsNotSent) {
  // 70000 is above 65535, the most that two bytes hold. The error comes before anything is sent.
  EXPECT_THROW(send(msg::U2LS_Request_SelGameServer{.m_serverID = 70000}), std::out_of_range);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Messages, PendingMarksEndWithTheirReply) {
  const Handlers handlers{first};
  message::awaitReply(id);
  receive(msg::LS2U_LoginResult{});
  EXPECT_TRUE(message::awaitsReply(id));  // the record had no handler yet
  handlers.reg();
  receive(msg::LS2U_LoginResult{});
  EXPECT_FALSE(message::awaitsReply(id));
}

TEST_F(Messages, TravelThroughAHostThatOwnsTheSchemas) {
  headless::net::ownsSchemas = true;
  init_script();
  // The flag has to stand only while init_script() runs. It is reset at once, so that later starts
  // get the usual host.
  headless::net::ownsSchemas = false;
  const Handlers handlers{first};
  handlers.reg();
  receive(msg::LS2U_LoginResult{.m_msg = "hello"});
  EXPECT_EQ(heard, Names{"first hello"});
  send(msg::U2LS_LoginHistory{.m_account = "mira"});
  EXPECT_EQ(sent<msg::U2LS_LoginHistory>().m_account, "mira");
}

TEST_F(Messages, TheHostSendsRecordsThatItPrepared) {
  // The values of the record's fields, in their order and without names.
  const Value::Values fields{5};
  auto record = Value::object(message::create("U2LS_Request_SelGameServer", Value(fields)));
  const Value add[] = {"choice", record}, name[] = {"choice"}, unknown[] = {"hello"};
  callByPath("MsgManager.AddMessage", add);
  // A prepared record stays stored under its name, so sending it twice gives two records. An
  // unknown name sends nothing.
  callByPath("MsgManager.SendMessage", name);
  callByPath("MsgManager.SendMessage", name);
  callByPath("MsgManager.SendMessage", unknown);
  EXPECT_EQ(sentNames(), (Names{"U2LS_Request_SelGameServer", "U2LS_Request_SelGameServer"}));
  EXPECT_FALSE(headless::net::isWaiting()) << "the player has pressed nothing";
  EXPECT_EQ(message::create("U2LS_Nothing").type, nullptr);
  EXPECT_TRUE(logged("no server message U2LS_Nothing"));
}

}  // namespace
