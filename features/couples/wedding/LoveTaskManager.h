#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "schema/DateManager.h"
#include "schema/LoveTaskManager.h"
#include "screens/Screen.h"

// The love tasks between an engagement and the wedding, in three steps.
namespace layer::LoveTaskManager {

inline constexpr int64_t steps = 3;
std::string placeOf(int64_t step);
int64_t loveTaskStep();  // 0 to 3: the last finished one
void setLoveTaskStep(int64_t step);
bool isStepDone(int64_t step);
bool isCelebrating();    // a finished step is celebrated
bool isLoveTaskShown();  // one of its screens, or the question of the wedding features

void openLoveTaskSteps();
void openLoveTaskStep(int64_t step);
void openCalledTask();  // the player has come to the partner who called
void walkToTask(int64_t step);
void GS2U_SubmitLoveTaskRet(const msg::GS2U_SubmitLoveTaskRet& reply);  // testers finish steps with it

// The partner waits there. The player comes, or doesn't.
void receiveWeddingCall(const msg::GS2U_GenInviteNotice& call);
void answerCall(bool comes);
int64_t lastCallAt();  // when the last call came; 0: none did

inline const Screen<> LoveTaskStepsPanel{
    .path = "ui/MarryPanel/ProposeAllLife", .chain = Chains::proposalScreens, .later = true};
// Takes the step.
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
