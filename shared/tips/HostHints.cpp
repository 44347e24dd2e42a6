#include "core/Module.h"
#include "host/Tip.h"

namespace layer {

// After a change, the host's hints that it may concern are looked at anew. The host calls these.
namespace HostHints {
namespace {

using enum TipDefine;
constexpr TipDefine team[] = {AvaliableBattleHero, AvaliableAssistHero};
constexpr TipDefine heroes[] = {HeroLevelUp, HeroBreak, HeroCharacterUp, HeroStarUp, HeroTrain, HeroSynt};
constexpr TipDefine heroesLater[] = {AssistRefine, HeroAwaken};
constexpr TipDefine mounts[] = {MountLevelUp, MountStarUp, MountSynt, MountWakeUp};

void check(std::initializer_list<std::span<const TipDefine>> groups) {
  for (auto group : groups)
    for (TipDefine hint : group) Tip::CheckState(hint);
}

void updateItems() { check({heroes, heroesLater, mounts}); }
void updateHero() { check({heroes, team, heroesLater}); }
void updateTeam() { check({team}); }
void updatePlayerLevel() { check({heroes, team, heroesLater, mounts}); }
void updateMount() { check({mounts}); }

}  // namespace
}  // namespace HostHints

namespace TipsManager = HostHints;  // as others call it
MODULE(
    "manager/TipsManager", TipsManager, knownAs("updataItem", updateItems), updateHero, updateTeam,
    updatePlayerLevel, updateMount)

}  // namespace layer
