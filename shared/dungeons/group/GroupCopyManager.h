#pragma once
#include <cstdint>
#include <set>
#include <string>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "schema/DungeonManager.h"
#include "screens/Screen.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/screens/gates.h"

// The treasure dungeons for groups: that of the dwarves, and that of the elves, which takes its place.
namespace layer::GroupCopyManager {

inline constexpr Gate dwarfGate{.functionId = 180, .switchId = 58},
    spriteGate{.functionId = 181, .switchId = 59};

enum Open : int64_t { none = -1, dwarf = 2, sprite };
int64_t whichIsOpen();  // the one of now, as Open tells them
void openTreasures(Callback<> back = {}, int64_t page = 0);
void closeTreasures();  // and the dungeon's own screen

// A treasure dungeon in its difficulties, of which one is chosen.
struct Treasure {
  int64_t mapAI = 0;
  DungeonRuns runs;
  std::set<int64_t> open = {};

  List<Found<DungeonBaseNewRow>> dungeons() const;
  bool isOpen(int64_t dungeonId) const { return open.contains(dungeonId); }
};
Treasure& treasure(int64_t which);

inline const Screen<Callback<>> GroupCopyMainPanel{
    .path = "ui/DailyPanel/GroupCopyMainPanel", .chain = UISceneChainDef::FBSceneChain};
inline const Screen<> DwarfDungeonPanel{
    .path = "ui/DwarfDungeonPanel/DwarfDungeonPanel",
    .chain = UISceneChainDef::FBSceneChain + dwarf,
    .layer = 1};
inline const Screen<> SpriteDungeonPanel{
    .path = "ui/SpriteDungeonPanel/SpriteDungeonPanel",
    .chain = UISceneChainDef::FBSceneChain + sprite,
    .layer = 1};

}  // namespace layer::GroupCopyManager
