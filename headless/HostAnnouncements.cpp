/*
 * Stands in for sounds and effects. Requests are written down in order, effects become plain nodes
 * with a size kept beside them, and a sound counts as playing for a fixed time on the clock of
 * elapsed(). Sounds are known by the last part of their path, so starting and stopping agree
 * whether the caller has a path or a name.
 */
#include "headless/HostAnnouncements.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/Widgets.h"
#include "headless/keepLatest.h"
#include "host/SFXManager.h"
#include "host/VFXManager.h"

namespace layer {
namespace {

constexpr double soundSeconds = 3;

struct State {
  std::vector<headless::HostAnnouncement> asked;
  std::map<std::string, double, std::less<>> playing;  // until when each sound plays, by its name
  std::vector<std::pair<Node, double>> effects;        // with their sizes
};
ModuleState<State> state;

// "a/b/click" gives "click"; without a slash npos + 1 is 0, and all of it stays.
std::string_view lastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

}  // namespace

std::vector<headless::HostAnnouncement>& headless::announcements() { return state->asked; }
void headless::noteRequest(HostAnnouncement::Kind kind, std::string_view text) {
  keepLatest(state->asked, {kind, std::string(text)});
}

using headless::noteRequest, headless::HostAnnouncement;

namespace VFXManager {

Node Load(std::string_view path, Node under) {
  if (path.empty() || path.ends_with('/')) printError("an effect without a name");
  if (headless::isLacking(path)) return {};
  noteRequest(HostAnnouncement::effect, path);
  // RemoveImmediate() destroys only the node, so entries whose node is gone are dropped here.
  std::erase_if(state->effects, [](const auto& effect) { return !effect.first; });
  const Node effect = state->effects.emplace_back(headless::make(lastPart(path), under), 1).first;
  if (under) effect.setScale(360);  // as in engines, where effects are measured in larger units than screens
  // An effect that isn't made for screens counts as a moving picture.
  if (path.find("/UI/") == path.npos) headless::widget(effect).image = path;
  return effect;
}
// An empty path quietly gives no node, where Load() would print an error.
Node LoadUIVFX(std::string_view path, bool) { return path.empty() ? Node() : Load(path); }
void Play(Node effect, bool) { headless::widget(effect); }
// Factors add up by multiplication: 2 and then 3 make the size 6.
void AdaptCanvasScale(Node effect, double factor) { headless::effectSize(effect) *= factor; }
void SetScaleSizeInScript(Node effect, double factor) { headless::effectSize(effect) *= factor; }
bool IsEffect(Node node) {
  return std::ranges::any_of(state->effects, [=](const auto& effect) { return effect.first == node; });
}
void RemoveImmediate(Node effect) { effect.destroy(); }

}  // namespace VFXManager

// The reference points into the vector, so use it before the next Load(), which may move or remove
// entries. Ask IsEffect() first if the node may be something else.
double& headless::effectSize(Node node) {
  for (auto& [effect, size] : state->effects)
    if (effect == node) return size;
  throw std::logic_error("this is no effect");
}

void VFXManager::LevelUp(std::string_view path) { noteRequest(HostAnnouncement::effect, path); }
void VFXManager::SetDepth(Node node, int64_t depth) { headless::widget(node).depth = depth; }

namespace SFXManager {

void Play2DSound(std::string_view path) {
  if (path.empty()) printError("a sound without a path");
  noteRequest(HostAnnouncement::sound, path);
  // Playing a sound again moves its end: started at 10 and again at 11, it plays until 14.
  state->playing[std::string(lastPart(path))] = headless::elapsed() + soundSeconds;
}
void PlayShowSound(Node model) { noteRequest(HostAnnouncement::sound, headless::widget(model).model); }
void StopSound(std::string_view nameOrPath) {
  if (auto found = state->playing.find(lastPart(nameOrPath)); found != state->playing.end())
    state->playing.erase(found);
}
// Compares with the stored names, which have no folders, so a path's beginning matches nothing.
void StopSoundsFrom(std::string_view nameStart) {
  std::erase_if(state->playing, [=](const auto& sound) { return sound.first.starts_with(nameStart); });
}
bool IsPlayingSound(std::string_view name) {
  auto found = lookUp(state->playing, name);
  // A sound that has run out keeps its entry, so the time decides: one that ends at 14 is no
  // longer playing at 14.
  return found && headless::elapsed() < *found;
}

}  // namespace SFXManager
}  // namespace layer
