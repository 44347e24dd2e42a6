#pragma once
#include <cstdint>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/SquardManager.h"

// Rooms. Those of the duels in teams, the trial and the couples' fight belong to their features.
namespace SquardManager {

struct Invited : msg::RoomInvitation {
  int64_t m_time = 0;  // when it came
};

inline void ShowMainPanel(int64_t /*mapId*/ = 0, Callback<> /*back*/ = {}) { notBuilt(); }

// Whom to invite into a room; "ioc_InviteSubmit" then brings the players that were chosen.
struct Invitees {
  struct Player {
    int64_t m_playerID = 0;
    std::string m_playerName = {};
    int64_t m_level = 0, m_headID = 0, m_career = 0, m_frame = 0, m_battleValue = 0;
  };
  List<Player> friends = {}, guild = {};
  List<int64_t> inRoom = {};
};
inline void OpenInvitePanel(const Invitees&) { notBuilt(); }

}  // namespace SquardManager
