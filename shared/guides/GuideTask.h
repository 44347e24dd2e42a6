#pragma once
#include "screens/Screen.h"

// Tasks that are done once the player has followed a guide (host/HostGuideManager.h).
namespace layer::GuideTask {

// Event: a guide is about the story's task, so the list of tasks unfolds.
inline constexpr std::string_view storyShown = "Task_ShowTaskSilence";

void startGuide(int64_t taskId);  // starts the guide of that task, unless the player knows what it teaches
// Starts the guide for which the story's task waits, or else the task itself.
void beginStory();
bool isLearned(int64_t guideId);  // the player knows or has already done what the guide teaches
// For a guide whose turn has come. True if it is learned by now: its task is done, and it needn't start.
bool skipIfLearned(int64_t guideId);
void finish(int64_t taskId);          // tells the server that the task is done, but only once
void finishByGuide(int64_t guideId);  // the same for the task of a guide, by the id of its last step
void askForGuide(int64_t guideId);    // shows it if the server says so

inline const Screen<> StartGamePanel{.path = "ui/MainMenuPanel/StartGamePanel", .chain = 2000, .layer = 1};

}  // namespace layer::GuideTask
