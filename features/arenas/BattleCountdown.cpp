/*
 * Leads players out of a battle's map: start() sets how long they may stay, and the button and the
 * end of the countdown both go through leave().
 */
#include "features/arenas/BattleCountdown.h"

#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

Controls BattleCountdown::controls() {
  return {
      {"Time", showsWhile(&BattleCountdown::leavesSoon),
       countsDown(
           "OutMapCountdown", &BattleCountdown::secondsLeft, Node::Timer::seconds, &BattleCountdown::leave)},
      {"Btn_Leave", label("OutMapCountdown_Leave"), press(&BattleCountdown::leave)},
  };
}

void BattleCountdown::start() {
  constexpr int64_t usually = 30;
  // A wait of 0 or less gives way to 30, while 45 stays 45.
  const int64_t wait = MapsettingData.Get(DungeonManager::map().id).orEmpty().SuccessWait;
  leavesIn(double(wait > 0 ? wait : usually));
  result_.Open();
}

void BattleCountdown::enable() {
  if (!besides_.empty()) keep(covering(scene(), 103, besides_));
}

}  // namespace layer
