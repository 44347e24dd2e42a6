#pragma once
#include <cstdint>
#include <map>

// Heroes are recruited by finishing tasks: how far the player got.
namespace layer::RecruitmentManager {

inline constexpr int64_t Finished = -1;
using Tasks = std::map<int64_t, int64_t>;  // by number: the progress, or Finished

const std::map<int64_t, Tasks>& recruitProgress();  // by the hero's item

}  // namespace layer::RecruitmentManager
