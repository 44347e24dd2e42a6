#pragma once
#include <functional>
#include <utility>

#include "core/lookUp.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "shared/screens/KeptOrder.h"

namespace layer {

// Keeps the goods of an auction in the places where the player has seen them: others bid and buy all
// the time, and each answer of the server has another order. New goods come last. Goods that the server
// no longer sends stay, as sold.
template <class Goods, auto id>
class SeenGoods {
 public:
  void forget() {  // the player comes to the list anew, which may have any order now
    seen_.clear();
    order_.forget();
  }
  void markOld() { areOld_ = true; }  // the player has opened the list: the next answer may have any order
  void takeAnswer() {
    if (std::exchange(areOld_, false)) forget();
  }
  const List<Goods>& of(List<Goods> latest) {
    for (Goods& goods : seen_)
      if (!lookUp(latest, std::invoke(id, goods), id)) {
        GuildAuctionManager::setGone(goods);
        latest.push_back(std::move(goods));
      }
    return seen_ = order_.of(std::move(latest), id);
  }
  const List<Goods>& seen() const { return seen_; }

 private:
  List<Goods> seen_;
  KeptOrder order_;
  bool areOld_ = true;
};

}  // namespace layer
