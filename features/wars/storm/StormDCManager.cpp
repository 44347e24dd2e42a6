/*
 * Keeps what the server has told about the storm city, and finds the way there, to the borders and
 * to the statues. Requests go out through the Req functions; the handlers near the end store the
 * replies in the shared state and emit an event for the screens that draw from it. Where the
 * player stands decides the way: from another server's border they first walk out to the city, and
 * what they wanted there is left with FindWayManager until they arrive. The checks for weddings,
 * for the group and for the demon square come before a map is left.
 */
#include "features/wars/storm/StormDCManager.h"

#include "config/MapAi.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/couples/wedding/MarryManager.h"
#include "features/wars/WorldServerManager.h"
#include "host/PlayerPrefs.h"
#include "host/SceneObjects.h"
#include "host/Texts.h"
#include "schema/FBManager.h"
#include "schema/VariantDataSetInfo.h"
#include "shared/activities/BenefitManager.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/menu/Spot.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/screens/gates.h"
#include "shared/ways/FindWayManager.h"

using ScriptCallHost::phrase;

namespace StormDCManager {
namespace {

// Holds the player's own choices on the statues, packed in bits that GetPraiseState takes apart.
constexpr ServerValue praises{Variant_Type_DynamicPlayer, 15};

constexpr Gate cityGate{.functionId = 319, .switchId = 262}, praiseGate{.functionId = 320, .switchId = 263};
constexpr int64_t grown = 9;  // the world server's last stage

constexpr LocalPlayer::Place square{57, 54.5};  // in the city, before the statues

// Only the handlers below write to it; the functions above them read. The border the player stands
// on isn't here but in FBManager::marks().CurrBorder.
struct State {
  List<msg::CityBorder> borders;
  int64_t camp = 0;
  List<Statue> statues;
  msg::GS2U_dragon_city_statue_history_info history;
  std::map<int64_t, List<msg::FlyingText>> texts;  // by manor
};
AccountState<State> state;

// Both conditions must hold: with the gate open but the world server at stage 8, the result is
// still false. The reason is said only if the caller wants tips, so that checks made while drawing
// stay silent.
bool isOpenOrSays(const Gate& gate, bool withTips, std::string_view reason) {
  const bool isOpen = gate.isOpen() && WorldServerManager::state() >= grown;
  if (!isOpen && withTips) say(reason);
  return isOpen;
}

}  // namespace

int64_t ownServer() { return PlayerPrefs::GetInt("ServerID"); }

bool isOpen(bool withTips) { return isOpenOrSays(cityGate, withTips, "AutoExport2466"); }
bool isOpenPraise(bool withTips) { return isOpenOrSays(praiseGate, withTips, "AutoExport2467"); }

// Borders

const List<msg::CityBorder>& borders() { return state->borders; }

// With opensCity the screen is opened as the follow-up to the reply, so it has the new list to
// draw.
void ReqMainPanelInfo(bool opensCity) {
  After shown;
  if (opensCity) shown.then = [] { WorldServerManager::OpenMainPanel(WorldServerManager::stormCity); };
  send(msg::U2GS_dragon_city_info{}, answeredBy<msg::GS2U_dragon_city_info_more>, shown);
}

// A server that isn't in the list counts as group 0. While the list is empty this holds for the
// own server too, so CanGoTheBorderMap then compares 0 with 0.
static int64_t groupOf(int64_t server) {
  const auto border = lookUp(borders(), server, &msg::CityBorder::m_server_id);
  return border ? border->m_group_id : 0;
}
bool CanGoTheBorderMap(int64_t server) { return groupOf(server) == groupOf(ownServer()); }
// The own server's border is counted as well, if the list has it.
int64_t GetMoreStormDCAllBorderNum() {
  return std::ranges::count(borders(), groupOf(ownServer()), &msg::CityBorder::m_group_id);
}

int64_t GetBorderTypeByScript() {
  if (FBManager::map().id != BorderMapId) return noBorder;
  return FBManager::marks().CurrBorder == ownServer() ? own : anothers;
}
int64_t camp() { return state->camp; }

// The ways

static bool isOnAnothers() { return GetBorderTypeByScript() == anothers; }
static bool isInGroup(int64_t server) {
  if (CanGoTheBorderMap(server)) return true;
  say("BJRQText13");
  return false;
}

// Lovers alone don't hold the player: the wedding must have reached the cruise or a later state.
// True means that the caller has to give up the journey; the notice is already said.
bool JudgeIsWedding() {
  if (!MarryManager::isSelfLovers() || MarryManager::GetCurWeddingState() < MarryManager::cruise)
    return false;
  say("longchengbianjing05");
  return true;
}

// A held player also loses the way they were following, or it would try to go on. The statues and
// borders are asked for ahead of the entry, so that their replies are under way when the city
// loads.
void ReqGoStormDC() {
  if (JudgeIsWedding()) return FindWayManager::Clear();
  ReqStatueInfo();
  ReqMainPanelInfo();
  sendOnce(msg::U2GS_dragon_city_enter{}, answeredBy<msg::GS2U_RequestEnterMapResult>);
}
// Server 0 only refreshes the list. For others the group is checked against the list held now, not
// against the one just asked for.
void ReqGoBorder(int64_t server) {
  if (JudgeIsWedding()) return FindWayManager::Clear();
  ReqMainPanelInfo();
  if (server && isInGroup(server))
    sendOnce(msg::U2GS_dragon_city_border_enter{server}, answeredBy<msg::GS2U_RequestEnterMapResult>);
}

// On another's border. If its gate isn't there, the server takes the player out.
static void walkOut(bool withTips, const Callback<>& arrived = {}) {
  // The gate is looked up in the scene as it is now. Without it there is nowhere to walk, so the
  // city is asked for directly.
  const auto gate = GameSceneManager::FindSceneObject(wayOut);
  if (!gate) {
    arrived();  // they go on from the city all the same
    return ReqGoStormDC();
  }
  if (withTips) say("longchengbianjing06");
  leavingAll({[] {}}).leave();  // the gate's screen would open beneath them
  LocalPlayer::MoveTo(*gate, arrived);
}
void MoveToBorderTransStormDC() {  // whoever was to go on to a place in the city goes elsewhere now
  // Must come before walkOut, or the player would reach the city and carry on to the old goal.
  FindWayManager::forget(StormDCMapId);
  walkOut(true);
}
// More than a question: on another's border it sets the player walking and returns true, so a
// caller should then start no other journey.
bool IsInOtherBorder(bool withTips) {
  if (!isOnAnothers()) return false;
  walkOut(withTips);
  return true;
}

// Nobody leaves the demon square by accident.
static void leaveFor(const Callback<>& place) {
  // On other maps place runs at once. Here it runs only after the player agrees, so it is copied
  // into the button's callback, which outlives this call. Cancelling also drops the way being
  // followed.
  if (FBManager::map().ai != MapAi::demonSquare) return place();
  auto stay = [](bool) { FindWayManager::Clear(); };
  auto leave = [place](bool) { place(); };
  CommonNotice::Confirm(
      {.m_title = phrase("SZYJText9"),
       .m_content = phrase("SMHY_H34"),
       .m_btns = {{phrase("CANCEL"), stay}, {phrase("SURE"), leave}}});
}
// Both branches end in the city: by walking to the way out from another's border, or by asking for
// entry from elsewhere.
void JudgeInOtherBorder() {
  leaveFor([] {
    if (!IsInOtherBorder()) ReqGoStormDC();
  });
}

// Gates to borders are numbered from 210 by the border's index, so index 3 gives gate 213.
int64_t gateTo(int64_t server) {
  constexpr int64_t firstGate = 210;
  return firstGate + GameSceneManager::GetTransIndexByBorderId(server);
}
// If the gate stands in the present scene, the way has its coordinates. From another map it can't
// be found yet, so the way carries its id instead.
void goToBorder(int64_t server) {
  const int64_t gate = gateTo(server);
  const auto place = GameSceneManager::FindSceneObject(gate);
  FindWayManager::TransAndGotoPosition(
      place ? FindWayManager::Way{.mapId = StormDCMapId, .x = place->x, .z = place->z}
            : FindWayManager::Way{.mapId = StormDCMapId, .transId = gate},
      true);
}

// Off another's border, mapId goes before server: the own border is entered directly, a foreign
// one through its gate in the city. On another's border the way leads out first. Standing on
// server 12's border, a call for 12 asks to enter it again, one with a mapId asks for the city,
// and one for 15 walks out and leaves the gate to 15 as the next goal. With neither given, nothing
// happens there.
void GoToOtherMap(int64_t server, int64_t mapId) {
  leaveFor([=] {
    if (server && !isInGroup(server)) return;
    if (!isOnAnothers()) {
      if (mapId) FBManager::U2GS_RequestEnterMap(mapId);
      else if (server == ownServer()) ReqGoBorder(server);
      else goToBorder(server);
    } else if (server == FBManager::marks().CurrBorder) {
      ReqGoBorder(server);
    } else if (mapId) {
      ReqGoStormDC();
    } else if (server) {
      walkOut(true, [server] { FindWayManager::expect({.mapId = StormDCMapId, .transId = gateTo(server)}); });
    }
  });
}

// The panel opens through finish, when the player has reached the square. From another's border
// the same way is handed over on leaving, without the tip.
void GoToPraise() {
  constexpr auto look = [] { ReqStatueInfo(true); };
  const FindWayManager::Way way{.mapId = StormDCMapId, .x = square.x, .z = square.z, .finish = look};
  if (isOnAnothers()) walkOut(false, [way] { FindWayManager::expect(way); });
  else FindWayManager::TransAndGotoPosition(way, true);
}

// The statues

const List<Statue>& StatueList() { return state->statues; }
void ReqStatueInfo(bool opensPraise) {
  After shown;
  if (opensPraise) shown.then = [] { OpenStormDragonCityPraisePanel(); };
  send(msg::U2GS_dragon_city_statue_info{}, answeredBy<msg::GS2U_dragon_city_statue_info>, shown);
}

// Two bits for each, from the second one on.
Praise GetPraiseState(int64_t manor) {
  // The first manor has number 0 and uses bits 1 and 2, the next bits 3 and 4; bit 0 is left
  // alone. A value of 2 means the first is praised, 4 that it is disapproved, and 8 that the
  // second is praised. If both bits were set, praised would win. Manors out of range are
  // undecided.
  const int64_t number = manor - firstManor;
  if (number < 0 || number >= statues) return undecided;
  const int64_t bits = praises() >> (2 * number + 1);
  return bits & 1 ? praised : bits & 2 ? disapproved : undecided;
}
// Waits on two messages, because GS2U_dragon_city_updown brings only the new counts here, while
// the player's own choice is read from praises.
void ReqPraise(int64_t manor, bool isPraise, int64_t text) {
  sendOnce(
      msg::U2GS_dragon_city_updown{manor, isPraise, text},
      awaiting<msg::GS2U_dragon_city_updown, msg::GS2U_VariantDataSet>.until([] { return praises(); }));
}

static constexpr std::string_view praiseSeen = "StormDCPraiseRedPoint";
// Opening the praise panel marks the day as seen and puts the red point out until the next one.
// Statues without a lord don't light it, nor does an empty list.
bool IsPraiseRedPoint() {
  return isOpen() && isOpenPraise() && VariantDataSetInfo::IsOneNewDay(praiseSeen) &&
         std::ranges::any_of(state->statues, &Statue::m_haveInfo);
}

void ReqDCHistory() {
  send(
      msg::U2GS_dragon_city_statue_history_info{}, awaiting<msg::GS2U_dragon_city_statue_history_info>,
      StormDragonCityHistoryPanel.onceTold());
}
const List<msg::GS2U_dragon_city_statue_history_info::History_list>& history() {
  return state->history.m_history_list;
}

// Returns a reference, so the empty list has to be static. lookUp is used rather than [], which
// would add an entry for each manor merely asked about.
const List<msg::FlyingText>& BarrageInfo(int64_t manor) {
  static const List<msg::FlyingText> none{};
  const auto found = lookUp(state->texts, manor);
  return found ? *found : none;
}
// Asks only for what is newer: with indexes 7, 3 and 5 at hand it sends 7, with none 0. The
// maximum is needed because the merged list isn't sorted.
void ReqBarrage(int64_t manor) {
  int64_t last = 0;
  for (const auto& text : BarrageInfo(manor)) last = std::max(last, text.m_index);
  send(msg::U2GS_dragon_city_text_info{manor, last}, answeredBy<msg::GS2U_dragon_city_text_info>);
}

// Screens

void OpenStormDragonCityPraisePanel(int64_t statue, Callback<> back) {
  if (!isOpenPraise(true)) return back();
  VariantDataSetInfo::SetDayVariableAsOld(praiseSeen);
  StormDragonCityPraisePanel.Open({statue, std::move(back)});
}

// PlayerPrefs belongs to the device, so the key has the player's id in it and each character gets
// the introduction once.
static std::string introduced() { return str("StormDCBeginPanel", PlayerInfo::me().id); }
void OpenStormDCBeginPanel() {
  WorldServerManager::OpenMainPanel(
      PlayerPrefs::GetInt(introduced()) ? 0 : int64_t{WorldServerManager::stormIntroduction});
}
void setBeginPanelSeen() { PlayerPrefs::SetInt(introduced(), 1); }

namespace {

// The server

void GS2U_player_enter_server_id(const msg::GS2U_player_enter_server_id& news) {
  // GetBorderTypeByScript compares this with the own server, so the choice of ways depends on it
  // being up to date.
  FBManager::marks().CurrBorder = news.m_server_id;
  state->camp = news.m_is_union;
}
void GS2U_dragon_city_info_more(const msg::GS2U_dragon_city_info_more& all) {
  state->borders = all.m_more_list;
  iochandler::emit(bordersChanged);
}

void GS2U_dragon_city_statue_info(const msg::GS2U_dragon_city_statue_info& reply) {
  // Cleared before the check, so a refusal leaves no statues rather than old ones.
  state->statues.clear();
  if (refused(reply.m_error_code)) return;
  // Each manor gets an entry, in order, even if the reply lacks it; m_haveInfo then stays false.
  // The positions therefore don't depend on who holds a manor.
  for (int64_t manor = firstManor; manor < firstManor + statues; ++manor) {
    Statue statue{{.m_manor_id = manor}};
    for (const auto& told : reply.m_statue_list)
      if (told.m_manor_id == manor) statue = {told, true};
    state->statues.push_back(statue);
  }
  // Moves the last manor's statue to the middle and shifts those behind it by one. With five
  // statues and the middle at 3, the manors 1 2 3 4 5 would become 1 2 5 3 4. A position is thus
  // not a manor number.
  std::ranges::rotate(
      state->statues.begin() + middleStatue - 1, state->statues.end() - 1, state->statues.end());
}

void GS2U_dragon_city_updown(const msg::GS2U_dragon_city_updown& reply) {
  const auto request = asked<msg::U2GS_dragon_city_updown>();
  if (refused(reply.m_error_code)) return;
  for (Statue& statue : state->statues) {
    if (!statue.m_haveInfo || statue.m_manor_id != reply.m_manor_id) continue;
    statue.m_up_num = reply.m_up_num;
    statue.m_down_num = reply.m_down_num;
  }
  iochandler::emit(praiseChanged);
  // The notice takes its direction from the request. Counts that come without one are stored, but
  // nothing is said.
  if (request) say(request->m_is_up ? "AutoExport2468" : "AutoExport2469");
}
void GS2U_dragon_city_statue_history_info(const msg::GS2U_dragon_city_statue_history_info& reply) {
  if (refused(reply.m_error_code)) return;
  state->history = reply;
  iochandler::emit(praiseChanged);
}
void GS2U_dragon_city_text_info(const msg::GS2U_dragon_city_text_info& reply) {
  if (refused(reply.m_error_code)) return;
  auto& texts = state->texts[reply.m_manor_id];
  auto all = reply.m_text_list;
  // The reply comes first, then the kept texts whose index it lacks, so nothing is doubled and the
  // reply's version wins. Kept 4 and 5 with a reply of 5 and 6 give 5, 6, 4.
  for (const auto& text : texts)
    if (!std::ranges::count(reply.m_text_list, text.m_index, &msg::FlyingText::m_index)) all.push_back(text);
  texts = std::move(all);
  iochandler::emit(praiseChanged);
}

const Handlers handlers{GS2U_player_enter_server_id,          GS2U_dragon_city_info_more,
                        GS2U_dragon_city_statue_info,         GS2U_dragon_city_updown,
                        GS2U_dragon_city_statue_history_info, GS2U_dragon_city_text_info};

// What others tell

// What opens the city comes in any order: the last of it asks the server. A switch that changes alone doesn't.
void opened(const Value& oneSwitch) {
  // isOpen needs both the gate and the world server's stage, so an early call ends here and a
  // later one asks.
  if (!oneSwitch.empty() || !isOpen()) return;
  ReqMainPanelInfo();
  ReqStatueInfo();
}
const Hears opens[]{{BenefitManager::changed, opened}, {WorldServerManager::changed, opened}};

const Spot statuesSpot{
    {.kind = 33,
     .press = [] { ReqStatueInfo(true); },
     .isOpen = [] { return isOpenPraise(); },
     .stands = [](bool) {}}};

void OpenStormDragonCityTransferPanel(int64_t gate) { StormDragonCityTransferPanel.Open(gate); }
// Can be called repeatedly: an open map is left as it is, and a city that has closed takes its map
// with it.
void OpenStormDCWorldMapPanel() {
  if (!isOpen()) StormDCWorldMapPanel.Close();
  else if (!StormDCWorldMapPanel.isOpen()) StormDCWorldMapPanel.Open();
}

}  // namespace
}  // namespace StormDCManager

// The two openers just above sit in the unnamed namespace, so this list is how they can be reached
// from elsewhere.
MODULE(
    "manager/StormDCManager", StormDCManager, isOpen, GetBorderTypeByScript, JudgeInOtherBorder,
    MoveToBorderTransStormDC, ReqGoBorder, ReqMainPanelInfo, ReqStatueInfo, OpenStormDragonCityTransferPanel,
    OpenStormDCBeginPanel, OpenStormDCWorldMapPanel)
