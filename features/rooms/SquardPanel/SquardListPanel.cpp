/*
 * Lists the team dungeons and keeps one of them chosen for creating a room. Show sets the first
 * choice, a press on a row replaces it, and the create button passes it on.
 */
#include "features/dungeons/story/CopyMapManager.h"
#include "features/rooms/SquardManager.h"
#include "schema/FBManager.h"
#include "screens/PanelScript.h"

using namespace SquardManager;
using CopyMapManager::teamDungeons;

namespace {

// The team dungeons that are open to the player; the owner of a room chooses among them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("Squard_Title")},
        {"Dungeons", rows([] { return teamDungeons().size(); }, &Panel::drawDungeon)},
        {"Btn_Create", label("Squard_Create"), press([this] { OpenCreateSquardPanel(dungeon_); }),
         showsWhile([this] { return dungeon_ != 0; })},
        {"Btn_Quit", press(&Panel::Back)},
    };
  }
  void drawDungeon(Node row, int64_t index) {
    const int64_t id = teamDungeons()[index].m_dungeonID;
    row.setText(DungeonBaseNewData.Get(id).orEmpty().DungeonName);
    row.child("Selected").setActive(id == dungeon_);
    row.onPress([=, this] {
      // The whole panel is redrawn, as the row chosen before must lose its mark too.
      dungeon_ = id;
      redraw();
    });
  }

  int64_t dungeon_ = 0;

 public:
  void Show(const RoomsVisit& visit) {
    comesBackTo(visit.back);
    // A dungeon named by the visit wins over the last one in the list. With neither, dungeon_
    // stays as it was, and at 0 the create button is hidden.
    if (visit.dungeonId) dungeon_ = visit.dungeonId;
    else if (!teamDungeons().empty()) dungeon_ = teamDungeons().back().m_dungeonID;  // the newest
  }
};

}  // namespace

SCREEN(SquardListPanel, Panel)
