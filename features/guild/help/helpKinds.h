#pragma once
#include <cstdint>
#include <string_view>

#include "schema/SOSManager.h"
#include "shared/screens/gates.h"

// The maps on which players of a guild can help each other.
namespace layer::SOSManager {

inline constexpr Gate gate{.functionId = 364, .switchId = 463};

// What maps with the same function of the game (the column MapOpenaction) have in common.
struct HelpKind {
  int64_t functionId = 0;
  void (*enter)(const msg::SOSData& call) = nullptr;             // leads the player to whoever calls
  bool (*mayEnterOrSays)(int64_t mapId, bool notice) = nullptr;  // notice: tells the player why not
};
const HelpKind* kindOf(int64_t mapId);  // nothing for a map on which nobody can help

}  // namespace layer::SOSManager
