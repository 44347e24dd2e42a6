#pragma once
#include "core/HandlerList.h"
#include "core/ModuleState.h"
#include "core/handler.h"

// Where a manager talks to an open screen. A screen that takes the seat in awake() keeps it until it closes, and hears
// also what comes while it is hidden; one that takes it in enable() leaves it whenever it hides.
//
//   inline Seat<View> view;                       // in the manager's header, beside struct View
//   keep(ShopManager::view.take(*this));          // in the screen's awake() or enable()
//   view.tell(&View::Bought, goodsId);            // in the manager
template <class View>
class Seat {
 public:
  [[nodiscard]] Subscription take(View& view) {
    view_ = &view;
    return Subscription([this, mine = ++taken_] {
      if (taken_ == mine) view_ = nullptr;
    });
  }
  bool taken() const { return view_; }

  // False when nobody sits there. A failure of the screen is logged and ends there.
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

// A seat whose screen may come after the first news: the latest record of each kind waits for it, as long as the
// player stays on the map.
//
//   view.tell(&View::Listed, reply);   // void Listed(const msg::GS2U_StallList&)
template <class View>
class WaitingSeat {
 public:
  [[nodiscard]] Subscription take(View& view) {
    auto taken = seat_.take(view);
    for (const News& news : std::exchange(waiting_->news, {})) guarded([&] { news.tell(view); });
    return taken;
  }
  bool taken() const { return seat_.taken(); }

  template <class Record>
  void tell(void (View::*method)(const Record&), const Record& record) {
    if (seat_.tell(method, record)) return;
    std::erase_if(waiting_->news, [](const News& news) { return *news.kind == typeid(Record); });
    waiting_->news.push_back({&typeid(Record), [=](View& view) { (view.*method)(record); }});
  }

 private:
  struct News {
    const std::type_info* kind;
    Function<void(View&)> tell;
  };
  struct Waiting {
    std::vector<News> news;
  };
  Seat<View> seat_;
  MapState<Waiting> waiting_;
};
