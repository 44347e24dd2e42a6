#pragma once
#include <cstdint>

// The red dots of the work on equipment (EquipWork.h). First for one position: whether the player can do
// that there now.
namespace layer::EquipRedPoints {

bool canStrengthen(int64_t position);
bool canInlay(int64_t position);  // there is a better gem for a hole
bool canRefineGems(int64_t position);
bool canAddLevel(int64_t position);
bool canWash(int64_t position);  // a further kind of work, which no server offers yet: never true
bool canRaiseSuit(int64_t position);

// Then for all positions.

bool strengtheningIsRed();
bool inlayingIsRed();
bool refiningIsRed();
bool gemsAreRed();
bool furtherLevelsAreRed();
bool washingIsRed();  // never true
bool suitsAreRed();
bool ornamentSuitsAreRed();
bool elementsAreRed();
bool equipmentIsRed();  // any of these

// The player has looked at the further levels there: a step whose failure would cost levels has no red dot
// any more.
void markRiskSeen(int64_t position);

}  // namespace layer::EquipRedPoints
