#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "host/Node.h"

namespace layer::ScriptCallHost {

// The tag of an item that runs out: below 0 it has time left, above 0 it has run out, 0 takes the tag away.
void SetItemTL(Node cell, int64_t state, double x, double y);
void SetDoubleIcon(Node cell, int64_t multiple);  // "x2": it was given so many times over
Node SetAssembleFlag(Node cell);                  // "assembled"; gives the mark

// Pictures that play on a node's image, one after the other. The numbers are those of the host's player.
struct Pictures {
  std::string path;
  std::vector<int64_t> numbers;
  int64_t interval = 0;       // 0: as the player has it
  std::string material = {};  // its path, and which form of it: "m" or "h"
  std::string_view form = "m";
};
void Play(Node node, const Pictures& pictures);  // shows the node; those that play there go on

}  // namespace layer::ScriptCallHost
