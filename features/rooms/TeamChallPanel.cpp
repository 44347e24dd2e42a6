/*
 * Shows the team dungeons and opens the rooms of the chosen one. The choice isn't kept in the
 * panel: chosen() reads it from the marks of DungeonManager, so the button and the marked row
 * follow it at each redraw.
 */
#include "features/rooms/RoomManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/dungeons/story/DungeonList.h"
#include "shared/dungeons/story/Dungeons.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// The dungeons for teams. Their players gather in rooms.
class TeamPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("FB_Teams")},
        {"List", rows([this] { return dungeons_.size(); }, &TeamPanel::draw)},
        {"Btn_Rooms", label("FB_Rooms"), press([] { RoomManager::openRooms(chosen()); }),
         showsWhile([] { return chosen() != 0; })},
        {"Btn_Quit", press(&TeamPanel::Back)},
    };
  }
  // The list is gathered here alone. CopyMapManager::changed redraws the rows but doesn't gather
  // them again.
  void awake() override { dungeons_ = dungeonsOf(teamDungeons); }
  void enable() override { redrawsOn(CopyMapManager::changed); }

  // 0 means that no dungeon is chosen, which hides the rooms button.
  static int64_t chosen() { return DungeonManager::marks().m_TeamID_aID; }
  void draw(Node row, int64_t index) {
    DungeonWays::showTeamDungeon(dungeons_[index]->ID, row);
    row.child("Selected").setActive(dungeons_[index]->ID == chosen());
  }

  List<Found<DungeonBaseNewRow>> dungeons_;
};

}  // namespace

SCREEN(DungeonWays::TeamChallPanel, TeamPanel)

}  // namespace layer
