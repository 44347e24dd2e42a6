#pragma once
#include "core/HandlerList.h"
#include "core/eventHub.h"

namespace layer {

// Where a manager talks to an open screen. A screen that takes the slot in awake() keeps it until it closes, and hears
// also what comes while it is hidden; one that takes it in enable() leaves it whenever it hides.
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

  // False when no screen has taken it. A failure of the screen is logged and ends there.
  template <class R, class... P, class... A>
  bool tell(R (View::*method)(P...), A&&... arguments) const {
    if (!view_) return false;
    guarded([&] { (view_->*method)(std::forward<A>(arguments)...); });
    return true;
  }

 private:
  View* view_ = nullptr;
  int64_t taken_ = 0;  // so often: whoever takes it anew doesn't lose it when the earlier one ends
};

}  // namespace layer
