/*
 * Measures the search for a reason to show the guild's red dot when there is none. Tables come
 * first, then the script and the session, then the records of player, functions, guild, variables
 * and envelopes. The check before the loop uses the same call as the loop, so a setup that gives a
 * reason ends as an error and not as a time that is too short.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/guild/GuildManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// The red dot of the guild for a member for whom nothing waits, so that every question is asked: 20 sciences
// of 100 levels, 100 envelopes and 5 boxes.
void redDotsOfTheGuild(benchmark::State& state) {
  headless::config::clearTables();
  std::string sciences = "ID Level LockLv MaxLv Needs\n", boxes = "ID SacriType NeedNumber\n";
  // 2,000 rows; science 3 at level 5 reads "3 5 1 100 [7,50]".
  for (int64_t id = 1; id <= 20; ++id)
    for (int64_t level = 1; level <= 100; ++level) sciences += str(id, ' ', level, " 1 100 [7,50]\n");
  // The numbers needed rise from 100 for the first box to 500 for the fifth.
  for (int64_t id = 1; id <= 5; ++id) boxes += str(id, " 1 [0,", id * 100, "]\n");
  headless::config::setTable("Guildscience", sciences);
  headless::config::setTable("GuildSacrifice", boxes);
  headless::config::setTable("globalSetup", "ID Param\nGuildBaseTech 200\nGuildRedPacket_NotVIPNum 9\n");
  init_script();
  SessionManager::beginSession();
  callFeature("FBManager.FBInit");

  using headless::net::receive;
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_guildID = 7});
  receive(msg::GS2U_sendCloseFuncIDList{.m_funcID_list = {13, 167, 170, 171}});
  receive(msg::GS2U_GuildFullInfo{.m_stBase = {.m_building_list = {{4, 1}}}});
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{44, 1}, {75, 1}, {83, 1}}});
  msg::GS2U_sendGuildEnvelopeInfo envelopes;
  for (int64_t id = 1; id <= 100; ++id) envelopes.m_envelope_list.push_back({id, 1, 1});
  receive(envelopes);
  ServerValueManager::markToday("Guild_Show_Enter");
  // A reason found here would mean that the questions after it are left out, hence the return
  // before anything is timed.
  if (GuildManager::redReason()) return state.SkipWithError("something waits");
  for (auto _ : state) benchmark::DoNotOptimize(GuildManager::redReason());
}
BENCHMARK(redDotsOfTheGuild);

}  // namespace
