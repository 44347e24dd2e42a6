#pragma once
#include <string>

#include "config/Chains.h"
#include "schema/ItemBags.h"
#include "shared/attributes/PropertyList.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/gates.h"

// Holy wings and their runes. They are items, with a bag for those that are worn. The wings' skills are
// learnt from books.
namespace layer::HolyWingsManager {

inline const Screen<> HolyWingsPanel{
    .path = "ui/HolyWingsPanel/HolyWingsPanel", .chain = Chains::holyWingsScreens, .layer = 1};
inline const Screen<PieceTips> HolyWingsTips{
    .path = PieceTips::screen, .name = "HolyWingsTips", .chain = Chains::tipsScreens, .layer = 3};
void showTips(int64_t uid);  // of a wing or rune that the player has, with a button to wear it or take it off

enum BagType : int64_t { Wings = 1, WingsEquipped = 33, Rune = 34, RuneEquipped = 35 };
List<msg::BagItemRecord> piecesIn(BagType bag);  // sorted as in the bag
PropertyList attributes(int64_t itemId);         // of a wing or a rune

void wearOrTakeOff(int64_t uid);

inline constexpr Gate gate{.functionId = 362};
inline bool isOpen() { return gate.isOpen(); }
// No wing of WingManager is holy, whatever its rarity: holy wings are items.
inline bool isHolyWing(int64_t /*rarity*/) { return false; }
inline std::string levelText(int64_t level) { return str("Lv.", level); }
int64_t wornHolyWing();  // its item id; 0: the player wears none

std::string panelText(int64_t index, const std::string& argument);  // the text "HolyWingsPanel_<index>"
std::string skillNameOf(int64_t bookId);
void noteSkillLearnt(int64_t bookId);
bool isSkillLearnt(int64_t bookId);  // false for those from before the login, which the server doesn't list

}  // namespace layer::HolyWingsManager
