/*
 * Checks that hints made for one group are asked together and that each cause waits for its own
 * functions. The file-wide hints are found without any call that registers them, so constructing
 * one is enough. Their conditions read isDue, which the fixture's destructor puts back to true for
 * the next test.
 */
#include "shared/guides/StrengthHint.h"

#include "shared/guides/StrengthenManager.h"
#include "tests/Game.h"

namespace {

bool isDue = true;
int64_t went = 0;
constexpr int64_t group = 90;
const StrengthHint forge{
    {.group = group,
     .functionId = 701,
     .causes = {{901, [] { return isDue; }}, {.id = 902, .isDue = [] { return isDue; }, .needs = 702}}}};
const StrengthHint garden{
    {.group = group,
     .causes = {{.id = 903, .isDue = [] { return isDue; }, .knownWith = 703, .go = [] { ++went; }}}}};

const StrengthHint orchard{{.group = 23, .causes = {{990, [] { return isDue; }}}}};

struct StrengthHints : InGame {
  StrengthHints() {
    table("FastStronger", "ID Jump String\n901 0 Forge\n902 0 Melt\n903 0 Garden\n");
    for (auto key : {"Forge", "Melt", "Garden"}) text(key, key);
  }
  ~StrengthHints() override { isDue = true, went = 0; }
  std::string asked() {
    StrengthenManager::checkGroup(group);
    std::string all;
    for (const auto& hint : StrengthenManager::hints()) all += hint.text + " ";
    return all;
  }
};

TEST_F(StrengthHints, OfSeveralFeaturesShareAGroup) {
  EXPECT_EQ(asked(), "");
  opens({701, 703});
  // Cause 902 is due as well but needs function 702, so Melt stays out until that opens.
  EXPECT_EQ(asked(), "Forge Garden ");
  opens({701, 702, 703});
  EXPECT_EQ(asked(), "Forge Melt Garden ");
  StrengthenManager::hints()[2].go();
  EXPECT_EQ(went, 1);
  isDue = false;
  EXPECT_EQ(asked(), "");
}

TEST_F(StrengthHints, GoWhenNothingIsDueAnyMore) {
  table("FastStronger", "ID Jump String\n990 0 Forge\n");
  for (bool due : {true, false}) {
    isDue = due;
    // Nothing calls checkGroup here: groups + 1 ticks give the manager's own round time to reach
    // group 23.
    for (int64_t group = StrengthenManager::groups; group >= 0; --group) tick(0.25);
    EXPECT_EQ(StrengthenManager::isShowing(), due);
  }
}

}  // namespace
