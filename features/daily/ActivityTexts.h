#pragma once
#include "features/daily/DailyTaskManager/DailyTaskManager.h"

// Texts and pictures of an activity on the daily screens.
namespace layer::ActivityTexts {

std::string picture(const DailyActivityNewRow& row);
std::string count(const DailyTaskManager::Activity& activity);   // how often the player has done it today
std::string points(const DailyTaskManager::Activity& activity);  // the points that it gave today, of how many

constexpr int64_t offlinePlay = 17;  // this activity shows the time left instead of a count

}  // namespace layer::ActivityTexts
