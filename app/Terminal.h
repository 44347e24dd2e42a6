#pragma once
#include <optional>
#include <string>

// Where somebody types. At a terminal the arrow keys edit the line and bring back earlier ones.
namespace layer::terminal {

bool isThere();                                             // somebody watches, and can answer
std::optional<std::string> ask(const std::string& prompt);  // nothing: there is no more

}  // namespace layer::terminal
