#pragma once
#include "features/assistant/AssistantJob.h"

namespace layer {

// The bosses among which the player chooses, in most lists the strongest first. "Own" are those on the maps
// of the player's own server; "all" has those on the maps of several servers ahead of them.
List<AssistantJob::Target> ownDemons();
List<AssistantJob::Target> allDemons();
List<AssistantJob::Target> ownIslands();
List<AssistantJob::Target> allIslands();
List<AssistantJob::Target> cursedBosses();
List<AssistantJob::Target> worldBosses();
List<AssistantJob::Target> soloBosses();  // their ids are those of their dungeons

void aimAt(int64_t monster);  // if the player doesn't fight it already

}  // namespace layer
