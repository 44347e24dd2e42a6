/*
 * Keeps the player's room for a team dungeon or a festival in step with the server, and carries
 * out what the screens ask for. Handlers for news that may concern a FightRoom offer it to that
 * room first; otherwise they update state->room and emit changed. Creating or joining a room only
 * sends a request, and the room's screen opens when the answer comes. Since joinRoom notes the
 * kind in state->joined, the answer can open the right screen. The rest deals with invitations,
 * readiness, buying runs and requests to become friends.
 */
#include "features/rooms/RoomManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/people/SocialManager.h"
#include "features/promotions/FestivalBattle.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/rooms/FightRoom.h"
#include "features/teams/TeamManager.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/MoreRuns.h"
#include "schema/ServerValueManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/buying/MoreRuns.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using CommonNotice::floatText, ScriptCallHost::phrase;

namespace RoomManager {
namespace {

constexpr ServerValue runsBoughtToday{valueOfToday, 38};

struct State {
  JoinedRoom room;
  int64_t joined = 0;  // the kind of room that the player last asked for
  // Set from the list of rooms; joinRoom ignores it for a festival, where the entries left decide.
  bool forReward = true;
  Invitation invitation;
};
AccountState<State> state;
TeamManager::Cooldown inviteCooldown{"Invite_CD", 30};

// Hands a message on if it is about a FightRoom. False: it is about a room for a dungeon or a festival.
template <class Record>
bool passToFightRoom(const Record& news) {
  const FightRoom* room = FightRoom::of(news.m_mapAI);
  if (room) room->hear(news);
  return room;
}

// Without a room the updates have nothing to show. forgetRoom can't use this, because room() is
// already empty there and the event would be lost.
void tellRoom() {
  if (room()) eventHub::emit(changed);
}
void forgetRoom() {
  state->room = {};
  eventHub::emit(changed);
}

void GS2U_RoomShortInfo(const msg::GS2U_RoomShortInfo& news) {
  if (passToFightRoom(news)) return;
  state->room.apply(news);
  // Brings the master to the front and keeps the others in order: 7, 3, 9 with master 9 becomes 9,
  // 7, 3. This needs the info that apply has just set.
  std::ranges::stable_partition(state->room.info->m_playerList, [&](const msg::RoomPlayer& player) {
    return player.m_playerID == news.m_masterID;
  });
  tellRoom();
}

void GS2U_AddRoomPlayer(const msg::GS2U_AddRoomPlayer& news) {
  if (passToFightRoom(news)) return;
  state->room.apply(news.m_info);
  tellRoom();
}
void GS2U_PlayerQuitRoom(const msg::GS2U_PlayerQuitRoom& news) {
  if (passToFightRoom(news)) return;
  // If the player themselves has left, the whole room goes, not just one entry.
  if (news.m_playerID == PlayerInfo::me().id) return forgetRoom();
  state->room.removePlayer(news.m_playerID);
  tellRoom();
}
void GS2U_KickRoomPlayerResult(const msg::GS2U_KickRoomPlayerResult& news) {
  if (passToFightRoom(news)) return;
  if (news.m_playerID == PlayerInfo::me().id) {
    // A notice that comes after the player has left by themselves stays silent, since leaveRoom
    // has already forgotten the room.
    if (room()) say("Squard_Kicked");
    return forgetRoom();
  }
  state->room.removePlayer(news.m_playerID);
  tellRoom();
}
void GS2U_DisbandRoom(const msg::GS2U_DisbandRoom& news) { passToFightRoom(news); }

void GS2U_RoomPlayerStateList(const msg::GS2U_RoomPlayerStateList& news) {
  if (passToFightRoom(news)) return;
  state->room.apply(news);
  tellRoom();
}

// Takes the server's result code; 0 means that the player may enter.
void enterFestivalRoom(int64_t refusal) {
  if (refused(refusal)) return;
  ScriptCallHost::TryHideUIScene("TimedBattle");
  FestivalRoomPanel.Open();
}
void GS2U_EnterDungeonLoveRoomRet(const msg::GS2U_EnterDungeonLoveRoomRet& reply) {
  enterFestivalRoom(reply.m_result);
}

void enterRoom() {
  CreateRoomQuestion.Close();
  RoomListPanel.Hide();
  DungeonRoomPanel.Open();
}
void GS2U_CreateRoomResult(const msg::GS2U_CreateRoomResult& reply) {
  if (passToFightRoom(reply)) return;
  if (!refused(reply.m_result)) enterRoom();
}
void GS2U_JoinRoomResult(const msg::GS2U_JoinRoomResult& reply) {
  if (passToFightRoom(reply)) return;
  constexpr int64_t isInAnother = 140119;
  // A refusal also makes an open list ask for its rooms again, as the one shown may be out of
  // date. If the player is still in another room, that one is left, but the join isn't repeated:
  // they have to press again.
  if (reply.m_result) {
    refused(reply.m_result);
    eventHub::emit(listChanged);
    if (reply.m_result == isInAnother) leaveRoom();
  } else if (FestivalRoomPanel.isOpen() || state->joined == festival) {
    enterFestivalRoom(0);
  } else {
    enterRoom();
  }
}

void backToRooms() {
  const bool battle = DungeonManager::isInFestivalBattle();
  if (DungeonManager::isMainCity())
    return battle ? PromotionCenterManager::openFestivalBattle() : openRooms();
  // Outside the city the screen to open there has to be noted before the return begins.
  FeatureWays::openInCity(battle ? FeatureWays::BattleFestival : FeatureWays::TeamBattle);
  CommonUI::returnToCity();
}
void GS2U_RequestRoomInfoResult(const msg::GS2U_RequestRoomInfoResult& reply) {
  if (reply.m_result) {
    // Must come before the question: with a room still known, backToRooms would reach openRooms
    // and send this same request again instead of opening the list.
    forgetRoom();
    MasterGoneQuestion.Open({phrase("Squard_Gone"), backToRooms});
  } else if (DungeonManager::isInFestivalBattle()) {
    FestivalRoomPanel.Open();
  } else {
    DungeonRoomPanel.Open();
  }
}

void getReady(int64_t mapAi) {
  // Only a FightRoom sets conditions here. For other rooms the answer goes out at once.
  if (const FightRoom* room = FightRoom::of(mapAi)) {
    if (room->definition.isOutOfFights && room->definition.isOutOfFights()) return say("challage_no");
    if (room->definition.inCity && !DungeonManager::isMainCity()) return say("AutoExport2451");
  }
  send(msg::U2GS_ChangeReadyState{ready});
}
int64_t roomIn(int64_t mapAi) {  // 0: the player is in none that is known
  const FightRoom* fight = FightRoom::of(mapAi);
  return (fight ? fight->info() : room()).orEmpty().m_roomID;
}
void GS2U_RoomStateChangeNotify(const msg::GS2U_RoomStateChangeNotify& news) {
  const int64_t ai = news.m_mapAi;
  // The last callback tells when the question is out of date: asked in room 7, it lapses once
  // roomIn gives 9 or 0. If no room was known when it was asked, it doesn't lapse this way.
  CommonNotice::askInTurn(
      phrase("Heaven_Desc6"), [ai] { getReady(ai); }, {}, {}, {}, 0,
      [ai, roomId = roomIn(ai)] { return roomId && roomIn(ai) != roomId; });
}

template <class Reply>
void openInvitees(const Reply& reply) {
  if (!DungeonRoomPanel.isOpen() && !FestivalRoomPanel.isOpen())
    return;  // without the room's screen there is nothing to invite to
  Invitees invitees{.friends = reply.m_friendList, .guild = reply.m_guildList};
  // The panel leaves these players out of both lists.
  for (const auto& player : room().orEmpty().m_playerList) invitees.inRoom.push_back(player.m_playerID);
  RoomInviteesPanel.Open(std::move(invitees));
}

void GS2U_TeamCopyMapInviteInfo(const msg::GS2U_TeamCopyMapInviteInfo& news) {
  // Replaces an earlier invitation, even one not yet answered, and starts its time anew.
  state->invitation.setNews(news);
}

const Handlers handlers{
    GS2U_RoomShortInfo,
    GS2U_DisbandRoom,
    GS2U_AddRoomPlayer,
    GS2U_KickRoomPlayerResult,
    GS2U_PlayerQuitRoom,
    GS2U_JoinRoomResult,
    GS2U_RequestRoomInfoResult,
    GS2U_RoomPlayerStateList,
    GS2U_CreateRoomResult,
    GS2U_EnterDungeonLoveRoomRet,
    GS2U_RoomStateChangeNotify,
    GS2U_TeamCopyMapInviteInfo,
    openInvitees<msg::GS2U_GetTeamCopyMapFriendsResult>,
    openInvitees<msg::GS2U_GetDungeonLoveInviteListRet>};
void regMsg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

// Strangers are players in the room who are neither the player nor a friend. Without a room there
// are none.
template <class Do>
void forEachStranger(Do add) {
  for (const auto& player : room().orEmpty().m_playerList)
    if (player.m_playerID != PlayerInfo::me().id && !SocialManager::isFriend(player.m_playerID))
      add(player.m_playerID);
}

}  // namespace

void Invitation::setNews(const msg::RoomInvitation& news) {
  constexpr double lasts = 30;
  news_ = news;
  // Stores the end, not the time left, so copies run out together: news at 100 ends at 130, and at
  // 112 there are 18 seconds left.
  until_ = timer::time() + lasts;
}
// Only the time ends; news() still gives the old contents.
void Invitation::markUsed() { until_ = 0; }
double Invitation::secondsLeft() const { return until_ - timer::time(); }

void JoinedRoom::apply(const msg::GS2U_RoomShortInfo& news) {
  // News about the same room keeps the marks, because readiness comes in a message of its own.
  if (info && info->m_roomID != news.m_roomID) ready.clear();
  info = news;
}
void JoinedRoom::apply(const msg::RoomPlayer& player) {
  // A single player can't make up a room; until the room's own info has come, the news is dropped.
  if (!info) return;
  removePlayer(player.m_playerID);  // the player may be listed already
  info->m_playerList.push_back(player);
}
void JoinedRoom::apply(const msg::GS2U_RoomPlayerStateList& states) {
  // The message replaces the whole list, so anyone it doesn't name as ready loses their mark.
  ready.clear();
  for (const auto& player : states.m_info_list)
    if (player.m_state == RoomManager::ready) ready.push_back(player.m_playerID);
}
void JoinedRoom::removePlayer(int64_t playerId) {
  erase_if(ready, [=](int64_t id) { return id == playerId; });
  if (info)
    erase_if(
        info->m_playerList, [=](const msg::RoomPlayer& player) { return player.m_playerID == playerId; });
}

Invitation& invitation() { return state->invitation; }

// The counterpart of the panel's submit, for listeners to inviteSubmitted.
List<int64_t> playersOf(const Value& submitted) {
  List<int64_t> ids;
  for (const Value& id : submitted.list()) ids.push_back(id.whole());
  return ids;
}

LookupResult<msg::GS2U_RoomShortInfo> room() { return state->room.current(); }
bool isMaster() { return room() && room()->m_masterID == PlayerInfo::me().id; }
bool isReady(int64_t playerId) { return state->room.isReady(playerId); }

void openRooms(int64_t dungeonId, Callback<> back) {
  // With a room known, the server is asked whether it still exists; GS2U_RequestRoomInfoResult
  // then opens its screen or says that it's gone.
  if (room()) send(msg::U2GS_RequestRoomInfo{});
  else if (StoryDungeonManager::knowsTeamDungeons()) RoomListPanel.Open({dungeonId, std::move(back)});
  else {
    // The dungeons aren't known yet, so the list has to wait for the reply that brings them. If
    // follow reports that none is awaited, back runs at once.
    DungeonWays::openTeamDungeons(0);
    const bool isAsked = message::follow(
        msg::GS2U_GetTeamCopyMapInfoResult::id, {[=] { RoomListPanel.Open({dungeonId, back}); }, back});
    if (!isAsked) back();
  }
}

void openCreateRoom(int64_t dungeonId) {
  // The master has to spend an entry. Without one the player is offered more, and if they decline
  // they're told that helping others without a reward earns hearts.
  if (ServerValueManager::info().teamDungeonEntriesLeft > 0)
    return CreateRoomQuestion.Open(
        {phrase("Squard_Open", DungeonBaseNewData.Get(dungeonId).orEmpty().DungeonName),
         [=] { send(msg::U2GS_CreateRoom{dungeonId}); }});
  CommonNotice::askToConfirm(phrase("房主必须使用收益次数，是否需要购买收益次数？"), openBuyRuns, [] {
    const std::string advice = phrase("不使用收益次数时帮助其他玩家，可获得爱心值");
    floatText(advice);
    DungeonAdviceQuestion.Open({advice});
  });
}

void joinRoom(int64_t roomId, int64_t kind) {
  if (!DungeonManager::isMainCity()) return say("请退出副本后再响应招募");
  // Noted before sending, since GS2U_JoinRoomResult reads it to tell a festival's room from a
  // dungeon's.
  state->joined = kind;
  const bool isReward =
      kind == festival ? PromotionCenterManager::festivalBattleEntriesLeft() > 0 : state->forReward;
  send(msg::U2GS_JoinRoom{roomId, isReward});
}

bool joinsForReward() { return state->forReward; }
void setJoinsForReward(bool uses) { state->forReward = uses; }

void leaveRoom() {
  send(msg::U2GS_QuitRoom{});
  // Doesn't wait for an answer, so the screens see at once that the room is gone.
  forgetRoom();
}
void callToReady() {
  constexpr int64_t asksThem = 1;
  send(msg::U2GS_RoomStateChange{asksThem});
}
void changeReady() {
  // For anyone but the master this is a switch: ready becomes waits, and anything else becomes
  // ready.
  if (isMaster()) callToReady();
  else send(msg::U2GS_ChangeReadyState{isReady(PlayerInfo::me().id) ? waits : ready});
}

// Each purchase costs more than the last one. So the next has to wait until the server has told the new
// count, which comes after the answer.
static const MoreRuns::Purchase rewardRuns{
    MoreRuns::Kind::teamRewards, "today_number", [](int64_t dungeonId, int64_t count) {
      send(msg::U2GS_BuyDungeonCount{dungeonId, count}, until<msg::GS2U_VariantDataSet>([] {
             return runsBoughtToday();
           }));
    }};
void openBuyRuns() {
  // Until the last purchase is settled the count is out of date, and so would be the price.
  if (underWay<msg::U2GS_BuyDungeonCount>()) return say("Login_notOver");
  constexpr int64_t anyTeamDungeon = 401101;
  const int64_t prices = ScriptCallHost::GetGlobalSetupParam("TeamDunConsTimeID");
  const int64_t most =
      VipManager::valueOf(ScriptCallHost::GetGlobalSetupParam("TeamDunNumVIPID"), PlayerInfo::me().vip);
  const int64_t bought = runsBoughtToday();
  // With 3 bought, the prices for 4 and for 3 are looked up; the day's limit is announced only if
  // both are missing.
  if (!ConsumptionTimeData.Get(key(prices, bought + 1)) && !ConsumptionTimeData.Get(key(prices, bought)))
    return say("超过每日最大限购次数");
  // The VIP level sets its own limit: at 5, a player with 5 bought is sent to the VIP screen, and
  // one with 3 can buy 2 more.
  if (bought >= most) return RechargeManager::openVip();
  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = prices,
       .title = phrase("BUYNUMBER"),
       .bought = bought,
       .left = most - bought,
       .boughtByNow = runsBoughtToday,
       .kind = MoreRuns::Kind::teamRewards,
       .dungeonId = anyTeamDungeon});
}

bool canBefriend() {
  bool needs = false;
  forEachStranger([&](int64_t) { needs = true; });
  // A full list of friends rules it out even if there are strangers.
  return needs && SocialManager::allFriends().size() < SocialManager::mostFriends;
}
void openBefriend() {
  if (canBefriend())
    BefriendRoomQuestion.Open({phrase("Squard_Befriend"), [] {
                                 // The strangers are worked out anew when the player agrees, so
                                 // those who have left or become friends meanwhile get no request.
                                 forEachStranger([](int64_t id) { send(msg::U2GS_AddFriendByID{id}); });
                               }});
}

void openRoomInvite() {
  // Dungeon and festival have different requests, but both replies end in openInvitees.
  if (DungeonRoomPanel.isOpen() || DungeonManager::map().ai == MapAi::darkFlameChief)
    send(msg::U2GS_GetTeamCopyMapFriends{});
  else send(msg::U2GS_GetDungeonLoveInviteList{PromotionCenterManager::festivalBattleId()});
}
void invite(const List<int64_t>& playerIds) {
  constexpr int64_t thosePlayers = 1;
  // The cooldown is asked last, so its message appears only when there is a room and someone to
  // invite.
  if (!room() || playerIds.empty() || !inviteCooldown.isReadyOrSays()) return;
  inviteCooldown.start();
  send(msg::U2GS_TeamCopyMapInvite{
      .m_teamDungeonID = room()->m_dungeonID, .m_inviteType = thosePlayers, .m_playerIDList = playerIds});
}

}  // namespace RoomManager

namespace SquardManager = RoomManager;  // its name outside the layer
// Ties the handlers to the module through regMsg and unreg, and gives three functions the names by
// which callers outside the layer find them.
MODULE(
    "manager/SquardManager", SquardManager, regMsg, unreg, knownAs("ShowMainPanel", openRooms),
    knownAs("WorldJoinRoom", joinRoom), knownAs("OpenInvitePanel", openRoomInvite))

}  // namespace layer
