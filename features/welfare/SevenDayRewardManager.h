#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// Seven days of tasks and gifts. What the player finishes counts as a score, whose stages are rewarded too.
namespace layer::SevenDayRewardManager {

inline constexpr std::string_view changed = "SevenDayRewardMainPanel_RefreshPanel";

bool isUnlocked();
inline constexpr int64_t days = 7, pages = 3, giftPage = 3;
int64_t currentDay();  // 1 to 7
int64_t score();

// Of a day from 1 to 7. An entry's id is its place on the page.
List<TaskShown> entries(int64_t day, int64_t page);
List<TaskShown> stages();
std::string taskText(int64_t day, int64_t page, int64_t id);  // the day counted from the player's first

bool rewardWaits();
bool isRed();  // also for gifts that are new today, or that the player could pay at the login
bool isDue(int64_t day, int64_t page);
void markLookedAt(int64_t day, int64_t page);

void takeReward(int64_t day, int64_t page, int64_t id, const WayBack& around = {});  // or buys it
void takeStage(int64_t id);

void openScreen(Callback<> back = {});  // as soon as the server has told of it
struct DaysVisit {
  Callback<> back = {};
  int64_t day = 0, page = 1;  // day 0 is today
};
inline const Screen<DaysVisit> SevenDayRewardMainPanel{
    .path = "ui/SevenDayRewardPanelScript/SevenDayRewardMainPanel", .chain = 200};

}  // namespace layer::SevenDayRewardManager
