#include "headless/Log.h"

#include <ostream>

namespace headless::log {
namespace {

constexpr size_t kept = 10000;

std::deque<Line>& memory() {
  static std::deque<Line> lines;
  return lines;
}
std::ostream* output = nullptr;
bool desktop = true;

void add(host::LogLevel level, std::string_view kind, std::string_view text) {
  static constexpr std::string_view names[] = {"", "warning: ", "error: "};
  auto& lines = memory();
  if (lines.size() == kept) lines.pop_front();
  lines.push_back({level, std::string(kind), std::string(text)});
  if (!output) return;
  *output << names[static_cast<int>(level)] << kind << (kind.empty() ? "" : ": ") << text;
  if (!text.ends_with('\n')) *output << '\n';
  output->flush();
}

}  // namespace

const std::deque<Line>& lines() { return memory(); }
bool holds(std::string_view text) {
  return std::any_of(memory().begin(), memory().end(),
                     [&](const Line& line) { return line.text.find(text) != line.text.npos; });
}
void clear() { memory().clear(); }
void writeTo(std::ostream* out) { output = out; }
void setDesktop(bool is) { desktop = is; }

}  // namespace headless::log

namespace host {

void Log(LogLevel level, std::string_view line) { headless::log::add(level, {}, line); }
void CommonLog(LogLevel level, std::string_view kind, std::string_view text) {
  headless::log::add(level, kind, text);
}
std::string_view Platform() { return "Headless"; }
bool IsDesktop() { return headless::log::desktop; }

}  // namespace host
