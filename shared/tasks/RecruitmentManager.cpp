/*
 * Keeps the progress of recruiting tasks by hero item and then by task, as the server reports it.
 * init takes the full report and update the later changes; both write into the same map, which
 * recruitProgress lends out for reading.
 */
#include "shared/tasks/RecruitmentManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/placeFor.h"
#include "schema/RecruitmentManager.h"

namespace layer {
namespace RecruitmentManager {
namespace {

AccountState<std::map<int64_t, Tasks>> heroes;

void setProgress(const List<msg::HeroProgress>& tasks) {
  for (const auto& [id, progress] : tasks) placeFor(id.m_task, placeFor(id.m_itemDataID, *heroes)) = progress;
}

void init(const msg::GS2U_SurrenderInfo& info) {
  setProgress(info.m_progressList);
  // Comes after the progress, so a task in both lists ends as Finished.
  for (const auto& id : info.m_finishList) placeFor(id.m_task, placeFor(id.m_itemDataID, *heroes)) = Finished;
}

void update(const msg::GS2U_SurrenderUpdate& update) { setProgress(update.m_surrenderProgressList); }

}  // namespace

const std::map<int64_t, Tasks>& recruitProgress() { return *heroes; }

}  // namespace RecruitmentManager

namespace SurrenderManager = RecruitmentManager;  // its name outside the layer
MODULE("manager/SurrenderManager", SurrenderManager, init, update)

}  // namespace layer
