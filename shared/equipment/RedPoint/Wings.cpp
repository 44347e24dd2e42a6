/*
 * Decides the red dots of wings from the Growth of kind Wing, from two sets of pages the player
 * has looked at, and from calls to the wing features. Checks for one wing take its id, and summary
 * checks run them over the listed wings. wingsAreRed joins the summaries with the spirit, the free
 * summon, the rewards and the flying.
 */
#include <set>

#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/guides/GuideManager.h"

namespace layer::RedPoint {
namespace {

struct Seen {  // those whose level or realm the player has looked at
  std::set<int64_t> levels, realms;
};
// Separate from the set of the same name for talismans, as each lies in its own file's unnamed
// namespace, so equal ids don't affect each other.
AccountState<Seen> seen;

const Growth& wings() { return growthOf(WhatGrows::Wing); }
bool anyWing(bool (*can)(int64_t id)) { return std::ranges::any_of(wings().listed(), can); }
bool canRaise(GrowthStep step, int64_t id) {
  auto wing = wings().find(id);
  // The order matters: find may give nothing for an id, and the wing is dereferenced only after
  // that test.
  return wing && wings().isOwned(id) && wings().nextRaise(step, *wing).can();
}

}  // namespace

bool canActivateWing(int64_t id) {
  auto wing = wings().find(id);
  // Activating a wing is its star step taken while it isn't owned. wingStarsAreRed asks for the
  // same step of an owned one, so a wing never has both dots.
  return wing && !wings().isOwned(id) && wings().nextRaise(GrowthStep::star, *wing).can();
}
bool wingLevelIsRed(int64_t id) { return !seen->levels.contains(id) && canRaise(GrowthStep::level, id); }
bool wingStarsAreRed(int64_t id) { return canRaise(GrowthStep::star, id); }
bool wingRealmIsRed(int64_t id) {
  constexpr int64_t realms = 121;
  return !GuideManager::isLocked(realms) && !seen->realms.contains(id) && canRaise(GrowthStep::awaken, id);
}
bool canActivateAnyWing() { return anyWing(canActivateWing); }
bool wingGrowthIsRed() {
  // Realms are left out here, unlike in talismanGrowthIsRed; wingsAreRed adds them through
  // wingRealmsAreRed.
  return anyWing([](int64_t id) { return wingLevelIsRed(id) || wingStarsAreRed(id); });
}
bool wingRealmsAreRed() { return anyWing(wingRealmIsRed); }
bool wingsCanFlyHigher() { return callFeature("WingManager.canFlyHigher").truth(); }
bool wingSummonIsFree() { return callFeature("WingsManager.SummonIsFree").truth(); }
bool wingRewardWaits(int64_t kind) {
  const Value steps = callFeature("WingsManager.GetHotRewardData", {kind}),
              reached = callFeature("WingsManager.GetHotRewardGotInfo", {kind});
  // Each step holds the progress it needs and its id; reached holds the progress made and the ids
  // already claimed. With reached at 30 and id 1 claimed, step (10, 1) is done, (50, 3) is too
  // far, and (30, 2) makes the answer yes. An empty reached is ruled out first because its
  // elements are read by index.
  return !reached.empty() && std::ranges::any_of(steps.list(), [&](const Value& step) {
    return step.list()[0].whole() <= reached.list()[0].whole() &&
           !contains(reached.list()[1].list(), step.list()[1]);
  });
}
bool wingRewardsAreRed() { return wingRewardWaits(1) || wingRewardWaits(2); }
bool wingsAreRed() {
  return canActivateAnyWing() || wings().spirit.nextRaise().can() || wingGrowthIsRed() ||
         wingSummonIsFree() || wingRewardsAreRed() || wingRealmsAreRed() || wingsCanFlyHigher();
}
// The id goes in whether or not the level can rise now, so a wing looked at too early gets no
// level dot later.
void markWingLevelSeen(int64_t id) { seen->levels.insert(id); }
void markWingRealmSeen(int64_t id) {  // a realm that can't rise yet keeps its red dot for later
  if (canRaise(GrowthStep::awaken, id)) seen->realms.insert(id);
}

}  // namespace layer::RedPoint
