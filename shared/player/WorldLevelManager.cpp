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

const MainMenuEntry entry{{.name = "WorldLevelBtn", .gate = gate, .press = [] { OpenWorldLevelPanel(); }}};

}  // namespace

void OpenWorldLevelPanel(Callback<> closed) { NewWorldLevelPanel.Open(std::move(closed)); }

bool isOpenWorldLevel() { return gate.isOpen(); }

int64_t getBuffID(int64_t gap) {
  const auto& gaps = WorldLvDiffData.Keys();
  if (gaps.empty()) return 0;
  const auto& buffs = WorldLvDiffData.Get(std::min(gap, gaps.back())).orEmpty().AddBuff;
  return lastReached(buffs, PlayerInfo::me().level).value_or(0);
}

const JumpTarget jump{{gate.functionId}, [](const Jumped& to) { OpenWorldLevelPanel(to.back); }};

}  // namespace WorldLevelManager

MODULE("manager/WorldLevelManager", WorldLevelManager, isOpenWorldLevel, OpenWorldLevelPanel)

}  // namespace layer
