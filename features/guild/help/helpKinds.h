#pragma once
#include <cstdint>
#include <string_view>

#include "schema/SOSManager.h"
#include "shared/screens/gates.h"

// Where help is given, and what for.
namespace layer::SOSManager {

inline constexpr Gate gate{.functionId = 364, .switchId = 463};

// Maps are told apart by the function that they belong to.
struct HelpKind {
  int64_t functionId = 0;
  void (*enter)(const msg::SOSData& call) = nullptr;
  bool (*mayEnter)(int64_t mapId, bool notice) = nullptr;
};
const HelpKind* kindOf(int64_t mapId);  // nothing where nobody helps

}  // namespace layer::SOSManager
