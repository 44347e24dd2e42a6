/*
 * Draws the assistant's button with its red point and, while JobRunner is doing something, what
 * that is and a way to stop it. It is also the clock of the assistant: secondUpdate() hands the
 * seconds on to JobRunner, whose state the labels read back through doing().
 */
#include "features/assistant/AssistantJob.h"
#include "features/assistant/JobRunner.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::phrase;

namespace {

// Makes the assistant go on each second. Where the icon doesn't show, the assistant rests.
class IconPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Button", press([] { openScreen(); }),
         redPoint([] { return rewardIsRed() || offerIsRed() || daySweepIsRed(); })},
        {"Text1", label("AssistantPlay_Text001")},
        {"InHosting", showsWhile([] { return JobRunner::doing() != nothing; })},
        {"InHosting/Image/Text", says(&IconPanel::activityText)},
        {"InHosting/Image/Image", press([] { askToStopFor({}); })},
        {"InHosting/Image/Image/Text", label("AssistantPlay_Text002")},
    };
  }
  void enable() override {
    askForPrices();
    on(stateChanged, [this] { redraw(); });
    on(dotsChanged, [this] { redraw(); });
  }
  void secondUpdate() override {
    if (assistantIsPlaying()) JobRunner::eachSecond();
  }

  // doing() returns either one of the named states or the id of a job, so the default looks the
  // job's name up in the table; an id without a row gives an empty name.
  static std::string activityText() {
    switch (const int64_t doing = JobRunner::doing()) {
      case nothing: return "";
      case searches: return phrase("AssistantPlay_Text093");
      case idles: return phrase("AssistantPlay_Text118", phrase("AiHelperText012"));
      case playsMainTask: return phrase("AssistantPlay_Text118", phrase("AiHelperText013"));
      default: return phrase("AssistantPlay_Text118", nameOf(doing));
    }
  }
};

}  // namespace

SCREEN(AssistantManager::AssistantIconPanel, IconPanel)

}  // namespace layer
