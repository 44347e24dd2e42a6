/*
 * Lists the milestones of the current group, then those that are sold out, and below them the sum
 * of the activated bonuses. While enabled it holds the view slot, through which MilestoneManager
 * has it redrawn when a new list comes. milestones() must run before fillCell(), as it sets the
 * current_ by which each cell tells whether its milestone is reached.
 */
#include "core/str.h"
#include "host/Texts.h"
#include "schema/MilestoneManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/player/MilestoneManager.h"

namespace layer {

using namespace MilestoneManager;

namespace {

class Panel final : public PanelScript, public View {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"name", label("OPEN_DEVE")},
        {"closeBtn/Image", press(&Panel::Close)},
        {"number_Text/Text",
         says([] { return ScriptCallHost::phrase("NUMBEROFACTIVATION", activatedMilestones()); })},
        {"ScrollView/grid", copies("prefabs", &Panel::milestones, &Panel::fillCell)},
        {"bottom/addText", label("PLAYER_ATTRIBUTE")},
        {"bottom/Text", says([] { return bonusText(activeBonus()); })},
    };
  }
  void enable() override { keep(view.take(*this)); }
  void milestonesChanged() override { redraw(); }

  // The group of the current milestone; what is sold out stands at the end, whatever its group.
  std::vector<int64_t> milestones() {
    current_ = currentMilestone();
    // Without a current milestone, 0 is raised to 1, so that the group of milestone 1 is shown.
    int64_t group = ActionHintData.Get(std::max<int64_t>(current_, 1))->Type;
    std::vector<int64_t> shown, last = soldOutMilestones();
    for (const auto& milestone : ActionHintData.rows())
      if (milestone.Type == group && !isSoldOut(milestone.ID)) shown.push_back(milestone.ID);
    // The loop above left these out, so none of them appears twice.
    shown.insert(shown.end(), last.begin(), last.end());
    return shown;
  }

  void fillCell(Node cell, int64_t id) {
    auto milestone = ActionHintData.Get(id);
    bool reached = id <= current_;
    auto inInk = [reached](const std::string& text) {
      return reached ? text : Markup::withColour("grey", text);
    };
    Node icon = cell.child("icon"), level = cell.child("level/Text"), left = cell.child("box_number/Text");
    icon.setTexture(milestone->Picture2);
    icon.setGrey(!reached);
    icon.setRedPoint(reached && waitsForActivation(id));
    // One tap both activates the milestone and opens its goods, without waiting for the reply.
    // Whether it still waits is asked again at the tap, since the list may have changed after the
    // cell was drawn.
    icon.onPress([id, reached] {
      if (reached && waitsForActivation(id)) activateMilestone(id);
      MilestoneGoodsPanel.Open({id, reached});
    });
    level.setText(inInk(str("Lv:", milestone->Level)));
    left.setText(inInk(str(ScriptCallHost::GetStringByName("ActionPanel_text1"), goodsLeft(id))));
    cell.child("over").setActive(isSoldOut(id));
  }

  int64_t current_ = 0;
};

}  // namespace

SCREEN(MilestonesPanel, Panel)

}  // namespace layer
