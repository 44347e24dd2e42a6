/*
 * Shows the gains of a finished run and leads the player out. The button, the Esc key and the end
 * of the countdown all go through leave(). Show() stores the result that the controls read and
 * starts the countdown.
 */
#include "shared/dungeons/RunEndPanel.h"

#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

Controls RunEndPanel::controls() {
  return {
      {"resultText", label("AutoExport2041")},
      {"Times", showsWhile([this] { return end_.times > 1; }),
       says([this] { return ScriptCallHost::phrase("BJRQText155", CommonUI::shortAmount(end_.times)); })},
      {"Scroll/IconGrid", itemCells([this] { return end_.gains; })},
      {"ComUI_Btn_big_dark", label("WildAuto_Desc37"), press(&RunEndPanel::leave)},
      {"TimeText", showsWhile(&RunEndPanel::leavesSoon),
       countsDown("Barlogs_Desc2", &RunEndPanel::secondsLeft, Node::Timer::seconds, &RunEndPanel::leave)},
  };
}

bool RunEndPanel::onEscKeyDown() {
  leave();
  return true;
}
void RunEndPanel::awake() {
  const Node title = child("resultText"), place = child("vfx");
  effect_.playBehind(title, place, scene().chain());
}
void RunEndPanel::Show(const RunEnd& end) {
  // Kept as a copy, because the controls read it each time they draw, when the caller's object may
  // be gone.
  end_ = end;
  leaveIn(double(ScriptCallHost::GetGlobalSetupParam("Common_QuitTime", 30)));
}

}  // namespace layer
