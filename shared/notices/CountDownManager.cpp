/*
 * Queues texts for CountDownPanel and holds the flag that tells the panel whether to go on taking
 * them. Showing a notice queues its text, sets the flag and opens the panel, while
 * setCountDownText() only adds to the queue.
 */
#include "shared/notices/CountDownManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/UIManager.h"
#include "shared/notices/NoticeQueue.h"

namespace layer {
namespace CountDownManager {
namespace {
struct State {
  bool counts = false, skipsNext = false;
};
AccountState<State> state;
}  // namespace

void showCountDownNotice(std::string text) {
  // Reading the flag also clears it, so one request skips a single notice, whose text isn't queued
  // either.
  if (std::exchange(state->skipsNext, false)) return;
  setCountDownText(std::move(text));
  state->counts = true;
  CountDownPanel.Open();
  UIManager::OpenCameraTopUI();
}
void setCountDownText(std::string text) { countDownTexts.push(std::move(text)); }
void skipNextNotice() { state->skipsNext = true; }
void closeCountDown() { CountDownPanel.Hide(); }

bool isCounting() { return state->counts; }
void setCounting(bool counts) { state->counts = counts; }

}  // namespace CountDownManager

MODULE(
    "manager/CountDownManager", CountDownManager, showCountDownNotice, setCountDownText,
    knownAs("setNoLaunch", skipNextNotice), closeCountDown)

}  // namespace layer
