#pragma once
#include <string>

#include "config/Chains.h"
#include "schema/ItemBags.h"
#include "shared/attributes/PropertyList.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/gates.h"

// Holy wings and their runes: pieces in bags of their own while they are worn. Skills are learnt from books.
namespace layer::HolyWingsManager {

inline const Screen<> HolyWingsPanel{
    .path = "ui/HolyWingsPanel/HolyWingsPanel", .chain = Chains::holyWingsScreens, .layer = 1};
inline const Screen<PieceTips> HolyWingsTips{
    .path = PieceTips::screen, .name = "HolyWingsTips", .chain = Chains::tipsScreens, .layer = 3};
void showTips(int64_t uid);  // of a piece that the player holds, with what can be done to it

enum BagType : int64_t { Wings = 1, WingsEquipped = 33, Rune = 34, RuneEquipped = 35 };
List<msg::BagItemRecord> piecesIn(BagType bag);  // in the order of the bag
PropertyList attributes(int64_t itemId);         // of a wing or a rune

void wearOrTakeOff(int64_t uid);  // what is worn is taken off

inline constexpr Gate gate{.functionId = 362};
inline bool isOpen() { return gate.isOpen(); }
inline bool isHolyWing(int64_t /*rarity*/) { return false; }  // a wing of that rarity: they are items instead
inline std::string levelText(int64_t level) { return str("Lv.", level); }
int64_t wornHolyWing();  // 0 without one

std::string panelText(int64_t index, const std::string& argument);
std::string skillNameOf(int64_t bookId);
int64_t skillTypeOf(int64_t bookId);
void markSkillNew(int64_t skillType, bool isNew);

}  // namespace layer::HolyWingsManager
