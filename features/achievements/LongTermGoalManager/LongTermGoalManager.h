#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "schema/LongTermGoalManager.h"
#include "screens/Screen.h"

// Long-term goals: the server counts and says which are reached, the player claims their rewards.
namespace layer::LongTermGoalManager {

void openScreen(Callback<> back = {});  // once the server has told of them
void askAgain();
inline const Screen<Callback<>> LongTermGoalPanel{
    .path = "ui/AccomplishmentPanel/AccomplishmentPanel", .chain = 160, .layer = 1, .later = true};
inline constexpr std::string_view changed = "CheckAccomplishmentRedPoint";

// They are sorted by category and class, each from 1 on. The first category stands for all of them.
using Classes = std::map<int64_t, List<int64_t>>;
const std::map<int64_t, Classes>& categories();
List<int64_t> inOrder(int64_t category, int64_t number, bool hidesClaimed);  // what can be claimed first

enum Status : int64_t { claimed = -1, doing, reached };
Status statusOf(int64_t id);
int64_t progressOf(int64_t id);
std::string describe(int64_t id);

struct Points {
  int64_t got = 0, all = 0;
};
Points points(int64_t category);

bool anyWaits();
bool waitsIn(int64_t category);
bool waitsIn(int64_t category, int64_t number);

void claim(const List<int64_t>& ids);
void claimAll();  // all that can be claimed

inline const Screen<int64_t> LongTermGoalReachedPanel{
    .path = "ui/AccomplishmentPanel/AccomplishAchievePanel",
    .name = "AccomplishAchieveShowPanel",
    .chain = 500,
    .layer = 2};

}  // namespace layer::LongTermGoalManager
