#pragma once
#include <cstdint>

namespace layer {

// A guide leads the player through screens step by step, with highlighted buttons and people who talk. The
// host plays it, and tells the modules GuideManager and GuideTask. Each step is a row of the table Guide; the
// first one's id is the guide's.
namespace HostGuideManager {

void RigistCallBack();  // from now on the host tells them
void HidePanel();       // hides what the guide draws over the screens
void ShowGuide(int64_t guideId);
void DelayShowGuide(int64_t guideId, double seconds);
void FinishCur();
void FinishId(int64_t guideId);
bool OnGuide();        // a guide is running
int64_t GetGuideId();  // its present step; 0: none
bool IsSpeaking();     // somebody is talking in it

}  // namespace HostGuideManager

namespace ScriptCallHost {

// How the main screen has to change for a guide; 0: it stays as it is.
int64_t GetGuideChangeUI(int64_t guideId);

}  // namespace ScriptCallHost
}  // namespace layer
