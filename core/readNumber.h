#pragma once
#include <charconv>

namespace layer {

// Like std::from_chars, whose version for fractions the standard library of phones lacks.
std::from_chars_result readNumber(const char* begin, const char* end, double& number);
template <class Whole>
std::from_chars_result readNumber(const char* begin, const char* end, Whole& number) {
  return std::from_chars(begin, end, number);
}

}  // namespace layer
