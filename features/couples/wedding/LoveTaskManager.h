#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "schema/DateManager.h"
#include "schema/LoveTaskManager.h"
#include "screens/Screen.h"

// The love tasks: an engaged couple finishes three steps, each at a
// place in the palace, before they can book a wedding.
namespace layer::LoveTaskManager {

inline constexpr int64_t steps = 3;
std::string placeOf(int64_t step);
int64_t loveTaskStep();  // the last finished step; 0: none yet
void setLoveTaskStep(int64_t step);
bool isStepDone(int64_t step);
bool isCelebrating();    // the film of a finished step plays
bool isLoveTaskShown();  // a screen of the love tasks is open, or any question with two buttons

void openLoveTaskSteps();
void openLoveTaskStep(int64_t step);
void openCalledTask();  // on arrival at a map: opens the step to which the partner has called the player
void walkToTask(int64_t step);
void GS2U_SubmitLoveTaskRet(const msg::GS2U_SubmitLoveTaskRet& reply);  // testers finish steps with it

// The partner waits at the place of a step, and calls the player there.
void receiveWeddingCall(const msg::GS2U_GenInviteNotice& call);
void answerCall(bool comes);
int64_t lastCallAt();  // when the last call came; 0: none did

inline const Screen<> LoveTaskStepsPanel{
    .path = "ui/MarryPanel/ProposeAllLife", .chain = Chains::proposalScreens, .later = true};
// Opens with the number of a step.
inline const Screen<int64_t> LoveTaskStepPanel{
    .path = "ui/MarryPanel/ProposeAllLifeTask", .chain = Chains::proposalScreens, .later = true};
struct Celebration {
  std::string_view effect = {};
  int64_t frames = 0;
  Callback<> end = {};
};
inline const Screen<Celebration> LoveTaskCelebrationPanel{
    .path = "ui/MarryPanel/ProposeAllLifeVFXPanel", .chain = Chains::proposalScreens, .later = true};
inline const Screen<> LoveTaskCallPanel{
    .path = "ui/MarryPanel/WeddingTaskCallPanel",
    .chain = Chains::proposalScreens,
    .layer = 1,
    .later = true};

}  // namespace layer::LoveTaskManager
