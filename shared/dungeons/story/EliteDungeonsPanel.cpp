/*
 * Lets the player pick an elite dungeon and shows it on a DungeonPage. The choice lives in
 * StoryDungeonManager, so one made through chooseElite before the screen opens is respected. The
 * sorted list is loaded once in awake, and both searches for a default run over it. Changes of
 * progress call show, which settles the choice, passes it to the page and redraws.
 */
#include "config/MapAi.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/DungeonPage.h"
#include "shared/dungeons/story/EliteDungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/start/TimeManager.h"

namespace layer {
namespace {

// Lists the elite dungeons in their order, and shows the chosen one.
class DungeonsPanel final : public PanelScript {
  // The best dungeon is picked in the callback of the request, not at the press. If there is none,
  // best gives 0 and show falls back to the furthest.
  Controls controls() override {
    return {
        {"Btn_Best", label("FB_Best"), press([this] {
           StoryDungeonManager::askForElites({whileHere([this] {
             StoryDungeonManager::chosenElite() = best();
             show();
           })});
         })},
        {"List",
         rows(
             [this] { return dungeons_.size(); },
             [this](Node row, int64_t index) { DungeonWays::addEliteDungeon(dungeons_[index]->ID, row); })}};
  }
  void awake() override { dungeons_ = dungeonsOf(MapAi::eliteDungeon); }
  void enable() override {
    on(StoryDungeonManager::changed, &DungeonsPanel::show);
    TimeManager::askEachDay("EliteCopyPanel", whileHere([] { StoryDungeonManager::refreshElites(); }));
    show();
  }
  void show() {
    // A reference, so the default found here is stored as the choice. 0 means that nothing is
    // chosen, and it stays 0 if the list is empty.
    int64_t& id = StoryDungeonManager::chosenElite();
    if (!id) id = furthest();
    dungeon_.show(id);
    redraw();
  }

  int64_t best() const {  // the last unlocked dungeon that has runs left today, or 0
    int64_t id = 0;
    // The highest ID wins, wherever it stands in the list: of 11 and 14, the result is 14. A
    // dungeon without progress is passed over.
    for (const auto& dungeon : dungeons_)
      if (const auto reached = StoryDungeonManager::progress(dungeon->ID);
          EliteDungeonManager::isUnlocked(dungeon->ID) && reached &&
          reached->m_selfFightCount < dungeon->MaxTime)
        id = std::max(id, dungeon->ID);
    return id;
  }
  int64_t furthest() const {  // the last unlocked dungeon, or the first of all
    int64_t id = dungeons_.empty() ? 0 : dungeons_[0]->ID;
    // Follows the order of the list and doesn't stop at a locked dungeon, so a later unlocked one
    // still wins.
    for (const auto& dungeon : dungeons_)
      if (EliteDungeonManager::isUnlocked(dungeon->ID)) id = dungeon->ID;
    return id;
  }

  List<LookupResult<DungeonBaseNewRow>> dungeons_;
  DungeonPage dungeon_{*this, "Dungeon"};
};

}  // namespace

SCREEN(EliteDungeonManager::EliteDungeonsPanel, DungeonsPanel)

}  // namespace layer
