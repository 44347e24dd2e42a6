/*
 * Lists the story's chapters and leads from there to the best dungeon, to boxes and to other
 * dungeon screens. The number of rows comes from the table, so chapters without progress are
 * listed too, in grey. Each time the panel is enabled it asks for the story's progress, and
 * redraws when that changes.
 */
#include "host/Texts.h"
#include "schema/FBManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/PromotionTag.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/FBProg/FBProg.h"
#include "shared/dungeons/FBRequests.h"
#include "shared/dungeons/hub/FaBaoManager.h"
#include "shared/dungeons/story/CopyMapManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// All chapters of the story.
class PlotPanel final : public PanelScript {
  // The row of chapter 1 tells how many chapters to list: a MaxOder of 3 draws the indexes 0 to 2,
  // which are chapters 1 to 3.
  Controls controls() override {
    return {
        {"Title", label("FB_Story")},
        {"List", rows([] { return CopyMapManager::chapterRow(1).MaxOder; }, &PlotPanel::draw)},
        {"Btn_Best", label("FB_Best"), press(FBProg::openBestDungeon),
         showsWhile([] { return bool(DungeonBaseNewData.Get(FBProg::bestDungeon())); })},
        {"Btn_Box", label("FB_Box"), press(FBProg::openStoryBox),
         showsWhile([] { return FBProg::chapterWithBox() != 0; })},
        {"Btn_Secret", label("DemonMain_Title"),
         press([this] { leaveFor(FBManager::U2GS_GetSecretDungeonInfo); })},
        {"Btn_Treasures", label("FB_Treasures"), press([this] { leaveFor(openTreasures); })},
        {"Btn_Quit", press(&PlotPanel::Back)},
    };
  }
  void enable() override {
    comesBackTo(FBProg::leadBack);
    // Subscribed before the request goes out, so a change that the answer brings is not missed.
    redrawsOn(CopyMapManager::changed);
    CopyMapManager::U2GS_GetMainCopyMapInfo();
    const WayBack around = wayBack();
    PromotionCenterManager::showTag(
        child("PromotionTag"), PromotionCenterManager::story, around.leave, around.back);
  }

  void leaveFor(void (*other)(Callback<> back)) {
    // The way back is taken before leaving, and its second half goes to the other screen, which
    // can then return the player here.
    const WayBack around = wayBack();
    around.leave();
    other(around.back);
  }
  static void openTreasures(Callback<> back) { FaBaoManager::openPanel(std::move(back)); }

  static void draw(Node row, int64_t index) {
    const int64_t number = index + 1;
    auto chapter = CopyMapManager::chapter(number);
    const auto& stars = CopyMapManager::chapterRow(number).Star;
    row.child("Name").setText(phrase("FB_Chapter", number));
    // The last entry of Star is the total shown: 7 stars with the steps 5, 10 and 15 read 7/15.
    // The test for an empty list must come before back().
    row.child("Stars").setText(chapter && !stars.empty() ? str(chapter->m_starNum, "/", stars.back()) : "");
    row.setGrey(!chapter);
    row.setRedPoint(
        contains(CopyMapManager::chaptersWithStarBox(), number) ||
        contains(CopyMapManager::chaptersWithOwnBox(), number));
    row.onPress([number] { FBProg::showChapter(number); });
  }
};

}  // namespace

SCREEN(FBProg::PlotMainPanel, PlotPanel)

}  // namespace layer
