#pragma once
#include <cstdint>
#include <set>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/DungeonManager.h"
#include "screens/Screen.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/screens/gates.h"

// The treasure dungeons for groups: that of the dwarves, and that of the elves, which takes its place.
namespace layer::HoardManager {

inline constexpr Gate dwarfGate{.functionId = 180, .switchId = 58},
    elfGate{.functionId = 181, .switchId = 59};

enum HoardKind : int64_t { none = -1, dwarf = 2, elf };
int64_t whichIsOpen();  // the one of now, as Open tells them
void openHoards(Callback<> back = {}, int64_t page = 0);
void closeHoards();  // and the dungeon's own screen

// A treasure dungeon in its difficulties, of which one is chosen.
struct Hoard {
  int64_t mapAI = 0;
  DungeonRuns runs;
  std::set<int64_t> open = {};

  List<LookupResult<DungeonBaseNewRow>> dungeons() const;
  bool isOpen(int64_t dungeonId) const { return open.contains(dungeonId); }
};
Hoard& hoardOf(int64_t which);

inline const Screen<Callback<>> HoardsPanel{
    .path = "ui/DailyPanel/GroupCopyMainPanel", .chain = Chains::dungeonResultScreens};
inline const Screen<> DwarfHoardPanel{
    .path = "ui/DwarfDungeonPanel/DwarfDungeonPanel",
    .chain = Chains::dungeonResultScreens + dwarf,
    .layer = 1};
inline const Screen<> ElfHoardPanel{
    .path = "ui/SpriteDungeonPanel/SpriteDungeonPanel",
    .chain = Chains::dungeonResultScreens + elf,
    .layer = 1};

}  // namespace layer::HoardManager
