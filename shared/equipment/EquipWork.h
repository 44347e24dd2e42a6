#pragma once
#include "shared/attributes/PropertyList.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/TabbedScreen.h"

// What the player does to the positions at which they wear equipment. It stays there, whatever piece they wear.
namespace layer::EquipWork {

enum class Work { strengthening, gems, refining, furtherLevels, suits };

// The next step; gems have none. It asks whether the player can take it, not whether its function is open.
Raise nextRaise(Work work, int64_t position);
void raise(Work work, int64_t position);

// What it adds there, or would so many levels later; and at all positions.
PropertyList addedAttributes(Work work, int64_t position, int64_t later = 0);
PropertyList addedAttributes(std::initializer_list<Work> works);
int64_t battleValue(std::initializer_list<Work> works);

// How the next further level goes.
inline constexpr int64_t certain = 10000;
struct Odds {
  int64_t rate = 0;     // that it succeeds, of `certain`
  int64_t fallsTo = 0;  // the level after a failure
};
Odds odds(int64_t position);

// Gems go into the holes of a piece, from 1 on. Each is for one part of the body.
int64_t gemPart(int64_t position);
List<msg::BagItemRecord> gemsFor(int64_t position);  // in the bag
int64_t holeCount(int64_t position);
LookupResult<msg::BagItemRecord> gemIn(int64_t position, int64_t hole);
List<int64_t> weakHoles(int64_t position);  // for which there is a better gem
void inlay(int64_t position, int64_t hole, int64_t gemUid);

// Its tabs are the pages that jumps name.
enum WorkPage : int64_t { strengthPage = 1, gemPage, levelPage, suitPage = 5, ornamentPage = 7 };
inline constinit TabbedScreen forge{
    .name = "EquipForgePanel",
    .chain = Chains::forgeScreens + 2,
    .layer = 1,
    .title = "EquipForgePanel_Title"};
struct Place {
  int64_t page = strengthPage, position = 0;  // 0: where the player was last
};
inline const Screen<Place> EquipWorkPanel{
    .path = "ui/EquipPanel/EquipWorkPanel", .chain = Chains::forgeScreens + 3, .layer = 1};

}  // namespace layer::EquipWork
