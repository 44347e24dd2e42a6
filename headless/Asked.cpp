/*
 * Remembers which sounds and effects were requested, and pretends that a sound plays for 3
 * seconds. Requests go through ask() into one list that asked() hands out. Play2DSound() also
 * enters its sound in a map under the last part of the path, with the time when it ends, which
 * IsPlayingSound() compares with elapsed().
 */
#include "headless/Asked.h"

#include "core/ModuleState.h"
#include "headless/Frame.h"
#include "headless/Widgets.h"
#include "headless/keepLatest.h"
#include "host/SFXManager.h"
#include "host/VFXManager.h"
#include "schema/Host.h"

namespace {

constexpr double soundSeconds = 3;

struct State {
  std::vector<headless::Asked> asked;
  std::map<std::string, double, std::less<>> playing;  // until when
};
ModuleState<State> state;

// "ui/click" gives "click". Without a slash rfind() returns npos, and npos + 1 wraps to 0, so the
// whole text stays.
std::string_view lastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

}  // namespace

std::vector<headless::Asked>& headless::asked() { return state->asked; }
void headless::ask(Asked::Kind kind, std::string_view text) {
  keepLatest(state->asked, {kind, std::string(text)});
}

using headless::ask, headless::Asked;

Node VFXManager::Load(std::string_view path, Node under) {
  ask(Asked::effect, path);
  return headless::make(lastPart(path), under);
}

void VFXManager::LevelUp(std::string_view path) { ask(Asked::effect, path); }
void VFXManager::SetDepth(Node effect, int64_t) { headless::widget(effect); }

namespace SFXManager {

void Play2DSound(std::string_view path) {
  ask(Asked::sound, path);
  state->playing[std::string(lastPart(path))] = headless::elapsed() + soundSeconds;
}
void PlayShowSound(Node model) { ask(Asked::sound, headless::widget(model).model); }
void StopSound(std::string_view nameOrPath) {
  if (auto found = state->playing.find(lastPart(nameOrPath)); found != state->playing.end())
    state->playing.erase(found);
}
// The start is compared with stored names, which have no folders, so a text with a slash matches
// nothing.
void StopSoundsFrom(std::string_view nameStart) {
  std::erase_if(state->playing, [=](const auto& sound) { return sound.first.starts_with(nameStart); });
}
bool IsPlayingSound(std::string_view name) {
  auto found = state->playing.find(name);
  return found != state->playing.end() && headless::elapsed() < found->second;
}

}  // namespace SFXManager
