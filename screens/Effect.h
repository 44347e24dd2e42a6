#pragma once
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
