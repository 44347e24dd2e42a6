/*
 * Draws the current chapter from three sources: its number from DungeonWays, its dungeons from the
 * table, and stars, boxes and locks from CopyMapManager. Only the list of dungeons is stored, and
 * the rest is read at each drawing. If the chapter's progress isn't known when the panel is
 * enabled, it is requested, and the change redraws the panel.
 */
#include "config/MapAi.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/dungeons/story/Dungeons.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// A chapter of the story: its dungeons, and the boxes for its stars.
class ChapterPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([] { return phrase("FB_Chapter", number()); })},
        {"Stars", says([] { return CopyMapManager::chapter(number()).orEmpty().m_starNum; })},
        {"Boxes", rows([] { return stars().size(); }, drawBox)},
        {"List", rows([this] { return dungeons_.size(); }, &ChapterPanel::draw)},
        {"Btn_Ranking", label("FB_Ranking"),
         press([] { CopyMapManager::U2GS_GetChapterRankInfo(number()); })},
        {"Btn_Quit", quits(&ChapterPanel::quit)},
    };
  }
  void enable() override {
    DungeonManager::marks().FB_CHAPTER = number();  // fights lead back to it
    redrawsOn(CopyMapManager::changed);
    if (!CopyMapManager::chapter(number())) CopyMapManager::U2GS_GetSpecMainCopyMapInfo({number()});
  }
  void quit() {  // to all chapters, if they still show
    Close();
    if (!DungeonWays::PlotMainPanel.isOpen()) DungeonWays::leadBack();
  }

  // Read anew at each call, whereas dungeons_ is filled in Show. Show has to run again when the
  // chapter changes, or the title and the list would disagree.
  static int64_t number() { return DungeonWays::chapter(); }
  static const List<int64_t>& stars() { return CopyMapManager::chapterRow(number()).Star; }

  static void drawBox(Node box, int64_t index) {
    // Box numbers start at 1: the row at index 0 is box 1 and shows stars()[0].
    const auto state = CopyMapManager::boxState(number(), index + 1);
    box.setText(str(stars()[index]));
    // Grey covers both a box that is already taken and one not yet earned.
    box.setGrey(state != CopyMapManager::ready);
    box.setRedPoint(state == CopyMapManager::ready);
    box.onPress([index] { DungeonWays::FBRewardPanel.Open({number(), index + 1}); });
  }

  void draw(Node row, int64_t index) {
    const DungeonBaseNewRow& dungeon = *dungeons_[index];
    const int64_t id = dungeon.ID;
    // Bound by position, so the names depend on the order of the fields in what pointed() returns.
    const auto& [asked, task] = DungeonWays::pointed();
    row.child("Name").setText(dungeon.DungeonName);
    row.child("Stars").setText(str(CopyMapManager::starsOf(id), "/3"));
    row.child("Selected").setActive(id == asked);
    row.child("Task").setActive(id == task);
    row.setGrey(!CopyMapManager::isReached(id));
    row.setRedPoint(CopyMapManager::conquestAward(id) == CopyMapManager::ready);
    // Keeps the ID and not the row, so a later press doesn't rely on dungeons_. A grey row can
    // still be pressed: lock decides whether it opens or tells why not.
    row.onPress([id] {
      if (auto why = CopyMapManager::lock(id)) CommonNotice::floatText(*why);
      else DungeonWays::openStoryDungeon(id);
    });
  }

  List<Found<DungeonBaseNewRow>> dungeons_;

 public:
  void Show(const DungeonWays::ChapterShown& shown) {
    dungeons_ = dungeonsOf(MapAi::mainLine, number());
    // When a trigger opened the panel, it goes straight on to the dungeon pointed at.
    if (shown.openedByTrigger.take()) DungeonWays::openStoryDungeon(DungeonWays::pointed().MainLine_ID);
  }
};

}  // namespace

SCREEN(DungeonWays::MainLineMainPanel, ChapterPanel)

}  // namespace layer
