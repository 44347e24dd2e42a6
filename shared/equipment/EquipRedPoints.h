#pragma once
#include <cstdint>

// What can be done to the equipment that is worn at a position now, and at any of them.
namespace layer::EquipRedPoints {

bool canStrengthen(int64_t position);  // strengthening
bool canInlay(int64_t position);       // a better gem for a hole
bool canRefineGems(int64_t position);  // refining its gems
bool canAddLevel(int64_t position);
bool canWash(int64_t position);
bool canRaiseSuit(int64_t position);

bool strengtheningIsRed();
bool inlayingIsRed();
bool refiningIsRed();
bool gemsAreRed();
bool furtherLevelsAreRed();
bool washingIsRed();
bool suitsAreRed();
bool ornamentSuitsAreRed();
bool elementsAreRed();
bool equipmentIsRed();  // any of these

// The player has seen that further levels may be lost there.
void markRiskSeen(int64_t position);

}  // namespace layer::EquipRedPoints
