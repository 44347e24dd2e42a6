#include "features/assistant/HostJob.h"

#include "host/Texts.h"
#include "schema/AiFridayMgr.h"
#include "shared/screens/gates.h"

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
  const Gate gate{.functionId = row->OpenactionId, .switchId = number ? number - switchesFrom : 0};
  return gate.isOpen() && (!told.offered || told.offered());
}

List<const HostJob*> timeLimited() {
  List<const HostJob*> jobs;
  for (const HostJob* job : HostJob::all())
    if (job->told.timeLimited && job->isOffered()) jobs.push_back(job);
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
