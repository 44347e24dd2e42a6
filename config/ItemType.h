#pragma once
#include <cstdint>

// What kind of thing an item is: the column ItemType of the table Item.
namespace layer::ItemType {

inline constexpr int64_t usable = 2, pet = 3, petFragment = 4, equipment = 8, fashion = 12,
                         fashionFragment = 14, mount = 15, mountFragment = 16, wing = 17, wingFragment = 18,
                         soul = 19, rune = 20, holyEquipment = 21, artifact = 10, gem = 22, petEquipment = 23,
                         mountEquipment = 24, wingEquipment = 25, cardPiece = 27, lordRing = 28,
                         holyFragment = 31, ornament = 42, godWeapon = 43, starSoul = 49, oldEquipment = 50,
                         holyWing = 51, holyWingRune = 52, holyVein = 54, darkFlame = 55, dragonFire = 56,
                         dragonHoly = 57, deepHoly = 60, relicSigil = 61;

}  // namespace layer::ItemType
