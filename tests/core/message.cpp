#include "core/Module.h"
#include "core/start.h"
#include "headless/Networker.h"
#include "schema/MSG_LS2User.h"
#include "schema/MSG_xy.h"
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
  std::vector<std::string> sentNames() {
    std::vector<std::string> names;
    for (const auto& record : std::exchange(headless::net::sent(), {}))
      names.emplace_back(findRecord(record.id)->name());
    return names;
  }
  static constexpr uint16_t id = msg::LS2U_LoginResult::id;
};

using Names = std::vector<std::string>;

TEST_F(Messages, ReachEveryHandlerInOrder) {
  EXPECT_EQ(message::hook(0), Value());
  EXPECT_EQ(message::hook(id), Value(false));  // nobody listens
  const Handlers handlers{first, fails, third, other};
  handlers.reg();
  handlers.reg();
  receive(msg::LS2U_LoginResult{.m_msg = "hello"});
  EXPECT_EQ(heard, (Names{"first hello", "third hello"}));
  EXPECT_TRUE(logged("second fails"));

  message::unreg(id);  // takes everybody's handlers; the next login binds them again
  receive(msg::LS2U_LoginResult{});
  handlers.reg();
  receive(msg::GS2U_AFCreateRoomRet{});
  receive(msg::LS2U_LoginResult{.m_msg = "again"});
  EXPECT_EQ(heard, (Names{"first hello", "third hello", "room", "first again", "third again"}));
}

TEST_F(Messages, ARecordThatLiesReachesNobody) {
  const Handlers handlers{first};
  handlers.reg();
  std::string bytes = encode(msg::LS2U_LoginResult{.m_account = "mira", .m_msg = "hello"});
  headless::net::receive(id, bytes + "x");
  headless::net::receive(id, bytes.substr(0, bytes.size() - 1));
  bytes[4] = '\x7f';  // the account's length
  headless::net::receive(id, bytes);
  EXPECT_EQ(heard, Names{});
  EXPECT_TRUE(logged("no LS2U_LoginResult"));
}

TEST_F(Messages, WaitUntilTheGameServerIsReady) {
  headless::net::ready(false);
  send(msg::U2LS_Return_ReLogin{.m_account = "mira"}, awaiting<msg::LS2U_Return_ReLogin_Result>);
  send(msg::C2S_PlayerUseSkill{.m_skillId = 7});
  send(msg::U2LS_Login{}, awaiting<msg::LS2U_LoginResult>);
  EXPECT_EQ(sentNames(), Names{"U2LS_Login"});
  EXPECT_TRUE(headless::net::waiting());
  receive(msg::LS2U_LoginResult{});  // closes the wait panel though nobody listens
  EXPECT_FALSE(headless::net::waiting());

  message::sendcachemsg();  // too early
  EXPECT_EQ(sentNames(), Names{});
  headless::net::ready(true);
  EXPECT_EQ(sentNames(), (Names{"U2LS_Return_ReLogin", "C2S_PlayerUseSkill"}));
  EXPECT_FALSE(headless::net::waiting());  // what was held awaits no reply
  message::sendcachemsg();
  EXPECT_EQ(sentNames(), Names{});
}

TEST_F(Messages, ASilentServerHoldsThePlayerUpForAWhileOnly) {
  send(msg::U2LS_Login{}, awaiting<msg::LS2U_LoginResult>);
  tick(10);
  EXPECT_TRUE(headless::net::waiting());
  tick(10);
  EXPECT_FALSE(headless::net::waiting());
  EXPECT_FALSE(floatTexts().empty());
}

TEST_F(Messages, APurchaseGoesOutOnceOrNotAtAll) {
  auto buy = [] { return sendOnce(msg::U2LS_Login{}, awaiting<msg::LS2U_LoginResult>); };
  headless::net::ready(false);
  EXPECT_FALSE(buy());
  EXPECT_EQ(floatTexts(), "There is no connection to the server");
  headless::net::ready(true);
  EXPECT_EQ(sentNames(), Names{});

  EXPECT_TRUE(buy());
  EXPECT_FALSE(buy());
  receive(msg::LS2U_LoginResult{});
  EXPECT_TRUE(buy());
  EXPECT_EQ(sentNames().size(), 2u);
  tick(11);
  EXPECT_TRUE(buy()) << "the answer was lost";
}

TEST_F(Messages, ANumberThatDoesNotFitIsNotSent) {
  EXPECT_THROW(send(msg::U2LS_Request_SelGameServer{.m_serverID = 70000}), std::out_of_range);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Messages, PendingMarksEndWithTheirReply) {
  const Handlers handlers{first};
  message::syn(id);
  receive(msg::LS2U_LoginResult{});
  EXPECT_TRUE(message::wait(id));  // nobody handled it
  handlers.reg();
  receive(msg::LS2U_LoginResult{});
  EXPECT_FALSE(message::wait(id));
}

TEST_F(Messages, TravelThroughAHostThatOwnsTheSchemas) {
  headless::net::ownsSchemas = true;
  init_script();
  headless::net::ownsSchemas = false;
  const Handlers handlers{first};
  handlers.reg();
  receive(msg::LS2U_LoginResult{.m_msg = "hello"});
  EXPECT_EQ(heard, Names{"first hello"});
  send(msg::U2LS_LoginHistory{.m_account = "mira"});
  EXPECT_EQ(sent<msg::U2LS_LoginHistory>().m_account, "mira");
}

TEST_F(Messages, TheHostSendsRecordsThatItPrepared) {
  const Value::Values fields{"mira", 5};
  auto record = Value::object(message::create("U2LS_Logout", Value(fields)));
  const Value add[] = {"bye", record}, name[] = {"bye"}, unknown[] = {"hello"};
  PushCallFunction("MsgManager.AddMessage", add);
  PushCallFunction("MsgManager.SendMessage", name);
  PushCallFunction("MsgManager.SendMessage", name);
  PushCallFunction("MsgManager.SendMessage", unknown);
  EXPECT_EQ(sentNames(), (Names{"U2LS_Logout", "U2LS_Logout"}));
  EXPECT_EQ(message::create("U2LS_Nothing").type, nullptr);
  EXPECT_TRUE(logged("no server message U2LS_Nothing"));
}

}  // namespace
