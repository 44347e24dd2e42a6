/*
 * Counts down to leaving the map beside the result of a battle: start() sets the time from the
 * map's settings and opens the result, and button and countdown both end in leave().
 */
#include "features/arenas/GuildBattleExitPanel.h"

#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

Controls GuildBattleExitPanel::controls() {
  return {
      {"Time", showsWhile(&GuildBattleExitPanel::leavesSoon),
       countsDown(
           "OutMapCountdown", &GuildBattleExitPanel::secondsLeft, Node::Timer::seconds,
           &GuildBattleExitPanel::leave)},
      {"Btn_Leave", label("OutMapCountdown_Leave"), press(&GuildBattleExitPanel::leave)},
  };
}

void GuildBattleExitPanel::start() {
  constexpr int64_t usually = 30;
  // SuccessWait counts only above 0; otherwise 30 is used.
  const int64_t wait = MapsettingData.Get(DungeonManager::map().id).orEmpty().SuccessWait;
  leaveIn(double(wait > 0 ? wait : usually));
  result_.Open();
}

void GuildBattleExitPanel::enable() {
  if (!besides_.empty()) keep(covering(scene(), 103, besides_));
}

}  // namespace layer
