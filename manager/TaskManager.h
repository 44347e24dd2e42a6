#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace TaskManager {

// The pages of the chapter screen: 3 shows the guild's tasks.
inline void OpenTaskChapterPanel(int64_t /*page*/ = 1, Callback<> /*closed*/ = {}) { notBuilt(); }
inline void RefreshAllTask() { notBuilt(); }
inline void RequestUpdataTaskProcress() { notBuilt(); }  // the main task has come one further

// The guild's tasks of today come in stages.
struct GuildTasks {
  int64_t left = 0, price = 0;  // what finishing all that are left costs
  int64_t stageStart = 0, stageSize = 0;
  int64_t stage = 0, stages = 0;
};
inline GuildTasks GetDuanReaminData() { return notBuilt(); }
inline bool GetGuildTaskRedPoint() { return notBuilt(); }

}  // namespace TaskManager
