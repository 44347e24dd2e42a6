#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

#include "core/Value.h"

// Reads what was typed behind a command.
namespace layer::commandArguments {

struct WordMissing : std::invalid_argument {
  using invalid_argument::invalid_argument;
};
struct TwoParts {
  std::string_view first, second;
};
// Splits the text where `between` stands for the last time. Throws WordMissing when it isn't there.
TwoParts cutInTwo(std::string_view text, std::string_view between);

double number(std::string_view text);
double duration(std::string_view text);  // seconds, from "5", "2 h" or "until 20:00"
// A word as a function of the layer takes it: 3, 0.5, true, a place such as 3,0,5, or else a text.
Value argument(const std::string& word);

}  // namespace layer::commandArguments
