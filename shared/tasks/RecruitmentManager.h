#pragma once
#include <cstdint>
#include <map>

// How far the player has got with the tasks that recruit heroes.
namespace layer::RecruitmentManager {

inline constexpr int64_t Finished = -1;
using Tasks = std::map<int64_t, int64_t>;  // by a task's number: its progress, or Finished

const std::map<int64_t, Tasks>& recruitProgress();  // by the hero's item

}  // namespace layer::RecruitmentManager
