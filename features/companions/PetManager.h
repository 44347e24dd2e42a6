#pragma once
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/TabbedScreen.h"

// Pets, and their companion spirit.
namespace layer::PetManager {

// What opens them, and their spirit.
inline constexpr int64_t functionId = 48, functionOfSpirit = 161;

inline constexpr std::string_view changed = "CheckPetRedPoint";

extern Growth pets;
inline constinit TabbedScreen panel{.name = "PetMainPanel", .chain = 140, .layer = 1};
inline const Screen<GrowthVisit> PetGrowthPanel{
    .path = "ui/PetPanel/PetDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<int64_t> PetSpiritPanel{
    .path = "ui/PetPanel/PetSoulPanel", .chain = 142, .layer = 1, .later = true};

// At that record, page and tab; 0 leaves the choice to the screen. What isn't open yet is refused, and said
// so. Its grades are the last tab of the first page.
void openScreen(
    int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {}, bool toGrades = false);
// What the next grade adds, and the skills of all grades.
void openGradePreview(const GrowthRecord& pet);
void openSkillPreview(const GrowthRecord& pet);
void rejoinBattle();                     // sends the pet that fights into battle once more
int64_t firstToRiseFrom(int64_t grade);  // the first one that can rise from it, or 0

}  // namespace layer::PetManager
