#pragma once
#include "shared/activities/OpenWindow.h"
#include "shared/menu/MainMenuEntry.h"

namespace layer {

// An activity for which all gather once a day: its place opens at its hour, and it begins a little later. As
// long as it runs, the moving strip of the main menu tells how far it is.
//
//   const Gathering quiz{{.name = "XOBtn", .gate = {230, 89}, .preparation = "XORoom_PreTime", ...}};
//
// Its weekdays stay the same when servers are joined.
class Gathering {
 public:
  struct Definition {
    std::string_view name = {};  // of the entry's node
    Gate gate = {};
    Function<bool()> isHere = {};                  // the player has come
    std::string_view preparation = {};             // the setup's key: seconds until it begins
    std::string_view soonKey = {}, leftKey = {};   // the texts until then, with minutes and seconds
    std::string_view begunKey = {}, comeKey = {};  // and from then on
  };
  explicit Gathering(Definition told, std::source_location at = std::source_location::current());
  Gathering(const Gathering&) = delete;

  double beginTime(int64_t opened) const;  // by the server's clock, if its place opened then

 private:
  List<OpenWindow::Hours> today() const;
  std::string progressText() const;

  const Definition definition_;
  const OpenWindow window_;
  const MainMenuEntry entry_;
};

// The server tells the times of one day. Once that is over they say nothing about the next one: 0.
int64_t unlessOver(int64_t time);

}  // namespace layer
