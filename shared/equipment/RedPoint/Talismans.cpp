/*
 * Decides the red dots of talismans by asking TalismanManager whether the next raise of a given
 * step can be done. The checks for one talisman go through canRaise, and the summary ones run them
 * over the offered talismans until one says yes. Looking at a level or realm page puts the id into
 * a set that silences that dot, and nothing here takes an id out again.
 */
#include <set>

#include "core/ModuleState.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/talismans/TalismanManager.h"

// The red dots of talismans, by the ids of their items.
namespace layer::RedPoint {
namespace {

using TalismanManager::Step;

// Activation and stars have no set, so their dots last for as long as the raise can be done.
struct Seen {  // those whose level or realm the player has looked at
  std::set<int64_t> levels, realms;
};
AccountState<Seen> seen;

// Takes a plain function pointer, so a lambda passed here can't capture anything. With no
// talismans on offer the answer is no.
bool anyTalisman(bool (*can)(int64_t id)) {
  return std::ranges::any_of(TalismanManager::offeredTalismans(), can);
}
bool canRaise(Step step, int64_t id) {
  const bool isOwned = bool(TalismanManager::ownedTalisman(id));
  // Activation needs a talisman that isn't owned, and every other step one that is. For an owned
  // one, activate compares true with false and fails, while level compares true with true and goes
  // on to nextRaise.
  return isOwned == (step != Step::activate) && TalismanManager::nextRaise(step, id).can();
}

}  // namespace

bool canActivateTalisman(int64_t id) { return canRaise(Step::activate, id); }
bool talismanLevelIsRed(int64_t id) { return !seen->levels.contains(id) && canRaise(Step::level, id); }
bool talismanRealmIsRed(int64_t id) { return !seen->realms.contains(id) && canRaise(Step::realmStep, id); }
bool talismanStarsAreRed(int64_t id) { return canRaise(Step::star, id); }
bool canActivateAnyTalisman() { return anyTalisman(canActivateTalisman); }
bool talismanGrowthIsRed() {
  return anyTalisman(
      [](int64_t id) { return talismanLevelIsRed(id) || talismanStarsAreRed(id) || talismanRealmIsRed(id); });
}
bool talismanSoulIsRed(int64_t type) { return TalismanManager::canRaiseSoul(type); }
bool hasNewTalismans() {
  return TalismanManager::couldWearMore() || !TalismanManager::typesWithNew().empty();
}
bool talismansAreRed() {
  // Nothing counts in the summary before isTold() holds; the single checks above don't ask for it.
  return TalismanManager::isTold() &&
         (canActivateAnyTalisman() || talismanGrowthIsRed() || talismanSoulIsRed(1) || talismanSoulIsRed(2) ||
          talismanSoulIsRed(3) || hasNewTalismans());
}
void markTalismanLevelSeen(int64_t id) { seen->levels.insert(id); }
void markTalismanRealmSeen(int64_t id) { seen->realms.insert(id); }

}  // namespace layer::RedPoint
