#pragma once
#include "screens/Screen.h"

// Tasks that are done once the player has followed a guide.
namespace layer::GuideTask {

inline constexpr std::string_view storyShown = "Task_ShowTaskSilence";  // by a guide

void startGuide(int64_t taskId);  // starts the guide of that task, unless the player knows what it teaches
void beginStory();                // with the guide for which its task waits, if there is one
bool isLearned(int64_t guideId);
bool skipIfLearned(
    int64_t guideId);         // a guide that has waited: it's learned by now, and with it the task is done
void finish(int64_t taskId);  // tells the server, once
void finishByGuide(int64_t guideId);
void askForGuide(int64_t guideId);  // shows it if the server says so

inline const Screen<> StartGamePanel{.path = "ui/MainMenuPanel/StartGamePanel", .chain = 2000, .layer = 1};

}  // namespace layer::GuideTask
