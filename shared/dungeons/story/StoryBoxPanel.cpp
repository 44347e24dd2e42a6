/*
 * Offers the reward that a chapter gives for enough stars. The panel remembers only which chapter
 * and box it was opened for. Whether the box can be taken is asked of StoryDungeonManager at each
 * drawing, and pressing the button sends the request without closing the panel, so the later
 * change of progress shows in place.
 */
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/StoryDungeonManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// A box that a chapter gives for a number of stars: what it asks for, and the button that opens it.
class BoxPanel final : public PanelScript {
  // The box number is one more than its index in Star: box 1 reads Star[0]. A box below 1 must not
  // be passed in.
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase("FB_Chapter", shown_.chapter); })},
        {"Text", says([this] {
           return phrase("FB_BoxNeeds", StoryDungeonManager::chapterRow(shown_.chapter).Star[shown_.box - 1]);
         })},
        {"Taken", label("FB_BoxTaken"), showsWhile([this] { return state() == StoryDungeonManager::taken; })},
        {"Btn_Get", label("FB_BoxTake"), showsWhile([this] { return state() == StoryDungeonManager::ready; }),
         press([this] { DungeonManager::openChapterBox(shown_.chapter, shown_.box); })},
        {"Btn_Quit", press(&BoxPanel::Close)},
    };
  }
  void enable() override { redrawsOn(StoryDungeonManager::changed); }
  // Decides between the button and the label. A box that is neither ready nor taken shows just the
  // stars it needs.
  StoryDungeonManager::Box state() const { return StoryDungeonManager::boxState(shown_.chapter, shown_.box); }

  DungeonWays::ChapterBox shown_;

 public:
  void Show(const DungeonWays::ChapterBox& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(DungeonWays::StoryBoxPanel, BoxPanel)

}  // namespace layer
