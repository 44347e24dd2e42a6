/*
 * Brings the player to a goal on this map or another. On the goal's own map travelTo() walks at
 * once; otherwise travel() stores the way in `state` and takes the road for that kind of map, and
 * resumeWay() takes the way out again on arrival and walks the rest. Until then the way can end by
 * clear(), by forget(), by a refused entry or by five seconds of standing idle.
 * continueOnArrival() stores a way without taking a road.
 */
#include "shared/ways/FindWayManager.h"
#include "screens/leaveForGood.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/elsewhere.h"
#include "core/print.h"
#include "core/str.h"
#include "host/GameSceneManager.h"
#include "host/PlayerPrefs.h"
#include "host/SceneObjects.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace FindWayManager {
namespace {

struct State {
  Way way;               // to a map where the player isn't yet
  bool travels = false;  // screens may show the way with an arrow
};
WayState<State> state;

// A point at (0, 0) counts as none; a single coordinate may be 0.
bool namesPoint(const Way& way) { return way.x != 0 || way.z != 0; }
bool namesPlace(const Way& way) { return way.userId || namesPoint(way) || way.gateObjectId || way.arrived; }

// The last part of the way, on its own map.
void walk(const Way& way) {
  if (way.userId) return LocalPlayer::MoveToPlayer(way.userId);
  if (namesPoint(way)) return LocalPlayer::MoveTo({way.x, way.z}, way.finish);
  if (!way.gateObjectId) return way.arrived();
  // If the map has no such object, the player stays where they are.
  if (auto place = GameSceneManager::FindSceneObject(way.gateObjectId)) LocalPlayer::MoveTo(*place);
}

// The roads to maps of each kind

void openOrClear(std::string_view function, std::initializer_list<Value> arguments) {
  // When no feature offers the function, no map change will follow, so the stored way has to end
  // here.
  if (!UIJumpManager::leadTo(function, arguments, {})) clear();
}
void openOrRefuse(bool isOpen, int64_t tab, int64_t mapId) {
  // Whoever isn't let in, or quits, goes nowhere any more.
  if (isOpen) return openOrClear("WorldServerManager.OpenMainPanel", {tab, mapId, {}, asValue(clearHere)});
  say("AutoExport1866");
  clear();
}
// If the borderland isn't open, nobody moves, and the way stored by travel() would wait for
// nothing.
void goToBorderland(std::string_view road, std::initializer_list<Value> arguments = {}) {
  if (callFeature("StormDCManager.isOpen", {true}).truth()) callFeature(road, arguments);
  else clear();
}
void goToCity(int64_t mapId) {
  // This map shares its MapAi with the other cities but is reached over the borderland, so its id
  // is tested.
  constexpr int64_t stormDragonCity = 2000004;
  if (mapId == stormDragonCity) goToBorderland("StormDCManager.JudgeInOtherBorder");
  else DungeonManager::enterOrLeaveMap(mapId);
}
void goToBorder(int64_t) { goToBorderland("StormDCManager.ReqGoBorder", {PlayerPrefs::GetInt("ServerID")}); }
// Tabs of the world server's screen, and functions.
constexpr int64_t worldBossesTab = 2, ruinsTab = 4, relicsTab = 8, farIslandFunction = 274,
                  dragonCitiesFunction = 283;

void goToBoss(int64_t mapId) { openOrClear("TheOmenManager.OpenTheOmenPanel", {mapId}); }

// One row for each kind of map that a way can lead to, found by `mapAi` in travel(). A kind
// without a row ends in a message, so a new one has to be added here. Functions that ignore their
// argument open the same screen for each map of the kind.
constexpr struct Road {
  int64_t mapAi;
  void (*take)(int64_t mapId);
} roads[] = {
    {0, DungeonManager::enterOrLeaveMap},
    {MapAi::mainCity, goToCity},
    {MapAi::borderInvasion, goToBorder},
    {MapAi::worldBoss, [](int64_t map) { openOrClear("TheOmenManager.OpenWorldBossPanelWithMapID", {map}); }},
    {MapAi::battlefield, [](int64_t map) { openOrClear("BattleFieldManager.init", {{}, map}); }},
    {MapAi::melee, [](int64_t) { UIJumpManager::jumpTo(138); }},
    {MapAi::ashura, [](int64_t) { UIJumpManager::jumpTo(136); }},
    {MapAi::demonBoss, goToBoss},
    {MapAi::cursedLands, goToBoss},
    {MapAi::ownPantheonIsland, goToBoss},
    {MapAi::sharedDemonBoss, [](int64_t map) { openOrRefuse(true, worldBossesTab, map); }},
    {MapAi::sharedPantheonIsland,
     [](int64_t map) { openOrRefuse(!GuideManager::isLocked(farIslandFunction), ruinsTab, map); }},
    {MapAi::guildDefence, [](int64_t) { UIJumpManager::jumpTo(36); }},
    {MapAi::guildHegemony, [](int64_t) { UIJumpManager::jumpTo(37); }},
    {MapAi::dragonCityWar, [](int64_t) { UIJumpManager::jumpToFunction(dragonCitiesFunction); }},
    {MapAi::holyWarRelics,
     [](int64_t map) { openOrRefuse(callFeature("HolyWarRelicsManager.IsOpen").truth(), relicsTab, map); }},
    {MapAi::starrySkyRuins,
     [](int64_t map) {
       openOrRefuse(callFeature("StarrySkyRuinsManager.StarrySkyRuinsIsOpen").truth(), ruinsTab, map);
     }},
};

int64_t aiOf(int64_t mapId) { return MapsettingData.Get(mapId).orEmpty().MapAi; }

void travel(const Way& way) {
  // A refusal also ends an older way that may still be stored.
  if (!DungeonManager::canEnterMapOrSays(way.mapId)) return clear();
  *state = {way, true};
  const auto road = std::ranges::find(roads, aiOf(way.mapId), &Road::mapAi);
  if (road == std::end(roads)) {
    print(str("寻路接口未添加处理的地图,截图mapId=", way.mapId));
    clear();
    return say("AutoExport613");
  }
  // The caller's screen closes only now that a road is found; for an unknown kind of map it stays
  // open.
  way.around.leave();
  const auto take = [&] { road->take(way.mapId); };
  // The first lambda holds `way` and `take` by reference, so it must not be kept beyond this call.
  message::followPress([&] { leadOn(take, way.around.back); }, {.otherwise = clearHere});
}

}  // namespace

// A stored way that names a map but no place isn't resumed and stays in `state`.
bool resumeWay() {
  if (!state->way.mapId || state->way.mapId != DungeonManager::map().id || !namesPlace(state->way))
    return false;
  // The state is emptied before the walk, so a way that `arrived` stores is not wiped out.
  walk(std::exchange(*state, {}).way);
  return true;
}

namespace {

// Gives 0 after continueOnArrival() and stopGuiding() too, as both leave `travels` false.
int64_t aiOfGoal() { return state->travels ? aiOf(state->way.mapId) : 0; }

// A player who has stood still for 5 seconds, with no screen open, goes nowhere any more. Otherwise an old
// way could go on when they come to its map some other day.
struct Rest {
  LocalPlayer::Place place = {};
  int64_t uses = 0;  // changes when a way begins: its request may still be on its way
  bool operator==(const Rest&) const = default;
};
struct Standing {
  Rest rest;
  int64_t seconds = 0;
};
AccountState<Standing> standing;

// While one of these holds, standing still doesn't count as resting: the player may be waiting for
// a map or an answer, or reading a window.
bool isBusy() {
  return GameSceneManager::IsLoading() || message::isAsking() ||
         std::ranges::any_of(PanelScript::showing(), &PanelScript::isWindow);
}
// A change of place or way sets the count to 0, and five further seconds without one bring it to
// 5. The test is == and not >=, so a sixth second doesn't clear again.
void secondUpdate() {
  constexpr int64_t enough = 5;
  const Rest now{LocalPlayer::place(), AnyModuleState::wayUses()};
  if (isBusy() || standing->rest != now) *standing = {now};
  else if (++standing->seconds == enough) clear();
}

}  // namespace

void travelTo(const Way& way, bool atOnce) {
  // On the goal's own map nothing is asked and no way is stored, whatever atOnce says.
  if (way.mapId == DungeonManager::map().id) {
    leaveForGood(way.around.leave);
    walk(way);
  } else if (atOnce) travel(way);
  else
    CommonNotice::askInTurn(ScriptCallHost::phrase("是否前往目标地图？"), [way] {
      travelTo(way, true);  // they may be there by now
    });
}

// If the player isn't let in, the way ends, or it would go on when they come there some day. A refusal of
// another kind of map doesn't concern it.
static const EventHandler refused{DungeonManager::enterRefused, [](const Value& reply) {
                                    const int64_t map =
                                        reply.as<msg::GS2U_RequestEnterMapResult>().m_mapDataID;
                                    const int64_t goal = state->way.mapId;
                                    // A reply that names no map can't be told from a refusal of
                                    // the goal, so it ends the way too. Kinds are compared instead
                                    // of ids, so the refusal of another map of the goal's kind
                                    // also counts.
                                    if (!map || !goal || aiOf(map) == aiOf(goal)) clear();
                                  }};

// Replaces the way stored before. With `travels` false it goes on after loading, but no screen
// shows an arrow for it.
void continueOnArrival(const Way& way) { *state = {way, false}; }
void forget(int64_t mapId) {
  if (state->way.mapId == mapId) *state = {};
}
void clear() { AnyModuleState::renewWay(); }
void clearHere() {
  if (!message::isElsewhere()) clear();
}
// The way itself stays, so resumeWay() still walks it on arrival.
void stopGuiding() { state->travels = false; }

Node addGuideArrow(UIScene screen, Node anchor, int64_t chain) {
  // A way to a player or a gate has no coordinates and gets no arrow; nor does one whose `travels`
  // is false.
  if (!screen || !anchor || !state->travels || !namesPoint(state->way)) return {};
  Node arrow = VFXManager::Load("Prefabs/VFX/UI/Fx_ui_main_jiantou", anchor);
  if (!arrow) return {};
  arrow.setName("FindWayManager_GuideArrow");
  // With 0, a screen on chain 30 gives depth 31; a given chain is passed on as it is, without the
  // 1.
  VFXManager::SetDepth(arrow, chain ? chain : screen.chain() + 1);
  arrow.setRotation({0, 0, 180});
  arrow.setPosition({100, arrow.position().y, arrow.position().z});
  return arrow;
}

}  // namespace FindWayManager

MODULE(
    "manager/FindWayManager", FindWayManager, knownAs("CheckFindWay", resumeWay),
    knownAs("CheckMapAi", aiOfGoal), clear, knownAs("ClearInfo", stopGuiding), secondUpdate)

}  // namespace layer
