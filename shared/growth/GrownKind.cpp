/*
 * Looks up what a kind that grows has told about itself, by its number, card, giver, reward or
 * item. Each search ends at the first kind that fits and falls back to an empty entry.
 */
#include "shared/growth/GrownKind.h"

#include <stdexcept>

#include "host/Items.h"
#include "shared/growth/Growth/Growth.h"

namespace layer {

GrownKind::GrownKind(Told told, std::source_location at) : Listed(at), told(std::move(told)) {}

const GrownKind::Told GrownKind::nothing{};

namespace {

template <class Is>
const GrownKind::Told& first(Is is) {
  for (const GrownKind* kind : GrownKind::all())
    if (is(kind->told)) return kind->told;
  return GrownKind::nothing;
}

}  // namespace

const GrownKind::Told& GrownKind::of(WhatGrows number) {
  return first([=](const Told& kind) { return kind.number == number; });
}
const GrownKind::Told& GrownKind::ofCard(int64_t useType) {
  // The test of useType keeps 0 from matching kinds whose cards are 0.
  return first([=](const Told& kind) { return useType && kind.cards == useType; });
}
const GrownKind::Told& GrownKind::ofGiver(int64_t useType) {
  return first([=](const Told& kind) { return contains(kind.givers, useType); });
}
const GrownKind::Told& GrownKind::ofReward(int64_t number) {
  return first([=](const Told& kind) { return contains(kind.rewards, number); });
}

GrownKind::OfItem GrownKind::ofItem(int64_t itemId) {
  const int64_t type = ScriptCallHost::GetItemType(itemId),
                detailed = ScriptCallHost::GetItemDetailedType(itemId);
  // An item listed with detailedType 0 fits every detailed type, so if it comes before a more
  // exact one of the same type, it wins.
  for (const GrownKind* kind : all())
    for (const Item& item : kind->told.items)
      if (item.type == type && (!item.detailedType || item.detailedType == detailed))
        return {kind->told, item};
  return {nothing};
}

Growth& growthOf(WhatGrows kind) {
  // A fallback entry has to have no growth, or an unknown kind wouldn't reach the exception.
  if (Growth* growth = GrownKind::of(kind).growth) return *growth;
  throw std::invalid_argument("nothing that grows like pets");
}

}  // namespace layer
