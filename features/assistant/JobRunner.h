#pragma once
#include "features/assistant/AssistantManager.h"

// What the assistant's own sources share: the machine that plays one job after the other, for its icon and its
// manager.
namespace layer::JobRunner {

void start(const List<AssistantManager::JobSwitch>& jobs);
void stop();
void eachSecond();  // while it plays
int64_t doing();    // what the icon names: a job or a Doing
bool mayRevive();   // the player, on the spot and for a price

}  // namespace layer::JobRunner
