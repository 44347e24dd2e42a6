/*
 * Keeps the buffs of the player's figure and their times in place of an engine. addBuff() fills
 * three lists, and activeBuffs() picks from them what has begun and isn't over; buffs(),
 * GetReplaceBuff() and the panel behind the button get their buffs from there. The answers about
 * taking a buff come from a separate map that setBuffAnswer() fills and clearBuffs() leaves alone.
 */
#include "headless/Buffs.h"

#include "config/Chains.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "host/Screens.h"

namespace layer {
namespace {

struct State {
  std::vector<Buff> buffs;
  // An index means the same buff in all three vectors, so they must grow and be cleared together.
  std::vector<double> begins, ends;  // when each begins and ends, as elapsed() counts
  struct Answer {
    LocalPlayer::CanTake answer = LocalPlayer::CanTake::yes;
    int64_t replacedId = 0;
  };
  std::map<int64_t, Answer> answers;
};
ModuleState<State> state;

std::vector<Buff> activeBuffs() {
  std::vector<Buff> lasting;
  for (size_t i = 0; i < state->buffs.size(); ++i) {
    double left = state->ends[i] - headless::elapsed();
    if (left <= 0 || state->begins[i] > headless::elapsed()) continue;
    lasting.push_back(state->buffs[i]);
    // The fraction is cut off: with 0.5 seconds left a buff is still listed, with a lifetime of 0.
    lasting.back().m_lifeTime = static_cast<int64_t>(left);
  }
  return lasting;
}

}  // namespace

void headless::addBuff(int64_t buffId, double seconds, int64_t layers) {
  for (size_t i = 0; i < state->buffs.size(); ++i)  // a second one prolongs the first
    if (state->buffs[i].m_buffId == buffId && state->ends[i] > elapsed()) {
      state->buffs[i].m_layoutNum = layers;
      // With 6 seconds left, 5 more make 11. The layers above are replaced, not added up.
      state->ends[i] += seconds;
      return;
    }
  // Buffs that are over stay in the list, so an instance number isn't given twice until
  // clearBuffs().
  state->buffs.push_back(
      {.m_buffId = buffId, .m_layoutNum = layers, .m_instanceID = std::ssize(state->buffs) + 1});
  // The delay moves the beginning but not the end, so the buff is listed for that much less than
  // `seconds`.
  state->begins.push_back(elapsed() + engineFlaws.effectSeconds);
  state->ends.push_back(elapsed() + seconds);
}

void headless::clearBuffs() {
  state->buffs.clear();
  state->begins.clear();
  state->ends.clear();
}

void headless::setBuffAnswer(int64_t buffId, LocalPlayer::CanTake answer, int64_t replacedId) {
  state->answers[buffId] = {answer, replacedId};
}
std::vector<Buff> LocalPlayer::buffs() { return activeBuffs(); }
LocalPlayer::CanTake LocalPlayer::CheckAdd(int64_t buffId) { return state->answers[buffId].answer; }
std::optional<Buff> LocalPlayer::GetReplaceBuff(int64_t buffId) {
  for (const Buff& buff : activeBuffs())
    if (buff.m_buffId == state->answers[buffId].replacedId) return buff;
  return {};
}

void headless::showBuffButton() {
  UIScene screen = ScriptCallHost::TryOpenUIScene("PlayerState", Chains::behindMainMenu);
  Node button = screen.child("Btn_Buffs");
  button.setText("Buffs");
  button.onPress([button] {
    callFeature(
        "BuffShowManager.OpenMainPanel", {Value::object(LiveBuffs(activeBuffs)), Value::object(button)});
  });
}

}  // namespace layer
