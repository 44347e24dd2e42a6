/*
 * Puts a DungeonPage on a screen of its own: enabling it records the chosen chapter and sets where
 * leaving leads, and Show passes the dungeon's id on to the page.
 */
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/DungeonPage.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Panel::Back)}}; }
  void enable() override {
    DungeonManager::marks().lastChapter = DungeonWays::chosenChapter();  // the fight leads back to it
    comesBackTo(DungeonWays::leadBackFromDungeon);
  }

  DungeonPage dungeon_{*this, "Dungeon"};

 public:
  void Show(int64_t dungeonId) { dungeon_.show(dungeonId); }
};

}  // namespace

SCREEN(DungeonWays::StoryDungeonPanel, Panel)

}  // namespace layer
