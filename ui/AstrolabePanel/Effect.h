#pragma once
#include "manager/ModelManager.h"

// An effect that a screen plays again and again.
class Effect {
 public:
  void play(std::string_view path, Node parent) {
    if (!effect_) {
      effect_ = ModelManager::showVFXModel(path, 0, parent);
      return;
    }
    effect_.setActive(false);
    effect_.setActive(true);
  }
  void end() {
    if (effect_) ModelManager::destroyVFXModel(std::exchange(effect_, {}));
  }

 private:
  Node effect_;
};
