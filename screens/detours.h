#pragma once
#include <cstdint>
#include <string_view>

#include "core/Subscription.h"
#include "host/Callback.h"
#include "host/UIScene.h"

namespace layer {

// Where a screen sends the player elsewhere: leave takes them out of the caller's screens, back leads them there
// again.
struct WayBack {
  Callback<> leave = {}, back = {};
};

// While leave runs, whatever closes only hides. While back runs, whoever opens one of those finds it as it was
// left, with all that was chosen: no Show() runs. What nobody opened by then closes. Whatever else opens or closes
// one meanwhile has its way, and nothing waits any longer once the player is on another map or has left. All else that
// shows hides with them, and comes back, too.
WayBack keeping(const WayBack& way);

// The same for all screens that show, since what opens might lie beneath them. Without a leave they all stay.
WayBack leavingAll(const WayBack& way);

// For whoever leads the player on: somebody who is refused there, and has come nowhere else, is led back.
void leadOn(const Callback<>& where, const Callback<>& back);

// For enable() and disable(): the screen only goes away for a while, or comes back as it was left.
bool isPause();
bool isCovered();  // something only covers it meanwhile: the player hasn't gone anywhere

// Hides what shows from that chain on, but for the screen and the others that are named, joined by "|". For
// enable(): `keep(covering(scene(), 100));`. The last one that ends shows them again.
[[nodiscard]] Subscription covering(UIScene by, int64_t fromChain, std::string_view but = {});

// For the ground. Each does what the host's function does, unless the player is on a detour.
namespace detours {
void close(UIScene screen);
void close(std::string_view screen);
bool bringBack(std::string_view screen);  // it had been left, and is there again

// The same for what no screen does, such as a guide.
void cover(int64_t fromChain, std::string_view but = {});
void uncover();

struct Step {  // while a screen's enable() or disable() runs
  enum Kind { shows, showsUncovered, hides };
  Step(UIScene screen, Kind kind);
  Step(const Step&) = delete;
  ~Step();

  const UIScene screen;
  const Kind kind;
  const int64_t coveredFrom;  // that chain on
  const bool isCovered, isPause;

 private:
  const Step* const before_;
};
}  // namespace detours
}  // namespace layer
