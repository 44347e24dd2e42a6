#pragma once
#include <map>
#include <string>

#include "core/List.h"

namespace layer {

// Facts of equipment. How the player's figure wears it.
namespace ScriptCallHost {

int64_t GetEquipCharaMaxLevel(int64_t itemId);                // how far a piece's grade can be raised
int64_t GetEquipStarMaxStar(int64_t itemId);                  // 0: it takes no stars
std::map<int64_t, int64_t> GetItemDecoItems(int64_t itemId);  // what taking it apart gives: items and counts

}  // namespace ScriptCallHost

namespace LocalPlayer {

void EquipWithEquipment(int64_t itemId, bool on);
void EquipWithEquipmentAndLevel(int64_t itemId, int64_t level);  // for show, as if raised so far
void EquipWithFashion(int64_t itemId, bool on);                  // it covers the equipment below

}  // namespace LocalPlayer

namespace PropertiesCalculatorHost {

// The names of the soul links that came with a change, told by the items worn and linked before and after.
List<std::string> CheckNewFetter(
    const List<int64_t>& wornBefore, const List<int64_t>& linkedBefore, const List<int64_t>& worn,
    const List<int64_t>& linked);

}  // namespace PropertiesCalculatorHost
}  // namespace layer
