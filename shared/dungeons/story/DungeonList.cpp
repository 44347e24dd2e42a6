/*
 * Lists the dungeons of one type and enters the one that is pressed. Show() keeps the given
 * DungeonList, and the rows compare their ids with its limits, so ids must rise in the order of
 * play.
 */
#include "shared/dungeons/story/DungeonList.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/story/DungeonPage.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/CommonNotice.h"

namespace layer {
namespace {

// Serves three screens that differ only in the list they are opened with; the aliases below give
// each registration a name of its own.
class Panel : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return ScriptCallHost::phrase(list_.titleKey); })},
        {"List", rows([this] { return dungeons_.size(); }, &Panel::draw)},
        {"Btn_Quit", press(&Panel::Back)},
    };
  }

  void draw(Node row, int64_t index) {
    const DungeonBaseNewRow& dungeon = *dungeons_[index];
    const bool isOpen = dungeon.ID <= list_.furthest;
    row.child("Name").setText(dungeon.DungeonName);
    row.child("Passed").setActive(dungeon.ID <= list_.passed);
    row.child("Selected").setActive(dungeon.ID == list_.chosen);
    row.setGrey(!isOpen);
    row.onPress([id = dungeon.ID, isOpen] {
      auto lacks = StoryDungeonManager::missingLevels(id);
      // Replaces any text about missing levels, so a dungeon beyond the limit is refused even if
      // the player's level is high enough.
      if (!isOpen) lacks = ScriptCallHost::phrase("NewMiaoShuDesc23");
      if (lacks.empty()) StoryDungeonManager::enterDungeon(id);
      else CommonNotice::floatText(lacks);
    });
  }

  DungeonList list_;
  List<LookupResult<DungeonBaseNewRow>> dungeons_;

 public:
  void Show(const DungeonList& list) {
    list_ = list;
    dungeons_ = dungeonsOf(list.type);
    comesBackTo(list.back);
  }
};
using Artifacts = Panel;
using Havoc = Panel;
using Treasures = Panel;

}  // namespace

SCREEN(ArtifactDungeonsPanel, Artifacts)
SCREEN(HavocDungeonsPanel, Havoc)
SCREEN(TreasureDungeonsPanel, Treasures)

}  // namespace layer
