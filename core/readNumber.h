#pragma once
#include <charconv>

namespace layer {

// As std::from_chars, which the library of phones has for whole numbers only.
std::from_chars_result readNumber(const char* begin, const char* end, double& number);
template <class Whole>
std::from_chars_result readNumber(const char* begin, const char* end, Whole& number) {
  return std::from_chars(begin, end, number);
}

}  // namespace layer
