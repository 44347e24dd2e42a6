#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

#include "core/Value.h"

// What somebody has typed behind a command.
namespace layer::commandArguments {

struct WordMissing : std::invalid_argument {
  using invalid_argument::invalid_argument;
};
struct TwoParts {
  std::string_view first, second;
};
TwoParts cutInTwo(
    std::string_view text, std::string_view between);  // where that stands last; throws WordMissing

double number(std::string_view text);
double duration(std::string_view text);  // in seconds: "5", "2 h", or until "20:00"
// What a word is to the function that gets it: 3, 0.5, true, a place such as 3,0,5, or a text.
Value argument(const std::string& word);

}  // namespace layer::commandArguments
