/*
 * Turns a call into one coloured line: First takes the first value together with the place of the
 * call, the other values are appended to it, and write adds the colour.
 */
#pragma once
#include <source_location>
#include <string_view>

#include "core/str.h"

// Coloured lines for debugging, written on every platform: print_red("left", seconds).
class ColouredPrint {
 public:
  struct First : Piece {  // knows who prints
    // The conversion to First happens at the call, so the default argument tells the caller's
    // line.
    template <class T>
    First(const T& text, std::source_location at = std::source_location::current()) : Piece(text), at(at) {}
    std::source_location at;
  };

  constexpr explicit ColouredPrint(std::string_view colour) : colour_(colour) {}
  template <class... A>
  void operator()(const First& first, const A&... more) const {
    // Four spaces go before each value: "left" and 5 give "    left    5".
    write(first.at, (str("    ", first.text()) + ... + str("    ", more)));
  }

 private:
  void write(const std::source_location& at, std::string_view text) const;
  std::string_view colour_;
};

inline constexpr ColouredPrint print_red("#FF0000"), print_green("#04FF10FF"), print_pink("#FF04C4FF"),
    print_indigo("#00DFFFFF"), print_blue("#0000FF"), print_yellow("#FCFF04FF"), print_orange("#FFA500");

// What the layer is doing, in green.
void look_traceback(std::string_view tag = {}, std::source_location at = std::source_location::current());
