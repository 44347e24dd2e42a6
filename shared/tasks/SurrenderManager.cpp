/*
 * Stores what the server reports about heroes' tasks in a map of maps, first by item and then by
 * task number. Both messages write through setProgress, and entries that a message doesn't mention
 * keep their value.
 */
#include "shared/tasks/SurrenderManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/placeFor.h"
#include "schema/SurrenderManager.h"

namespace layer {
namespace SurrenderManager {
namespace {

AccountState<std::map<int64_t, Tasks>> heroes;

void setProgress(const List<msg::HeroProgress>& tasks) {
  for (const auto& [id, progress] : tasks) placeFor(id.m_task, placeFor(id.m_itemDataID, *heroes)) = progress;
}

void init(const msg::GS2U_SurrenderInfo& info) {
  setProgress(info.m_progressList);
  // Finished replaces any number that setProgress has just written for the same task.
  for (const auto& id : info.m_finishList) placeFor(id.m_task, placeFor(id.m_itemDataID, *heroes)) = Finished;
}

void update(const msg::GS2U_SurrenderUpdate& update) { setProgress(update.m_surrenderProgressList); }

}  // namespace

const std::map<int64_t, Tasks>& hero() { return *heroes; }

}  // namespace SurrenderManager

MODULE("manager/SurrenderManager", SurrenderManager, init, update)

}  // namespace layer
