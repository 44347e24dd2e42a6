#pragma once
#include <deque>
#include <string>

#include "host/Log.h"

// The latest lines of the log, for tests and developers.
namespace layer::headless::log {

struct Line {
  host::LogLevel level;
  std::string kind;  // of a log file of its own; "" for the usual log
  std::string text;
};

const std::deque<Line>& lines();
int64_t linesWritten();             // how many lines were ever written
bool holds(std::string_view text);  // whether any line contains the text
void clear();

void setDesktop(bool desktop);  // what host::IsDesktop() answers; the layer asks once after each start

}  // namespace layer::headless::log
