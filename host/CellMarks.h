#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "host/Node.h"

namespace layer::ScriptCallHost {

// A tag for items that are valid only for some time. state below 0: it still is; above 0: it has run out; 0:
// no tag. x and y move the tag away from its usual place.
void SetItemTL(Node cell, int64_t state, double x, double y);
void SetDoubleIcon(Node cell, int64_t multiple);  // the mark "x2": the player got that many times as much
Node SetAssembleFlag(Node cell);                  // puts the mark "assembled" on it, and returns the mark

// An animation of pictures on a node's image. `numbers` are those that the host's player of pictures knows.
struct Pictures {
  std::string path;
  std::vector<int64_t> numbers;
  int64_t interval = 0;       // 0: the usual one
  std::string material = {};  // the path of a material, and its form: "m" or "h"
  std::string_view form = "m";
};
void Play(Node node, const Pictures& pictures);  // shows the node; if the same play there already, they go on

}  // namespace layer::ScriptCallHost
