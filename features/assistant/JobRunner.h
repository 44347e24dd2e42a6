#pragma once
#include "features/assistant/AssistantManager.h"

// Plays the chosen jobs one after the other. Only the assistant's icon and manager call this; what jobs may
// call stands in AssistantJob.h.
namespace layer::JobRunner {

void start(const List<AssistantManager::JobSwitch>& jobs);
void stop();
void eachSecond();  // while it plays
int64_t doing();    // what the icon names: a job or a Doing
bool mayRevive();   // whether the player may be revived on the spot, for a price

}  // namespace layer::JobRunner
