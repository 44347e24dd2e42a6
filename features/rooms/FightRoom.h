#pragma once
#include <string_view>

#include "config/Table.h"
#include "core/List.h"
#include "features/rooms/SquardManager.h"

// The room of a fight that has rooms of its own, told in its feature's source:
//
//   const FightRoom room{{.mapAi = MapAi::tripleHeaven, .place = 2, .changed = "TripleHeavenRoom", ...}};
class FightRoom {
 public:
  struct Told {
    int64_t mapAi = 0, place = 0;                 // among invitations: the ring's, the trial's, the couples'
    std::string_view changed = {}, invites = {};  // the event after any news; how an invitation reads
    void (*opens)() = nullptr, (*closes)() = nullptr;  // its screen
    bool (*isOutOfFights)() = nullptr;                 // as far as the player knows
  };
  explicit FightRoom(Told told);

  static const FightRoom* of(int64_t mapAi);
  static const FightRoom* inviting();

  Found<msg::GS2U_RoomShortInfo> room() const;  // the player first, then its master
  bool isReady(int64_t playerId) const;
  SquardManager::Invitation& invitation() const;
  void leave() const;  // and tells the server

  void hear(const msg::GS2U_RoomShortInfo& news) const;
  void hear(const msg::GS2U_AddRoomPlayer& news) const;
  void hear(const msg::GS2U_PlayerQuitRoom& news) const;
  void hear(const msg::GS2U_RoomPlayerStateList& news) const;
  void hear(const msg::GS2U_KickRoomPlayerResult& news) const;
  void hear(const msg::GS2U_DisbandRoom& news) const;
  void hear(const msg::GS2U_CreateRoomResult& reply) const;
  void hear(const msg::GS2U_JoinRoomResult& reply) const;

 private:
  const Told told_;
};
