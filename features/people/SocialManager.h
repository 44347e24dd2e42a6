#pragma once
#include <cstdint>
#include <string>

#include "config/Table.h"
#include "host/Callback.h"
#include "schema/SocialManager.h"
#include "screens/Screen.h"

// The player's friends, those with whom they talked last, and those whom they have blocked.
namespace layer::SocialManager {

// Events
inline constexpr std::string_view friendsCame = "msg_onfriendsinfo";
inline constexpr std::string_view friendsClosed = "FriendsPanel_Close";  // the screen of friends

const List<msg::Friend>& allFriends();  // empty until the server has sent the list, which this asks for
bool knowsFriends();                    // the list has come
LookupResult<msg::Friend> findFriend(int64_t playerId);
std::string nameOfFriend(int64_t playerId);
int64_t partnersSex();  // 0 a man, 1 a woman
inline bool isFriend(int64_t playerId) { return bool(findFriend(playerId)); }
constexpr int64_t mostFriends = 50;
void addFriend(int64_t playerId);  // asks that player, who may refuse

bool isBlocked(int64_t playerId);
void setBlocked(int64_t playerId, bool on);  // remembered by the device

enum FriendsTab : int64_t { friendsTab = 1, talksTab };
void Open(int64_t tab = friendsTab, Callback<> back = {});
bool hasUnreadTalks();

// Shows that player once the server has told of them. The way's `leave` closes the caller's screen as soon as
// the server is asked, `back` opens it again.
void openPlayer(int64_t playerId, const WayBack& way = {});

// A conversation, also with somebody who is no friend.
struct Contact {
  int64_t playerId = 0;
  std::string name = {};
  int64_t head = 0, fateLevel = 0, level = 0;
};
void openTalk(const Contact& contact);
void addContact(const Contact& contact);
const List<Contact>& contacts();  // with whom the player has talked, the latest first

struct FriendsVisit {
  int64_t tab = friendsTab;
  Callback<> back = {};
  int64_t contactId = 0;  // shows the conversation with this player; 0: with nobody yet
};
inline const Screen<FriendsVisit> FriendsMainPanel{
    .path = "ui/SocialPanel/Social_FriendsPanel", .chain = 1000, .layer = 1};

}  // namespace layer::SocialManager
