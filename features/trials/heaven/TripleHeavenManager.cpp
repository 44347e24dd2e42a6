#include "features/trials/heaven/TripleHeavenManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/duels/CrossServerManager.h"
#include "features/menu/MainMenuEntry.h"
#include "features/people/SocialManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "schema/GuideManager.h"
#include "schema/TripleHeavenManager.h"
#include "shared/notices/say.h"

namespace TripleHeavenManager {
namespace {

constexpr int64_t functionId = 111;
const MainMenuEntry entry{
    {.name = "TripleHeavenBtn",
     .gate = {functionId},
     .area = MainMenuEntry::activities,
     .red = isTaskRedpoint,
     .press = [] { openPanel(); }}};

struct State {
  Callback<> back;
  std::optional<msg::GS2U_RoomShortInfo> room;
  std::set<int64_t> ready;  // players
  SquardManager::Invitation invitation;
  bool taskRed = false;
  Subscription returns;  // to the room, from a chat
};
AccountState<State> state;

List<OpenWindow::Hours> today() {
  const auto& days = ScriptCallHost::GetGlobalSetupTextParam2("HeavenOpenDay");
  const auto& time = ScriptCallHost::GetGlobalSetupTextParam2("HeavenOpenTime");
  if (days.empty() || time.empty() || !contains(days[0], ScriptHostManager::DayOfWeek()) ||
      VariantDataSetInfo::info().Service_State_Day < OpenactionData.Get(functionId).orEmpty().Day)
    return {};
  return {{time[0][0], time[0][1]}};
}

void tellRoom() { iochandler::onmsg(roomChanged); }
void remove(int64_t playerId) {
  state->ready.erase(playerId);
  if (!state->room) return;
  erase_if(state->room->m_playerList, [=](const auto& player) { return player.m_playerID == playerId; });
  tellRoom();
}
void forgetRoom() {
  state->room.reset();
  state->ready.clear();
  state->returns = {};
}
void closeRoom() {
  forgetRoom();
  TripleHeavenPanel.Close();
}

}  // namespace

const OpenWindow window{
    {.functionId = functionId,
     .today = today,
     .warnings = "HeavenOpenWarn",
     .notice = "HeavenOpenWarn",
     .noticeKey = "天宫试炼活动将在{0}分钟后开启，请各位做好准备"}};

void openPanel(Callback<> back) {
  state->back = std::move(back);
  send(msg::U2GS_GetThreeHeavenInfo{}, answeredBy<msg::GS2U_GetThreeHeavenInfoRet>);
}

// The room

Found<msg::GS2U_RoomShortInfo> roomInfoMsg() { return state->room ? &*state->room : nullptr; }
bool isReady(int64_t playerId) { return state->ready.contains(playerId); }

void openOptionPanel(int64_t position) {
  constexpr int64_t ofTrial = 2;
  CrossServerManager::Chat_Operation.Open({roomInfoMsg()->m_playerList[position], ofTrial});
}
void HidenUI() {
  TripleHeavenPanel.Hide();
  state->returns = iochandler::subscribe(SocialManager::friendsClosed, [] {
    if (roomInfoMsg()) ScriptCallHost::TryShowUIScene(TripleHeavenPanel.name);
  });
}
void leaveRoom() {
  if (state->room) send(msg::U2GS_QuitRoom{});
  forgetRoom();
}

namespace {

void show() {
  if (!TripleHeavenPanel.isOpen()) TripleHeavenPanel.Open(std::exchange(state->back, {}));
}
void GS2U_GetThreeHeavenInfoRet(const msg::GS2U_GetThreeHeavenInfoRet&) {
  if (asked<msg::U2GS_GetThreeHeavenInfo>()) show();
}
void GS2U_RoomShortInfo(const msg::GS2U_RoomShortInfo& room) {
  state->room = room;
  std::ranges::stable_sort(state->room->m_playerList, std::greater(), [&](const msg::RoomPlayer& player) {
    return std::pair(player.m_playerID == PlayerInfo::me().id, player.m_playerID == room.m_masterID);
  });
  show();
  tellRoom();
}
void GS2U_AddRoomPlayer_callback(const msg::GS2U_AddRoomPlayer& news) {
  if (!state->room) return;
  state->room->m_playerList.push_back(news.m_info);
  tellRoom();
}
void GS2U_PlayerQuitRoom(const msg::GS2U_PlayerQuitRoom& news) { remove(news.m_playerID); }
void GS2U_RoomPlayerStateList(const msg::GS2U_RoomPlayerStateList& news) {
  constexpr int64_t ready = 2;
  state->ready.clear();
  for (const auto& player : news.m_info_list)
    if (player.m_state == ready) state->ready.insert(player.m_playerID);
  tellRoom();
}
void GS2U_CreateRoomResult_callback(const msg::GS2U_CreateRoomResult&) { state->ready.clear(); }
void GS2U_KickRoomPlayerResult(const msg::GS2U_KickRoomPlayerResult& news) {
  if (news.m_playerID != PlayerInfo::me().id) return remove(news.m_playerID);
  say("您被踢出房间");
  closeRoom();
}
void GS2U_DisbandRoom_callback(const msg::GS2U_DisbandRoom&) { closeRoom(); }
void GS2U_JoinRoomResult_callback(const msg::GS2U_JoinRoomResult& reply) {
  refused(reply.m_result);
  state->invitation.use();
}

}  // namespace

SquardManager::Invitation& invitation() { return state->invitation; }

// Tasks, and the way back into a fight

bool isTaskRedpoint() { return state->taskRed; }
void openTaskPanel() {
  state->taskRed = false;
  TripleHeavenTaskPanel.Open();
}
void openReEnterPanel() { CrossServerManager::ReEnterComfirm.Open(MapAi::tripleHeaven); }

namespace {

void GS2U_ThreeHeavenInviteInfo(const msg::GS2U_ThreeHeavenInviteInfo& news) { state->invitation.take(news); }
void GS2U_ThreeHeavenAchievementRed(const msg::GS2U_ThreeHeavenAchievementRed&) {
  state->taskRed = true;
  tellRoom();
}

const Handlers handlers{
    GS2U_GetThreeHeavenInfoRet, GS2U_ThreeHeavenInviteInfo, GS2U_ThreeHeavenAchievementRed};

}  // namespace
}  // namespace TripleHeavenManager

MODULE(
    "manager/TripleHeavenManager", TripleHeavenManager, openPanel, openReEnterPanel, GS2U_RoomShortInfo,
    GS2U_AddRoomPlayer_callback, GS2U_PlayerQuitRoom, GS2U_RoomPlayerStateList,
    GS2U_CreateRoomResult_callback, GS2U_KickRoomPlayerResult, GS2U_DisbandRoom_callback,
    GS2U_JoinRoomResult_callback)
