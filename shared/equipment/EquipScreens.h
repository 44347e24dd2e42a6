#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "schema/OlderPieces.h"
#include "screens/Screen.h"

// Ways into the older screens of equipment.
namespace layer::EquipScreens {

// The pages of the character.
enum CareerPages : int64_t { careersPage = 1, skillsPage, fashionPage, cloakPage };
struct CareerPage {
  int64_t page = careersPage;
  bool show = false;
  Callback<> back = {};
};
inline const Screen<CareerPage> CareerMainPanel{
    .path = "ui/ChangeCareer/ChangeCareerMainPanel", .chain = 101};
void openCareerPage(int64_t page, bool show, Callback<> back = {}, int64_t careerOfCloak = 0);

// The recipes: at the one of a product, or a group of a menu.
inline constexpr int64_t menuOfRealms = 1;
struct RecipePlace {
  int64_t productId = 0;        // 0: where the player last was
  int64_t menu = 0, group = 0;  // a menu: there instead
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

// Where a piece is worked on: the one that is given, else one that is due for a break. Pages are 2
// strengthening, 3 refining and 4 what a piece takes over from another.
inline constexpr int64_t refiningPage = 3;
struct Workplace {
  int64_t id = 0, page = 0;
  Callback<> back = {};
};
inline const Screen<Workplace> EquipUpgradePanel{
    .path = "ui/EquipLevelUpPanel/EquipUpgradePanel", .chain = Chains::equipmentScreens};
void openUpgrade(int64_t id = 0, Callback<> back = {}, int64_t page = 0);

// The worn piece of a place, or the one that is closest below a level, is strengthened or refined. Without
// one the player sees what they wear.
void strengthenAt(int64_t place, Callback<> back = {});
void refineAt(int64_t place, Callback<> back = {});
void strengthenBelow(int64_t level, Callback<> back = {});
void refineBelow(int64_t level, Callback<> back = {});

// Masters grow with the lowest of the eight worn pieces.
inline constexpr int64_t places = 8;
enum Master : int64_t { strengthening = 1, refining, grades };
int64_t lowestLevel(Master master, const List<msg::EquipmentRecord>& worn);
int64_t masterLevel(Master master, const List<msg::EquipmentRecord>& worn);
void openMasters();  // of the player
std::string masterName(int64_t master);
int64_t lowestPiece();  // the lowest piece that the player's level lets grow; 0: none

struct MasterRaised {
  int64_t master = 0, level = 0, before = 0;
};
inline const Screen<MasterRaised> MasterRaisedPanel{
    .path = "ui/EquipLevelUpPanel/MasterUpShow", .chain = 1999, .layer = 3};

}  // namespace layer::EquipScreens
