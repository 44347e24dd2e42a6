/*
 * Shows the result of a date on two screens: a backdrop that plays an effect and a sound when it
 * starts, and a panel with the points and the rewards. Show() stores the result and starts a chain
 * of delayed calls, each of which uncovers one more reward cell. The exit button closes both
 * screens and moves the player on from the map.
 */
#include "config/nameOfMap.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

// The end of a date: how close it has brought the two, and its rewards.
namespace {

class Backdrop final : public PanelScript {
  void start() override {
    playOn(child("Icon"), "Prefabs/VFX/UI/HD/UI_baitang_yuehuejieshu");
    SFXManager::Play2DSound("Sounds/UI/shegnli");
  }
};

class ResultPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text1", says([this] { return phrase("Yuehui_text20", dating_.points); })},
        {"name", says([] { return nameOfMap(DungeonManager::map().id); })},
        {"Rewards", itemCells([this] { return dating_.items; }),
         Trait{
             .draw =
                 [this](Node rewards) {
                   // Every drawing goes by revealed_, so a redraw neither hides a reward that is
                   // already out nor shows one too early. With revealed_ at 2, places 0 and 1 are
                   // active.
                   for (int64_t place = 0; Node cell : rewards.children())
                     cell.setActive(place++ < revealed_);
                 }}},
        {"exitBtn", label("Date_Leave"), quits([this] {
           // Holds its own copy of the result, because the panel is closed before this can be
           // called.
           auto again = [dating = dating_] { StoryDungeonManager::openDateResult(dating); };
           StoryDungeonManager::DateResultBackdrop.Close();
           Close();
           DungeonManager::goOn([] { DungeonManager::enterOrLeaveMap(); }, again);
         })},
    };
  }
  void disable() override { shines_.end(); }

  // Shows the next reward, and calls itself for the one after it.
  void revealNext() {
    const auto cells = child("Rewards").children();
    // Ends the chain after the last cell, or at once if there are no rewards.
    if (revealed_ >= std::ssize(cells)) return;
    const Node cell = cells[static_cast<size_t>(revealed_++)];
    cell.setActive(true);
    SFXManager::Play2DSound("Sounds/UI/wupinjiazai");
    shines_.show(cell, "Prefabs/VFX/UI/UI_shanguang");
    revealIn(pause);
  }
  void revealIn(int64_t frames) { scene().postCall(frames, whileHere(&ResultPanel::revealNext)); }

  static constexpr int64_t pause = 3;
  int64_t revealed_ = 0;
  Effects shines_;
  StoryDungeonManager::DateResult dating_;

 public:
  void Show(const StoryDungeonManager::DateResult& dating) {
    constexpr int64_t first = 20;
    dating_ = dating;
    // The first reward comes after 20 + 3 = 23 frames, the next ones after 26, 29 and so on.
    revealIn(first + pause);
  }
};

}  // namespace

SCREEN(StoryDungeonManager::DateResultBackdrop, Backdrop)
SCREEN(StoryDungeonManager::DateResultPanel, ResultPanel)

}  // namespace layer
