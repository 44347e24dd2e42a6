/*
 * Shows the trial's entrance: its hours, the ways to rewards, rankings and the teaching fight, and
 * the button that enters the map. While the main screen is enabled it keeps the model's screen
 * open behind it. The demon's level and the hours come from FlameDemonManager, whose
 * openOnceTold() asks the server for them before it opens the screen.
 */
#include "core/timeText.h"
#include "features/activities/demon/FlameDemonGuide.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/models/Models.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/Backdrop.h"

namespace layer {

using namespace FlameDemonManager;

namespace {

constexpr ServerValue enteredAt{valueOfToday, 46};

// The demon's model, behind the trial's main screen, which opens and closes it.
class ModelPanel final : public PanelScript {
  Controls controls() override {
    return {{"Demon", says([] { return ScriptCallHost::phrase("Yanmo_Demon", info().m_boss_level); })}};
  }
  void awake() override {
    CommonUI::showModelOn(
        scene(),
        {.what = {.kind = Pattern::monster, .configId = FlameDemonGuide::demon}, .origin = child("Model")});
  }
};

class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Title", label("炎魔试炼")},
        {"Hours", says(hours)},
        {"Btn_Rewards", label("Yanmo_Rewards"), press([] { FlameDemonRewardPanel.Open(); })},
        {"Btn_Ranks", label("Yanmo_Ranking"), press([] { FlameDemonRankPanel.Open(); })},
        {"Btn_Guide", label("Yanmo_Guide"), showsWhile(isFirstVisit), press(FlameDemonGuide::enterMap)},
        {"Btn_Enter", label("Yanmo_Enter"), press(&MainPanel::enter)},
    };
  }
  void enable() override { keep(opened(FlameDemonModelPanel)); }

  static std::string hours() {  // of the next trial: as the server told them, else by the schedule
    if (!startsAt()) return CommonUI::scheduleText(gate.functionId, true);
    // For a trial from 20:00 to 20:30 on 5 March this gives 03-05 20:00-20:30: the second format
    // brings its own hyphen and no date. The first time is the map's opening, not the fight's
    // beginning.
    return dateText("MM-DD hh:mm", double(startsAt())) + dateText("-hh:mm", double(endsAt()));
  }
  static bool isFirstVisit() {  // the player hasn't entered the trial today
    return !enteredAt();
  }
  void enter() {
    // The level asked for is enough itself: if it is 60, a player of 59 gets the message and one
    // of 60 enters.
    if (PlayerInfo::myLevel() < enterLevel()) return say("Yanmo_TooStrong", enterLevel());
    enterMap();
  }
};

}  // namespace

SCREEN(FlameDemonModelPanel, ModelPanel)
SCREEN(FlameDemonMainPanel, MainPanel)

}  // namespace layer
