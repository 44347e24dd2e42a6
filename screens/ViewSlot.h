#pragma once
#include "core/HandlerList.h"
#include "core/eventHub.h"

namespace layer {

// Lets a manager tell its open screen something. A screen that takes the slot in awake() keeps it until it
// closes, and also hears what comes while it is hidden. One that takes it in enable() has it until it hides.
//
//   inline ViewSlot<View> view;                   // in the manager's header, beside struct View
//   keep(ShopManager::view.take(*this));          // in the screen's awake() or enable()
//   view.tell(&View::Bought, goodsId);            // in the manager
template <class View>
class ViewSlot {
 public:
  [[nodiscard]] Subscription take(View& view) {
    view_ = &view;
    return Subscription([this, mine = ++taken_] {
      if (taken_ == mine) view_ = nullptr;
    });
  }
  bool taken() const { return view_; }

  // Calls the screen's method. False: no screen has taken the slot. If the method fails, that is logged.
  template <class R, class... P, class... A>
  bool tell(R (View::*method)(P...), A&&... arguments) const {
    if (!view_) return false;
    guarded([&] { (view_->*method)(std::forward<A>(arguments)...); });
    return true;
  }

 private:
  View* view_ = nullptr;
  // How often the slot was taken: an earlier screen that ends doesn't empty it for a later one.
  int64_t taken_ = 0;
};

}  // namespace layer
