#include "shared/notices/CountDownManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/UIManager.h"
#include "shared/notices/NoticeQueue.h"

namespace layer {
namespace CountDownManager {
namespace {
struct State {
  bool counts = false, noLaunch = false;
};
AccountState<State> state;
}  // namespace

void showCountDownNotice(std::string text) {
  if (std::exchange(state->noLaunch, false)) return;
  setCountDownText(std::move(text));
  state->counts = true;
  CountDownPanle.Open();
  UIManager::OpenCameraTopUI();
}
void setCountDownText(std::string text) { CountDownPanleData.push(std::move(text)); }
void setNoLaunch() { state->noLaunch = true; }
void closeCountDown() { CountDownPanle.Hide(); }

bool isCount() { return state->counts; }
void setCount(bool counts) { state->counts = counts; }

}  // namespace CountDownManager

MODULE(
    "manager/CountDownManager", CountDownManager, showCountDownNotice, setCountDownText, setNoLaunch,
    closeCountDown)

}  // namespace layer
