/*
 * Holds one auction group's state with its opening and closing times, and declares how to ask for
 * these rounds and read them.
 */
#pragma once
#include <cstdint>

#include "core/List.h"
#include "core/notBuilt.h"

namespace GuildAuctionManager {

struct Round {
  int64_t GroupID = 0, State = 0;
  int64_t OpenTime = 0, CloseTime = 0;
};
inline const List<Round>& AuctionTimeData() { return notBuilt(); }
inline void U2GS_auction_group_notify() { notBuilt(); }  // asks for them
inline bool NeedShowRedPoint() { return notBuilt(); }

}  // namespace GuildAuctionManager
