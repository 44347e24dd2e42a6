/*
 * Looks jobs up and answers questions that arise while they run: whether they are offered, which
 * targets are wanted, whether the player is on the right map and whether the hours have ended.
 * What is fixed comes from each job's definition and its row in HelperTrusteeshipNewData; the
 * player's choices come from the settings.
 */
#include "features/assistant/AssistantJob.h"

#include "core/timer.h"
#include "features/assistant/AssistantManager.h"
#include "host/GameSceneManager.h"
#include "host/Texts.h"
#include "schema/AssistantManager.h"
#include "schema/FunctionFore.h"
#include "shared/activities/Schedule.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/screens/gates.h"

namespace layer {

const AssistantJob* AssistantJob::find(int64_t id) {
  for (const AssistantJob* job : all())
    if (job->definition.id == id) return job;
  return nullptr;
}
bool AssistantJob::isOffered() const {
  constexpr int64_t switchesFrom = 80;
  auto row = HelperTrusteeshipNewData.Get(definition.id);
  if (!row) return false;
  const int64_t number = row->FunctionSwitchId;
  // Switch numbers in the table lie 80 higher than the gate's: 85 becomes 5. A 0 stays 0 instead
  // of turning into -80.
  const Gate gate{.functionId = row->OpenactionId, .switchId = number ? number - switchesFrom : 0};
  return gate.isOpen() && (!definition.offered || definition.offered());
}

List<const AssistantJob*> timeLimited() {
  List<const AssistantJob*> jobs;
  for (const AssistantJob* job : AssistantJob::all())
    if (job->definition.timeLimited && job->isOffered()) jobs.push_back(job);
  std::ranges::stable_sort(jobs, {}, [](const AssistantJob* job) {
    // Needs no check for a missing row, because isOffered() has already turned such jobs away.
    return HelperTrusteeshipNewData.Get(job->definition.id)->Order;
  });
  return jobs;
}

std::string nameOf(int64_t job) {
  auto row = HelperTrusteeshipNewData.Get(job);
  std::string name = row ? ScriptCallHost::phrase(row->Describe) : "";
  std::ranges::replace(name, '\n', ' ');
  return name;
}

// What jobs call
namespace JobRunner {

bool inCity() {
  return DungeonManager::isMainCity() && DungeonManager::map().id == GameSceneManager::mapId();
}
bool isOnMap(int64_t mapId) {
  return DungeonManager::map().id == mapId && GameSceneManager::mapId() == mapId;
}

int64_t cardItem() { return HelperTrusteeshipNewData.Get(job()).orEmpty().NumberItem; }
bool hasCard() { return settingIsOn(cards) && cardItem() && AssistantManager::usableCount(cardItem()) > 0; }
List<Target> wantedTargets(int64_t ofJob) {
  const int64_t id = ofJob ? ofJob : job();
  const AssistantJob* asked = AssistantJob::find(id);
  if (!asked || !asked->definition.targets) return {};
  List<Target> targets = asked->definition.targets();
  // Without a saved choice all targets stay; a saved but empty choice leaves none.
  if (auto ids = AssistantManager::chosenTargets(id))
    erase_if(targets, [&](const Target& target) { return !contains(*ids, target.id); });
  return targets;
}

AssistantJob::Answer hoursAreOver(int64_t functionId) {
  auto window = FunctionForeData.Get(key(functionId, 1));
  if (!window) return AssistantJob::yes;
  // Only the end is compared, so before the start the answer is also no. With TimeEnd 72000 it is
  // no at 71999 and yes from 72000 on; on a day when the activity isn't open it is yes throughout.
  return CommonUI::todayIsOpen(window->ID) && timer::timeOfDay() < window->TimeEnd ? AssistantJob::no
                                                                                   : AssistantJob::yes;
}

void drinkPotion() {
  if (settingIsOn(usesPotion))
    AssistantManager::drinkExpPotion(settingIsOn(buysPotion), false, AssistantManager::assistantIsPlaying);
}

}  // namespace JobRunner
}  // namespace layer
