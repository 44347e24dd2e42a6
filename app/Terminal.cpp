/*
 * Asks through readline() where the build has it and a person is at a terminal, and otherwise
 * prints the prompt and reads a plain line.
 */
#include "app/Terminal.h"

#include <unistd.h>

#include <clocale>
#include <cstdlib>
#include <iostream>
#include <memory>

#ifdef HAS_EDITLINE
#include <editline/readline.h>
#endif

namespace layer {

bool terminal::isThere() { return isatty(STDIN_FILENO) && isatty(STDOUT_FILENO); }

std::optional<std::string> terminal::ask(const std::string& prompt) {
  std::cout << std::flush;
#ifdef HAS_EDITLINE
  if (isThere()) {
    // Static, so the locale is set once, before the first readline() needs it to tell letters of
    // several bytes.
    static const bool isUtf8 = std::setlocale(LC_CTYPE, "C.UTF-8");
    static_cast<void>(isUtf8);
    const std::unique_ptr<char, decltype(&std::free)> typed(readline(prompt.c_str()), &std::free);
    if (!typed) return {};
    if (*typed) add_history(typed.get());
    return typed.get();
  }
#endif
  std::cout << prompt << std::flush;
  std::string line;
  if (!std::getline(std::cin, line)) return {};
  return line;
}

}  // namespace layer
