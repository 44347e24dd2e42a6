#pragma once
#include "shared/cells/ItemDisplay/ItemDisplay.h"

// The marks on an item's cell: all but its icon, its quality and its count. They are made for cells with
// sides of 80, and shrink with smaller ones.
namespace layer::ItemDisplay {

// A prefab with marks. A cell gets it when it first needs one of them.
struct Overlay {
  std::string_view name, prefab;
  int64_t place;  // its index among the cell's children
  Vector3 position = {};
};
inline constexpr Overlay equipmentMarks{"Node_Equip", "UI/Prefabs/EquipPanel/ItemClassPrefab_Equip", 4};
Node loadOverlay(Node cell, const Overlay& overlay);
double scaleOf(Node cell);
// The size for a cell in this parent. `side`: the length of its sides, or below 1 a share of the
// usual 80; 0: as the parent says.
Size sizeIn(Node parent, double side = 0);

void showStrengthening(Node green, int64_t level);
// For screens that others bring along.
Node markAsMakeable(Node parent);  // the item can be synthesized
Node markAssembled(Node parent);

// Up to six stars in a column, or one star with a number: `ofRune` writes the number from
// four stars on, `counted` always.
enum class Stars { column, ofRune, counted };
void drawStars(Node equip, int64_t stars, Stars kind = Stars::column);

enum class Arrow { none, better, worse, otherCareer };
void show(Node compare, Arrow arrow);
Arrow compareWithWorn(int64_t itemId, int64_t score, int64_t position);  // with the piece worn there

void showEffects(Node cell, int64_t itemId, int64_t quality, int64_t stars);
void markIfFragment(Node cell, int64_t itemId);
Node markAsFragment(Node frame);                     // whatever the item is
void markCloak(Node frame, std::string_view level);  // empty: it is no cloak
void markRarity(Node cell, int64_t itemId);          // "A" to "SSS", and for some pieces their element

}  // namespace layer::ItemDisplay
