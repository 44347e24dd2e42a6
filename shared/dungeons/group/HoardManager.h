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

// The hoards: treasure dungeons for groups. The player begins with that of the dwarves; once the one of the
// elves is unlocked, it takes its place.
namespace layer::HoardManager {

inline constexpr Gate dwarfGate{.functionId = 180, .switchId = 58},
    elfGate{.functionId = 181, .switchId = 59};

enum HoardKind : int64_t { none = -1, dwarf = 2, elf };
int64_t whichIsOpen();  // the HoardKind that this player can enter today
void openHoards(Callback<> back = {}, int64_t page = 0);
void closeHoards();

// A treasure dungeon. Each of its difficulties is a dungeon of its own.
struct Hoard {
  int64_t mapAI = 0;
  DungeonRuns runs;             // its dungeonId is the difficulty that the player has chosen
  std::set<int64_t> open = {};  // the difficulties that the player may enter

  List<LookupResult<DungeonBaseNewRow>> dungeons() const;  // all difficulties
  bool isOpen(int64_t dungeonId) const { return open.contains(dungeonId); }
};
Hoard& hoardOf(int64_t which);  // a HoardKind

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
