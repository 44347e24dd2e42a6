#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "schema/PlayerTitleManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"

// The titles that the server grants, some of them for a while. Each one adds attributes, and the player wears
// one at a time.
namespace layer::PlayerTitleManager {

int64_t wornTitle();  // that the player wears; 0 none
enum TitleState : int64_t { notOwned, owned, worn };
TitleState titleState(int64_t titleId);

// The picture of a title, in an image that is there or in a node of its own. Without such a title it hides.
bool showTitle(Node image, int64_t titleId);
Node createTitle(int64_t titleId, Node parent, double scale = 1);

void openTitles(Callback<> back = {});
inline const Screen<Callback<>> TitlesPanel{
    .path = "ui/AchievementPanel/NewAchievementPanel", .chain = Chains::welfareScreens, .layer = 2};
inline constexpr std::string_view titlesChanged = "RefeshMainTitlePanel";  // with the tag of the title

List<int64_t> tags();                   // into which the titles are sorted
List<int64_t> titles(int64_t tag);      // that the player may see: the worn one first, then what they own
std::string duration(int64_t titleId);  // how long it lasts
PropertyList attributes();              // of all that the player owns

void wearTitle(int64_t titleId);
void takeOffTitle();

inline constexpr std::string_view achievementsChanged = "achievement_change";
// Achievements: the server tells how far the player is in one, and gives its award once.
struct Goal {
  int64_t done = 0, most = 0;
  bool isPlace = false;  // among the strongest; 0: the player isn't listed
  bool isReached() const { return isPlace ? 0 < done && done <= most : done >= most; }
};
List<Goal> goals(int64_t achievement);  // none before the server has told
void askGoals(int64_t achievement);
std::string durationNote(int64_t achievement);  // how long what it brings does
bool isClaimed(int64_t achievement);            // since the login
void claim(int64_t achievement);

}  // namespace layer::PlayerTitleManager
