/*
 * Fits InspireScreen to the guided fight by taking its counts from GuidedInspireManager. A
 * purchase only raises the local count, then tells the player and the guide and redraws.
 */
#include "core/eventHub.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/dungeons/group/InspireScreen.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// The screen of a guided fight, in which inspiration is free.
class Panel final : public InspireScreen {
  Controls controls() override {
    Controls all = InspireScreen::controls();
    all.push_back({"Tog_Auto", hidden()});
    return all;
  }

  int64_t bought(int64_t column) const override { return GuidedInspireManager::timesInspired(column); }
  std::string merged() const override { return phrase("DemonSquare_Desc53", runs()); }
  void buy(int64_t column) override {
    GuidedInspireManager::inspire(column);
    say("GuideTarget1");
    // bought() is read after inspire() has counted this purchase, so the first one in a column
    // shows +10% and the third +30%.
    CommonNotice::floatText(
        str(phrase("NewMiaoShuDesc15"), phrase("BuffAttributeName1000304"),
            Markup::inGreen(str("+", bought(column) * 10, "%"))));
    eventHub::emit("InspireBack_Guide");
    redraw();
  }
};

}  // namespace

SCREEN(InspireManager::GuidedInspirePanel, Panel)

}  // namespace layer
