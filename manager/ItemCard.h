#pragma once
#include <cstdint>

#include "CommonClass/Screen.h"
#include "host/Callback.h"

// The big card of something that the player has just got.
namespace ItemCard {

struct Card {
  enum Kind { item, mount, pet, wing, cup } kind = item;
  int64_t id = 0, count = 1;
  int64_t quality = 0, star = 1, oldStar = 1;  // of an item
  Callback<> closed = {};
};
inline const Screen<Card> ItemCardPanel{.path = "ui/ItemCard/ItemCardPanel", .chain = 200, .layer = 2};

}  // namespace ItemCard
