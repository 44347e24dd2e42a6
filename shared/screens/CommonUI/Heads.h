#pragma once
#include <optional>

#include "host/Callback.h"
#include "host/Heads.h"

namespace layer::CommonUI {

struct PlayerHead {
  int64_t headId = 0, frameId = 0, career = 0;
  double scale = 1;
  std::optional<int64_t> playerId = {};  // if set, a tap shows the player; 0 or less: one of another server
};
void showPlayer(int64_t id);
Node createPlayerHead(Node parent, const PlayerHead& head, Callback<> tapped = {});
Node showHeadWithLevel(Node parent, ScriptCallHost::LevelHead head);  // without a head id: the player's own

}  // namespace layer::CommonUI
