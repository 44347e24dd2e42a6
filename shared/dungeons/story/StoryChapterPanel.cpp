/*
 * Shows the chapter chosen in DungeonWays and opens its dungeons and star boxes. Show loads the
 * dungeon rows, sorted by dungeonsOf, and the drawing functions combine them with progress from
 * StoryDungeonManager. Enabling the panel marks the chapter as the last visited and requests its
 * progress if there is none yet. A change of progress then redraws the title, boxes and rows
 * together.
 */
#include "config/MapAi.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/DungeonPage.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// A chapter of the story: its dungeons, and the boxes for its stars.
class ChapterPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([] { return phrase("FB_Chapter", number()); })},
        {"Stars", says([] { return StoryDungeonManager::chapter(number()).orEmpty().m_starNum; })},
        {"Boxes", rows([] { return stars().size(); }, drawBox)},
        {"List", rows([this] { return dungeons_.size(); }, &ChapterPanel::draw)},
        {"Btn_Ranking", label("FB_Ranking"),
         press([] { StoryDungeonManager::askForChapterRanking(number()); })},
        {"Btn_Quit", quits(&ChapterPanel::quit)},
    };
  }
  void enable() override {
    DungeonManager::marks().lastChapter = number();  // fights lead back to it
    redrawsOn(StoryDungeonManager::changed);
    // Without progress the star count comes from an empty record until the answer arrives. A
    // chapter already known is not requested again.
    if (!StoryDungeonManager::chapter(number())) StoryDungeonManager::askForChapters({number()});
  }
  void quit() {  // to the screen of all chapters if it is open, else to where the player came from
    Close();
    if (!DungeonWays::StoryPanel.isOpen()) DungeonWays::leadBack();
  }

  // The number isn't stored in the panel, but dungeons_ belongs to the chapter that was chosen
  // when Show ran. Whoever changes the choice must call Show again to keep the two in step.
  static int64_t number() { return DungeonWays::chosenChapter(); }
  static const List<int64_t>& stars() { return StoryDungeonManager::chapterRow(number()).Star; }

  static void drawBox(Node box, int64_t index) {
    // The index counts from 0 and boxes from 1, so index 2 is box 3, with its stars in stars()[2].
    const auto state = StoryDungeonManager::boxState(number(), index + 1);
    box.setText(str(stars()[index]));
    // A taken box is as grey as one still out of reach, and the red point marks just those that
    // can be opened now.
    box.setGrey(state != StoryDungeonManager::ready);
    box.setRedPoint(state == StoryDungeonManager::ready);
    box.onPress([index] { DungeonWays::StoryBoxPanel.Open({number(), index + 1}); });
  }

  void draw(Node row, int64_t index) {
    const DungeonBaseNewRow& dungeon = *dungeons_[index];
    const int64_t id = dungeon.ID;
    // The two names follow the order of the fields, not their names: the first marks the selected
    // row, the second the one for a task.
    const auto& [asked, task] = DungeonWays::pointedDungeons();
    row.child("Name").setText(dungeon.DungeonName);
    row.child("Stars").setText(str(StoryDungeonManager::starsOf(id), "/3"));
    row.child("Selected").setActive(id == asked);
    row.child("Task").setActive(id == task);
    // The look depends on isReached, but what a press does depends on whyLocked below.
    row.setGrey(!StoryDungeonManager::isReached(id));
    row.setRedPoint(StoryDungeonManager::conquestReward(id) == StoryDungeonManager::ready);
    // The ID is copied, because the row reference would be left dangling once Show replaces
    // dungeons_.
    row.onPress([id] {
      if (auto why = StoryDungeonManager::whyLocked(id)) CommonNotice::floatText(*why);
      else DungeonWays::openStoryDungeon(id);
    });
  }

  List<LookupResult<DungeonBaseNewRow>> dungeons_;

 public:
  void Show(const DungeonWays::StoryChapterVisit& shown) {
    // The list is filled before the trigger is looked at, so the chapter is complete behind a
    // dungeon that opens at once.
    dungeons_ = dungeonsOf(MapAi::storyMap, number());
    if (shown.openedByTrigger.take())
      DungeonWays::openStoryDungeon(DungeonWays::pointedDungeons().askedDungeon);
  }
};

}  // namespace

SCREEN(DungeonWays::StoryChapterPanel, ChapterPanel)

}  // namespace layer
