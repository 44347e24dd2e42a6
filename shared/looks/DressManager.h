#pragma once
#include <cstdint>

#include "screens/Screen.h"
#include "shared/looks/DressCollection.h"

// How players look in lists and in the chat: their head, its frame, and the bubbles around what they say in
// the chat and over the loudspeaker.
namespace layer::DressManager {

DressCollection& collection(int64_t page);  // a DressPage

// The ids of what the player wears. 0: no head or frame is chosen. Bubbles always have one: without a choice
// it is their default.
struct Worn {
  int64_t head = 0, frame = 0, bubble = 1, trumpet = 1;
};
Worn worn();

// Draws an item of that DressPage, as a picture or as an animation: `place` has a node for each. A bubble
// without a picture gets the default one.
void drawItem(Node place, int64_t page, const DressBaseRow& item);

bool isRed();

// Opens a page, at an item if an id is given. isQuickUse: also unlocks that item at once, as the player
// has pressed "use". If the page is locked, the player is told so and led back.
void openDressPage(int64_t page = headPage, Callback<> back = {}, int64_t id = 0, bool isQuickUse = false);

struct Visit {
  int64_t page = headPage, id = 0;
  Callback<> back = {};
};
inline const Screen<Visit> DressPanel{.path = "ui/DressPanel/DressPanel", .chain = 100, .layer = 1};

}  // namespace layer::DressManager
