#pragma once
#include <array>
#include <string_view>

#include "host/Node.h"

namespace layer {

// How wide the letters of a text are.
struct Letters {
  double size = 20;
  std::array<double, 96> widths = {};  // the width of each ASCII letter, from ' ' on
};
Letters lettersOf(Node text);

// Shows a text in two colours, the first one above. Each is written "FFD54F"; empty ones leave the text as it
// was.
void setTwoColors(Node text, std::string_view first, std::string_view second);

// Hears a tap on these words of a text, such as on a link: a part of what setInLineText was last handed, with its
// colour tags. A tap beside them counts for what lies below the text. The latest call replaces what an earlier
// one has set; without a handler, nothing in the text is pressed.
void onWordsPress(Node text, std::string_view words, Callback<> handler);

}  // namespace layer
