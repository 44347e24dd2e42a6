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

int64_t wornTitle();  // its id; 0: the player wears none
enum TitleState : int64_t { notOwned, owned, worn };
TitleState titleState(int64_t titleId);

// Both show a title's picture: in the given image, or in a node of its own below `parent`. If no title has
// that id, the image hides.
bool showTitle(Node image, int64_t titleId);
Node createTitle(int64_t titleId, Node parent, double scale = 1);

void openTitles(Callback<> back = {});
inline const Screen<Callback<>> TitlesPanel{
    .path = "ui/AchievementPanel/NewAchievementPanel",
    .chain = Chains::welfareScreens,
    .layer = 2,
    .later = true};
inline constexpr std::string_view titlesChanged = "RefeshMainTitlePanel";  // event, with the title's tag

List<int64_t> tags();                   // the groups of titles: each has a tab
List<int64_t> titles(int64_t tag);      // that the player may see: the worn one first, then what they own
std::string duration(int64_t titleId);  // how long the title still lasts, or would last
PropertyList attributes();              // the sum of what all owned titles add

void wearTitle(int64_t titleId);
void takeOffTitle();

// Achievements. The server tells how far the player is in each, and gives its reward once.
inline constexpr std::string_view achievementsChanged = "achievement_change";
struct Goal {  // one condition: to reach a number, or a place among the strongest players
  int64_t done = 0, most = 0;
  bool isPlace = false;  // `done` is the player's place (0: not listed), `most` the last place that is enough
  bool isReached() const { return isPlace ? 0 < done && done <= most : done >= most; }
};
List<Goal> goals(int64_t achievement);  // empty before the server has told them
void askGoals(int64_t achievement);
std::string durationNote(int64_t achievement);  // how long its reward lasts
bool isClaimed(int64_t achievement);            // only claims since the login are known
void claim(int64_t achievement);

}  // namespace layer::PlayerTitleManager
