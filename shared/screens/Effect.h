#pragma once
#include <map>
#include <string>

#include "host/VFXManager.h"

namespace layer {

// Plays an effect at a node, over its screen. With a depth it stands over all screens up to that chain, and
// behind those with a greater one. `size` is a factor: effects come with scales of their own, often of some
// hundreds.
inline Node playOn(Node place, std::string_view path, int64_t depth = 0, double size = 1) {
  if (!place) return {};  // else it would stand over everything
  Node effect = VFXManager::Load(path, place);
  if (effect && depth) VFXManager::SetDepth(effect, depth);
  if (effect && size != 1) {
    const Vector3 own = effect.scale();
    effect.setScale({own.x * size, own.y * size, own.z * size});
  }
  return effect;
}

// An effect that a screen plays again and again.
class Effect {
 public:
  void play(std::string_view path, Node place, Vector3 at = {}, int64_t depth = 0) {
    if (isAt(path, place)) {  // from its start
      effect_.setActive(false);
      return effect_.setActive(true);
    }
    end();
    path_ = path;
    place_ = place.key();
    effect_ = playOn(place, path, depth);
    if (effect_) effect_.setPosition(at);
  }
  // For drawing, which happens again and again: an effect that plays there already goes on.
  void keep(std::string_view path, Node place, Vector3 at = {}, int64_t depth = 0) {
    if (!isAt(path, place)) play(path, place, at, depth);
  }
  // Between a screen, whose chain is given, and its title.
  void playBehind(Node title, Node place, int64_t chain) {
    VFXManager::SetDepth(title, chain + 2);
    play("Prefabs/VFX/UI/Fx_UI_MainCity_Get", place, {}, chain + 1);
  }
  void end() {
    if (effect_) std::exchange(effect_, {}).destroy();
  }

 private:
  bool isAt(std::string_view path, Node place) const {
    return effect_ && path_ == path && place_ == place.key();
  }

  Node effect_;
  std::string path_;
  uint64_t place_ = 0;
};

// Effects that play in many places at once, such as the rows of a list: one in each.
class Effects {
 public:
  // From its start; without a path none.
  Node show(Node place, std::string_view path, int64_t depth = 0, double size = 1) {
    PlayedEffect& shown = effects_[place.key()];
    if (shown.effect) shown.effect.destroy();
    shown = {path.empty() ? Node() : playOn(place, path, depth, size), std::string(path)};
    return shown.effect;
  }
  Node keep(Node place, std::string_view path, int64_t depth = 0, double size = 1) {  // see Effect::keep()
    const PlayedEffect& shown = effects_[place.key()];
    return shown.effect && shown.path == path ? shown.effect : show(place, path, depth, size);
  }
  void end() {
    for (const auto& [place, shown] : std::exchange(effects_, {}))
      if (shown.effect) shown.effect.destroy();
  }

 private:
  struct PlayedEffect {
    Node effect = {};
    std::string path = {};
  };
  std::map<uint64_t, PlayedEffect> effects_;
};

}  // namespace layer
