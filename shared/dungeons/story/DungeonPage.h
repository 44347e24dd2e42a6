#pragma once
#include "config/Table.h"
#include "schema/DungeonManager.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Page.h"

namespace layer {

// Of a kind, or of one of its chapters, in their order.
List<LookupResult<DungeonBaseNewRow>> dungeonsOf(int64_t type, int64_t chapter = 0);

// A row for each of its stars; those that the player has already won are lit.
void showStarConditions(Node parent, int64_t dungeonId);

// A dungeon of the story or an elite one: what it asks for and gives, and the ways to run it.
class DungeonPage final : public Page {
 public:
  DungeonPage(Page& owner, std::string_view path) : Page(owner, path) { turnOn(true); }
  void show(int64_t dungeonId) {
    id_ = dungeonId;
    redraw();
  }

 private:
  Controls controls() override;
  void enable() override;

  const DungeonBaseNewRow& row() const { return DungeonBaseNewData.Get(id_).orEmpty(); }
  bool isElite() const;
  std::string whyNotReady() const;  // that the player may enter it; nothing: they may
  bool canRun() const;              // else the player is told why not, and helped on
  void challenge();
  void sweep();
  int64_t runsToSweep() const;
  void sweepSeveral(int64_t runs) const;
  void reset();

  int64_t id_ = 0;
};

}  // namespace layer
