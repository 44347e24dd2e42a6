#pragma once
#include "shared/cells/ItemDisplay/ItemDisplay.h"

// What stands on a cell besides its icon, its quality and its count. Cells are made for a size of 80: the
// marks of smaller ones shrink with them.
namespace layer::ItemDisplay {

// A group of marks, which a cell gets when it first needs it.
struct Overlay {
  std::string_view name, prefab;
  int64_t place;  // among the cell's children
  Vector3 position = {};
};
inline constexpr Overlay equipmentMarks{"Node_Equip", "UI/Prefabs/EquipPanel/ItemClassPrefab_Equip", 4};
Node loadOverlay(Node cell, const Overlay& overlay);
double scaleOf(Node cell);
Size sizeIn(Node parent, double side = 0);  // of a cell there; below 1 it is a part of the usual side

void showStrengthening(Node green, int64_t level);
Node markAsMakeable(Node parent);  // it can be made
Node markAssembled(Node parent);

// Stars in a column, up to six; runes count them from the fourth on, cards always.
enum class Stars { column, ofRune, counted };
void drawStars(Node equip, int64_t stars, Stars kind = Stars::column);

enum class Arrow { none, better, worse, otherCareer };
void show(Node compare, Arrow arrow);
Arrow compareWithWorn(int64_t itemId, int64_t score, int64_t position);  // beside what is worn there

void showEffects(Node cell, int64_t itemId, int64_t quality, int64_t stars);
void markIfFragment(Node cell, int64_t itemId);
Node markAsFragment(Node frame);             // marked as a fragment in any case
void markRarity(Node cell, int64_t itemId);  // A to SSS, and the element of holy weapons

}  // namespace layer::ItemDisplay
