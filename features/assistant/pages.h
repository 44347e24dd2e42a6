#pragma once
#include "features/assistant/AiFridayMgr.h"
#include "features/player/ServerValue.h"
#include "screens/TabHost.h"

// The assistant's window. Each page tells its tab in its own source.
namespace AiFridayMgr {

enum Page : int64_t { chorePage = 1, dayPage, dungeonPage, jobPage };
inline constexpr int64_t sweepItem = 1100029;
inline constinit TabHost window{
    .name = "AiFridayBase",
    .chain = 1000,
    .leaves = "AiFridayBase_Close",
    .title = "AssistantPlay_Text001",
    .countsMoney = true,
    .countsItem = sweepItem};

inline constexpr ServerValue rewardTaken{Variant_Type_DynamicPlayer, 26, 3, 3};  // today's

}  // namespace AiFridayMgr
