#pragma once
#include <map>
#include <string>

#include "core/List.h"

namespace layer {

// What tables say about equipment, and what the player's figure wears: the host keeps that (LocalPlayer.h).
namespace ScriptCallHost {

int64_t GetEquipCharaMaxLevel(int64_t itemId);  // the highest grade that the piece can reach
int64_t GetEquipStarMaxStar(int64_t itemId);    // the most stars that it can have; 0: it takes none
// What taking it apart gives: how many of which item.
std::map<int64_t, int64_t> GetItemDecoItems(int64_t itemId);

}  // namespace ScriptCallHost

namespace LocalPlayer {

void EquipWithEquipment(int64_t itemId, bool on);
// Only for show on the next map, as if it were raised to that level.
void EquipWithEquipmentAndLevel(int64_t itemId, int64_t level);
void EquipWithFashion(int64_t itemId, bool on);  // it covers the equipment beneath

}  // namespace LocalPlayer

namespace PropertiesCalculatorHost {

// The names of the soul links that are new after a change. The lists tell the items that were worn and linked
// before and after it.
List<std::string> CheckNewFetter(
    const List<int64_t>& wornBefore, const List<int64_t>& linkedBefore, const List<int64_t>& worn,
    const List<int64_t>& linked);

}  // namespace PropertiesCalculatorHost
}  // namespace layer
