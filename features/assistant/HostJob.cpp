/*
 * Finds the assistant's jobs, tells from their table rows and gates which are offered, and answers
 * what a job asks about the player's map, targets and options. Several of these answers depend on
 * job(), so they change with the job that is current when they are called.
 */
#include "features/assistant/HostJob.h"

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

const HostJob* HostJob::find(int64_t id) {
  for (const HostJob* job : all())
    if (job->told.id == id) return job;
  return nullptr;
}
bool HostJob::isOffered() const {
  constexpr int64_t switchesFrom = 80;
  auto row = HelperTrusteeshipNewData.Get(told.id);
  if (!row) return false;
  const int64_t number = row->FunctionSwitchId;
  // A FunctionSwitchId of 83 gives switch 3, while 0 stays 0 instead of becoming -80.
  const Gate gate{.functionId = row->OpenactionId, .switchId = number ? number - switchesFrom : 0};
  return gate.isOpen() && (!told.offered || told.offered());
}

List<const HostJob*> timeLimited() {
  List<const HostJob*> jobs;
  for (const HostJob* job : HostJob::all())
    if (job->told.timeLimited && job->isOffered()) jobs.push_back(job);
  // Each job here passed isOffered(), which needs a row, so Get() can be dereferenced. Jobs of
  // equal Order keep their order from all().
  std::ranges::stable_sort(
      jobs, {}, [](const HostJob* job) { return HelperTrusteeshipNewData.Get(job->told.id)->Order; });
  return jobs;
}

std::string nameOf(int64_t job) {
  auto row = HelperTrusteeshipNewData.Get(job);
  std::string name = row ? ScriptCallHost::phrase(row->Describe) : "";
  std::ranges::replace(name, '\n', ' ');
  return name;
}

// What jobs ask whoever plays them
namespace AssistantHost {

bool inCity() {
  // The two map ids differ while a map loads, so both must agree.
  return DungeonManager::isMainCity() && DungeonManager::map().id == GameSceneManager::mapId();
}
bool isOn(int64_t mapId) { return DungeonManager::map().id == mapId && GameSceneManager::mapId() == mapId; }

int64_t cardItem() { return HelperTrusteeshipNewData.Get(job()).orEmpty().NumberItem; }
bool hasCard() { return settingIsOn(cards) && cardItem() && AssistantManager::usable(cardItem()) > 0; }
List<Target> chosen(int64_t ofJob) {
  const int64_t id = ofJob ? ofJob : job();
  const HostJob* asked = HostJob::find(id);
  if (!asked || !asked->told.targets) return {};
  List<Target> targets = asked->told.targets();
  // Without a stored choice all targets stay; a stored but empty one removes them all.
  if (auto ids = AssistantManager::chosenTargets(id))
    erase_if(targets, [&](const Target& target) { return !contains(*ids, target.id); });
  return targets;
}

HostJob::Answer over(int64_t functionId) {
  auto window = FunctionForeData.Get(key(functionId, 1));
  if (!window) return HostJob::yes;
  // Before the window begins today the answer is still no. With a TimeEnd of 500, it is no at 499
  // and yes at 500.
  return CommonUI::todayIsOpen(window->ID) && timer::timeOfDay() < window->TimeEnd ? HostJob::no
                                                                                   : HostJob::yes;
}

void drinkPotion() {
  // buysPotion counts only while usesPotion is on too.
  if (settingIsOn(usesPotion))
    AssistantManager::drinkExpPotion(settingIsOn(buysPotion), false, AssistantManager::isHosted);
}

}  // namespace AssistantHost
}  // namespace layer
