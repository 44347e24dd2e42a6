#pragma once
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/TabbedScreen.h"

// Pets, and their companion spirit. Mounts, pets and wings grow by the same rules, from levels to skills:
// these are in shared/growth/Growth/Growth.h. PetManager.cpp tells what is special about pets.
namespace layer::PetManager {

// The ids of rows in Openaction that open pets and their spirit.
inline constexpr int64_t functionId = 48, functionOfSpirit = 161;

inline constexpr std::string_view changed = "CheckPetRedPoint";

extern Growth pets;
inline constinit TabbedScreen panel{.name = "PetMainPanel", .chain = 140, .layer = 1};
inline const Screen<GrowthVisit> PetGrowthPanel{
    .path = "ui/PetPanel/PetDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<int64_t> PetSpiritPanel{
    .path = "ui/PetPanel/PetSoulPanel", .chain = 142, .layer = 1, .later = true};

// Opens the screen at that pet, page (GrowthPage) and tab; 0: the screen chooses. If that is still locked,
// the player reads why. `toGrades`: on the page of pets, at the tab of their grades.
void openScreen(
    int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {}, bool toGrades = false);
// Each lists the pet's grades from the present one on: with their attributes, or with their skills.
void openGradePreview(const GrowthRecord& pet);
void openSkillPreview(const GrowthRecord& pet);
void rejoinBattle();                     // tells the server anew which pet fights
int64_t firstToRiseFrom(int64_t grade);  // the player's first pet of that grade that has a next one; 0: none

}  // namespace layer::PetManager
