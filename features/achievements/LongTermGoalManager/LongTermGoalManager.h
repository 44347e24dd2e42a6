#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "schema/LongTermGoalManager.h"
#include "screens/Screen.h"

// Long-term goals: the server counts and says which are reached, the player claims their rewards.
namespace layer::LongTermGoalManager {

void openScreen(Callback<> back = {});  // once the server has told all progress
void askAgain();                        // for all progress
inline const Screen<Callback<>> LongTermGoalPanel{
    .path = "ui/AccomplishmentPanel/AccomplishmentPanel", .chain = 160, .layer = 1, .later = true};
inline constexpr std::string_view changed = "CheckAccomplishmentRedPoint";

// Goals are sorted into categories, and these into classes; both are numbered from 1 on. Category 1 is the
// overview: its points are those of all goals.
using Classes = std::map<int64_t, List<int64_t>>;  // the ids of the goals in each class
const std::map<int64_t, Classes>& categories();
// The goals of one class: those whose reward can be claimed come first.
List<int64_t> inOrder(int64_t category, int64_t goalClass, bool hidesClaimed);

enum Status : int64_t { claimed = -1, doing, reached };
Status statusOf(int64_t id);
int64_t progressOf(int64_t id);
std::string describe(int64_t id);

struct Points {
  int64_t got = 0, all = 0;  // of claimed goals; of all goals
};
Points points(int64_t category);

// Whether a reward can be claimed: anywhere, in a category, in one of its classes.
bool anyWaits();
bool waitsIn(int64_t category);
bool waitsIn(int64_t category, int64_t goalClass);

void claim(const List<int64_t>& ids);
void claimAll();  // claims every reward that waits

inline const Screen<int64_t> LongTermGoalReachedPanel{
    .path = "ui/AccomplishmentPanel/AccomplishAchievePanel",
    .name = "AccomplishAchieveShowPanel",
    .chain = 500,
    .layer = 2};

}  // namespace layer::LongTermGoalManager
