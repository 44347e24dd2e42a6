#include "features/arenas/BattleCountdown.h"

#include "core/timer.h"
#include "schema/Host.h"
#include "shared/dungeons/FBManager/FBManager.h"

Controls BattleCountdown::controls() {
  return {
      {"Time", countsDown(
                   "OutMapCountdown", [this] { return end_ - timer::time(); }, Node::Timer::seconds,
                   &BattleCountdown::leave)},
      {"Btn_Leave", label("OutMapCountdown_Leave"), press(&BattleCountdown::leave)},
  };
}

void BattleCountdown::start() {
  constexpr int64_t usually = 30;
  const int64_t wait = MapsettingData.Get(FBManager::map().id).orEmpty().SuccessWait;
  end_ = timer::time() + double(wait > 0 ? wait : usually);
}

void BattleCountdown::enable() {
  if (!besides_.empty()) keep(covering(scene(), 103, besides_));
}

void BattleCountdown::leave() {
  Close();
  FBManager::goOn([] { FBManager::U2GS_RequestEnterMap(); }, [again = &card_] { again->Open(); });
}
