#pragma once
#include <optional>
#include <string>

// Reads what somebody types. At a terminal the arrow keys edit the line and bring back earlier ones.
namespace layer::terminal {

bool isThere();                                             // a person sees the output, and can type
std::optional<std::string> ask(const std::string& prompt);  // nothing: the input has ended

}  // namespace layer::terminal
