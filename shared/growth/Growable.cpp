/*
 * Finds the definition of a kind that grows by its number, or by an item or reward that belongs to
 * it. The searches go through all registered kinds and take the first match.
 */
#include "shared/growth/Growable.h"

#include <stdexcept>

#include "host/Items.h"
#include "shared/growth/Growth/Growth.h"

namespace layer {

Growable::Growable(Definition definition, std::source_location at)
    : Registered(at), definition(std::move(definition)) {}

// Returned by reference when no kind matches, so callers can read a definition without checking
// for null.
const Growable::Definition Growable::nothing{};

namespace {

template <class Is>
const Growable::Definition& firstKind(Is is) {
  for (const Growable* kind : Growable::all())
    if (is(kind->definition)) return kind->definition;
  return Growable::nothing;
}

}  // namespace

const Growable::Definition& Growable::of(WhatGrows number) {
  return firstKind([=](const Definition& kind) { return kind.number == number; });
}
const Growable::Definition& Growable::ofCard(int64_t useType) {
  // Kinds without cards keep 0 there, so a useType of 0 would match the first of them if it
  // weren't ruled out.
  return firstKind([=](const Definition& kind) { return useType && kind.cards == useType; });
}
const Growable::Definition& Growable::ofGiver(int64_t useType) {
  return firstKind([=](const Definition& kind) { return contains(kind.givers, useType); });
}
const Growable::Definition& Growable::ofReward(int64_t number) {
  return firstKind([=](const Definition& kind) { return contains(kind.rewards, number); });
}

Growable::KindOfItem Growable::ofItem(int64_t itemId) {
  const int64_t type = ScriptCallHost::GetItemType(itemId),
                detailed = ScriptCallHost::GetItemDetailedType(itemId);
  for (const Growable* kind : all())
    for (const Item& item : kind->definition.items)
      if (item.type == type && (!item.detailedType || item.detailedType == detailed))
        return {kind->definition, item};
  return {nothing};
}

Growth& growthOf(WhatGrows kind) {
  // Kinds without a Growth, and numbers that match no kind, both end in the exception.
  if (Growth* growth = Growable::of(kind).growth) return *growth;
  throw std::invalid_argument("nothing that grows like pets");
}

}  // namespace layer
