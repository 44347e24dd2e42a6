#pragma once
#include "features/assistant/HostJob.h"

namespace layer {

// The bosses among which the player chooses, the strongest first, and those across servers ahead of others.
List<HostJob::Target> ownDemons();
List<HostJob::Target> allDemons();
List<HostJob::Target> ownIslands();
List<HostJob::Target> allIslands();
List<HostJob::Target> cursedBosses();
List<HostJob::Target> worldBosses();
List<HostJob::Target> soloBosses();  // by their dungeons

void aimAt(int64_t monster);  // unless the engine shows that the player fights it

}  // namespace layer
