#pragma once
#include "shared/attributes/PropertyList.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/TabbedScreen.h"

// The work on equipment: strengthening, gems and the like. It belongs to the position at which a piece is
// worn, and stays there when the player wears another piece.
namespace layer::EquipWork {

enum class Work { strengthening, gems, refining, furtherLevels, suits };

// The next step of the work at a position; there is none for gems. It doesn't look whether the function
// for it is open.
Raise nextRaise(Work work, int64_t position);
void raise(Work work, int64_t position);

// The attributes that work adds at a position, now or `later` levels further on; and at all positions
// together.
PropertyList addedAttributes(Work work, int64_t position, int64_t later = 0);
PropertyList addedAttributes(std::initializer_list<Work> works);
int64_t battleValue(std::initializer_list<Work> works);

// The chances of the next further level (Work::furtherLevels).
inline constexpr int64_t certain = 10000;
struct Odds {
  int64_t rate = 0;     // the chance of success, in 1/10000
  int64_t fallsTo = 0;  // the level after a failure
};
Odds odds(int64_t position);

// Gems go into the holes of a piece, which count from 1. Each gem fits only one part of the body.
int64_t gemPart(int64_t position);
List<msg::BagItemRecord> gemsFor(int64_t position);  // in the bag
int64_t holeCount(int64_t position);
LookupResult<msg::BagItemRecord> gemIn(int64_t position, int64_t hole);
List<int64_t> weakHoles(int64_t position);  // the holes for which the bag has a better gem
void inlay(int64_t position, int64_t hole, int64_t gemUid);

// The screen where all this is done. Its tabs have the numbers that jumps use.
enum WorkPage : int64_t { strengthPage = 1, gemPage, levelPage, suitPage = 5, ornamentPage = 7 };
inline constinit TabbedScreen forge{
    .name = "EquipForgePanel",
    .chain = Chains::forgeScreens + 2,
    .layer = 1,
    .title = "EquipForgePanel_Title"};
struct Place {
  int64_t page = strengthPage, position = 0;  // position 0: the one at which the player worked last
};
inline const Screen<Place> EquipWorkPanel{
    .path = "ui/EquipPanel/EquipWorkPanel", .chain = Chains::forgeScreens + 3, .layer = 1};

}  // namespace layer::EquipWork
