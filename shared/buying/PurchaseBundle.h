#pragma once
#include "shared/buying/PriceLadder.h"
#include "shared/buying/ShopManager.h"

namespace layer {

// All that one purpose takes, such as a run, the ticket to sweep it and the stamina: it is bought as a whole, or not at
// all.
struct PurchaseBundle {
  PriceLadder::Costs costs = {};        // paid as such: runs, bosses
  ShopManager::Counts goods = {};       // bought where they are sold quickly
  PriceLadder::Costs price() const;     // with the goods, as far as told
  bool canBeHad() const;                // told, still sold, and all payable together
  void askAnew(Callback<> then) const;  // what is sold by now; then comes also without an answer
  // Once purse and bag have told of what was just spent, where too little is left until then.
  void waitForSpent(Callback<> then) const;
};

}  // namespace layer
