#pragma once
#include "features/assistant/AssistantJob.h"

namespace layer {

// The bosses among which the player chooses, the strongest first, and those across servers ahead of others.
List<AssistantJob::Target> ownDemons();
List<AssistantJob::Target> allDemons();
List<AssistantJob::Target> ownIslands();
List<AssistantJob::Target> allIslands();
List<AssistantJob::Target> cursedBosses();
List<AssistantJob::Target> worldBosses();
List<AssistantJob::Target> soloBosses();  // by their dungeons

void aimAt(int64_t monster);  // unless the engine shows that the player fights it

}  // namespace layer
