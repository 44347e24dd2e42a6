/*
 * Lists the story's chapters with their stars and red points, and offers the ways to neighbouring
 * dungeon screens. Enabling it asks the server for the story and listens for
 * StoryDungeonManager::changed, so the rows first show what is already known and are redrawn with
 * the answer.
 */
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/PromotionTag.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRequests.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/hub/TreasureDungeons.h"
#include "shared/dungeons/story/StoryDungeonManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// All chapters of the story.
class PlotPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("FB_Story")},
        {"List", rows([] { return StoryDungeonManager::chapterRow(1).MaxOder; }, &PlotPanel::draw)},
        {"Btn_Best", label("FB_Best"), press(DungeonWays::openBestDungeon),
         showsWhile([] { return bool(DungeonBaseNewData.Get(DungeonWays::bestDungeon())); })},
        {"Btn_Box", label("FB_Box"), press(DungeonWays::openStoryBox),
         showsWhile([] { return DungeonWays::chapterWithBox() != 0; })},
        {"Btn_Secret", label("DemonMain_Title"),
         press([this] { leaveFor(DungeonManager::openSecretDungeons); })},
        {"Btn_Treasures", label("FB_Treasures"), press([this] { leaveFor(openTreasures); })},
        {"Btn_Quit", press(&PlotPanel::Back)},
    };
  }
  void enable() override {
    comesBackTo(DungeonWays::leadBack);
    // Set up before the request below, so that the answer finds the screen listening.
    redrawsOn(StoryDungeonManager::changed);
    StoryDungeonManager::askForStory();
    const WayBack around = wayBack();
    PromotionCenterManager::showTag(
        child("PromotionTag"), PromotionCenterManager::story, around.leave, around.back);
  }

  // The way back is taken while this screen is still there, then the screen is left, and the other
  // feature receives the callback that returns here.
  void leaveFor(void (*other)(Callback<> back)) {
    const WayBack around = wayBack();
    around.leave();
    other(around.back);
  }
  static void openTreasures(Callback<> back) { TreasureDungeons::openScreen(std::move(back)); }

  // Rows count from 0, chapters from 1. A chapter that the player hasn't reached is grey and has
  // no stars, but can still be pressed. With 13 stars won and a last `Star` entry of 18, the row
  // reads 13/18.
  static void draw(Node row, int64_t index) {
    const int64_t number = index + 1;
    auto chapter = StoryDungeonManager::chapter(number);
    const auto& stars = StoryDungeonManager::chapterRow(number).Star;
    row.child("Name").setText(phrase("FB_Chapter", number));
    row.child("Stars").setText(chapter && !stars.empty() ? str(chapter->m_starNum, "/", stars.back()) : "");
    row.setGrey(!chapter);
    row.setRedPoint(
        contains(StoryDungeonManager::chaptersWithConquestReward(), number) ||
        contains(StoryDungeonManager::chaptersWithBox(), number));
    row.onPress([number] { DungeonWays::showChapter(number); });
  }
};

}  // namespace

SCREEN(DungeonWays::StoryPanel, PlotPanel)

}  // namespace layer
