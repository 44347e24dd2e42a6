#pragma once
#include <string_view>

#include "core/str.h"

// What testers tell the game server: "#", a command, and what it takes, each after a blank. It travels as a
// line of the chat, without the rules for those, and nothing answers it.
namespace layer::TesterLine {

void send(std::string_view line);  // as it is

template <class... A>
void command(std::string_view name, const A&... takes) {
  std::string line = str('#', name);
  ((line += str(' ', takes)), ...);
  send(line);
}

}  // namespace layer::TesterLine
