#pragma once
#include <map>

#include "host/VFXManager.h"
#include "shared/models/ModelManager.h"

// An effect that a screen plays again and again. With a chain it is drawn before the screens of that one.
class Effect {
 public:
  void play(std::string_view path, Node parent, Vector3 place = {}, int64_t chain = 0) {
    const bool isNew = !effect_;
    if (isNew) effect_ = ModelManager::showVFXModel(path, 0, parent);
    if (!effect_) return;
    if (isNew && chain) VFXManager::SetDepth(effect_, chain);
    if (isNew) return effect_.setPosition(place);
    effect_.setActive(false);
    effect_.setActive(true);
  }
  void keep(std::string_view path, Node parent, Vector3 place = {}) {  // for whoever draws: there it goes on
    if (effect_ && std::exchange(keptAt_, parent.key()) == parent.key()) return;
    end();
    keptAt_ = parent.key();
    play(path, parent, place);
  }
  void end() {
    if (effect_) ModelManager::destroyVFXModel(std::exchange(effect_, {}));
  }

 private:
  Node effect_;
  uint64_t keptAt_ = 0;
};

// Those that play in many places, such as the rows of a list: one in each.
class Effects {
 public:
  void show(Node place, std::string_view path, int64_t chain = 0) {  // from its start; without a path none
    Shown& shown = effects_[place.key()];
    if (shown.effect) ModelManager::destroyVFXModel(shown.effect);
    shown = {path.empty() ? Node() : ModelManager::showVFXModel(path, 0, place), std::string(path)};
    if (shown.effect && chain) VFXManager::SetDepth(shown.effect, chain);
  }
  void keep(
      Node place, std::string_view path,
      int64_t chain = 0) {  // for whoever draws: one that plays there goes on
    const Shown& shown = effects_[place.key()];
    if (!shown.effect || shown.path != path) show(place, path, chain);
  }
  void end() {
    for (const auto& [place, shown] : std::exchange(effects_, {}))
      if (shown.effect) ModelManager::destroyVFXModel(shown.effect);
  }

 private:
  struct Shown {
    Node effect = {};
    std::string path = {};
  };
  std::map<uint64_t, Shown> effects_;
};
