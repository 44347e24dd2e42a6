#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "schema/OlderPieces.h"
#include "screens/Screen.h"

// Opens the screens of careers, recipes and the older equipment (OlderPieces), and tells how far its
// masters are.
namespace layer::EquipScreens {

// The screen of the character: its careers, skills and fashions.
enum CareerPages : int64_t { careersPage = 1, skillsPage, fashionPage, cloakPage };
struct CareerPage {
  int64_t page = careersPage;
  bool show = false;
  Callback<> back = {};
};
inline const Screen<CareerPage> CareerMainPanel{
    .path = "ui/ChangeCareer/ChangeCareerMainPanel", .chain = 101};
void openCareerPage(int64_t page, bool show, Callback<> back = {}, int64_t careerOfCloak = 0);

// The screen of recipes. It opens at the recipe of a product, or at a group of a menu.
inline constexpr int64_t menuOfRealms = 1;
struct RecipePlace {
  int64_t productId = 0;        // 0: at what the player looked at last
  int64_t menu = 0, group = 0;  // used instead of productId if there is a menu
  Callback<> closed = {};
};
inline const Screen<RecipePlace> SimpleRecipesPanel{
    .path = "ui/BlendSystem/BlendPanel", .chain = 1500, .layer = 1};
inline void openRecipe(int64_t productId, Callback<> closed = {}) {
  SimpleRecipesPanel.Open({.productId = productId, .closed = std::move(closed)});
}
inline void openRecipes(int64_t menu, int64_t group, Callback<> closed = {}) {
  SimpleRecipesPanel.Open({.menu = menu, .group = group, .closed = std::move(closed)});
}

// The screen where a piece is worked on. Without an id it shows a worn piece whose next step is a
// breakthrough, if there is one. With refiningPage it lists refining first; other pages change nothing.
inline constexpr int64_t refiningPage = 3;
struct Workplace {
  int64_t id = 0, page = 0;
  Callback<> back = {};
};
inline const Screen<Workplace> EquipUpgradePanel{
    .path = "ui/EquipUpgrade/EquipUpgradePanel", .chain = Chains::equipmentScreens, .later = true};
void openUpgrade(int64_t id = 0, Callback<> back = {}, int64_t page = 0);

// They open that screen to strengthen or refine the worn piece at a place, or the highest one below a level.
// If the player wears nothing there, or nothing at all, they see what they wear.
void strengthenAt(int64_t place, Callback<> back = {});
void refineAt(int64_t place, Callback<> back = {});
void strengthenBelow(int64_t level, Callback<> back = {});
void refineBelow(int64_t level, Callback<> back = {});

// A master adds attributes by the lowest level among the eight worn pieces: there is one for strengthening,
// one for refining and one for grades.
inline constexpr int64_t places = 8;
enum Master : int64_t { strengthening = 1, refining, grades };
int64_t lowestLevel(Master master, const List<msg::EquipmentRecord>& worn);
int64_t masterLevel(Master master, const List<msg::EquipmentRecord>& worn);
void openMasters();
std::string masterName(int64_t master);
// The lowest piece that the player or a hero wears, if the player's level lets it grow; or 0.
int64_t lowestPiece();

struct MasterRaised {
  int64_t master = 0, level = 0, before = 0;
};
inline const Screen<MasterRaised> MasterRaisedPanel{
    .path = "ui/EquipLevelUpPanel/MasterUpShow", .chain = 1999, .layer = 3};

}  // namespace layer::EquipScreens
