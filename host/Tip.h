#pragma once

namespace layer {

// Hints on the host's screens that something can be raised.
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

void CheckState(TipDefine hint);  // finds out anew whether the hint shows

}  // namespace Tip
}  // namespace layer
