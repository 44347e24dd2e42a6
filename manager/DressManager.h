#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/DressManager.h"

// Heads, their frames, the bubbles of the chat and of the loudspeaker.
namespace DressManager {

// What the player wears: a default for bubbles, 0 for none of the others.
struct Worn {
  int64_t head = 0, frame = 0, bubble = 1, trumpet = 1;
};
inline const Worn& worn() { return notBuilt(); }

inline bool IsRedPoint() { return notBuilt(); }

// The pages in that order from 1, at an item; it was just used from the bag.
inline void OpenDressChildPanel(int64_t /*page*/ = 1, Callback<> /*back*/ = {}, int64_t /*id*/ = 0,
                                bool /*isQuickUse*/ = false) {
  notBuilt();
}

}  // namespace DressManager
