/*
 * Shows what one star box of a chapter needs and lets the player take it. Show stores the chapter
 * and box, and everything else is read from CopyMapManager at drawing, so a redraw after a change
 * swaps the button for the taken label.
 */
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/CopyMapManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// A box for the stars of a chapter.
class BoxPanel final : public PanelScript {
  // Boxes count from 1 but Star from 0, so box 2 needs Star[1] stars, and shown_.box must be at
  // least 1.
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase("FB_Chapter", shown_.chapter); })},
        {"Text", says([this] {
           return phrase("FB_BoxNeeds", CopyMapManager::chapterRow(shown_.chapter).Star[shown_.box - 1]);
         })},
        {"Taken", label("FB_BoxTaken"), showsWhile([this] { return state() == CopyMapManager::taken; })},
        {"Btn_Get", label("FB_BoxTake"), showsWhile([this] { return state() == CopyMapManager::ready; }),
         press([this] { DungeonManager::U2GS_OpenChapterBox(shown_.chapter, shown_.box); })},
        {"Btn_Quit", press(&BoxPanel::Close)},
    };
  }
  void enable() override { redrawsOn(CopyMapManager::changed); }
  // In any state but ready and taken, neither the button nor the label shows.
  CopyMapManager::Box state() const { return CopyMapManager::boxState(shown_.chapter, shown_.box); }

  DungeonWays::BoxShown shown_;

 public:
  void Show(const DungeonWays::BoxShown& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(DungeonWays::FBRewardPanel, BoxPanel)

}  // namespace layer
