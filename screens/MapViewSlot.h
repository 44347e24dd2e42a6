#pragma once
#include <typeinfo>
#include <vector>

#include "core/ModuleState.h"
#include "screens/ViewSlot.h"

namespace layer {

// A ViewSlot that remembers the latest record of each type, as long as the player stays on the map. A screen
// that takes it is told them at once: it may have opened after they came, or anew after a lost connection.
// Take it in awake(): in enable() they would be told again whenever the screen shows.
//
//   view.tell(&View::Listed, reply);   // void Listed(const msg::GS2U_StallList&)
template <class View>
class MapViewSlot {
 public:
  [[nodiscard]] Subscription take(View& view) {
    auto taken = slot_.take(view);
    for (const News& news : std::vector(latest_->news)) guarded([&] { news.tell(view); });
    return taken;
  }

  template <class Record>
  void tell(void (View::*method)(const Record&), const Record& record) {
    std::erase_if(latest_->news, [](const News& news) { return *news.kind == typeid(Record); });
    latest_->news.push_back({&typeid(Record), [=](View& view) { (view.*method)(record); }});
    slot_.tell(method, record);
  }

 private:
  struct News {
    const std::type_info* kind;
    Function<void(View&)> tell;
  };
  struct Latest {
    std::vector<News> news;
  };
  ViewSlot<View> slot_;
  MapState<Latest> latest_;
};

}  // namespace layer
