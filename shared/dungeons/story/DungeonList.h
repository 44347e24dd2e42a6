#pragma once
#include <limits>

#include "config/Chains.h"
#include "screens/Screen.h"

namespace layer {

// Most dungeons have the code of their map (MapAi) as their type. These have types of their own.
enum DungeonType : int64_t {
  teamDungeons = 4,
  artifactDungeons = 6,
  havocDungeons = 8,
  treasureDungeons = 17
};

// Dungeons of one kind, which the player goes through in their order.
struct DungeonList {
  int64_t type = 0;
  std::string_view titleKey = {};
  int64_t furthest = std::numeric_limits<int64_t>::max();  // that may be challenged
  int64_t passed = 0;                                      // the last one that was
  int64_t chosen = 0;
  Callback<> back = {};
};
constexpr Screen<DungeonList> dungeonList(std::string_view path) {
  return {.path = path, .chain = Chains::storyScreens};
}
inline const Screen<DungeonList> ArtifactDungeonsPanel = dungeonList("ui/FBPanel/ArtifactFB");
inline const Screen<DungeonList> HavocDungeonsPanel = dungeonList("ui/FBPanel/HavoFB");
inline const Screen<DungeonList> TreasureDungeonsPanel = dungeonList("ui/FBPanel/FaBaoFB/FaBaoFB");

}  // namespace layer
