#pragma once

namespace layer {

// The host's hints that something can grow.
enum class TipDefine {
  HeroLevelUp,
  HeroBreak,
  HeroCharacterUp,
  HeroStarUp,
  HeroTrain,
  HeroSynt,
  AssistRefine,
  MountLevelUp,
  MountStarUp,
  MountSynt,
  HeroAwaken,
  MountWakeUp,
  AvaliableBattleHero,
  AvaliableAssistHero,
};

namespace Tip {

void CheckState(TipDefine hint);  // anew

}  // namespace Tip
}  // namespace layer
