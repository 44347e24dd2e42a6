#pragma once
#include <deque>
#include <string>

#include "host/Log.h"

// The latest log lines, kept for tests and for a look back.
namespace layer::headless::log {

struct Line {
  host::LogLevel level;
  std::string kind;  // of a typed log file, else empty
  std::string text;
};

const std::deque<Line>& lines();
int64_t linesWritten();             // how many there have been
bool holds(std::string_view text);  // in any line
void clear();

void setDesktop(bool desktop);  // what the layer sees from its next start on

}  // namespace layer::headless::log
