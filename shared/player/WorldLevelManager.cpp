/*
 * Opens the world level screen from a menu entry, a jump or the module's name, and looks up the
 * buff for a player who lags behind. The entry and isOpenWorldLevel() share one gate;
 * openWorldLevel() itself doesn't ask it.
 */
#include "shared/player/WorldLevelManager.h"

#include "config/lastReached.h"
#include "schema/GuideManager.h"
#include "schema/WorldLevelManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace WorldLevelManager {
namespace {

constexpr Gate gate{.functionId = 116, .switchId = 41};

const MainMenuEntry entry{{.name = "WorldLevelBtn", .gate = gate, .press = [] { openWorldLevel(); }}};

}  // namespace

void openWorldLevel(Callback<> closed) { WorldLevelPanel.Open(std::move(closed)); }

bool isOpenWorldLevel() { return gate.isOpen(); }

int64_t buffFor(int64_t gap) {
  const auto& gaps = WorldLvDiffData.keys();
  // Guards back() below. A gap past the last key takes the last row: with 10 as the last key, 14
  // reads row 10.
  if (gaps.empty()) return 0;
  const auto& buffs = WorldLvDiffData.Get(std::min(gap, gaps.back())).orEmpty().AddBuff;
  return lastReached(buffs, PlayerInfo::me().level).value_or(0);
}

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openWorldLevel(to.back); }};

}  // namespace WorldLevelManager

MODULE(
    "manager/WorldLevelManager", WorldLevelManager, isOpenWorldLevel,
    knownAs("OpenWorldLevelPanel", openWorldLevel))

}  // namespace layer
