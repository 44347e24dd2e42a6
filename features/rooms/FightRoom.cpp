/*
 * Keeps a room and an invitation for each kind of fight, found by the AI code of its map. The
 * overloads of hear() apply the server's news to that entry or close the room. A request goes
 * through setWayBack(), then expectRoom() when the server agrees; after that either the room's
 * info arrives and can open the screen, or waitForRoom() runs out and leads the player back.
 * `opens` links these steps, and whichever comes first clears it.
 */
#include "features/rooms/FightRoom.h"

#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace {

struct Held {
  RoomManager::JoinedRoom room;
  RoomManager::Invitation invitation;
  // Set while the player waits for a room that they have asked for. False: they have gone elsewhere since.
  std::optional<bool> opens = {};
  // Serves as the number of the newest wait, by which an older one notices that it is outdated.
  int64_t answers = 0;  // how often expectRoom() was called
};
AccountState<std::map<int64_t, Held>> rooms;    // by the AI code of the fight's map
WayState<std::map<int64_t, Callback<>>> backs;  // by the same code

}  // namespace

const FightRoom* FightRoom::of(int64_t mapAi) {
  auto found = lookUp(all(), mapAi, [](const FightRoom* room) { return room->definition.mapAi; });
  return found ? *found : nullptr;
}
const FightRoom* FightRoom::inviting() {
  auto found =
      std::ranges::find_if(all(), [](const FightRoom* room) { return room->invitation().secondsLeft() > 0; });
  return found == all().end() ? nullptr : *found;
}

LookupResult<msg::GS2U_RoomShortInfo> FightRoom::info() const {
  // Asking creates an empty entry if there was none, so a kind of fight without a room simply has
  // no info.
  return (*rooms)[definition.mapAi].room.current();
}
bool FightRoom::isReady(int64_t playerId) const { return (*rooms)[definition.mapAi].room.isReady(playerId); }
void FightRoom::changeReady() const {
  send(msg::U2GS_ChangeReadyState{
      .m_state = isReady(PlayerInfo::me().id) ? RoomManager::waits : RoomManager::ready});
}
bool FightRoom::isMaster() const { return info().orEmpty().m_masterID == PlayerInfo::me().id; }
bool FightRoom::allReady() const {
  // The player is passed over, as only the others have to be ready. An empty list counts as all
  // ready.
  return std::ranges::all_of(info().orEmpty().m_playerList, [this](const msg::RoomPlayer& player) {
    return player.m_playerID == PlayerInfo::me().id || isReady(player.m_playerID);
  });
}
void FightRoom::callToReady() const {
  RoomManager::callToReady();
  say("KF_Text36");
}
RoomManager::Invitation& FightRoom::invitation() const { return (*rooms)[definition.mapAi].invitation; }

void FightRoom::leave() const {
  // The server is told only if there is a room, but the local one is emptied in any case, without
  // waiting for an answer.
  if (info()) send(msg::U2GS_QuitRoom{});
  (*rooms)[definition.mapAi].room = {};
}

void FightRoom::setWayBack(Callback<> back) const {
  (*rooms)[definition.mapAi].opens.reset();  // they ask anew
  (*backs)[definition.mapAi] = std::move(back);
}
// Leaves an empty callback behind, so a second call can't lead back again.
Callback<> FightRoom::takeWayBack() const { return std::exchange((*backs)[definition.mapAi], {}); }

void FightRoom::expectRoom() const {
  constexpr int64_t seconds = 5;  // after that no room will come
  Held& held = (*rooms)[definition.mapAi];
  held.opens = !message::isElsewhere();
  // Someone who has gone elsewhere must not be pulled back later.
  if (!*held.opens) backs->erase(definition.mapAi);
  // The raised number ends any earlier wait: if the first runs with 1 and a second call makes it
  // 2, the first stops at its next second.
  waitForRoom(seconds, ++held.answers, (*backs)[definition.mapAi]);
}
// Each second is a delay of its own: if the phone sleeps meanwhile, that counts as a single second.
void FightRoom::waitForRoom(int64_t seconds, int64_t answer, const Callback<>& back) const {
  Held& held = (*rooms)[definition.mapAi];
  // Also ends the wait when the room has come or a new request was begun, since both clear
  // `opens`.
  if (held.answers != answer || !held.opens) return;
  if (seconds > 0) return timer::delay(1, [=, this] { waitForRoom(seconds - 1, answer, back); });
  // Clears the mark, so a room that comes after all is treated as one that wasn't asked for.
  const bool isAwaited = *std::exchange(held.opens, {});
  if (!isAwaited || std::ranges::any_of(PanelScript::showing(), &PanelScript::isWindow))
    return;  // the player does something else
  say("Login_silent");
  // `back` refers to the copy held by the delay, so it stays valid when the entry is erased.
  backs->erase(definition.mapAi);
  back();
}
void FightRoom::hear(const msg::GS2U_RoomShortInfo& news) const {
  Held& held = (*rooms)[definition.mapAi];
  auto& info = held.room.info;
  // Must be compared before apply(), because `info` refers to the stored room that apply()
  // changes.
  const bool isNew = !info || info->m_roomID != news.m_roomID;  // otherwise its screen is open, or covered
  held.room.apply(news);
  // Pairs compare their first part first: the player (true, ...) leads, then the master (false,
  // true), then the others (false, false) in the server's order.
  std::ranges::stable_sort(info->m_playerList, std::greater(), [&](const msg::RoomPlayer& player) {
    return std::pair(player.m_playerID == PlayerInfo::me().id, player.m_playerID == news.m_masterID);
  });
  const auto opens = std::exchange(held.opens, {});
  // True opens the screen, false keeps it closed even for a new room, and without a request only a
  // new room opens it.
  if (opens.value_or(isNew)) definition.opens();
  eventHub::emit(definition.changed);
}
void FightRoom::hear(const msg::GS2U_AddRoomPlayer& news) const {
  // Without a room there is no list to which the player could be added.
  if (!info()) return;
  (*rooms)[definition.mapAi].room.apply(news.m_info);
  eventHub::emit(definition.changed);
}
void FightRoom::hear(const msg::GS2U_PlayerQuitRoom& news) const {
  (*rooms)[definition.mapAi].room.removePlayer(news.m_playerID);
  eventHub::emit(definition.changed);
}
void FightRoom::hear(const msg::GS2U_RoomPlayerStateList& news) const {
  (*rooms)[definition.mapAi].room.apply(news);
  eventHub::emit(definition.changed);
}
void FightRoom::hear(const msg::GS2U_KickRoomPlayerResult& news) const {
  // For the player this ends the room; for anyone else it only shortens the list.
  if (news.m_playerID == PlayerInfo::me().id) {
    say("您被踢出房间");
    return close();
  }
  (*rooms)[definition.mapAi].room.removePlayer(news.m_playerID);
  eventHub::emit(definition.changed);
}
void FightRoom::hear(const msg::GS2U_DisbandRoom&) const { close(); }
// Ready marks from an earlier room must not count in the new one.
void FightRoom::hear(const msg::GS2U_CreateRoomResult&) const {
  (*rooms)[definition.mapAi].room.ready.clear();
}
void FightRoom::hear(const msg::GS2U_JoinRoomResult& reply) const {
  // The result doesn't stop what follows: the invitation is used up whether or not the server let
  // the player in.
  refused(reply.m_result);
  invitation().markUsed();
  (*rooms)[definition.mapAi].opens.reset();
}

// Unlike leave(), this sends nothing, as it runs on news that the server itself has sent.
void FightRoom::close() const {
  definition.closes();
  (*rooms)[definition.mapAi].room = {};
}

}  // namespace layer
