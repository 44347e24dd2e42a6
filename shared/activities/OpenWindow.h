#pragma once
#include <optional>
#include <string_view>
#include <utility>

#include "core/Function.h"
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"

namespace layer {

// When an activity runs today, told in the source of its feature. It is announced ahead, opens and closes by
// itself, every day anew:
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
    int64_t toStart = 0, toEnd = 0;  // seconds; secondsToStart is 0 or less while it runs
    bool tomorrow = false;           // today's are over
    bool open() const { return toStart <= 0; }
  };
  struct Definition {
    int64_t functionId = 0;              // closed while it is locked
    int64_t switchId = 0;                // of the server
    Function<List<Hours>()> today = {};  // in place of those in the schedule of the function
    std::string_view warnings = {};      // the setup's key: how many seconds ahead it is announced
    std::string_view notice = {};        // by this notice
    std::string_view noticeKey = {};     // with this text, which takes the minutes
    std::string_view sound = {};         // as it opens
    std::string_view event = {};         // raised when it has opened or closed
    Callback<bool> turned = {};          // hears the same
  };
  explicit OpenWindow(Definition told, std::source_location at = std::source_location::current())
      : Registered(at), definition_(std::move(told)) {}

  bool isOpen() const;
  List<Hours> today() const;  // none on a day without
  static void armAll();       // in the city, and on each new day

 private:
  void arm() const;
  void tellTurn(bool open) const;

  const Definition definition_;
};

// The window that runs at that second of the day, or the next one. Both ends belong to it.
std::optional<OpenWindow::Turn> turnAt(int64_t second, const List<OpenWindow::Hours>& hours);

}  // namespace layer
