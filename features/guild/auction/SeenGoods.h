#pragma once
#include <functional>
#include <utility>

#include "core/lookUp.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "shared/screens/KeptOrder.h"

namespace layer {

// Goods of an auction, where the player has seen them: others bid and buy all the time, the list is asked for again and
// again, and each answer has an order of its own. New ones come last, and what is no longer told stays as sold.
template <class Goods, auto id>
class SeenGoods {
 public:
  void forget() {  // the player turns to them
    seen_.clear();
    order_.forget();
  }
  void areOld() { areOld_ = true; }  // the next answer is the first that the player sees
  void areTold() {
    if (std::exchange(areOld_, false)) forget();
  }
  const List<Goods>& of(List<Goods> told) {
    for (Goods& one : seen_)
      if (!lookUp(told, std::invoke(id, one), id)) {
        GuildAuctionManager::setGone(one);
        told.push_back(std::move(one));
      }
    return seen_ = order_.of(std::move(told), id);
  }
  const List<Goods>& seen() const { return seen_; }

 private:
  List<Goods> seen_;
  KeptOrder order_;
  bool areOld_ = true;
};

}  // namespace layer
