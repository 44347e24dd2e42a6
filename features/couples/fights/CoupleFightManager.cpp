/*
 * Holds the state of the couple fights and connects server messages, the shared room and the
 * screens. openScreen stores the way back and asks for the season; the answer is kept and lets the
 * room expect its members, and the room's opens callback shows the panel. A guest skips the
 * request and goes straight to the room. Changes to the season or the rewards are announced
 * through the changed event, on which the room's panel redraws.
 */
#include "features/couples/fights/CoupleFightManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/ItemDisplay.h"
#include "schema/PlayerProfileManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CoupleFightManager {
namespace {

struct State {
  std::optional<msg::GS2U_GetCoupleFightRet> season;
  // Set by the server's message and cleared as soon as the tasks are opened, whether or not a
  // reward is taken there.
  bool hasRewards = false;
  bool hasFought = false;  // since the room opened: the server may have dropped it
};
AccountState<State> state;
// Empty again on a new day until the server answers; meanwhile isOutOfFights() is false.
DayState<std::optional<int64_t>> fightsLeftToday;

// The hours in which the fights are open today. They count only if the setup has two windows or more.
List<OpenWindow::Hours> openHoursToday() {
  const auto days = ScriptCallHost::GetGlobalSetupTextParam2("CoupleFight_Openday1");
  const auto hours = ScriptCallHost::GetGlobalSetupTextParam2("Fight_StartTime");
  // Only the first row of days is looked at. If it holds today's number and hours has the rows {a,
  // b} and {c, d}, two windows result; with only {a, b} there are none.
  if (days.empty() || !contains(days[0], ScriptHostManager::DayOfWeek()) || hours.size() < 2) return {};
  List<OpenWindow::Hours> today;
  for (const auto& [start, end] : rowsOf<2>(hours)) today.push_back({start, end});
  return today;
}

const OpenWindow window{{.functionId = gate.functionId, .switchId = gate.switchId, .today = openHoursToday}};
const MainMenuEntry entry{
    {.name = "LoverFightBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return window.isOpen(); },
     .red = tasksAreRed,
     .press = [] { openScreen(); }}};

// Entering the fight's map ends the player's standing as a guest, so the next openScreen asks the
// server again.
const MapRule fight{
    {.ais = {MapAi::coupleFight}, .entered = [](int64_t /*map*/) { state->hasFought = true; }}};

void emitChanged() { eventHub::emit(changed); }

void GS2U_GetCoupleFightRet(const msg::GS2U_GetCoupleFightRet& info) {
  state->season = info;
  *fightsLeftToday = info.m_fightCount;
  PlayerInfo::setCoupleOffice(info.m_officeType, info.m_office);
  // The season and the count are stored in either case, but a room is expected only if the answer
  // was asked for.
  if (asked<msg::U2GS_GetCoupleFightInfo>()) room.expectRoom();
  emitChanged();
}
void GS2U_InvatePartnerInfo(const msg::GS2U_InvatePartnerInfo& news) { room.invitation().setNews(news); }
void GS2U_CoupleFightResult(const msg::GS2U_CoupleFightResult& end) {
  if (DungeonEnd::concerns(room.definition.mapAi)) openResult(end.m_result, true);
}
// Passes false, so the screen shows the time of the fight and closing it doesn't lead out of a
// map.
void GS2U_CoupleFightTmpResultRet(const msg::GS2U_CoupleFightTmpResultRet& reply) {
  openResult(reply.m_record, false);
}
void GS2U_CoupleFightAchievementRed(const msg::GS2U_CoupleFightAchievementRed&) {
  state->hasRewards = true;
  emitChanged();
}

void GS2U_PlayerQuitRoom(const msg::GS2U_PlayerQuitRoom& news) {
  // The message names the kind of room, so leaving another kind doesn't close the career screen.
  if (news.m_mapAI == room.definition.mapAi) CoupleFightCareerPanel.Close();
}

const Handlers handlers{GS2U_GetCoupleFightRet,       GS2U_InvatePartnerInfo, GS2U_CoupleFightResult,
                        GS2U_CoupleFightTmpResultRet, GS2U_PlayerQuitRoom,    GS2U_CoupleFightAchievementRed};

void openRoom() {
  state->hasFought = false;
  // If the panel is already open, the way back is not taken and stays with the room.
  if (!CoupleFightPanel.isOpen()) CoupleFightPanel.Open(room.takeWayBack());
}
void closeRoom() {
  CoupleFightCareerPanel.Close();
  eventHub::emit(closed);  // CoupleFightPanel leads the player back to where they came from
}

}  // namespace

const FightRoom room{
    {.mapAi = MapAi::coupleFight,
     .place = 3,
     .changed = changed,
     .invitationText = "邀请你一起参加伴侣2v2",
     .opens = openRoom,
     .closes = closeRoom,
     .isOutOfFights = isOutOfFights,
     .unfinished = "CouplePVP_Desc19"}};

// The result points into the stored state, so it should be read at once and not kept across
// another answer.
LookupResult<msg::GS2U_GetCoupleFightRet> season() { return state->season ? &*state->season : nullptr; }
std::optional<int64_t> fightsLeft() { return *fightsLeftToday; }
bool isOutOfFights() { return fightsLeft() && *fightsLeft() < 1; }
double nextWeekStart() {
  constexpr int64_t week = 7 * 24 * 60 * 60, weeks = 4;
  const int64_t start = season().orEmpty().m_seasonStartTime;
  // Tries the starts of weeks two to four and takes the first that is still ahead. With the season
  // starting at 0 and the time at 700000, 604800 has passed, so 1209600 is returned. In the last
  // week the end of the season remains.
  for (int64_t i = 1; i < weeks; ++i)
    if (double(start + i * week) > timer::time()) return double(start + i * week);
  return double(start + weeks * week);
}
std::string ownRank() {
  const auto office =
      FightLoveBaseData.Get(key(PlayerInfo::record().coupleOfficeType, PlayerInfo::record().coupleOffice));
  return office ? office->Name : phrase("no");
}

bool isGuest() {
  const auto& info = room.info().orEmpty();
  auto isHere = [&](int64_t id) { return bool(lookUp(info.m_playerList, id, &msg::RoomPlayer::m_playerID)); };
  // hasFought comes into it because the member list may still name a room that is gone after a
  // fight. Both players must be listed: a master who has left makes the other no guest.
  return !state->hasFought && !room.isMaster() && isHere(PlayerInfo::me().id) && isHere(info.m_masterID);
}
void openScreen(Callback<> back) {
  // Stored first, since openRoom takes it from the room. If the request fails, it is taken and run
  // at once, so the player isn't left without a screen.
  room.setWayBack(std::move(back));
  if (isGuest()) return openRoom();
  send(msg::U2GS_GetCoupleFightInfo{}, {.otherwise = [] { room.takeWayBack()(); }});
}
void openResult(const msg::CoupleFight& fight, bool hasJustEnded) {
  // The closure holds a copy of the fight, since the message it came from is gone by the time it
  // is shown again.
  if (hasJustEnded) showsAgain([=] { openResult(fight, hasJustEnded); });
  CoupleFightResultPanel.Open({fight, hasJustEnded});
}
msg::CoupleFighter ownPart(const msg::CoupleFight& fight) {
  auto mine = lookUp(fight.m_players, PlayerInfo::me().id, &msg::CoupleFighter::m_playerid);
  // Someone who took no part gets an empty fighter, so callers needn't check for null.
  return mine ? *mine : msg::CoupleFighter();
}
Outcome outcome(const msg::CoupleFight& fight) {
  const auto mine = ownPart(fight);
  // Flight is tested first: a player with m_state 3 has fled even if their group wins.
  return mine.m_state == hasFled ? fled : mine.m_group == fight.m_winGroup ? won : lost;
}

bool tasksAreRed() { return state->hasRewards; }
void openTasks() {
  // Cleared before the event, so that a red dot redrawn by it already reads false.
  state->hasRewards = false;
  emitChanged();
  CoupleFightTaskPanel.Open();
}

// Who has chosen no career for the fights takes part with their own.
bool careersMatch() {
  const auto& players = room.info().orEmpty().m_playerList;
  // Someone alone in the room passes, as there is no one to compare with yet.
  if (players.size() < 2) return true;
  auto sex = [](const msg::RoomPlayer& player) {
    const auto career = CharacterSwitchData.Get(player.m_useCareer);
    return career ? career->Sex : player.m_ui_info.m_sex;
  };
  return sex(players[0]) != sex(players[1]);
}

}  // namespace CoupleFightManager

namespace LoverFightManager = CoupleFightManager;  // its name outside the layer
MODULE("manager/LoverFightManager", LoverFightManager, knownAs("openPanel", openScreen))

}  // namespace layer
