#pragma once
#include <cstdint>

// Shared by the sources of the manager.
namespace layer::TaskManager {

enum TaskType : int64_t { story, bounty = 6, guild };

}  // namespace layer::TaskManager
