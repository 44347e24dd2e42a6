#pragma once
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/List.h"
#include "core/Registered.h"
#include "features/rooms/RoomManager.h"

namespace layer {

// The room of a fight that has rooms of its own, told in its feature's source:
//
//   const FightRoom room{{.mapAi = MapAi::tripleHeaven, .place = 2, .changed = "TripleHeavenRoom", ...}};
//
// It belongs to the account, and hears the news that the rooms' own feature is told.
class FightRoom : public Registered<FightRoom> {
 public:
  struct Definition {
    int64_t mapAi = 0, place = 0;                      // in the order in which invitations show
    std::string_view changed = {}, invites = {};       // the event after any news; how an invitation reads
    void (*opens)() = nullptr, (*closes)() = nullptr;  // its screen
    bool (*isOutOfFights)() = nullptr;                 // as far as the player knows
    bool inCity = false;                               // only there can one be ready
    // Asks whether to go back into a fight that was left. It can also be given up, unless that can wait.
    std::string_view unfinished = {}, canWait = {};
  };
  explicit FightRoom(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at, definition.place), definition(definition) {}

  static const FightRoom* of(int64_t mapAi);  // none for rooms of other kinds
  static const FightRoom* inviting();         // the first that has an invitation

  LookupResult<msg::GS2U_RoomShortInfo> info() const;  // the player first, then its master
  bool isReady(int64_t playerId) const;
  void changeReady() const;  // the player's own
  bool isMaster() const;     // the player is its master
  bool allReady() const;     // all others are
  void callToReady() const;  // which its master does
  RoomManager::Invitation& invitation() const;
  void leave() const;  // and tells the server

  // Where the player has come from to gather there: its screen leads back. It is told once, unless they have gone
  // elsewhere since.
  void setWayBack(Callback<> back) const;
  Callback<> takeWayBack() const;
  // The answer to the player's own question has come, which the room follows. Its screen opens then, and for a new
  // room; for whoever has gone elsewhere since they asked it doesn't. Who waits for none in vain is led back.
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

// What the player can do with another one in the room.
struct RoomMember {
  msg::RoomPlayer player = {};
  const FightRoom* room = nullptr;
  Callback<> hides = {};  // the room's screen, while the two write to each other
};
inline const Screen<RoomMember> RoomMemberPanel{
    .path = "ui/CrossServerPanel/Chat_Operation", .chain = Chains::duelScreens + 2, .layer = 1};

// A fight that was left, by its map's AI code.
inline const Screen<int64_t> ReturnToFightPanel{
    .path = "ui/CrossServerPanel/ReEnterComfirm", .chain = Chains::duelScreens + 1, .layer = 1};

// Whose past fights "CrossServerHistoryPanel" lists. Each of them has a card of its own.
enum class PastFights { ring, couples };

}  // namespace layer
