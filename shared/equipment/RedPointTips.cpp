/*
 * Tells what can be done to the worn equipment, position by position and over all positions. Most
 * checks for one position go through canRaise, which asks for the function's lock and then for the
 * next step in EquipWork. The summary checks walk the positions with any(), and CheckEqiup joins
 * them all. Three of the summaries also feed the strength hint.
 */
#include "shared/equipment/RedPointTips.h"

#include <set>

#include "core/Call.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "shared/equipment/EquipWork.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"

namespace layer {

using EquipWork::Work;
using GuideManager::IsLock;

namespace RedPointTips {
namespace {

AccountState<std::set<int64_t>> seen;  // positions whose further levels may be lost

bool canRaise(int64_t functionId, Work work, int64_t position) {
  // A locked function ends the check before EquipWork is asked for anything.
  return !IsLock(functionId) && guarded([=] { return EquipWork::next(work, position).can(); });
}

// Both ends are included. The defaults run from 1 to the last position before the ornaments, so
// ornaments are left out unless a caller gives other bounds.
bool any(bool (*can)(int64_t position), int64_t first = 1, int64_t last = EquipManager::firstOrnament - 1) {
  for (int64_t position = first; position <= last; ++position)
    if (can(position)) return true;
  return false;
}

}  // namespace

bool CheckEquipQiangHua(int64_t position) {
  return canRaise(EquipFunction::strengthening, Work::strengthening, position);
}

bool CheckEquipGem1(int64_t position) {
  // Asks for holes instead of a next step, so one weak hole at the position is enough.
  return !IsLock(EquipFunction::gems) && !EquipWork::weakHoles(position).empty();
}
bool CheckEquipGem2(int64_t position) { return canRaise(EquipFunction::refining, Work::refining, position); }

bool CheckEquipAddLevel(int64_t position) {
  if (!canRaise(EquipFunction::furtherLevels, Work::furtherLevels, position)) return false;
  const auto [rate, fallsTo] = EquipWork::odds(position);
  // With m_add_lv at 7, a fallsTo of 5 means that levels may be lost, and a fallsTo of 7 that they
  // can't be.
  const bool mayFall = fallsTo < EquipManager::GetOnEquipPosData(position)->m_add_lv;
  // A rate below certain gives no dot at all. Where levels may be lost, the dot goes once the
  // position is in seen; where they can't, it stays even then.
  return rate >= EquipWork::certain && !(mayFall && seen->contains(position));
}
// Nothing here takes a position out again, so it remains silenced even when another piece is worn
// there.
void ClearLoginRedPoint_AddProperty(int64_t position) { seen->insert(position); }

// Nobody tells what washing takes or brings.
bool CheckEquipWash(int64_t) { return false; }

bool CheckEquipSuit(int64_t position) {
  return canRaise(EquipFunction::furtherLevels, Work::suits, position);
}

bool CheckEquipAllQiangHua() { return any(CheckEquipQiangHua); }
bool CheckEquipAllGem1() { return any(CheckEquipGem1); }
bool CheckEquipAllGem2() { return any(CheckEquipGem2); }
bool CheckEquipAllGem() { return CheckEquipAllGem1() || CheckEquipAllGem2(); }
bool CheckEquipAllAddLevel() { return any(CheckEquipAddLevel); }
bool CheckEquipAllCheckWash() { return any(CheckEquipWash); }
// The suits function must be open on top of the lock that CheckEquipSuit looks at. The ornaments
// below ask DragonOrnamentFuncIsOpen in its place.
bool CheckEquipAllCheckSuit() { return !IsLock(EquipFunction::suits) && any(CheckEquipSuit); }
bool CheckEquipAllCheckSuit_Ornament() {
  // positions is passed as the last position to check, so it is included in the walk.
  return EquipManager::DragonOrnamentFuncIsOpen() &&
         any(CheckEquipSuit, EquipManager::firstOrnament, EquipManager::positions);
}
bool CheckElementStrenPanel() {
  // The panel's own check is only called once the feature says that it is open.
  return callFeature("ElementStrengthenManager.IsOpen").truth() &&
         callFeature("ElementStrengthenManager.CheckElementStrenPanelRedPoint").truth();
}
bool CheckEqiup() {
  // The first yes ends the chain, so the later checks may not run at all.
  return CheckEquipAllQiangHua() || CheckEquipAllGem() || CheckEquipAllAddLevel() ||
         CheckEquipAllCheckWash() || CheckEquipAllCheckSuit() || CheckEquipAllCheckSuit_Ornament() ||
         CheckElementStrenPanel();
}

// The group already stands under the strengthening function, so its first cause names none, while
// further levels and gems each name their own in knownWith.
const StrengthHint hint{
    {.group = 17,
     .functionId = EquipFunction::strengthening,
     .causes = {
         {38, CheckEquipAllQiangHua},
         {.id = 40, .isDue = CheckEquipAllAddLevel, .knownWith = EquipFunction::furtherLevels},
         {.id = 39, .isDue = CheckEquipAllGem, .knownWith = EquipFunction::gems}}}};

}  // namespace RedPointTips

// These go in without quoted names, so renaming one here also changes what its callers must ask
// for.
MODULE(
    "manager/RedPointTips", RedPointTips, CheckEquipQiangHua, CheckEquipGem1, CheckEquipGem2,
    CheckEquipAddLevel, CheckEquipWash, CheckEquipSuit, CheckEquipAllQiangHua, CheckEquipAllGem1,
    CheckEquipAllGem2, CheckEquipAllGem, CheckEquipAllAddLevel, CheckEquipAllCheckWash,
    CheckEquipAllCheckSuit, CheckEquipAllCheckSuit_Ornament, CheckElementStrenPanel, CheckEqiup,
    ClearLoginRedPoint_AddProperty)

}  // namespace layer
