#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/List.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "host/Pattern.h"
#include "screens/Screen.h"
#include "shared/growth/GrowthRecord.h"

// The big card of something that the player has just got.
namespace layer::ItemCard {

struct Card {
  enum Kind { item, grown, items, cloak } kind = item;
  int64_t id = 0, count = 1;
  int64_t quality = 0, star = 1, oldStar = 1;  // of an item
  Callback<> closed = {};
  List<int64_t> ids = {};  // of several items
  Pattern figure = {};     // who wears a cloak
  WhatGrows of = {};       // what grows: its kind
};
inline const Screen<Card> ItemCardPanel{.path = "ui/ItemCard/ItemCardPanel", .chain = 200, .layer = 2};

// These wait for their turn among the popups.
void openGrownCard(WhatGrows kind, int64_t id);
void openCloakCard(int64_t itemId, const Pattern& figure, Callback<> closed = {});

Color qualityColor(int64_t quality);

}  // namespace layer::ItemCard
