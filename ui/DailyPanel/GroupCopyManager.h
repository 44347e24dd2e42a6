#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The dungeons for groups.
namespace GroupCopyManager {

enum Open : int64_t { none = -1, dwarf = 2, sprite };
inline Open CheckSpriteOrDwarfOpen() { return notBuilt(); }  // the treasure dungeon of now
inline void RequestOpenGroupCopyMainPanel(Callback<> /*back*/ = {}, int64_t /*page*/ = 0) { notBuilt(); }

}  // namespace GroupCopyManager
