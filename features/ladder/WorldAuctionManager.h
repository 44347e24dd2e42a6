#pragma once
#include "config/Chains.h"
#include "schema/LadderRewardManager.h"
#include "screens/Screen.h"

// The auctions of the world server. So far only the ladder has one, on some days of its season.
namespace layer::WorldAuctionManager {

struct Auction {
  double day = 0, opens = 0, closes = 0;  // the server's seconds; `day` is its midnight
  bool isOpen() const;
};
List<Auction> auctions();  // those of this season that aren't over, and the first of the next season
Auction nextAuction();     // the one that is open, or else the next; `day` 0: there is none
const LMatch1v1DealRow& goodsOf(const Auction& auction);

int64_t functionOfAuction();  // the id of the game's function whose auction is open now; 0: none is

inline const Screen<> WorldAuctionPanel{
    .path = "ui/WorldBusinessPanel/WorldBusinessPanel", .chain = Chains::ladderScreens + 6, .layer = 1};

}  // namespace layer::WorldAuctionManager
