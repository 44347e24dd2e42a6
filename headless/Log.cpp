/*
 * Keeps log lines in memory, where host::Log and host::CommonLog put them through add(). At the
 * limit the oldest line makes room for each new one.
 */
#include "headless/Log.h"

namespace layer {
namespace headless::log {
namespace {

constexpr size_t mostLines = 10000;

std::deque<Line>& memory() {
  // Made at first use, so that code which logs while other globals are still being built finds it
  // ready.
  static std::deque<Line> lines;
  return lines;
}
bool isOnDesktop = true;
int64_t lineCount = 0;

void add(host::LogLevel level, std::string_view kind, std::string_view text) {
  auto& lines = memory();
  if (lines.size() == mostLines) lines.pop_front();
  // Neither dropping lines nor clear() lowers this count: after 10001 lines it is 10001, with
  // 10000 kept.
  ++lineCount;
  lines.push_back({level, std::string(kind), std::string(text)});
}

}  // namespace

const std::deque<Line>& lines() { return memory(); }
int64_t linesWritten() { return lineCount; }
bool holds(std::string_view text) {
  return std::any_of(memory().begin(), memory().end(), [&](const Line& line) {
    return line.text.find(text) != line.text.npos;
  });
}
void clear() { memory() = std::deque<Line>(); }  // frees the memory, too
void setDesktop(bool is) { isOnDesktop = is; }

}  // namespace headless::log

namespace host {

void Log(LogLevel level, std::string_view line) { headless::log::add(level, {}, line); }
void CommonLog(LogLevel level, std::string_view kind, std::string_view text) {
  headless::log::add(level, kind, text);
}
bool IsDesktop() { return headless::log::isOnDesktop; }

}  // namespace host
}  // namespace layer
