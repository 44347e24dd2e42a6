/*
 * Each kind of work has a test for one position, and anyPosition turns it into a test for all of
 * them; equipmentIsRed joins the results. Locks come first, so what is still closed costs no
 * further checks. The only state is seenRisks, which silences canAddLevel for positions the player
 * has looked at. The tests work out their answer anew on each call, and the table at the end gives
 * them their names for callers outside the layer.
 */
#include "shared/equipment/EquipRedPoints.h"

#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "shared/equipment/EquipWork.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"

namespace layer {

using EquipWork::Work;
using GuideManager::isLocked;

namespace EquipRedPoints {
namespace {

AccountState<std::set<int64_t>> seenRisks;  // the positions that markRiskSeen was told

bool canRaise(int64_t functionId, Work work, int64_t position) {
  // While the function is locked, nextRaise isn't asked at all.
  return !isLocked(functionId) && guarded([=] { return EquipWork::nextRaise(work, position).can(); });
}

// Without a range this covers the positions before the ornaments; those must be asked for with
// `first` and `last`. The search stops at the first hit.
bool anyPosition(
    bool (*can)(int64_t position), int64_t first = 1, int64_t last = EquipManager::firstOrnament - 1) {
  for (int64_t position = first; position <= last; ++position)
    if (can(position)) return true;
  return false;
}

}  // namespace

bool canStrengthen(int64_t position) {
  return canRaise(EquipFunction::strengthening, Work::strengthening, position);
}

bool canInlay(int64_t position) {
  return !isLocked(EquipFunction::gems) && !EquipWork::weakHoles(position).empty();
}
bool canRefineGems(int64_t position) { return canRaise(EquipFunction::refining, Work::refining, position); }

bool canAddLevel(int64_t position) {
  // This has to come before the odds: they and the piece on the body are read only when a raise is
  // possible.
  if (!canRaise(EquipFunction::furtherLevels, Work::furtherLevels, position)) return false;
  const auto [rate, fallsTo] = EquipWork::odds(position);
  // For a piece at m_add_lv 9, a fallsTo of 7 means that levels can be lost, so a position in
  // seenRisks stays dark. With a fallsTo of 9 nothing is lost, and having looked there makes no
  // difference.
  const bool mayFall = fallsTo < EquipManager::onBody(position)->m_add_lv;
  return rate >= EquipWork::certain && !(mayFall && seenRisks->contains(position));
}
// Marking a position twice changes nothing, and nothing here takes a mark back.
void markRiskSeen(int64_t position) { seenRisks->insert(position); }

// No server tells what washing costs or brings.
bool canWash(int64_t) { return false; }

bool canRaiseSuit(int64_t position) { return canRaise(EquipFunction::furtherLevels, Work::suits, position); }

bool strengtheningIsRed() { return anyPosition(canStrengthen); }
bool inlayingIsRed() { return anyPosition(canInlay); }
bool refiningIsRed() { return anyPosition(canRefineGems); }
bool gemsAreRed() { return inlayingIsRed() || refiningIsRed(); }
bool furtherLevelsAreRed() { return anyPosition(canAddLevel); }
bool washingIsRed() { return anyPosition(canWash); }
// The lock of the suits is tested here, because canRaiseSuit tests the one of the further levels.
bool suitsAreRed() { return !isLocked(EquipFunction::suits) && anyPosition(canRaiseSuit); }
bool ornamentSuitsAreRed() {
  return EquipManager::dragonOrnamentsAreOpen() &&
         anyPosition(canRaiseSuit, EquipManager::firstOrnament, EquipManager::positions);
}
bool elementsAreRed() {
  // CheckElementStrenPanelRedPoint is called only if the feature says that it is open.
  return callFeature("ElementStrengthenManager.IsOpen").truth() &&
         callFeature("ElementStrengthenManager.CheckElementStrenPanelRedPoint").truth();
}
bool equipmentIsRed() {
  return strengtheningIsRed() || gemsAreRed() || furtherLevelsAreRed() || washingIsRed() || suitsAreRed() ||
         ornamentSuitsAreRed() || elementsAreRed();
}

const StrengthHint hint{
    {.group = 17,
     .functionId = EquipFunction::strengthening,
     .causes = {
         {38, strengtheningIsRed},
         {.id = 40, .isDue = furtherLevelsAreRed, .knownWith = EquipFunction::furtherLevels},
         {.id = 39, .isDue = gemsAreRed, .knownWith = EquipFunction::gems}}}};

}  // namespace EquipRedPoints

namespace RedPointTips = EquipRedPoints;  // its name outside the layer
// Callers outside use the names in quotes, so these must stay as they are spelt, "CheckEqiup"
// included. The functions behind them can be renamed freely.
MODULE(
    "manager/RedPointTips", RedPointTips, knownAs("CheckEquipQiangHua", canStrengthen),
    knownAs("CheckEquipGem1", canInlay), knownAs("CheckEquipGem2", canRefineGems),
    knownAs("CheckEquipAddLevel", canAddLevel), knownAs("CheckEquipWash", canWash),
    knownAs("CheckEquipSuit", canRaiseSuit), knownAs("CheckEquipAllQiangHua", strengtheningIsRed),
    knownAs("CheckEquipAllGem1", inlayingIsRed), knownAs("CheckEquipAllGem2", refiningIsRed),
    knownAs("CheckEquipAllGem", gemsAreRed), knownAs("CheckEquipAllAddLevel", furtherLevelsAreRed),
    knownAs("CheckEquipAllCheckWash", washingIsRed), knownAs("CheckEquipAllCheckSuit", suitsAreRed),
    knownAs("CheckEquipAllCheckSuit_Ornament", ornamentSuitsAreRed),
    knownAs("CheckElementStrenPanel", elementsAreRed), knownAs("CheckEqiup", equipmentIsRed),
    knownAs("ClearLoginRedPoint_AddProperty", markRiskSeen))

}  // namespace layer
