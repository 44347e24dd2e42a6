#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/List.h"
#include "host/Callback.h"
#include "schema/RoomManager.h"
#include "screens/Screen.h"

// Rooms in which players gather for a team dungeon or the battle of a festival. Other fights, such as duels
// in teams, have rooms of their own (FightRoom).
namespace layer::RoomManager {

// Events
inline constexpr std::string_view inviteSubmitted = "ioc_InviteSubmit", listChanged = "ioc_refreshsquardlist";
List<int64_t> playersOf(const Value& submitted);  // the ids that inviteSubmitted hands over

// An invitation to any room. It can be answered once, for half a minute.
class Invitation {
 public:
  void setNews(const msg::RoomInvitation& news);
  void markUsed();
  double secondsLeft() const;  // 0 or less: there is none
  const msg::RoomInvitation& news() const { return news_; }

 private:
  msg::RoomInvitation news_;
  double until_ = 0;
};

// A room that the player is in, or none.
struct JoinedRoom {
  std::optional<msg::GS2U_RoomShortInfo> info = {};
  List<int64_t> ready = {};  // ids of the players who are ready

  LookupResult<msg::GS2U_RoomShortInfo> current() const { return info ? &*info : nullptr; }
  bool isReady(int64_t playerId) const { return contains(ready, playerId); }
  void apply(const msg::GS2U_RoomShortInfo& news);  // in another room nobody is ready yet
  void apply(const msg::RoomPlayer& player);
  void apply(const msg::GS2U_RoomPlayerStateList& states);
  void removePlayer(int64_t playerId);
};

Invitation& invitation();  // to a room for a team dungeon

// The player's room for a team dungeon or a festival's battle, or none. Its master is the first in it.
LookupResult<msg::GS2U_RoomShortInfo> room();
bool isMaster();
bool isReady(int64_t playerId);
inline constexpr std::string_view changed = "Squard_Changed";

enum ReadyState : int64_t { waits = 1, ready };  // the server's numbers for a player in a room
void callToReady();                              // for the master: asks all others whether they are ready

// Opens the player's room; without one, the list of rooms for this dungeon. 0: for the newest one.
void openRooms(int64_t dungeonId = 0, Callback<> back = {});
void openCreateRoom(int64_t dungeonId);
inline constexpr int64_t festival = 16;  // the `kind` of a room for the battle of a festival
void joinRoom(int64_t roomId, int64_t kind = 0);
// Whether joining a room spends one of the day's runs for its reward. Otherwise the player helps for hearts.
bool joinsForReward();
void setJoinsForReward(bool uses);
void leaveRoom();
void changeReady();  // the master asks the others instead
void openBuyRuns();  // sells further runs with a reward
bool canBefriend();
void openBefriend();  // asks whether to send all strangers in the room a request to become friends

void openRoomInvite();  // lets the player choose whom to invite into their room
void invite(const List<int64_t>& playerIds);

// Whom to invite into a room; "ioc_InviteSubmit" then brings the players that were chosen.
struct Invitees {
  List<msg::RoomInvitee> friends = {}, guild = {};
  List<int64_t> inRoom = {};
};
inline const Screen<Invitees> RoomInviteesPanel{
    .path = "ui/FBPanel/SquardPanel/SquardInviteFriendsPanel", .chain = Chains::roomScreens + 1, .layer = 2};
inline const Screen<> DungeonRoomPanel{
    .path = "ui/FBPanel/SquardPanel/SquardPanel", .name = "Squardpanel", .chain = Chains::roomScreens + 1};
struct RoomsVisit {
  int64_t dungeonId = 0;
  Callback<> back = {};
};
inline const Screen<RoomsVisit> RoomListPanel{
    .path = "ui/FBPanel/SquardPanel/SquardListPanel", .chain = Chains::roomScreens, .later = true};
// The room for a festival's battle.
inline const Screen<> FestivalRoomPanel{
    .path = "ui/TimedBattle/TimedSquardPanel", .chain = Chains::roomScreens + 1};

// A question, and what runs if the player agrees.
struct RoomQuestion {
  std::string text = {};
  Callback<> sure = {};
};
inline const Screen<RoomQuestion> MasterGoneQuestion{
    .path = "ui/FBPanel/SquardPanel/LeaderGoneWarning", .chain = Chains::roomScreens, .layer = 2};
inline const Screen<RoomQuestion> DungeonAdviceQuestion{
    .path = "ui/FBPanel/SquardPanel/SquardWarning", .chain = Chains::roomScreens + 6, .layer = 1};
inline const Screen<RoomQuestion> CreateRoomQuestion{
    .path = "ui/FBPanel/SquardPanel/CreatSquardPanel", .chain = Chains::roomScreens + 1, .layer = 1};
inline const Screen<RoomQuestion> BefriendRoomQuestion{
    .path = "ui/FBPanel/SquardPanel/SquardAddFriend", .chain = Chains::roomScreens + 7, .layer = 3};

}  // namespace layer::RoomManager
