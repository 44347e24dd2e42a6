#pragma once
#include <cstdint>

namespace layer {

// A guide leads the player through screens step by step: highlighted buttons, and people who talk. The host
// plays it and tells GuideManager and GuideTask.
namespace HostGuideManager {

void RigistCallBack();  // from now on it does
void HidePanel();       // what it draws over the screens
void ShowGuide(int64_t guideId);
void DelayShowGuide(int64_t guideId, double seconds);
void FinishCur();
void FinishId(int64_t guideId);
bool OnGuide();        // one runs
int64_t GetGuideId();  // its step; 0 none
bool IsSpeaking();     // somebody talks in it

}  // namespace HostGuideManager

namespace ScriptCallHost {

// How the main screen has to change for a guide; 0 not at all.
int64_t GetGuideChangeUI(int64_t guideId);

}  // namespace ScriptCallHost
}  // namespace layer
