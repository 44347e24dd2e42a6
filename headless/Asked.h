#pragma once
#include <string>
#include <vector>

#include "host/Node.h"

// What the layer asked the host to let the player see or hear besides its screens, oldest first.
namespace layer::headless {

struct Asked {
  enum Kind { floatText, marquee, twoSideText, marryNotice, localInfo, price, sound, effect } kind;
  std::string text;
  bool operator==(const Asked&) const = default;
};

std::vector<Asked>& asked();  // whoever has read it may clear it
void ask(Asked::Kind kind, std::string_view text);

double& effectSize(Node effect);

}  // namespace layer::headless
