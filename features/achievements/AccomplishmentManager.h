#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "schema/AccomplishmentManager.h"
#include "screens/Screen.h"

// Long-term goals: the server counts and says which are reached, the player claims their rewards.
namespace AccomplishmentManager {

void OpenMainPanel(Callback<> back = {});  // once the server has told of them
inline const Screen<Callback<>> AccomplishmentPanel{
    .path = "ui/AccomplishmentPanel/AccomplishmentPanel", .chain = 160, .layer = 1, .later = true};
inline constexpr std::string_view changed = "CheckAccomplishmentRedPoint";

// They are sorted by category and class, each from 1 on. The first category stands for all of them.
using Classes = std::map<int64_t, List<int64_t>>;
const std::map<int64_t, Classes>& categories();
List<int64_t> inOrder(int64_t category, int64_t number, bool hidesClaimed);  // what can be claimed first

enum Status : int64_t { claimed = -1, doing, reached };
Status ReturnAccomplishmentStatus(int64_t id);
int64_t GetAccomplishmentProgress(int64_t id);
std::string AccomplishDescribeStringHandle(int64_t id);

struct Points {
  int64_t got = 0, all = 0;
};
Points points(int64_t category);

bool CheckRedPoint();
bool CheckOneClassRedPoint(int64_t category);
bool CheckTwoClassRedPoint(int64_t category, int64_t number);

void U2GS_getAttainmentReward(const List<int64_t>& ids);
void OneKeyGet();  // all that can be claimed

// What is reached shows over the main menu, one after the other; below 100 it is a VIP level.
void AccomplishmentGetShow(int64_t reached);
inline const Screen<int64_t> AccomplishAchieveShowPanel{
    .path = "ui/AccomplishmentPanel/AccomplishAchievePanel",
    .name = "AccomplishAchieveShowPanel",
    .chain = 500,
    .layer = 2};

}  // namespace AccomplishmentManager
