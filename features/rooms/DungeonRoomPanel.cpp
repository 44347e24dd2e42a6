/*
 * Shows the room that the player is in and lets them get ready, invite, befriend, kick or leave.
 * The panel keeps no data of its own: the controls read RoomManager's room each time they are
 * drawn, and its event `changed` makes them do so. When that event finds no room any more, the
 * panel closes itself. One class serves two screens, and the map of the room decides whether the
 * parts about limited runs are shown.
 */
#include "config/MapAi.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/rooms/RoomManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/looks/HeadManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using namespace RoomManager;

namespace {

int64_t myId() { return PlayerInfo::me().id; }
const msg::GS2U_RoomShortInfo& roomInfo() { return room().orEmpty(); }  // empty until the server has told
bool isFestival() { return roomInfo().m_mapAI == MapAi::festivalBattle; }

// The room in which players gather for a team dungeon, or a festival's battle.
class RoomPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([] { return DungeonBaseNewData.Get(roomInfo().m_dungeonID).orEmpty().DungeonName; })},
        {"Players/Player", hidden()},
        {"Players",
         copies(
             "Players/Player", []() -> const auto& { return roomInfo().m_playerList; }, drawPlayer)},
        {"Btn_Ready", says([] {
           // The master is tested first, so they see the call to the others whatever their own
           // ready state is.
           return ScriptCallHost::phrase(
               isMaster()        ? "Squard_Call"
               : isReady(myId()) ? "Squard_Wait"
                                 : "Squard_Ready");
         }),
         press(changeReady), restsOnceChanged([] { return isReady(myId()); })},
        {"Btn_Invite", label("Squard_Invite"), press(openRoomInvite),
         showsWhile([] { return roomInfo().m_playerList.size() < roomInfo().m_maxNum; })},
        {"Btn_AddFriends", label("Squard_AddFriends"), press(openBefriend), showsWhile(canBefriend)},
        {"Text_Runs", showsWhile([] { return !isFestival(); }), says([] {
           return ScriptCallHost::phrase("Squard_Runs", ServerValueManager::info().teamDungeonEntriesLeft);
         })},
        {"Btn_BuyRuns", label("Squard_BuyRuns"), press(openBuyRuns),
         showsWhile([] { return !isFestival(); })},
        {"Btn_Quit", quits(leaveRoom), restsOnceUncovered()},
    };
  }

  static void drawPlayer(Node node, const msg::RoomPlayer& player) {
    const int64_t id = player.m_playerID;
    HeadManager::createHead(node.child("Head"), player.m_headID, player.m_useCareer, player.m_frame);
    node.child("Text_Name").setText(ChatManager::safe(player.m_playerName));
    node.child("Text_Level").setText(player.m_level);
    node.child("Text_Atk").setText(player.m_battle_value);
    node.child("Master").setActive(id == roomInfo().m_masterID);
    node.child("Ready").setActive(isReady(id));
    Node kick = node.child("Btn_Kick");
    // Only the master sees the button, and not on their own row.
    kick.setActive(isMaster() && id != myId());
    kick.child("Text").setText(ScriptCallHost::phrase("Squard_Kick"));
    // The press carries a copy of the id, so it doesn't depend on the list, which may have changed
    // by then.
    onPressOnceRead(kick, str(id), [=] { send(msg::U2GS_KickRoomPlayer{id}); });  // the next player moves up
  }

  void awake() override {
    on(&RoomPanel::GS2U_DisbandRoom);
    on(changed, [this] {
      if (room()) return redraw();
      // Has to be asked before Close(), after which the panel is no longer shown.
      const bool isHere = isShown();
      Close();
      // A panel that was covered closes quietly, so the list doesn't push itself over what the
      // player is looking at.
      if (isHere)
        ScriptCallHost::TryShowUIScene(RoomListPanel.name);  // from which the player came, if it is hidden
    });
  }
  void enable() override {
    // Heard only from here on because the chosen players come from a screen opened over this one;
    // disable() closes that screen again.
    on(RoomManager::inviteSubmitted, [](const Value& chosen) { invite(playersOf(chosen)); });
  }
  void disable() override {
    RoomInviteesPanel.Close();  // nobody would hear whom the player chooses
    BefriendRoomQuestion.Close();
  }
  void GS2U_DisbandRoom(const msg::GS2U_DisbandRoom& news) {
    // News of a room for another kind of fight is ignored. The panel isn't closed here: that
    // happens through `changed`, once room() is empty.
    if (room() && news.m_mapAI == roomInfo().m_mapAI) openRooms();  // the server answers that it is gone
  }
};
using FestivalRoom = RoomPanel;

}  // namespace

SCREEN(DungeonRoomPanel, RoomPanel)
SCREEN(FestivalRoomPanel, FestivalRoom)

}  // namespace layer
