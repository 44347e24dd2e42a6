#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "headless/Log.h"

namespace layer::headless {

struct Record;

// What a command or a press has changed: all that a player, a server or a developer would notice.
struct ObservedChanges {
  std::vector<std::string> sent;    // requests, as plays write them
  std::vector<std::string> said;    // texts that the host shows for a moment
  std::vector<std::string> shown;   // screens that are new or have changed, with all that stands on them
  std::vector<std::string> before;  // how each of `shown` was before; "" for a new one
  std::vector<std::string> closed;  // names of screens that have closed
  std::vector<std::string> gone;    // how each of `closed` was before
  std::vector<std::string> sceneRequests;  // what the layer has asked of the scene
  std::vector<log::Line> logged;
  std::vector<std::string> textless;  // keys without a text, which the player reads instead

  bool isEmpty(bool seesRequests = true) const;  // the log doesn't count, as players don't see it
};

std::string writtenText(const Record& request);  // the request as plays write it

std::vector<std::string_view> screensIn(std::string_view shown);  // each screen's part of what show() gives
// One screen's part; "" if it doesn't show.
std::string_view screenIn(std::string_view shown, std::string_view name);
std::string_view nameOf(std::string_view screen);  // the name with which a screen's part begins

// The name of a screen, and below it the lines that it didn't have before. A clock that has gone on is
// nothing new.
std::string newLines(std::string_view screen, std::string_view before);

// A line without the times that clocks show: "Come again 01:59:57", "Begins in 0 min 44 s".
std::string withoutClocks(std::string_view line);
bool isSame(std::string_view before, std::string_view now);  // nothing differs but such times

class ChangeWatch {  // tells what has changed from one call of newChanges() to the next
 public:
  ObservedChanges newChanges();                          // all since the last call
  std::string_view screens() const { return screens_; }  // the screens as they were at that call

 private:
  std::string screens_;
  int64_t logged_ = log::linesWritten();
};

}  // namespace layer::headless
