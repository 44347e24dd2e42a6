#pragma once
#include <cstdint>
#include <optional>

#include "host/Node.h"

// Cells with pictures of monsters, items and heroes. A cell that is there already is used again.
namespace layer::CommonUI {

enum class Portrait { monster = 1, item };                                   // how it looks
Node showPortrait(Node parent, int64_t id, bool isMonster, Portrait looks);  // -1 shows an empty cell
Node showItemIcon(Node parent, int64_t itemId, std::optional<double> count = {});

struct HeadCell {
  enum Kind : int64_t { hero = 0, mount = 15, monster };
  int64_t id = 0;
  std::optional<int64_t> stars = {};  // -1: as many as the hero begins with
  std::optional<int64_t> quality = {};
  int64_t kind = hero;  // any other: a monster
  int64_t awakenLevel = 0;
};
Node showHead(Node parent, const HeadCell& head);

}  // namespace layer::CommonUI
