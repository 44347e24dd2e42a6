/*
 * Decides how the player gets between storm dragon city and the servers' borders, and when the
 * city is open. Movement starts from borderHere(): on another server's border the player walks to
 * the gate first, by walkOut(), and a way into the city is handed to FindWayManager to be
 * continued there. Elsewhere the server is asked at once, or a walk through the city begins. The
 * server's messages fill the list of borders and the mark of whose border this is, on which these
 * choices rest.
 */
#include "features/wars/storm/StormCityManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/wars/WorldServerManager.h"
#include "host/PlayerPrefs.h"
#include "host/SceneObjects.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/ways/FindWayManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace StormCityManager {
namespace {

constexpr Gate cityGate{.functionId = 319, .switchId = 262}, praiseGate{.functionId = 320, .switchId = 263};
constexpr int64_t lastStage = 9;  // the world server's last stage

constexpr LocalPlayer::Place square{57, 54.5};  // in the city, before the statues

struct State {
  List<msg::CityBorder> borders;
  int64_t camp = 0;
};
AccountState<State> state;

// Both conditions must hold: the gate, and the world server at its last stage or beyond. The same
// reason is given whichever of them fails.
bool isOpenOrSays(const Gate& gate, bool withTips, std::string_view reason) {
  const bool isOpen = gate.isOpen() && WorldServerManager::state() >= lastStage;
  if (!isOpen && withTips) say(reason);
  return isOpen;
}

}  // namespace

int64_t ownServer() { return PlayerPrefs::GetInt("ServerID"); }

bool isOpen(bool withTips) { return isOpenOrSays(cityGate, withTips, "AutoExport2466"); }
bool isPraiseOpen() { return isOpenOrSays(praiseGate, false, "AutoExport2467"); }
bool isPraiseOpenOrSays() { return isOpenOrSays(praiseGate, true, "AutoExport2467"); }

// Borders

const List<msg::CityBorder>& borders() { return state->borders; }

// The callback is set only if the tab should open; otherwise shown stays empty and the answer just
// renews the list.
void askBorders(bool opensCity) {
  After shown;
  if (opensCity) shown.then = [] { WorldServerManager::openScreen(WorldServerManager::stormCity); };
  send(msg::U2GS_dragon_city_info{}, shown);
}

// A server that isn't in the list has group 0. Before the list has come this holds for all, so
// mayVisit() compares 0 with 0 and allows any. Afterwards, with the player's server in group 3, an
// unlisted one is refused, as 0 differs from 3.
static int64_t groupOf(int64_t server) {
  const auto border = lookUp(borders(), server, &msg::CityBorder::m_server_id);
  return border ? border->m_group_id : 0;
}
bool mayVisit(int64_t server) { return groupOf(server) == groupOf(ownServer()); }
// With groups 3, 3 and 5 listed and the player's server in 3, this is 2.
int64_t borderCount() {
  return std::ranges::count(borders(), groupOf(ownServer()), &msg::CityBorder::m_group_id);
}

// All borders have the same map id, so the map alone can't tell whose it is; the mark set by
// GS2U_player_enter_server_id does.
int64_t borderHere() {
  if (DungeonManager::map().id != serverBorderMapId) return noBorder;
  return DungeonManager::marks().borderServer == ownServer() ? own : anothers;
}
int64_t sideOfBorder() { return state->camp; }

// The ways

static bool isOnAnothers() { return borderHere() == anothers; }
static bool isInGroupOrSays(int64_t server) {
  if (mayVisit(server)) return true;
  say("BJRQText13");
  return false;
}

// Before the cruise the player may still leave. Callers that get true also clear the way, which
// would otherwise go on without the player.
bool isHeldByWeddingAndSays() {
  if (!WeddingManager::isOwnWedding() || WeddingManager::weddingState() < WeddingManager::cruise)
    return false;
  say("longchengbianjing05");
  return true;
}

// If the request fails, the way is cleared, since the arrival it waits for won't come.
void goToCity() {
  if (isHeldByWeddingAndSays()) return FindWayManager::clear();
  askStatues();
  askBorders();
  send(msg::U2GS_dragon_city_enter{}, {.otherwise = FindWayManager::clearHere});
}
// Server 0 only renews the borders. The group is checked against the list known now, as the answer
// to askBorders() comes later.
void enterBorder(int64_t server) {
  if (isHeldByWeddingAndSays()) return FindWayManager::clear();
  askBorders();
  if (server && isInGroupOrSays(server))
    send(msg::U2GS_dragon_city_border_enter{server}, {.otherwise = FindWayManager::clearHere});
}

// Walks out of another server's border by its gate. Without a gate the server moves the player.
static void walkOut(bool withTips, const Callback<>& arrived = {}) {
  const auto gate = GameSceneManager::FindSceneObject(gateToCity);
  if (!gate) {
    // Must come before goToCity(): the way is then already noted when the player arrives, and is
    // cleared along with the rest if a wedding holds them.
    arrived();  // the way goes on from the city in any case
    return goToCity();
  }
  if (withTips) say("longchengbianjing06");
  leavingAll({[] {}}).leave();  // hides all screens, as the gate's would open beneath them
  LocalPlayer::MoveTo(*gate, arrived);
}
void walkToGate() {  // forgets a way to a place in the city: the player now goes elsewhere
  FindWayManager::forget(stormCityMapId);
  walkOut(true);
}
bool leaveBorder(bool withTips) {
  if (!isOnAnothers()) return false;
  walkOut(withTips);
  return true;
}

// Leaves for that place. On the demon square the player is asked first.
static void leaveFor(const Callback<>& place) {
  if (DungeonManager::map().ai != MapAi::demonSquare) return place();
  // Declining also gives up the way under which the player was heading there.
  auto stay = [](bool) { FindWayManager::clear(); };
  // Copies place, because the answer comes after leaveFor() has returned and its reference may no
  // longer be valid.
  auto leave = [place](bool) { place(); };
  CommonNotice::confirm(
      {.title = phrase("SZYJText9"),
       .content = phrase("SMHY_H34"),
       .buttons = {{phrase("CANCEL"), stay}, {phrase("SURE"), leave}}});
}
// leaveBorder() has already begun the walk if it returns true; asking the server as well would
// move the player at once.
void headForCity() {
  leaveFor([] {
    if (!leaveBorder()) goToCity();
  });
}

// Gate ids follow one another from 210: index 3 gives gate 213.
int64_t gateToBorder(int64_t server) {
  constexpr int64_t firstGate = 210;
  return firstGate + GameSceneManager::GetTransIndexByBorderId(server);
}
// The gate's place is known if the object is found in the present scene. Otherwise the way carries
// the gate's id in place of coordinates.
void walkToGateOf(int64_t server) {
  const int64_t gate = gateToBorder(server);
  const auto place = GameSceneManager::FindSceneObject(gate);
  FindWayManager::travelTo(
      place ? FindWayManager::Way{.mapId = stormCityMapId, .x = place->x, .z = place->z}
            : FindWayManager::Way{.mapId = stormCityMapId, .gateObjectId = gate},
      true);
}

// Off another server's border, a given map comes first, then the own border without a walk, then
// the walk to the city's gate for that server. On another's border, its own server comes first,
// even if a map is given. For example, a player of server 5 on the border of 7 who heads for 7
// enters it again; one who heads for 5 walks out and goes on to the gate of 5. Server 0 skips the
// check of the group.
void goToServer(int64_t server, int64_t mapId) {
  leaveFor([=] {
    if (server && !isInGroupOrSays(server)) return;
    if (!isOnAnothers()) {
      if (mapId) DungeonManager::enterOrLeaveMap(mapId);
      else if (server == ownServer()) enterBorder(server);
      else walkToGateOf(server);
    } else if (server == DungeonManager::marks().borderServer) {
      enterBorder(server);
    } else if (mapId) {
      goToCity();
    } else if (server) {
      walkOut(true, [server] {
        // The gate is named by its id because it stands in the city, not on the border being left.
        FindWayManager::continueOnArrival({.mapId = stormCityMapId, .gateObjectId = gateToBorder(server)});
      });
    }
  });
}

// Both branches use the same way, whose finish opens the statues' screen only when the player gets
// to the square.
void goToStatues() {
  constexpr auto look = [] { askStatues(true); };
  const FindWayManager::Way way{.mapId = stormCityMapId, .x = square.x, .z = square.z, .finish = look};
  if (isOnAnothers()) walkOut(false, [way] { FindWayManager::continueOnArrival(way); });
  else FindWayManager::travelTo(way, true);
}

// Screens

static std::string introductionKey() { return str("StormDCBeginPanel", PlayerInfo::me().id); }
// The mark is kept on the device under the player's id, so each character has its own. Until
// markIntroductionSeen() is called, the introduction opens every time.
void openIntroduction() {
  WorldServerManager::openScreen(
      PlayerPrefs::GetInt(introductionKey()) ? 0 : int64_t{WorldServerManager::stormIntroduction});
}
void markIntroductionSeen() { PlayerPrefs::SetInt(introductionKey(), 1); }

namespace {

// The server

void GS2U_player_enter_server_id(const msg::GS2U_player_enter_server_id& news) {
  // Sent when the player enters a border. No event is emitted, so a screen that shows this must
  // read it again itself.
  DungeonManager::marks().borderServer = news.m_server_id;
  state->camp = news.m_is_union;
}
void GS2U_dragon_city_info_more(const msg::GS2U_dragon_city_info_more& all) {
  state->borders = all.m_more_list;
  eventHub::emit(bordersChanged);
}

const Handlers handlers{GS2U_player_enter_server_id, GS2U_dragon_city_info_more};

// What others tell

// The city opens once the world server, a switch and a function allow it, in any order: the last of these
// events asks the server. Events that carry a value tell of a single switch or function, and don't count.
void askOnceOpen(const Value& single) {
  // isOpen() is called without tips, as the player did nothing that calls for a reason. Once the
  // city is open, each further event without a value asks the server again.
  if (!single.empty() || !isOpen()) return;
  askBorders();
  askStatues();
}
const EventHandler opens[]{
    {ServerSwitchManager::changed, askOnceOpen},
    {WorldServerManager::changed, askOnceOpen},
    {GuideManager::opened, askOnceOpen}};

void openGate(int64_t gate) { StormCityGatePanel.Open(gate); }
// If the city isn't open, a map still showing is closed; if the map is already open, it is left as
// it is.
void openWorldMap() {
  if (!isOpen()) StormCityMapPanel.Close();
  else if (!StormCityMapPanel.isOpen()) StormCityMapPanel.Open();
}

}  // namespace
}  // namespace StormCityManager

namespace StormDCManager = StormCityManager;  // its name outside the layer
// The quoted names are those by which the functions are reached from outside; isOpen keeps its
// own.
MODULE(
    "manager/StormDCManager", StormDCManager, isOpen, knownAs("GetBorderTypeByScript", borderHere),
    knownAs("JudgeInOtherBorder", headForCity), knownAs("MoveToBorderTransStormDC", walkToGate),
    knownAs("ReqGoBorder", enterBorder), knownAs("ReqMainPanelInfo", askBorders),
    knownAs("ReqStatueInfo", askStatues), knownAs("OpenStormDragonCityTransferPanel", openGate),
    knownAs("OpenStormDCBeginPanel", openIntroduction), knownAs("OpenStormDCWorldMapPanel", openWorldMap))

}  // namespace layer
