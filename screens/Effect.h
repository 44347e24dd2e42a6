#pragma once
#include <map>

#include "shared/models/ModelManager.h"

// An effect that a screen plays again and again.
class Effect {
 public:
  void play(std::string_view path, Node parent, Vector3 place = {}) {
    const bool isNew = !effect_;
    if (isNew) effect_ = ModelManager::showVFXModel(path, 0, parent);
    if (!effect_) return;
    if (isNew) return effect_.setPosition(place);
    effect_.setActive(false);
    effect_.setActive(true);
  }
  void end() {
    if (effect_) ModelManager::destroyVFXModel(std::exchange(effect_, {}));
  }

 private:
  Node effect_;
};

// Those that play in many places, such as the rows of a list: one in each.
class Effects {
 public:
  void show(Node place, std::string_view path) {  // without a path none
    Node& effect = effects_[place.key()];
    if (effect) ModelManager::destroyVFXModel(effect);
    effect = path.empty() ? Node() : ModelManager::showVFXModel(path, 0, place);
  }
  void end() {
    for (const auto& [place, effect] : std::exchange(effects_, {}))
      if (effect) ModelManager::destroyVFXModel(effect);
  }

 private:
  std::map<uint64_t, Node> effects_;
};
