#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "headless/Networker.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// A line of the world channel arrives, and two screens hear it. Old lines are dropped now and then, which
// counts as well.
void chatLineArrives(benchmark::State& state) {
  init_script();
  SessionManager::beginSession();
  int64_t heard = 0;
  auto receiver = [&](const ChatManager::ChatRecord& line) { heard += line.m_channelID; };
  Subscription chat = ChatManager::hearLines(receiver), strip = ChatManager::hearLines(receiver);
  msg::GS2U_ChatInfo news{{.m_channelID = ChatManager::Channel_World, .m_senderID = 7}};
  news.m_senderName = "Rolf of the Larks";
  news.m_content = "Who comes along to the demon square tonight?";
  for (auto _ : state) headless::net::receive(news);
  benchmark::DoNotOptimize(heard);
}
BENCHMARK(chatLineArrives);

}  // namespace
