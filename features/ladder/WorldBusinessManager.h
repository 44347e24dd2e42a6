#pragma once
#include "config/UISceneChainDef.h"
#include "features/growth/Growth/Cost.h"
#include "screens/Screen.h"

// The auctions of the world server. On some days of its season the ladder has one.
namespace WorldBusinessManager {

struct Auction {
  double day = 0, opens = 0, closes = 0;  // server times; the day begins at midnight
  bool isOpen() const;
};
List<Auction> auctions();  // of this season and the first of the next; those that are over are left out

inline constexpr int64_t ofLadder = 405;  // its function
int64_t GetCurAuctionId();                // whose auction runs now; 0: nobody's

// What is sold, and when.
struct Sale {
  List<Cost> goods = {};
  Auction auction = {};
};
inline const Screen<Sale> WorldBusinessPanel{
    .path = "ui/WorldBusinessPanel/WorldBusinessPanel", .chain = UISceneChainDef::King1V1 + 6, .layer = 1};

}  // namespace WorldBusinessManager
