#pragma once
#include "shared/activities/OpenWindow.h"
#include "shared/menu/MainMenuEntry.h"

namespace layer {

// An activity that all players join at the same hour: its map opens then, and the activity begins a little
// later. An entry in the moving strip of the main menu counts down, and then calls the player to come.
//
//   const Gathering quiz{{.name = "XOBtn", .gate = {230, 89}, .preparation = "XORoom_PreTime", ...}};
//
// Some activities get other weekdays once the world server is open. A gathering always keeps its own.
class Gathering {
 public:
  struct Definition {
    std::string_view name = {};  // of the entry's node in the main menu
    Gate gate = {};
    Function<bool()> isHere = {};                  // the player is on its map: the entry hides
    std::string_view preparation = {};             // setup key: seconds between opening and beginning
    std::string_view soonKey = {}, leftKey = {};   // texts before it begins; the second has the time left
    std::string_view begunKey = {}, comeKey = {};  // texts once it has begun
  };
  explicit Gathering(Definition definition, std::source_location at = std::source_location::current());
  Gathering(const Gathering&) = delete;

  double beginTime(int64_t opened) const;  // when it begins, if its map opens at `opened`

 private:
  List<OpenWindow::Hours> today() const;
  int64_t secondsLeft() const;  // until it begins today

  const Definition definition_;
  const OpenWindow window_;
  const MainMenuEntry entry_;
};

// The server tells an activity's hours for one day only. This returns such a time, or 0 once that day is
// over: the next day's hours aren't known then.
int64_t unlessOver(int64_t time);

}  // namespace layer
