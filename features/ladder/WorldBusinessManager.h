#pragma once
#include "config/UISceneChainDef.h"
#include "schema/King1V1AwardManager.h"
#include "screens/Screen.h"

// The auctions of the world server. On some days of its season the ladder has one.
namespace layer::WorldBusinessManager {

struct Auction {
  double day = 0, opens = 0, closes = 0;  // server times; the day begins at midnight
  bool isOpen() const;
};
List<Auction> auctions();  // of this season and the first of the next; those that are over are left out
Auction nextAuction();     // or the one that runs; without a day there is none
const LMatch1v1DealRow& goodsOf(const Auction& auction);

int64_t functionOfAuction();  // the function whose auction runs now; 0: none

inline const Screen<> WorldBusinessPanel{
    .path = "ui/WorldBusinessPanel/WorldBusinessPanel", .chain = UISceneChainDef::King1V1 + 6, .layer = 1};

}  // namespace layer::WorldBusinessManager
