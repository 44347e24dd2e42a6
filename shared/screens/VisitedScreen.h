#pragma once
#include <utility>

#include "screens/Screen.h"
#include "screens/VisitState.h"
#include "screens/closeShown.h"

namespace layer {

// A feature's main screen, and where the player is on it: `At`, which its pages and its manager share. It is
// still the same when they come back from elsewhere. At::back leads to where they had come from.
//
//   struct At { int64_t page = 1; Callback<> back = {}; };
//   inline VisitedScreen<At> visit{MainPanel, [] { PagePanel.Close(); }};  // and closes the screens above it
//   visit.open({.page = 2}); visit().page; quits([] { visit.quit(); })
template <class At>
class VisitedScreen {
 public:
  explicit VisitedScreen(
      const Screen<>& main, void (*closeOthers)() = [] {})
      : main_(main), closeOthers_(closeOthers), at_(main.name) {}

  WayBack way;  // for sending the player elsewhere from any of these screens

  At& operator()() { return *at_; }
  void open(At at) {
    if (main_.isOpen()) close();  // it may show another page
    *at_ = std::move(at);
    way = keeping({[this] { main_.Close(); }, [this] { main_.Open(); }});
    main_.Open();
  }
  void quit() {
    close();
    std::exchange(*at_, {}).back();
  }

 private:
  void close() {
    main_.Close();
    closeOthers_();
  }

  const Screen<>& main_;
  void (*closeOthers_)();
  VisitState<At> at_;
};

}  // namespace layer
