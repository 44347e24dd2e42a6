#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// For seven days there are new tasks and gifts for sale each day. Finished tasks raise a
// score, which is rewarded in stages.
namespace layer::SevenDayRewardManager {

inline constexpr std::string_view changed = "SevenDayRewardMainPanel_RefreshPanel";

bool isUnlocked();
inline constexpr int64_t days = 7, pages = 3, giftPage = 3;
int64_t currentDay();  // 1 to 7
int64_t score();

// The tasks of a day from 1 to 7, or its gifts on giftPage. An entry's id is its place on the page.
List<TaskShown> entries(int64_t day, int64_t page);
List<TaskShown> stages();
// Here alone days count from the one on which the character was made.
std::string taskText(int64_t day, int64_t page, int64_t id);

bool rewardWaits();
bool isRed();                           // a reward waits, or there are gifts at which the player should look
bool isDue(int64_t day, int64_t page);  // the same for one page; 0: for all pages of the day
void markLookedAt(int64_t day, int64_t page);

// Claims the reward of a task, or buys a gift.
void takeReward(int64_t day, int64_t page, int64_t id, const WayBack& around = {});
void takeStage(int64_t id);

void openScreen(Callback<> back = {});  // opens with the server's answer
struct DaysVisit {
  Callback<> back = {};
  int64_t day = 0, page = 1;  // day 0 is today
};
inline const Screen<DaysVisit> SevenDayRewardMainPanel{
    .path = "ui/SevenDayRewardPanelScript/SevenDayRewardMainPanel", .chain = 200};

}  // namespace layer::SevenDayRewardManager
