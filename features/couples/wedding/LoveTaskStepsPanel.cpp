/*
 * Lists the love task steps with their places and done marks, and offers the way to the step after
 * the last finished one. The rows take their state from LoveTaskManager, so a sync message from
 * the server just redraws them.
 */
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/models/ModelManager.h"

namespace layer {

using namespace LoveTaskManager;
using ScriptCallHost::phrase;

namespace {

// Lists the three steps, and leads to the next one.
class StepsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&StepsPanel::Close)},
        {"Step", hidden()},
        {"Steps", copies(
                      "Step", [] { return List<int64_t>{1, 2, 3}; }, &StepsPanel::draw)},
    };
  }
  void awake() override { on(CoupleManager::parted, &StepsPanel::Close); }
  void enable() override { on(&StepsPanel::GS2U_SyncLoveTaskStep); }
  void GS2U_SyncLoveTaskStep(const msg::GS2U_SyncLoveTaskStep&) { redraw(); }
  void draw(Node row, int64_t step) {
    // With no step finished (0) the button is in row 1; with 3 finished, 4 matches no row and the
    // button is gone.
    const bool isNext = step == loveTaskStep() + 1;
    row.child("Place").setText(placeOf(step));
    row.child("Done").setActive(isStepDone(step));
    row.child("Btn_Go").setActive(isNext);
    row.child("Btn_Go/Text").setText(phrase("map_transfer_to"));
    // The step is captured by value, because the press comes long after draw() has returned.
    row.child("Btn_Go").onPress(whileHere([this, step] {
      Close();
      walkToTask(step);
    }));
  }
};

}  // namespace

SCREEN(LoveTaskStepsPanel, StepsPanel)

}  // namespace layer
