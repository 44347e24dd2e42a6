#include "app/rules/Buffs.h"

#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "headless/Buffs.h"
#include "host/Buffs.h"
#include "host/Clock.h"

namespace layer {

void giveBuff(Character& who, int64_t buff, double seconds) {
  double& until = who.buffEnds[buff];
  until = std::max(until, Clock::Now()) + seconds;
  headless::addBuff(buff, seconds);
}

namespace {

// Buffs end when the player leaves the game. This gives back those whose time isn't over: blessings()
void restoreBuffs(Character& who, const RuleArguments&, const Character::Record&) {
  const auto known = LocalPlayer::buffs();
  for (const auto& [buff, until] : who.buffEnds)
    if (until > Clock::Now() && !lookUp(known, buff, &Buff::m_buffId))
      headless::addBuff(buff, until - Clock::Now());
}

const Rules rules{{"blessings", restoreBuffs}};

}  // namespace
}  // namespace layer
