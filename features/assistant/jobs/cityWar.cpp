#include "config/MapAi.h"
#include "core/message.h"
#include "features/assistant/jobs/Visit.h"
#include "features/wars/city/KingOfDragonCityManager.h"
#include "host/Walking.h"
#include "schema/KingOfDragonCityManager.h"
#include "shared/player/Me.h"

namespace layer {

using namespace AssistantHost;

// The war for the dragon cities: the player fights for that of their guild.
namespace {

const Needed<msg::GS2U_GetManorInfoRet> war{KingOfDragonCityManager::askWar};

HostJob::Answer able() {
  if (!PlayerInfo::haveGuild()) return HostJob::no;
  if (!war.isTold()) return war.ask();
  return KingOfDragonCityManager::isFought() ? HostJob::yes : HostJob::no;
}

constexpr Visit city{MapAi::kingOfDragonCity, KingOfDragonCityManager::enterCity};
void attack() {
  if (const int64_t target = KingOfDragonCityManager::toAttack(); target && city.isThere())
    LocalPlayer::SetLocalMoveTarget(target);
}
int64_t play(int64_t at) {
  const int64_t next = city.step(at);
  if (next == Visit::there && at != next) attack();
  return next;
}

const HostJob cityWar{
    {.id = 19,
     .timeLimited = true,
     .able = able,
     .step = play,
     .eachMinute = attack,
     .resumes = {MapAi::kingOfDragonCity, 1},
     .done = [] { return over(KingOfDragonCityManager::gate.functionId); },
     .asksAnew = war.forget,
     .forget = war.forget}};

}  // namespace
}  // namespace layer
