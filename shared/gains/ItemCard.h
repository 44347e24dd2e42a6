#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/List.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "host/Pattern.h"
#include "screens/Screen.h"
#include "shared/growth/GrowthRecord.h"

// The big card for something special that the player has just got.
namespace layer::ItemCard {

struct Card {
  enum Kind { item, grown, items, cloak } kind = item;  // grown: a pet, a mount and the like
  int64_t id = 0, count = 1;
  int64_t quality = 0, star = 1, oldStar = 1;  // for `item`
  Callback<> closed = {};
  List<int64_t> ids = {};    // for `items`
  Pattern figure = {};       // for `cloak`: the player who wears it
  WhatGrows whatGrows = {};  // for `grown`: whether it is a pet, a mount or something else
};
inline const Screen<Card> ItemCardPanel{.path = "ui/ItemCard/ItemCardPanel", .chain = 200, .layer = 2};

// These cards wait for their turn among the popups.
void openGrownCard(WhatGrows kind, int64_t id);
void openCloakCard(int64_t itemId, const Pattern& figure, Callback<> closed = {});

Color qualityColor(int64_t quality);

}  // namespace layer::ItemCard
