#pragma once
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/List.h"
#include "core/Registered.h"
#include "features/rooms/RoomManager.h"

namespace layer {

// The room in which players gather for a kind of fight, such as duels in teams. The feature of these fights
// declares it in its own source:
//
//   const FightRoom room{{.mapAi = MapAi::tripleHeaven, .place = 2, .changed = "TripleHeavenRoom", ...}};
//
// What it knows is forgotten at the next login. RoomManager hears the server, and hands on this room's news.
class FightRoom : public Registered<FightRoom> {
 public:
  struct Definition {
    int64_t mapAi = 0, place = 0;  // invitations to the room with the lowest place come first
    // The event after any news of the room, and the key of an invitation's text.
    std::string_view changed = {}, invitationText = {};
    void (*opens)() = nullptr, (*closes)() = nullptr;  // open and close the room's screen
    bool (*isOutOfFights)() = nullptr;                 // the player has none left today
    bool inCity = false;                               // players can be ready only in the main city
    // Keys of texts. `unfinished` asks whether to go back into a fight that the player has left. `canWait` is
    // the button with which they decide later; without it they can only go back, or give the fight up.
    std::string_view unfinished = {}, canWait = {};
  };
  explicit FightRoom(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at, definition.place), definition(definition) {}

  static const FightRoom* of(int64_t mapAi);  // nullptr for fights whose rooms RoomManager itself keeps
  static const FightRoom* inviting();         // the first one that has an invitation; nullptr: none has

  // The room that the player is in. Its list of players begins with the player, then comes the master.
  LookupResult<msg::GS2U_RoomShortInfo> info() const;
  bool isReady(int64_t playerId) const;
  void changeReady() const;  // the player's own
  bool isMaster() const;     // the player is its master
  bool allReady() const;     // all others are ready
  void callToReady() const;  // for the master: asks all others whether they are ready
  RoomManager::Invitation& invitation() const;
  void leave() const;

  // Remembers where the player was when they asked for the room, so that its screen can lead back there.
  // Taking it returns it once; nothing if the player has gone elsewhere since.
  void setWayBack(Callback<> back) const;
  Callback<> takeWayBack() const;
  // The server has agreed to the player's own request for a room, and tells of the room next. Its screen
  // opens then, unless the player has gone elsewhere since the request. If no room comes within some seconds,
  // they are led back. The screen also opens for any new room that the player hasn't asked for.
  void expectRoom() const;
  void hear(const msg::GS2U_RoomShortInfo& news) const;
  void hear(const msg::GS2U_AddRoomPlayer& news) const;
  void hear(const msg::GS2U_PlayerQuitRoom& news) const;
  void hear(const msg::GS2U_RoomPlayerStateList& news) const;
  void hear(const msg::GS2U_KickRoomPlayerResult& news) const;
  void hear(const msg::GS2U_DisbandRoom& news) const;
  void hear(const msg::GS2U_CreateRoomResult& reply) const;
  void hear(const msg::GS2U_JoinRoomResult& reply) const;

  const Definition definition;

 private:
  void waitForRoom(int64_t seconds, int64_t answer, const Callback<>& back) const;
  void close() const;
};

inline const Screen<> RoomInvitationPanel{
    .path = "ui/CrossServerPanel/AnswerInviPanel", .name = "InviPanel", .chain = Chains::invitationScreens};

// What the player can do with another player in the room.
struct RoomMember {
  msg::RoomPlayer player = {};
  const FightRoom* room = nullptr;
  Callback<> hides = {};  // hides the room's screen while the two write to each other
};
inline const Screen<RoomMember> RoomMemberPanel{
    .path = "ui/CrossServerPanel/Chat_Operation", .chain = Chains::duelScreens + 2, .layer = 1};

// Asks whether to go back into a fight that the player has left. Takes the AI code of its map.
inline const Screen<int64_t> ReturnToFightPanel{
    .path = "ui/CrossServerPanel/ReEnterComfirm", .chain = Chains::duelScreens + 1, .layer = 1};

// Which past fights "CrossServerHistoryPanel" lists. Each kind has a card of its own for that screen.
enum class PastFights { ring, couples };

}  // namespace layer
