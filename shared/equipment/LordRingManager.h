#pragma once
#include <optional>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/ItemBags.h"
#include "shared/screens/PieceTips.h"

// The lord's rings: four of them can be worn, each at its own place.
namespace layer::LordRingManager {

// Event: rings are new, gone, put on or taken off.
inline constexpr std::string_view ringChanged = "LordRingOp";

using msg::BagItemRecord;

inline const Screen<> LordRingPanel{
    .path = "ui/PlayerEquip/LordRingPanel", .chain = Chains::forgeScreens + 1, .layer = 1};
inline const Screen<PieceTips> LordRingTips{
    .path = PieceTips::screen, .name = "LordRingTips", .chain = Chains::tipsScreens, .layer = 3};
void showTips(int64_t uid);  // of a ring that the player holds, with buttons to wear or trade it

inline constexpr int64_t places = 4;

void sortRings(List<BagItemRecord>& rings);  // the best first
List<BagItemRecord> wornRings();             // in the same order
bool isWorn(int64_t uid);
LookupResult<BagItemRecord> ringWornAt(int64_t place);

// By the id of a ring's item. For other items the score is empty, and the numbers are 0.
std::optional<int64_t> pieceScore(int64_t ringId);
int64_t battleValue(int64_t ringId);
int64_t ringPlace(int64_t ringId);
int64_t ringQuality(int64_t ringId);
int64_t ringStars(int64_t ringId);
bool canWear(int64_t ringId);
bool canWearOrSays(int64_t ringId);

enum Op : int64_t { wear, takeOff };
void changeRing(int64_t uid, Op op);
void putOn(int64_t uid);  // if the player can't wear it, they are told why

}  // namespace layer::LordRingManager
