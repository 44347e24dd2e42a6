#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Platform.h"
#include "host/GameResourceVersion.h"
#include "host/HostGuideManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"

namespace layer {

// Each guide has a single step here: a screen that tells its lesson, with a button that ends it.
namespace {

constexpr std::string_view panel = "GuidePanel";
ModuleState<int64_t> currentStep;

int64_t lastStep(int64_t guideId) {
  auto row = GuideData.Get(guideId);
  return row && row->last_ID ? row->last_ID : guideId;
}

// An engine would show where to tap. Here the player reads what is new, or how things are done.
std::string lesson(int64_t guideId) {
  const auto guide = GuideData.Get(guideId);
  const auto opened = guide ? OpenactionData.Get(guide->trigger_openfun) : nullptr;
  return opened ? ScriptCallHost::phrase("Guide_New", opened->Name) : ScriptCallHost::phrase("Guide_Step");
}

void finishGuide() {
  int64_t guide = HostGuideManager::GetGuideId();
  HostGuideManager::FinishCur();
  callFeature("GuideManager.CheckFinishTask", {guide});
  callFeature("GuideTask.OnFinishGuide", {guide});
}

}  // namespace

namespace HostGuideManager {

void HidePanel() { ScriptCallHost::TryCloseUIScene(panel); }

void ShowGuide(int64_t guideId) {
  *currentStep = lastStep(guideId);
  callFeature("GuideTask.OnShowGuide", {guideId});
  callFeature("GuideTask.ShowPanel");
  if (UIScene scene = ScriptCallHost::TryOpenUIScene(panel, 3000, {}, 3)) {
    scene.child("Text").setText(lesson(guideId));
    scene.child("Btn_Next").onPress(finishGuide);
  }
}

void FinishCur() {
  if (!OnGuide()) return;
  HidePanel();
  callFeature("GuideTask.HidePanel");
}
void FinishId(int64_t guideId) {
  if (GetGuideId() == lastStep(guideId)) FinishCur();
}
bool OnGuide() { return ScriptCallHost::UIIsOpenByName(panel); }
int64_t GetGuideId() { return OnGuide() ? *currentStep : 0; }

}  // namespace HostGuideManager

bool GameResourceVersion::inReviewTag() { return headless::platform().inReview; }

}  // namespace layer
