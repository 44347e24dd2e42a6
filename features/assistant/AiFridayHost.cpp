/*
 * Finds one of the host's jobs by its id, by walking through the list that all() gives.
 */
#include "core/notBuilt.h"
#include "features/assistant/HostJob.h"

// The first job whose told.id matches wins if an id occurs twice. An unknown id gives nullptr, so
// callers must check the result before using it.
const HostJob* HostJob::find(int64_t id) {
  for (const HostJob* job : all())
    if (job->told.id == id) return job;
  return nullptr;
}

namespace AiFridayHost {

int64_t job() { return notBuilt(); }
int64_t step() { return notBuilt(); }
void goTo(int64_t, int64_t) { notBuilt(); }
void await(Awaited) { notBuilt(); }
void rest(double) { notBuilt(); }
bool rested() { return notBuilt(); }
bool inCity() { return notBuilt(); }
bool isOn(int64_t) { return notBuilt(); }
bool leave() { return notBuilt(); }
bool SettingIsOn(int64_t) { return notBuilt(); }
List<Target> chosen() { return notBuilt(); }
bool gaveUp(int64_t, int64_t) { return notBuilt(); }
void hunts(int64_t) { notBuilt(); }
bool mustGiveWay() { return notBuilt(); }
HostJob::Answer over(std::string_view) { return notBuilt(); }

}  // namespace AiFridayHost
