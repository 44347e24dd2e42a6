/*
 * Draws the tab that shows the world server's stage and the popup with one page of news. The stage
 * tab holds no data of its own: its texts read state, growthTime and progress when drawn, and the
 * changed event redraws them. The news popup is driven by the page number given to Show, which
 * picks its texts and records for some pages that they were seen.
 */
#include "core/timeText.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"

namespace layer {

using namespace WorldServerManager;
using ScriptCallHost::phrase;

namespace {

// The first tab of the world server's screen: how far it has grown, and when it grows on.
constexpr Screen<> WorldServerStagePanel{
    .path = "ui/WorldServer/WorldServerStagePanel", .chain = Chains::bossHuntScreens, .layer = 1};

class StagePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text_Stage", says([] { return phrase("WorldServerStagePanel_Stage", state()); })},
        {"Text_Brings", says([] { return phrase(str("WorldServerStagePanel_Brings", state())); })},
        {"Text_Time", showsWhile([] { return state() < last; }), says([] {
           return phrase("WorldServerStagePanel_Time", durationText("hh:mm", double(growthTime())));
         })},
        {"Text_Progress", showsWhile([] { return state() < last; }),
         says([] { return phrase("WorldServerStagePanel_Progress", progress()); })},
    };
  }
  void enable() override { redrawsOn(changed); }

  // At state 9 the texts for time and progress are hidden.
  static constexpr int64_t last = 9;
};

const FeatureTab tab{
    panel,
    stage,
    {.name = "WorldServerStagePanel_Title",
     .show = [] { WorldServerStagePanel.Open(); },
     .hide = [] { WorldServerStagePanel.Close(); }}};

// Shows one page of news about the world server.
class ServerNewsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ServerNewsPanel::Close)},
        {"Text_Title", says([this] { return phrase(str("WorldServerForeshowPanel_Title", page_)); })},
        {"Text_Content", says([this] { return phrase(str("WorldServerForeshowPanel_Text", page_)); })},
        {"Btn_More", label("WorldServerForeshowPanel_More"),
         showsWhile([this] { return page_ == borderInvasion; }), press([this] {
           Close();
           BorderInvasionManager::BorderInvasionPreviewPanel.Open();
         })},
    };
  }

  // The texts and the More button follow this number: page 3 reads the keys ending in Title3 and
  // Text3.
  int64_t page_ = 0;

 public:
  void Show(int64_t page) {
    page_ = page;
    // These marks are what the menu button's handler asks for with isNewDayFor, so the button
    // brings up the page at most once a day.
    if (page == opened) ServerValueManager::markToday(openedSeen);
    if (page == reset) ServerValueManager::markToday(resetSeen);
    // This mark is kept under the player's id and holds no day, so it doesn't lapse overnight.
    if (page == borderInvasion) PlayerPrefs::SetInt(str("BorderInvasion", PlayerInfo::me().id), 1);
  }
};

}  // namespace

SCREEN(WorldServerStagePanel, StagePanel)
SCREEN(WorldServerNewsPanel, ServerNewsPanel)

}  // namespace layer
