/*
 * Runs the city war as a job: MapActivity handles the way there and back, and the code here adds
 * whom to attack. The server's word on the war has to arrive before able can tell whether it is
 * fought; until then able asks for it.
 */
#include "config/MapAi.h"
#include "core/message.h"
#include "features/assistant/jobs/MapActivity.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Walking.h"
#include "schema/DragonCityManager.h"
#include "shared/player/Me.h"

namespace layer {

using namespace JobRunner;

// The war for the dragon cities: the player fights for that of their guild.
namespace {

const Needed<msg::GS2U_GetManorInfoRet> war{DragonCityManager::askWar};

AssistantJob::Answer able() {
  if (!PlayerInfo::isInGuild()) return AssistantJob::no;
  if (!war.isTold()) return war.ask();
  return DragonCityManager::isFought() ? AssistantJob::yes : AssistantJob::no;
}

constexpr MapActivity city{MapAi::dragonCityWar, DragonCityManager::enterCity};
void attack() {
  // The minute's call can come at any step, so the place is checked too; a target of 0 means none.
  if (const int64_t target = DragonCityManager::nextTarget(); target && city.isThere())
    LocalPlayer::SetLocalMoveTarget(target);
}
int64_t play(int64_t at) {
  const int64_t next = city.step(at);
  // Attacks at once on arrival, as when step 3 turns into 4; while it stays 4, the minute's call
  // takes over.
  if (next == MapActivity::there && at != next) attack();
  return next;
}

const AssistantJob cityWar{
    {.id = 19,
     .timeLimited = true,
     .able = able,
     .step = play,
     .eachMinute = attack,
     .resumes = {MapAi::dragonCityWar, 1},
     .done = [] { return hoursAreOver(DragonCityManager::gate.functionId); },
     .asksAnew = war.forget,
     .forget = war.forget}};

}  // namespace
}  // namespace layer
