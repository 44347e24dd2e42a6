#pragma once
#include "host/Callback.h"
#include "host/Node.h"

namespace layer::PromotionCenterManager {

// While a promotion has a kind of dungeon give more, puts a tag into the holder that says so. Pressing it
// calls `leave` and opens the promotions, from which `back` leads here again. Returns the tag, or an
// empty node without a promotion.
Node showTag(Node holder, int64_t kind, Callback<> leave, Callback<> back);

// The kinds of dungeons. Those in the hub of resource dungeons have theirs in its tabs (`promotionKind`).
inline constexpr int64_t story = 6, couplesTrial = 9, dwarfHoard = 10, bossHunt = 11;

}  // namespace layer::PromotionCenterManager
