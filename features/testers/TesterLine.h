#pragma once
#include <string_view>

#include "core/str.h"

// Commands that testers send to the game server, such as "#getitem 102001002 5". They travel like lines of
// the chat, but none of the chat's rules holds for them, and the game waits for no answer.
namespace layer::TesterLine {

void send(std::string_view line);  // the whole line, with its "#"

template <class... A>
void command(std::string_view name, const A&... takes) {
  std::string line = str('#', name);
  ((line += str(' ', takes)), ...);
  send(line);
}

}  // namespace layer::TesterLine
