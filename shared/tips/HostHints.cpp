#include "core/Module.h"
#include "host/Tip.h"

namespace layer {

// The host calls these after a change, to have the hints checked that it may concern.
namespace HostHints {
namespace {

using enum TipDefine;
constexpr TipDefine teamHints[] = {AvaliableBattleHero, AvaliableAssistHero};
constexpr TipDefine heroHints[] = {HeroLevelUp, HeroBreak, HeroCharacterUp, HeroStarUp, HeroTrain, HeroSynt};
constexpr TipDefine laterHeroHints[] = {AssistRefine, HeroAwaken};
constexpr TipDefine mountHints[] = {MountLevelUp, MountStarUp, MountSynt, MountWakeUp};

void checkHints(std::initializer_list<std::span<const TipDefine>> groups) {
  for (auto group : groups)
    for (TipDefine hint : group) Tip::CheckState(hint);
}

void updateItems() { checkHints({heroHints, laterHeroHints, mountHints}); }
void updateHero() { checkHints({heroHints, teamHints, laterHeroHints}); }
void updateTeam() { checkHints({teamHints}); }
void updatePlayerLevel() { checkHints({heroHints, teamHints, laterHeroHints, mountHints}); }
void updateMount() { checkHints({mountHints}); }

}  // namespace
}  // namespace HostHints

namespace TipsManager = HostHints;  // its name outside the layer
MODULE(
    "manager/TipsManager", TipsManager, knownAs("updataItem", updateItems), updateHero, updateTeam,
    updatePlayerLevel, updateMount)

}  // namespace layer
