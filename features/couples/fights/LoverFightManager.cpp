/*
 * Keeps what the server tells about the couple fights for the current account: the season, the
 * room, who is ready and a pending invitation. OpenPanel() only sends a request; the screen opens
 * when news of a room arrives. The room handlers are not in the list of message handlers, but are
 * exported through the module and called from outside. Changes that screens must follow are
 * announced through tell(), and screens read the state through the functions at the end.
 */
#include "features/couples/fights/LoverFightManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/menu/MainMenuEntry.h"
#include "features/player/PlayerInfo.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/CheckTeamManager.h"
#include "schema/GetIconSprite.h"
#include "screens/gates.h"
#include "shared/activities/OpenWindow.h"
#include "shared/notices/say.h"

using ScriptCallHost::String;

namespace LoverFightManager {
namespace {

constexpr Gate gate{.functionId = 122, .switchId = 43};

struct State {
  std::optional<msg::GS2U_GetCoupleFightRet> season;
  std::optional<msg::GS2U_RoomShortInfo> room;
  std::set<int64_t> ready;
  SquardManager::Invitation invitation;
  // Where the player came from; it waits here between the request and the opening of the screen.
  Callback<> back;
  // Set by the server's red dot message and cleared when the task panel is opened.
  bool hasAwards = false;
};
AccountState<State> state;

// Two windows or none: a single one opens nothing.
List<OpenWindow::Hours> today() {
  const auto days = ScriptCallHost::GetGlobalSetupTextParam2("CoupleFight_Openday1");
  const auto hours = ScriptCallHost::GetGlobalSetupTextParam2("Fight_StartTime");
  // No hours on days that the setup doesn't list, nor with fewer than two windows.
  if (days.empty() || !contains(days[0], ScriptHostManager::DayOfWeek()) || hours.size() < 2) return {};
  List<OpenWindow::Hours> today;
  for (const auto& window : hours)
    if (window.size() >= 2) today.push_back({window[0], window[1]});
  return today;
}

const OpenWindow window{{.functionId = gate.functionId, .switchId = gate.switchId, .today = today}};
const MainMenuEntry entry{
    {.name = "LoverFightBtn",
     .gate = gate,
     .area = MainMenuEntry::push,
     .shows = [] { return window.isOpen(); },
     .red = isTaskRedpoint,
     .press = [] { OpenPanel(); }}};

void tell() { iochandler::onmsg(changed); }

void GS2U_GetCoupleFightRet(const msg::GS2U_GetCoupleFightRet& info) {
  state->season = info;
  PlayerInfo::LoverFightOfficeChange(info.m_officeType, info.m_office);
  tell();
}
void GS2U_InvatePartnerInfo(const msg::GS2U_InvatePartnerInfo& news) { state->invitation.take(news); }
// The flag tells the end of a fight, true, from a result that was asked for, false.
void GS2U_CoupleFightResult(const msg::GS2U_CoupleFightResult& end) { OpenResultPanel(end.m_result, true); }
void GS2U_CoupleFightTmpResultRet(const msg::GS2U_CoupleFightTmpResultRet& reply) {
  OpenResultPanel(reply.m_record, false);
}
void GS2U_CoupleFightAchievementRed(const msg::GS2U_CoupleFightAchievementRed&) {
  state->hasAwards = true;
  tell();
}

const Handlers handlers{
    GS2U_GetCoupleFightRet, GS2U_InvatePartnerInfo, GS2U_CoupleFightResult, GS2U_CoupleFightTmpResultRet,
    GS2U_CoupleFightAchievementRed};

// ---- the room, as the rooms' own feature hands it on ----

void GS2U_RoomShortInfo(const msg::GS2U_RoomShortInfo& news) {
  state->room = news;
  // Sorted descending by two flags: the player comes first, then the room's master, then the
  // others in the server's order. For the master in his own room the key is (true, true), which is
  // still first.
  std::ranges::stable_sort(state->room->m_playerList, std::greater(), [&](const msg::RoomPlayer& player) {
    return std::pair(player.m_playerID == PlayerInfo::me().id, player.m_playerID == news.m_masterID);
  });
  // This message can come again while the screen is open. The way back is moved out, so it is
  // handed over once and a later opening doesn't reuse it.
  if (!LoverFightPanel.isOpen()) LoverFightPanel.Open(std::exchange(state->back, {}));
  tell();
}
// Clears the ready mark as well, even without a room; otherwise a player who came back would still
// count as ready.
void remove(int64_t playerId) {
  state->ready.erase(playerId);
  if (state->room)
    erase_if(state->room->m_playerList, [=](const msg::RoomPlayer& player) {
      return player.m_playerID == playerId;
    });
  tell();
}
void GS2U_AddRoomPlayer_callback(const msg::GS2U_AddRoomPlayer& news) {
  if (!state->room) return;
  // Taking the player out first keeps the list free of duplicates if the same player is announced
  // twice, and the newcomer starts as not ready.
  remove(news.m_info.m_playerID);
  state->room->m_playerList.push_back(news.m_info);
  tell();
}
void GS2U_PlayerQuitRoom(const msg::GS2U_PlayerQuitRoom& news) {
  remove(news.m_playerID);
  // Closed for whoever leaves, since the choice of career was made for a pair that no longer
  // exists.
  LoverFBSwitchCareer.Close();
}
void GS2U_DisbandRoom_callback(const msg::GS2U_DisbandRoom&) {
  LoverFBSwitchCareer.Close();
  iochandler::onmsg(closed);  // which leads back to where the player came from
  LoverFightPanel.Close();
}
void GS2U_KickRoomPlayerResult(const msg::GS2U_KickRoomPlayerResult& news) {
  // Someone else's removal only shortens the list; the player's own ends the room as if it had
  // been disbanded.
  if (news.m_playerID != PlayerInfo::me().id) return remove(news.m_playerID);
  say("您被踢出房间");
  GS2U_DisbandRoom_callback({});
}
void GS2U_CreateRoomResult_callback(const msg::GS2U_CreateRoomResult&) { state->ready.clear(); }
void GS2U_JoinRoomResult_callback(const msg::GS2U_JoinRoomResult& reply) {
  // Called for the notice it gives; its answer isn't needed, because the invitation is used up
  // either way.
  refused(reply.m_result);
  state->invitation.use();
}
void GS2U_RoomPlayerStateList(const msg::GS2U_RoomPlayerStateList& news) {
  constexpr int64_t ready = 2;
  // The message holds the whole list, so marks that it doesn't repeat must go.
  state->ready.clear();
  for (const auto& player : news.m_info_list)
    if (player.m_state == ready) state->ready.insert(player.m_playerID);
  tell();
}

}  // namespace

// Null until the server has told. The result points into the account's state, so it should not be
// kept across messages.
Found<msg::GS2U_GetCoupleFightRet> season() { return state->season ? &*state->season : nullptr; }
// False while the season is unknown, so nobody is stopped before the reply.
bool isOutOfFights() { return season() && season()->m_fightCount < 1; }
// The first weekly boundary of the season that still lies ahead, or the end of the fourth week if
// none of the first three does. Ten days after the start, one week (604800 seconds) is past, so
// start + 1209600 is returned.
double lastWeekResetTime() {
  constexpr int64_t week = 7 * 24 * 60 * 60, weeks = 4;
  const int64_t start = season().orEmpty().m_seasonStartTime;
  for (int64_t i = 1; i < weeks; ++i)
    if (double(start + i * week) > timer::time()) return double(start + i * week);
  return double(start + weeks * week);
}
std::string getMyLevel() {
  const auto& me = PlayerInfo::me();
  const auto office = FightLoveBaseData.Get(key(me.officeType2v2, me.office2v2));
  return office ? office->Name : String("no");
}

void OpenPanel(Callback<> back) {
  state->back = std::move(back);
  send(msg::U2GS_GetCoupleFightInfo{});
}
void OpenResultPanel(const msg::CoupleFight& fight, bool isSettle) {
  LoverFightResultPanel.Open({fight, isSettle});
}
// A default fighter if the player took no part, so callers need no null check.
msg::CoupleFighter ownPart(const msg::CoupleFight& fight) {
  auto mine = std::ranges::find(fight.m_players, PlayerInfo::me().id, &msg::CoupleFighter::m_playerid);
  return mine == fight.m_players.end() ? msg::CoupleFighter() : *mine;
}
Outcome outcome(const msg::CoupleFight& fight) {
  const auto mine = ownPart(fight);
  // Fleeing is tested first: who fled has not won, even if the rest of the group did.
  return mine.m_state == hasFled ? fled : mine.m_group == fight.m_winGroup ? won : lost;
}

SquardManager::Invitation& invitation() { return state->invitation; }

bool isTaskRedpoint() { return state->hasAwards; }
void openTaskPanel() {
  // Cleared before the announcement, so that whoever redraws the red dot sees it gone.
  state->hasAwards = false;
  tell();
  LoverFightTaskPanel.Open();
}

Found<msg::GS2U_RoomShortInfo> room() { return state->room ? &*state->room : nullptr; }
bool isReady(int64_t playerId) { return state->ready.contains(playerId); }
// A pair is a man and a woman. Who has chosen no career fights as they are.
bool isCareerMatchOK() {
  // With fewer than two players there is no pair to judge, so nothing is reported as wrong yet.
  if (!room() || room()->m_playerList.size() < 2) return true;
  auto sex = [](const msg::RoomPlayer& player) {
    const auto career = CharacterSwitchData.Get(player.m_useCareer);
    // The career chosen for the fight decides the sex; a career without a table row falls back to
    // the player's own.
    return career ? career->Sex : player.m_ui_info.m_sex;
  };
  return sex(room()->m_playerList[0]) != sex(room()->m_playerList[1]);
}

}  // namespace LoverFightManager

MODULE(
    "manager/LoverFightManager", LoverFightManager, OpenPanel, GS2U_RoomShortInfo,
    GS2U_AddRoomPlayer_callback, GS2U_PlayerQuitRoom, GS2U_KickRoomPlayerResult, GS2U_DisbandRoom_callback,
    GS2U_CreateRoomResult_callback, GS2U_JoinRoomResult_callback, GS2U_RoomPlayerStateList)
