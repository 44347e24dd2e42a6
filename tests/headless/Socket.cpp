/*
 * Tests the record framing over real sockets, then the network layer that uses it. The Peer tests
 * write raw bytes into one end of a socket pair and receive records from the other, so they decide
 * where the bytes are cut. The Sockets tests connect to a Listener on the local machine, and those
 * that start the layer point net::loginPort at it first. Client and server share one thread, so a
 * call that waited for the other side would hang the test.
 */
#include <sys/socket.h>
#include <unistd.h>

#include "core/message.h"
#include "features/login/LoginState.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/Socket.h"
#include "host/Networker.h"
#include "schema/MSG_LS2User.h"

#include <chrono>

using namespace layer;
using namespace headless;

namespace {

// A record as it travels: id 5, three bytes.
const std::string frame{'\5', 0, 3, 0, 0, 0, 'a', 'b', 'c'};

// Both ends are owned by descriptors, so they close with the fixture. The pair is non-blocking,
// which lets receive answer with nothing where a record is incomplete.
struct Peer : testing::Test {
  Peer() {
    int ends[2];
    // A constructor can't return a value from a fatal assertion, so this is an EXPECT.
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends), 0);
    socket = Socket(FileDescriptor(ends[0]));
    peer = FileDescriptor(ends[1]);
  }
  void write(std::string_view bytes) {
    ASSERT_EQ(::write(peer.number(), bytes.data(), bytes.size()), ssize_t(bytes.size()));
  }

  Socket socket;
  FileDescriptor peer;
};

TEST_F(Peer, ARecordArrivesWholeHoweverItsBytesCome) {
  // The frame has nine bytes: two of id, four of length, three of content. The last is held back,
  // so none of these eight writes completes a record.
  for (char byte : frame.substr(0, frame.size() - 1)) {
    write({&byte, 1});
    EXPECT_FALSE(socket.receive());
  }
  // One write completes the first record and brings the whole second one. The bytes behind the
  // first must be kept for the next receive.
  write("c" + frame);
  for (int i = 0; i < 2; ++i) {
    auto record = socket.receive();
    ASSERT_TRUE(record);
    EXPECT_EQ(record->id, 5);
    EXPECT_EQ(record->bytes, "abc");
  }
  EXPECT_FALSE(socket.receive());
  EXPECT_TRUE(socket.open());
}

TEST_F(Peer, ALyingLengthEndsTheConnection) {
  // The length ff ff ff 7f has its lowest byte first and reads as 2147483647. The size 6 is given
  // because the literal holds a zero byte, at which a plain C string would end.
  write(frame + std::string("\5\0\xff\xff\xff\x7f", 6));
  EXPECT_TRUE(socket.receive());
  EXPECT_FALSE(socket.receive());
  EXPECT_FALSE(socket.open());
  EXPECT_NE(socket.whyClosed().find("2147483647"), std::string::npos) << socket.whyClosed();
  // Sending on a closed socket must neither throw nor end the process.
  socket.send(1, "into the void");
}

TEST_F(Peer, WhatCameBeforeThePeerLeftStillCounts) {
  // Seven bytes are the id, the length and one of three content bytes, so the second record stays
  // incomplete for good.
  write(frame + frame.substr(0, 7));
  peer = FileDescriptor();
  EXPECT_TRUE(socket.receive());
  EXPECT_FALSE(socket.receive());
  EXPECT_FALSE(socket.open());
}

TEST(Sockets, LargeRecordsCrossInBothDirections) {
  Listener listener;
  Socket client("127.0.0.1", listener.port());
  auto server = listener.accept();
  ASSERT_TRUE(server);
  const std::string large(Socket::longest, 'x');
  // Nobody reads until all sixteen records are handed over, so send must keep what the system
  // doesn't take at once.
  for (int i = 0; i < 8; ++i) client.send(7, large), server->send(8, large);
  auto takes = [&](Socket& end, uint16_t id) {
    auto record = end.receive();
    EXPECT_TRUE(!record || (record->id == id && record->bytes == large));
  };
  // The limit on tries makes a lost record fail the test instead of hanging it.
  for (int tries = 0; client.received + server->received < 16 && tries < 100000; ++tries) {
    takes(client, 8);
    takes(*server, 7);
  }
  EXPECT_EQ(client.received, 8);
  EXPECT_EQ(server->received, 8);
  // A record of exactly Socket::longest bytes has just crossed; one byte more is refused.
  EXPECT_THROW(client.send(7, large + 'x'), std::length_error);
}

TEST(Sockets, NobodyWaitsForAServerThatIsGone) {
  Listener server;
  net::loginPort = server.port();
  startLayer();
  net::loginPort = 0;
  Networker::SetLoginServer("127.0.0.1", server.port());
  send(msg::U2LS_Login{.m_platformAccount = "mira"});
  auto client = server.accept();
  ASSERT_TRUE(client);
  auto request = client->receive();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->id, msg::U2LS_Login::id);
  EXPECT_TRUE(net::isWaiting());

  // Closes only the accepted connection. The listener stays open, so a later request can connect
  // again.
  client.reset();
  net::update();
  EXPECT_FALSE(net::isWaiting());
  EXPECT_FALSE(announcements().empty()) << "the player hears of it";
  passSeconds(1);
  EXPECT_EQ(gameState(), "gamestate/LoginState");
  Networker::SetLoginServer("127.0.0.1", server.port());
  send(msg::U2LS_Login{});
  EXPECT_TRUE(server.accept()) << "the next request connects again";
}

TEST(Sockets, AServerThatTakesNobodyHoldsNothingUp) {
  Listener busy;
  const auto begun = std::chrono::steady_clock::now();
  std::vector<Socket> clients;
  for (int i = 0; i < 20; ++i) {  // more connections than the system keeps waiting
    clients.emplace_back("127.0.0.1", busy.port()).send(1, "hello");
    EXPECT_FALSE(clients.back().receive());
  }
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(3));
}

TEST(Sockets, AFrameEndsHoweverFastAServerTalks) {
  Listener listener;
  net::loginPort = listener.port();
  startLayer();
  net::loginPort = 0;
  Networker::SetLoginServer("127.0.0.1", listener.port());
  send(msg::U2LS_Login{});
  auto server = listener.accept();
  ASSERT_TRUE(server);
  auto talk = [&](const msg::LS2U_LoginQueueResult& record) {
    server->send(record.id, encode(record.type.shape, &record));
  };
  // For each record that arrives, the server sends another.
  auto more = message::subscribe<msg::LS2U_LoginQueueResult>(talk);
  // Starts the chain: the handler answers each record with the next, so an update that read until
  // nothing was left would not return.
  talk({});
  const auto begun = std::chrono::steady_clock::now();
  EXPECT_TRUE(net::update());
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(3));
  // Several records are taken in one update, yet it ends.
  EXPECT_GT(net::traffic().received, 1);
}

TEST(Sockets, AGameServerThatIsGoneLeadsBackToTheLogin) {
  Listener login;
  net::loginPort = login.port();
  start();
  net::loginPort = 0;
  LoginState::chooseServer(1);  // the address that comes for it has no listener
  net::receive(msg::LS2U_Request_SelGameServer{.m_ip = "127.0.0.1", .m_port = 1});
  EXPECT_TRUE(net::isWaiting());
  message::sendUntyped(message::create("C2S_PlayerUseSkill"));  // it never arrives
  passSeconds(1);
  EXPECT_FALSE(net::isWaiting());
  // The lost connection and the unsent message together give one notice, not two.
  EXPECT_EQ(std::ranges::count(announcements(), HostAnnouncement::floatText, &HostAnnouncement::kind), 1);
  Listener server;
  LoginState::chooseServer(1);
  // The port travels as a signed 16-bit number: 40000 becomes -25536. The accept below succeeds
  // only if the receiving side reads it as unsigned again.
  net::receive(
      msg::LS2U_Request_SelGameServer{.m_ip = "127.0.0.1", .m_port = static_cast<int16_t>(server.port())});
  auto client = server.accept();
  ASSERT_TRUE(client);
  auto request = client->receive();
  ASSERT_TRUE(request);
  EXPECT_EQ(findRecord(request->id)->name(), "U2GS_RequestLogin");
  // The skill message meant for the lost server must not follow the login request here.
  EXPECT_FALSE(client->receive());
}

}  // namespace
