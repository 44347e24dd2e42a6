/*
 * Keeps three lists: friends come from the server, contacts and blocked players from PlayerPrefs
 * on the device. Friends are asked for when PlayerBaseInfo arrives or when somebody reads the
 * missing list, and friendsCame tells the screens to read again. The other two are loaded at the
 * first use, and each change writes the whole list back. The main menu button and the jump target
 * lead to the friends screen through Open.
 */
#include "features/people/SocialManager.h"

#include <set>

#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/recordText.h"
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/people/ViewPlayerManager.h"
#include "host/Notices.h"
#include "host/PlayerPrefs.h"
#include "schema/PlayerInfo.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/Sex.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace SocialManager {
namespace {

struct State {
  std::optional<List<msg::Friend>> friends;  // empty until the server has sent them
  std::optional<List<Contact>> contacts;
  std::optional<std::set<int64_t>> blocked;
};
AccountState<State> state;

// The player's id is part of the key, so that accounts on one device keep separate lists.
std::string blockedKey() { return str(PlayerInfo::me().id, "Blacklist"); }
// setBlocked puts a comma after each id, so players 7 and 12 are stored as "7,12,". The empty
// piece after the last comma must be skipped, as must the one from an empty text.
std::set<int64_t>& blockedPlayers() {
  if (!state->blocked) {
    state->blocked.emplace();
    for (const std::string ids = PlayerPrefs::GetString(blockedKey()); auto id : split(ids, ","))
      if (!id.empty()) state->blocked->insert(toWhole(id));
  }
  return *state->blocked;
}

void GS2U_FriendsInfo(const msg::GS2U_FriendsInfo& news) {
  state->friends = news.m_friendList;
  eventHub::emit(friendsCame);
}
// allFriends() comes here at every read while the list is missing, so a request under way must not
// be sent again.
void askForFriends() {
  const msg::U2GS_requestFriendInfo request;
  if (!knowsFriends() && !isUnderWay(request)) send(request, quietly);
}
void PlayerBaseInfo(const msg::PlayerBaseInfo&) { askForFriends(); }  // the chat needs to know the friends
const Handlers handlers{GS2U_FriendsInfo, PlayerBaseInfo};

constexpr int64_t functionId = 179;
const MainMenuEntry entry{
    {.name = "FriendBtn",
     .gate = {functionId},
     .area = MainMenuEntry::bottom,
     .red = hasUnreadTalks,
     .press = [] { Open(hasUnreadTalks() ? talksTab : friendsTab); }}};

}  // namespace

bool knowsFriends() { return state->friends.has_value(); }
const List<msg::Friend>& allFriends() {
  static const List<msg::Friend> none{};
  if (state->friends) return *state->friends;
  askForFriends();
  return none;
}
LookupResult<msg::Friend> findFriend(int64_t playerId) {
  const auto& all = allFriends();
  return lookUp(all, playerId, &msg::Friend::m_playerID);
}
std::string nameOfFriend(int64_t playerId) { return findFriend(playerId).orEmpty().m_playerName; }
// A partner who isn't found among the friends, perhaps because the list hasn't come, is taken to
// be of the other sex than the player.
int64_t partnersSex() {
  const auto partner = findFriend(PlayerInfo::partnerId());
  return partner ? partner->m_sex : Sex::other(PlayerInfo::me().sex);
}

void addFriend(int64_t playerId) {
  if (isFriend(playerId)) return say("对方已经是您的好友！");
  if (std::ssize(allFriends()) >= mostFriends) return say("您的好友数量已达上限！");
  send(msg::U2GS_AddFriendByID{playerId});
  say("已发送好友请求！");
}
void openPlayer(int64_t playerId, const WayBack& way) { ViewPlayerManager::openView(playerId, way); }

bool isBlocked(int64_t playerId) { return playerId > 0 && blockedPlayers().contains(playerId); }
// blockedPlayers() loads the stored ids before the change, so writing the whole set back keeps the
// earlier ones.
void setBlocked(int64_t playerId, bool on) {
  if (on) blockedPlayers().insert(playerId);
  else blockedPlayers().erase(playerId);
  std::string ids;
  for (int64_t id : blockedPlayers()) ids += str(id, ",");
  PlayerPrefs::SetString(blockedKey(), ids);
}

static std::string contactsKey() { return str(PlayerInfo::me().id, "Contacts"); }
// Only id, name and head are stored, so fateLevel and level are 0 in contacts read from the
// device.
const List<Contact>& contacts() {
  if (state->contacts) return *state->contacts;
  state->contacts.emplace();
  msg::Contacts kept;
  readNormalized(PlayerPrefs::GetString(contactsKey()), {{msg::Contacts::shape, &kept}});
  for (const auto& contact : kept.m_list)
    state->contacts->push_back({contact.m_id, contact.m_name, contact.m_head});
  return *state->contacts;
}
void addContact(const Contact& contact) {
  constexpr int64_t most = 30;
  contacts();
  List<Contact>& all = *state->contacts;
  Contact known = contact;
  auto same = std::ranges::find(all, contact.playerId, &Contact::playerId);
  if (same != all.end()) {
    // A contact given without a name is replaced whole by the entry already known. If that has no
    // name either, the friend list is asked below.
    if (known.name.empty()) known = *same;
    all.erase(same);
  }
  if (known.name.empty()) known.name = nameOfFriend(contact.playerId);
  all.insert(all.begin(), known);
  // The oldest contact makes room, but not a friend of whom lines are still unread. Unread lines of a contact
  // who goes no longer count, as nothing shows them any more.
  for (int64_t place = all.size() - 1; place > 0 && all.size() > most; --place) {
    // With 31 contacts the walk starts at place 30, and one removal ends it. Place 0, the contact
    // just added, is never removed. If all the others are friends with unread lines, the list
    // stays longer than 30.
    const int64_t id = all[place].playerId;
    if (ChatManager::unreadCount(id) && isFriend(id)) continue;
    ChatManager::clearUnread(id);
    all.erase(all.begin() + place);
  }
  msg::Contacts kept;
  for (const Contact& each : all) kept.m_list.push_back({each.playerId, each.name, each.head});
  PlayerPrefs::SetString(contactsKey(), normalizedText(msg::Contacts::shape, &kept, "return "));
}

bool hasUnreadTalks() { return ChatManager::unreadCount() > 0; }

void Open(int64_t tab, Callback<> back) { FriendsMainPanel.Open({.tab = tab, .back = std::move(back)}); }
void openTalk(const Contact& contact) {
  addContact(contact);
  FriendsMainPanel.Open({.tab = talksTab, .contactId = contact.playerId});
}

const JumpTarget jump{{functionId}, [](const JumpRequest& to) { Open(friendsTab, to.back); }};

}  // namespace SocialManager

MODULE("ui/SocialPanel/SocialManager", SocialManager, Open, knownAs("RequestPlayerViewData", openPlayer))

}  // namespace layer
