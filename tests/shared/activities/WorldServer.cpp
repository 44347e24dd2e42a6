/*
 * Tests how the world server's state is taken from its records, which maps are shared once it is
 * open, and how a server's tag is cut from its name.
 */
#include "shared/activities/WorldServer.h"

#include "core/eventHub.h"
#include "schema/WorldServer.h"
#include "tests/Game.h"

namespace {

using namespace WorldServerManager;

TEST_F(Game, TheWorldServerGrows) {
  table("MapAISetting", "ID Type HUDshow\n12 0 1\n13 0 0");
  int64_t heard = 0;
  // Each change adds a digit, so 1239 proves one event for each record, sent when state() was
  // already new.
  auto grows = eventHub::subscribe(changed, [&] { heard = heard * 10 + state(); });
  const std::tuple<int64_t, int64_t, bool> cases[] = {
      {1, 1, false}, {2, 2, true}, {4, 3, true}, {9, 9, true}};
  for (auto [told, grown, isOpen] : cases) {
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = told});
    EXPECT_EQ(state(), grown);
    EXPECT_EQ(isOpenWorldServer(), isOpen);
    EXPECT_EQ(isSharedMap(12), isOpen);
    EXPECT_FALSE(isSharedMap(13) || isSharedMap(14));
  }
  EXPECT_EQ(heard, 1239);
}

TEST(WorldServer, ServersAreNamedByTheirNumbers) {
  // The number ends at the first underscore; without one the whole name is the tag.
  EXPECT_EQ(serverTag("12_Oak_ham"), "[12]");
  EXPECT_EQ(serverTag("Oakham"), "[Oakham]");
  EXPECT_EQ(serverTag(""), "");
}

}  // namespace
