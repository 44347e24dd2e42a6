/*
 * Shows the team dungeons, marks the last one the player used and opens its rooms. That dungeon
 * comes from the marks of DungeonManager at each redraw, while the list itself stays in the panel.
 */
#include "features/rooms/RoomManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/DungeonList.h"
#include "shared/dungeons/story/DungeonPage.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// The dungeons for teams. Their players gather in rooms.
class DungeonsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("FB_Teams")},
        {"List", rows([this] { return dungeons_.size(); }, &DungeonsPanel::draw)},
        {"Btn_Rooms", label("FB_Rooms"), press([] { RoomManager::openRooms(chosen()); }),
         showsWhile([] { return chosen() != 0; })},
        {"Btn_Quit", press(&DungeonsPanel::Back)},
    };
  }
  // Filled once for the panel's redraws: StoryDungeonManager::changed draws these same entries
  // anew, with fresh marks.
  void awake() override { dungeons_ = dungeonsOf(teamDungeons); }
  void enable() override { redrawsOn(StoryDungeonManager::changed); }

  // While this is 0 no rooms can be opened, as the button for them is hidden.
  static int64_t chosen() { return DungeonManager::marks().lastTeamDungeon; }
  void draw(Node row, int64_t index) {
    DungeonWays::showTeamDungeon(dungeons_[index]->ID, row);
    row.child("Selected").setActive(dungeons_[index]->ID == chosen());
  }

  List<LookupResult<DungeonBaseNewRow>> dungeons_;
};

}  // namespace

SCREEN(DungeonWays::TeamDungeonsPanel, DungeonsPanel)

}  // namespace layer
