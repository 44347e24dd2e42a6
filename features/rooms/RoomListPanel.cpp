/*
 * Lists the open team dungeons and the rooms that the server reports for the chosen one. A choice
 * goes into dungeon_ and sends a request; the reply fills rooms_ and redraws. The refresh button
 * and the listChanged event ask again in the same way. Joining, creating and the reward setting
 * are left to RoomManager.
 */
#include "features/rooms/RoomManager.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/story/StoryDungeonManager.h"

namespace layer {

using namespace RoomManager;
using StoryDungeonManager::teamDungeons;

namespace {

// The team dungeons that are open to the player, and the rooms for the chosen one.
class Panel final : public PanelScript {
  // While rooms_ has no value the reply is still due, and neither rooms nor the text about their
  // absence appear. That text needs a reply with an empty list.
  Controls controls() override {
    return {
        {"Title", label("Squard_Title")},
        {"Dungeons", rows([] { return teamDungeons().size(); }, &Panel::drawDungeon)},
        {"Text_NoRooms", label("Squard_NoRooms"),
         showsWhile([this] { return rooms_ && rooms_->m_roomList.empty(); })},
        {"Rooms", rows([this] { return rooms_.value_or(Rooms()).m_roomList.size(); }, &Panel::drawRoom)},
        {"Btn_Refresh", label("organize_team11"), press(&Panel::askForRooms)},
        {"Btn_Create", label("Squard_Create"), press([this] { openCreateRoom(dungeon_); }),
         showsWhile([this] { return dungeon_ != 0; })},
        {"Toggle_Award", onWhile(joinsForReward), toggles(setJoinsForReward)},
        {"Toggle_Award/Text", label("Squard_Award")},
        {"Btn_Quit", press(&Panel::Back)},
    };
  }
  void drawDungeon(Node row, int64_t index) {
    const int64_t id = teamDungeons()[index].m_dungeonID;
    row.setText(DungeonBaseNewData.Get(id).orEmpty().DungeonName);
    row.child("Selected").setActive(id == dungeon_);
    row.onPress([=, this] { choose(id); });
  }
  void drawRoom(Node row, int64_t index) {
    const auto& room = rooms_->m_roomList[index];
    row.child("Name").setText(Markup::safe(room.m_masterName));
    row.child("Players").setText(str(room.m_playerNum, "/", room.m_maxNum));
    // Grey marks a full room, such as 3/3.
    row.setGrey(room.m_playerNum >= room.m_maxNum);
    onPressOnceRead(row, str(room.m_roomID), [id = room.m_roomID] { joinRoom(id); });
  }
  void enable() override {
    on(listChanged, &Panel::askForRooms);
    on(&Panel::GS2U_GetRoomListResult);
    askForRooms();
  }

  void choose(int64_t dungeonId) {
    // Rooms of another dungeon must not stay on view. Choosing the same one again keeps its list
    // until the new reply.
    if (dungeonId != dungeon_) rooms_.reset();
    dungeon_ = dungeonId;
    askForRooms();
    redraw();
  }
  void askForRooms() {
    // With no dungeon chosen yet, as when enable runs with 0, nothing is sent.
    if (dungeon_) send(msg::U2GS_GetRoomList{dungeon_});
  }
  using Rooms = msg::GS2U_GetRoomListResult;
  void GS2U_GetRoomListResult(const Rooms& reply) {
    // After a quick change from one dungeon to another, the first reply would otherwise show its
    // rooms under the second.
    if (!answersMine(&msg::U2GS_GetRoomList::m_dungeonID, dungeon_)) return;
    rooms_ = reply;
    redraw();
  }

  int64_t dungeon_ = 0;
  std::optional<Rooms> rooms_;  // empty until the server has told them for this dungeon

 public:
  void Show(const RoomsVisit& visit) {
    comesBackTo(visit.back);
    // Each visit starts with the reward switched on, whatever was set before.
    setJoinsForReward(true);
    if (visit.dungeonId) choose(visit.dungeonId);
    else if (!teamDungeons().empty()) choose(teamDungeons().back().m_dungeonID);  // the newest
  }
};

}  // namespace

SCREEN(RoomListPanel, Panel)

}  // namespace layer
