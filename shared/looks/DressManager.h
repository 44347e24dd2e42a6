#pragma once
#include <cstdint>

#include "screens/Screen.h"
#include "shared/looks/DressCollection.h"

// Heads, their frames, the bubbles of the chat and of the loudspeaker.
namespace layer::DressManager {

DressCollection& collection(int64_t page);  // a DressPage

// What the player wears: a default for bubbles, 0 for none of the others.
struct Worn {
  int64_t head = 0, frame = 0, bubble = 1, trumpet = 1;
};
Worn worn();

// An item of that page, or what stands in for none. It stands still or plays; there is a node for each.
void drawItem(Node place, int64_t page, const DressBaseRow& item);

bool isRed();

// At an item of that page; it may just have been used from the bag. True: the page is locked, which the player learns,
// and whoever leads there stays.
bool openDressPage(int64_t page = headPage, Callback<> back = {}, int64_t id = 0, bool isQuickUse = false);

struct Visit {
  int64_t page = headPage, id = 0;
  Callback<> back = {};
};
inline const Screen<Visit> DressPanel{.path = "ui/DressPanel/DressPanel", .chain = 100, .layer = 1};

}  // namespace layer::DressManager
