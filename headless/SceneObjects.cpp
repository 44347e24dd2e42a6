/*
 * Answers the host's questions about things on the map from one shared state that tests fill
 * through the references given out here. Gates aren't stored: gatePlace() works them out from the
 * id and the current map, both for lookups and for arriveAt().
 */
#include "headless/SceneObjects.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "host/GameSceneManager.h"

namespace layer {
namespace {

struct State {
  std::map<int64_t, LocalPlayer::Place> objects;
  List<GameSceneManager::Fallen> fallen;
  std::vector<int64_t> borders;  // servers, in the order in which their gates were asked for
};
ModuleState<State> state;

// The gates of storm dragon city to the servers' borders, and on each border the gate back.
constexpr int64_t stormCity = 2000004, border = 2109001, firstGate = 211, lastGate = 217, wayOut = 218;
// Gates stand 10 apart in a row: in the city, 213 is at {20, 90}. On other maps the same id gives
// nothing.
std::optional<LocalPlayer::Place> gatePlace(int64_t id) {
  const int64_t map = GameSceneManager::mapId();
  if (map == border && id == wayOut) return {{20, 30}};
  if (map == stormCity && firstGate <= id && id <= lastGate) return {{10.0 * double(id - firstGate), 90}};
  return {};
}

}  // namespace

std::map<int64_t, LocalPlayer::Place>& headless::sceneObjects() { return state->objects; }
List<GameSceneManager::Fallen>& headless::fallen() { return state->fallen; }
void headless::arriveAt(LocalPlayer::Place place) {
  // An id without a gate on this map gives an empty optional, which equals no place.
  for (int64_t id = firstGate; id <= wayOut; ++id)
    if (gatePlace(id) == place) callFeature("StormDCManager.OpenStormDragonCityTransferPanel", {id});
}

std::optional<LocalPlayer::Place> GameSceneManager::FindSceneObject(int64_t id) {
  // An object that was put there goes before a gate with the same id.
  auto found = lookUp(state->objects, id);
  return found ? *found : gatePlace(id);
}
List<GameSceneManager::Fallen> GameSceneManager::dropItems() { return state->fallen; }
int64_t GameSceneManager::GetTransIndexByBorderId(int64_t server) {
  auto& borders = state->borders;
  const auto found = std::ranges::find(borders, server);
  // Indices count from 1, and a server keeps its index once it has asked.
  if (found != borders.end()) return found - borders.begin() + 1;
  borders.push_back(server);
  return std::ssize(borders);
}
void GameSceneManager::CopyMapAwardList(const List<Drop>& coins, const List<Drop>& chests, int64_t objectId) {
  headless::noteRequest(str("CopyMapAwardList ", coins.size(), " ", chests.size(), " of ", objectId));
}

}  // namespace layer
