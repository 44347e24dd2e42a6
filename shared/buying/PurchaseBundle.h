#pragma once
#include "shared/buying/PriceLadder.h"
#include "shared/buying/ShopManager.h"

namespace layer {

// Things that only make sense together, such as a run of a dungeon and the ticket to sweep it. This tells
// whether the player can buy all of them, before any is bought.
struct PurchaseBundle {
  PriceLadder::Costs costs = {};     // prices that are known, such as those of runs and bosses
  ShopManager::Counts goods = {};    // items to buy in the shops that sell them quickly
  PriceLadder::Costs price() const;  // of all; goods whose price the shop hasn't told count nothing
  bool canBeHad() const;             // the shop has told all goods and has enough, and the player can pay all
  // Asks the shop for its goods. Once it has answered or can't, this goes on as waitForSpent() does.
  void askAnew(Callback<> then) const;
  // Calls `then` at once if all can be had, or else when everything that was just spent is counted (Spent.h).
  void waitForSpent(Callback<> then) const;
};

}  // namespace layer
