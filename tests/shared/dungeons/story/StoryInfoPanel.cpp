/*
 * Drives a VIP expiry through the server's message and a tick, and checks that the panel's notice
 * appears for one time and goes after a renewal.
 */
#include "schema/ServerValueManager.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "tests/Game.h"

namespace {

TEST_F(InGame, AVipThatIsRenewedInTheDungeonHasRunOutNoMore) {
  table("vipLevelNew", "ID NeedExp\n2 1\n");
  table("vipFun", "ID tempVIP Count VIP0 VIP2\n3016 1 2 0 82\n");
  table("BuffBase", "ID Desc_Para\n82 [20]\n");
  const auto vipEnds = [this](int64_t time) {
    receive(msg::GS2U_VipInfoSync{.m_lv = 2, .m_expire_time = time});
    tick();
    return sees("MainLineInfoAndStarPanel", "VIP/VIPExp") ? read("MainLineInfoAndStarPanel", "VIP/VIPExp")
                                                          : "";
  };
  DungeonWays::openStoryInfo();
  // VIP2 of row 3016 names buff 82, whose [20] gives the 20% here.
  EXPECT_EQ(vipEnds(2), "Your VIP 2 has run out: it gave 20% more experience.");
  constexpr int64_t never = 1;
  EXPECT_EQ(vipEnds(never), "");
}

}  // namespace
