#pragma once
#include <map>

#include "host/VFXManager.h"

// Effects are drawn over their screen. With a depth they stand over the screens up to that chain, and behind what has
// a greater one.
inline Node playOn(Node place, std::string_view path, int64_t depth = 0) {
  Node effect = VFXManager::Load(path, place);
  if (effect && depth) VFXManager::SetDepth(effect, depth);
  return effect;
}

// An effect that a screen plays again and again.
class Effect {
 public:
  void play(std::string_view path, Node place, Vector3 at = {}, int64_t depth = 0) {
    if (effect_) {  // from its start
      effect_.setActive(false);
      return effect_.setActive(true);
    }
    effect_ = playOn(place, path, depth);
    if (effect_) effect_.setPosition(at);
  }
  void keep(std::string_view path, Node place, Vector3 at = {}, int64_t depth = 0) {  // for whoever draws:
    if (effect_ && std::exchange(keptAt_, place.key()) == place.key()) return;        // there it goes on
    end();
    keptAt_ = place.key();
    play(path, place, at, depth);
  }
  void playBehind(Node title, Node place, int64_t chain) {  // of the screen: the title stands over both
    VFXManager::SetDepth(title, chain + 2);
    play("Prefabs/VFX/UI/Fx_UI_MainCity_Get", place, {}, chain + 1);
  }
  void end() {
    if (effect_) std::exchange(effect_, {}).destroy();
  }

 private:
  Node effect_;
  uint64_t keptAt_ = 0;
};

// Those that play in many places, such as the rows of a list: one in each.
class Effects {
 public:
  Node show(Node place, std::string_view path, int64_t depth = 0) {  // from its start; without a path none
    Shown& shown = effects_[place.key()];
    if (shown.effect) shown.effect.destroy();
    shown = {path.empty() ? Node() : playOn(place, path, depth), std::string(path)};
    return shown.effect;
  }
  void keep(Node place, std::string_view path, int64_t depth = 0) {  // for whoever draws: one that plays
    const Shown& shown = effects_[place.key()];                      // there goes on
    if (!shown.effect || shown.path != path) show(place, path, depth);
  }
  void end() {
    for (const auto& [place, shown] : std::exchange(effects_, {}))
      if (shown.effect) shown.effect.destroy();
  }

 private:
  struct Shown {
    Node effect = {};
    std::string path = {};
  };
  std::map<uint64_t, Shown> effects_;
};
