#pragma once
#include <cstdint>
#include <string>

#include "CommonClass/Screen.h"
#include "Config/Table.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/SocialManager.h"

// Friends, recent contacts, and those whom the player wants to hear no more of.
namespace SocialManager {

inline const List<msg::Friend>& GetFriendList() { return notBuilt(); }
inline Found<msg::Friend> FindFriend(int64_t /*playerId*/) { return notBuilt(); }
inline std::string GetFriendName(int64_t /*playerId*/) { return notBuilt(); }
inline int64_t GetCPSex() { return notBuilt(); }  // of the player's partner
inline bool IsFriend(int64_t playerId) { return bool(FindFriend(playerId)); }
inline bool IsBlack(int64_t /*playerId*/) { return notBuilt(); }

inline void Open(int64_t /*tab*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }
inline const Screen<int64_t> Social_GiftPanel{// at that tab
                                              .path = "ui/SocialPanel/Social_GiftPanel",
                                              .chain = 1000,
                                              .layer = 2};
inline bool InvateRedpoint() { return notBuilt(); }
inline bool GiftRedpoint() { return notBuilt(); }

// To look at that player: leave closes the caller's screen once it shows.
inline void RequestPlayerViewData(int64_t /*playerId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) {
  notBuilt();
}

// A conversation, also with somebody who is no friend.
struct Partner {
  int64_t playerId = 0;
  std::string name = {};
  int64_t head = 0, fateLevel = 0, level = 0;
};
inline void OpenChatTempPanel(const Partner&) { notBuilt(); }
inline void AddContact(const Partner&) { notBuilt(); }

}  // namespace SocialManager
