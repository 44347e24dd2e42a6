#include <set>

#include "core/ModuleState.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/talismans/TreasureManager.h"

// Talismans, by their item.
namespace layer::RedPoint {
namespace {

using TreasureManager::Step;

struct Seen {  // those whose level or realm the player has looked at
  std::set<int64_t> levels, realms;
};
AccountState<Seen> seen;

bool anyTalisman(bool (*can)(int64_t id)) {
  return std::ranges::any_of(TreasureManager::GetAllTreasureCfgid(), can);
}
bool canRaise(Step step, int64_t id) {
  const bool isOwned = bool(TreasureManager::GetTreasureByCfgid(id));
  return isOwned == (step != Step::activate) && TreasureManager::next(step, id).can();
}

}  // namespace

bool TreasureCanActive(int64_t id) { return canRaise(Step::activate, id); }
bool TreasureCanLvUp(int64_t id) { return !seen->levels.contains(id) && canRaise(Step::level, id); }
bool TreasureCanAmbitUp(int64_t id) { return !seen->realms.contains(id) && canRaise(Step::ambit, id); }
bool TreasureCanStarUp(int64_t id) { return canRaise(Step::star, id); }
bool TreasureActiveRedpoint() { return anyTalisman(TreasureCanActive); }
bool TreasureCanLvUpRedpoint() {
  return anyTalisman(
      [](int64_t id) { return TreasureCanLvUp(id) || TreasureCanStarUp(id) || TreasureCanAmbitUp(id); });
}
bool TreasureSoul(int64_t type) { return TreasureManager::SoulCanLevelUp(type); }
bool TreasureNew() { return TreasureManager::couldWearMore() || !TreasureManager::TypeNewRed().empty(); }
bool TreasurePoint() {
  return TreasureManager::isTold() &&
         (TreasureActiveRedpoint() || TreasureCanLvUpRedpoint() || TreasureSoul(1) || TreasureSoul(2) ||
          TreasureSoul(3) || TreasureNew());
}
void TreasureLvUpEnter(int64_t id) { seen->levels.insert(id); }
void TreasureAmbitEnter(int64_t id) { seen->realms.insert(id); }

}  // namespace layer::RedPoint
