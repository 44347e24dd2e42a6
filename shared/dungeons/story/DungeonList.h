#pragma once
#include <limits>

#include "config/Chains.h"
#include "screens/Screen.h"

namespace layer {

// The Type of a dungeon's row is mostly the AI code of its map (MapAi). These
// dungeons have types of their own.
enum DungeonType : int64_t {
  teamDungeons = 4,
  artifactDungeons = 6,
  havocDungeons = 8,
  treasureDungeons = 17
};

// A screen that lists all dungeons of one type. The player can enter those up to `furthest`.
struct DungeonList {
  int64_t type = 0;
  std::string_view titleKey = {};
  int64_t furthest = std::numeric_limits<int64_t>::max();  // the last dungeon that the player may enter
  int64_t passed = 0;                                      // the last dungeon that they have passed
  int64_t chosen = 0;                                      // the dungeon that the list highlights
  Callback<> back = {};
};
constexpr Screen<DungeonList> dungeonList(std::string_view path) {
  return {.path = path, .chain = Chains::storyScreens};
}
inline const Screen<DungeonList> ArtifactDungeonsPanel = dungeonList("ui/FBPanel/ArtifactFB");
inline const Screen<DungeonList> HavocDungeonsPanel = dungeonList("ui/FBPanel/HavoFB");
inline const Screen<DungeonList> TreasureDungeonsPanel = dungeonList("ui/FBPanel/FaBaoFB/FaBaoFB");

}  // namespace layer
