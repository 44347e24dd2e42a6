#pragma once
#include "config/Chains.h"
#include "schema/LadderRewardManager.h"
#include "screens/Screen.h"

// The auctions of the world server. On some days of its season the ladder has one.
namespace layer::WorldAuctionManager {

struct Auction {
  double day = 0, opens = 0, closes = 0;  // server times; the day begins at midnight
  bool isOpen() const;
};
List<Auction> auctions();  // of this season and the first of the next; those that are over are left out
Auction nextAuction();     // or the one that runs; without a day there is none
const LMatch1v1DealRow& goodsOf(const Auction& auction);

int64_t functionOfAuction();  // the function whose auction runs now; 0: none

inline const Screen<> WorldAuctionPanel{
    .path = "ui/WorldBusinessPanel/WorldBusinessPanel", .chain = Chains::ladderScreens + 6, .layer = 1};

}  // namespace layer::WorldAuctionManager
