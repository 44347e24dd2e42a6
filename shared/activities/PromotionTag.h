#pragma once
#include "host/Callback.h"
#include "host/Node.h"

namespace layer::PromotionCenterManager {

// While a kind of dungeon gives more, a tag there says so and leads to the promotions, whose feature draws it. Empty
// when none shows.
Node showTag(Node holder, int64_t kind, Callback<> leave, Callback<> back);

// The kinds of those that aren't in the hub of resource dungeons, which tells its own.
inline constexpr int64_t story = 6, couplesTrial = 9, dwarfHoard = 10, bossHunt = 11;

}  // namespace layer::PromotionCenterManager
