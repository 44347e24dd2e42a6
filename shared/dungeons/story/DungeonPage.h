#pragma once
#include "config/Table.h"
#include "schema/DungeonManager.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Page.h"

namespace layer {

// The dungeons of a type (DungeonBaseNew), all or those of one chapter, in their order.
List<LookupResult<DungeonBaseNewRow>> dungeonsOf(int64_t type, int64_t chapter = 0);

// Adds a row for each star of a dungeon, with its condition. The stars that the player has won are lit.
void showStarConditions(Node parent, int64_t dungeonId);

// Shows a dungeon of the story or an elite one: what it asks for and gives, and buttons to enter or sweep it.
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
  std::string whyNotReady() const;  // why the player may not enter it yet; "": they may
  bool canRunOrSays() const;        // if not, the player reads why, and is offered energy if that is missing
  void challenge();
  void sweep();
  int64_t runsToSweep() const;
  void sweepSeveral(int64_t runs) const;
  void reset();

  int64_t id_ = 0;
};

}  // namespace layer
