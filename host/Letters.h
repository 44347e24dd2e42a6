#pragma once
#include <array>
#include <string_view>

#include "host/Node.h"

namespace layer {

// The letters in which a text is written.
struct Letters {
  double size = 20;
  std::array<double, 96> widths = {};  // of those from ' ' on that take one byte
};
Letters lettersOf(Node text);

// A text in two colours, the first one above, each as "FFD54F" or empty.
void setTwoColors(Node text, std::string_view first, std::string_view second);

}  // namespace layer
