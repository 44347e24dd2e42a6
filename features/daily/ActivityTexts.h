#pragma once
#include "features/daily/DailyTaskManager/DailyTaskManager.h"

// What the daily screens write about an activity.
namespace layer::ActivityTexts {

std::string picture(const DailyActivityNewRow& row);
std::string count(const DailyTaskManager::Activity& activity);   // how often it was done
std::string points(const DailyTaskManager::Activity& activity);  // that it gave, and gives at most

constexpr int64_t offlinePlay = 17;  // an activity whose count is a time

}  // namespace layer::ActivityTexts
