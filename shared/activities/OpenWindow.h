#pragma once
#include <optional>
#include <string_view>
#include <utility>

#include "core/Function.h"
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"

namespace layer {

// The hours of an activity, declared in the source of its feature. From then on it is announced ahead, opens
// and closes by itself, every day anew:
//
//   const OpenWindow window{{.functionId = 101, .warnings = "Demon_WarningPre", .notice = "Ashura_Warning1",
//                            .noticeKey = "Ashura_Warning2", .event = "RefreshAshuraShow"}};
class OpenWindow : public Registered<OpenWindow> {
 public:
  struct Hours {  // in seconds of the day
    int64_t start = 0, end = 0;
  };
  struct Turn {
    int64_t number = 0;              // from 1
    int64_t toStart = 0, toEnd = 0;  // seconds from now; toStart is 0 or less while it runs
    bool tomorrow = false;           // all of today's are over
    bool open() const { return toStart <= 0; }
  };
  struct Definition {
    int64_t functionId = 0;              // the activity's function: it never opens while that is locked
    int64_t switchId = 0;                // the server's switch for the activity; 0: it has none
    Function<List<Hours>()> today = {};  // today's hours, if the function's schedule doesn't tell them
    std::string_view warnings = {};      // a setup key: how many seconds ahead the activity is announced
    std::string_view notice = {};        // its Index in the table NoticeChannel, which tells where it shows
    std::string_view noticeKey = {};     // the text of that notice, with a place for the minutes left
    std::string_view sound = {};         // played as it opens
    std::string_view event = {};         // raised when it has opened or closed
    Callback<bool> turned = {};          // called then, with true when it has opened
  };
  explicit OpenWindow(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition_(std::move(definition)) {}

  bool isOpen() const;        // never, if it has no hours
  List<Hours> today() const;  // none if it doesn't run today
  // Sets the timers of all windows anew, for the rest of today. This happens by itself when the main menu
  // opens, at midnight, when a function opens, and when the server switches activities or tells of the world
  // server. A feature calls it when the hours of its window change otherwise.
  static void armAll();

 private:
  void arm() const;
  void tellTurn(bool open) const;

  const Definition definition_;
};

// The hours that run at this second of the day, their first and last second included, or else the next ones.
// isOpen() ends one second earlier.
std::optional<OpenWindow::Turn> turnAt(int64_t second, const List<OpenWindow::Hours>& hours);

}  // namespace layer
