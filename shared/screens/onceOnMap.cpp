/*
 * Holds back calls until the current map has loaded, then runs them together. Each new call and
 * each timer tick goes through callOnceThere(), which tries again until isThere() agrees.
 */
#include "shared/screens/onceOnMap.h"

#include <map>
#include <string>

#include "core/ModuleState.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {
namespace {

AccountState<std::map<std::string, Callback<>, std::less<>>> waiting;

bool isThere() {
  const int64_t map = DungeonManager::map().id;
  return map && map == GameSceneManager::mapId() && !GameSceneManager::IsLoading();
}
void callOnceThere() {
  constexpr std::string_view tag = "onceOnMap";
  // Leaves at most one timer pending, however many calls come in.
  timer::cancelDelay(tag);
  if (waiting->empty()) return;
  if (!isThere()) return timer::delay(0, callOnceThere, tag);
  // The map is emptied before the calls run, so one that registers another doesn't disturb the
  // loop.
  for (const auto& [kind, call] : std::exchange(*waiting, {})) guarded(call);
}

}  // namespace

void onceOnMap(std::string_view kind, Callback<> call) {
  waiting->insert_or_assign(std::string(kind), std::move(call));
  callOnceThere();
}

}  // namespace layer
