/*
 * Shows one reached goal with its icon, text, effect and sound, and closes by itself after 2.5
 * seconds. The manager's queue decides when Show() is called; the controls then read the goal from
 * shown_.
 */
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"
#include "host/SFXManager.h"
#include "screens/PanelScript.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace LongTermGoalManager;

namespace {

// Tells for a moment, over the main menu, which goal the player has just reached.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("AutoExport907")},
        {"Icon", texture([this] {
           return str("Textures/png/Attainments/", AttainmentsNewData.Get(shown_).orEmpty().IconPath);
         })},
        {"Text", says([this] { return describe(shown_); })},
    };
  }
  void disable() override { effect_.end(); }

  int64_t shown_ = 0;
  Effect effect_;

 public:
  void Show(int64_t id) {
    constexpr double seconds = 2.5;
    constexpr std::string_view end = "AccomplishAchievePanel_Show";
    // Stops the timer of an earlier goal. Otherwise one shown a second ago would close this one
    // after 1.5 seconds.
    cancel(end);
    after(seconds, &Panel::Close, end);
    // The timer already runs here, so the panel closes even for an unknown goal.
    if (!AttainmentsNewData.Get(id)) return;
    shown_ = id;
    effect_.play(
        "Prefabs/VFX/UI/Fx_UI_chengjiudacheng", child("Effect"), {}, LongTermGoalReachedPanel.chain - 1);
    SFXManager::Play2DSound("*chengjiudacheng");
  }
};

}  // namespace

SCREEN(LongTermGoalReachedPanel, Panel)

}  // namespace layer
