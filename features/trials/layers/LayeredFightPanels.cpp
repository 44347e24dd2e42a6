/*
 * Draws what surrounds a fight in a layered activity: the player's progress, the button to the
 * next layer with the list of bosses, and the question at the gate. The first two share a base
 * that keeps a pointer to the activity and redraws on its event, so they hold no copy of its
 * state. The question instead arrives complete through Show, and agreeing runs the action that
 * came with it. The result screen has no class here; it is registered with the shared RunEndPanel.
 */
#include "core/timeText.h"
#include "features/teams/TeamManager.h"
#include "features/trials/layers/LayeredActivity.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/BossList.h"
#include "shared/dungeons/RunEndPanel.h"
#include "shared/notices/Speaker.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

class InMap : public PanelScript {
 protected:
  void enable() override { redrawsOn(LayeredActivity::changed); }
  // An empty record stands in while no layer is known, so texts can be drawn at any time; isKnown
  // keeps its zeros from being shown.
  const msg::LayerInfo& layer() const { return activity_->layer().orEmpty(); }
  bool isKnown() const { return bool(activity_->layer()); }

  LayeredActivity* activity_ = nullptr;

 public:
  void Show(LayeredActivity* activity) { activity_ = activity; }
};

// Stands beside the fight: the player's layer, keys and experience.
class ProgressPanel final : public InMap {
  // Only the remaining time is live, as it changes without news from the server. The other texts
  // wait for the activity's event.
  Controls controls() override {
    return {
        text("L_Text_TimeEnd", LayeredActivity::timeLeft),
        {"BasePanel/Text_TimeEnd", live(says(&ProgressPanel::timeLeft))},
        text("L_Text_FloorCount", LayeredActivity::nowOn),
        text("L_Text_KeyCount", LayeredActivity::keysHeld),
        text("L_Text_Exp", LayeredActivity::experience),
        text("L_Text_DeadNotice", LayeredActivity::fallsBack),
        text("L_Text_Notice", LayeredActivity::advice),
        {"BasePanel", showsWhile(&ProgressPanel::isKnown)},
        {"BasePanel/Text_FloorCount",
         says([this] { return phrase("fuwentext3", str(layer().m_now_layer, "/", layer().m_total_layer)); })},
        {"BasePanel/Text_KeyCount", says([this] { return activity_->keys().held; })},
        {"BasePanel/Text_Exp", says([this] { return ScriptCallHost::GetNumberString(layer().m_total_exp); })},
        {"BasePanel/Text_DeadNotice",
         says([this] { return phrase("YYHD_lssd2", layer().m_dead_ret_layer); })},
    };
  }
  // The number picks the text and the activity supplies the rest of its key, so one panel serves
  // kinds that word their captions differently.
  Control text(std::string_view name, LayeredActivity::Text number) {
    return {str("BasePanel/", name), says([this, number] { return activity_->text(number); })};
  }
  void awake() override {
    // If there is no battle area, the panel keeps the parent it has.
    if (Node area = TeamManager::battleArea()) root().setParent(area);
  }

  // After a restart on the map this rests on the activity that is open, as enteredActivity finds
  // it. Nothing is shown without an activity or hours. The hours drop out of the text below 3600
  // seconds: 3599 is shown as minutes and seconds.
  std::string timeLeft() const {
    auto record = activity_->enteredActivity();
    if (!record || record->m_interval_list.empty()) return {};
    const auto [state, gone, left] = activity_->hours(*record);
    if (state != LayeredActivity::Hours::open) return phrase("AutoExport797");
    return left >= 3600 ? timer::hoursMinutesSeconds(left) : timer::minutesSeconds(left);
  }
};

// Stands over the fight: the button to the next layer, and when the bosses of this one are back.
class GatePanel final : public InMap {
  Controls controls() override {
    return {
        {"CallBossBtn",
         showsWhile([this] { return isKnown() && layer().m_now_layer < layer().m_total_layer; }),
         press([this] {
           endReadyEffect();
           activity_->goToNextLayer();
         }),
         Trait{
             .draw =
                 [this](Node button) {
                   // Drawing happens again and again, but noteEnoughKeys is true only once in a
                   // visit, so a second effect is never loaded over the first. Asking uses that
                   // one answer up: another caller asking earlier would keep the effect from
                   // appearing.
                   if (activity_->noteEnoughKeys())
                     ready_ = VFXManager::Load("Prefabs/VFX/UI/Fx_UI_longshen_Ready", button);
                 }}},
        {"CallBossBtn/Text", says([this] { return activity_->text(LayeredActivity::goesDeeper); })},
        {"CallBossBtn/value", says([this] {
           const auto keys = activity_->keys();
           return activity_->text(
               LayeredActivity::keysNeeded,
               {(keys.enough() ? Markup::inDarkGreen : Markup::inDarkRed)(keys.needed)});
         })},
    };
  }
  void disable() override { endReadyEffect(); }
  // Both a tap and the closing of the panel lead here. Emptying the handle lets the second call
  // pass without effect.
  void endReadyEffect() {
    if (ready_) ready_.destroy();
    ready_ = {};
  }

  // Builds the list from the activity's map, in the order of its ids. The time left falls to 0 or
  // below once a boss is back, and respawnText gets it as it is. Positions are turned from
  // hundredths into map units: 1250 becomes 12.5.
  List<BossList::Boss> bosses() const {
    List<BossList::Boss> all;
    for (const auto& [id, boss] : activity_->bosses()) {
      const double left = static_cast<double>(boss.m_timestamp) - std::floor(timer::time());
      all.push_back(
          {boss.m_boss_id, boss.m_level, BossList::respawnText(left), {boss.m_x / 100.0, boss.m_y / 100.0}});
    }
    return all;
  }

  // It gets a function instead of a finished list, so that each call works out the times left
  // anew.
  BossList bosses_{*this, "", [this] { return bosses(); }};
  Node ready_;
};

// Asks at the gate whether to go deeper.
class DialoguePanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Panel_Dialogue/Text_Content", says([this] { return question_.text; })},
        {"Panel_Dialogue/Have_Content", says([this] { return question_.keysHeld; })},
        {"Panel_Dialogue/Need_Content", says([this] { return question_.keysNeeded; })},
        {"Panel_Dialogue/Button1", says([this] { return question_.yes; }), press(&DialoguePanel::agree)},
        {"Panel_Dialogue/Button2", label("CANCEL"), press(&DialoguePanel::Close)},
    };
  }
  void enable() override { keep(covering(scene(), 0, "InputControlPanel")); }
  void disable() override {
    // Being covered by another screen isn't the end of the question: it and its speaker stay for
    // the player's return.
    if (isCovered()) return;
    Close();
    speaker_.release();
  }
  void agree() {
    // Works on a copy, because go may lead to a new question, and Show would then overwrite
    // question_ while its own callback is still running.
    const GateQuestion question = question_;
    // Lives to the end of the function, so that go still runs under it.
    const message::Agreeing agreeing(question.asked);
    Close();
    question.go();
  }

  GateQuestion question_;
  Speaker speaker_{*this};

 public:
  void Show(const GateQuestion& question) {
    question_ = question;
    // The panel may be shown again for another question. The former speaker has to go first, also
    // when the new question has none.
    speaker_.release();
    if (question.npc)
      speaker_.show(*question.npc, "Panel_Dialogue/Text_Name", "Panel_Dialogue/RectTransform");
  }
};

}  // namespace

SCREEN(LayeredDialoguePanel, DialoguePanel)
SCREEN(LayeredProgressPanel, ProgressPanel)
SCREEN(LayeredGatePanel, GatePanel)
SCREEN(LayeredResultPanel, RunEndPanel)

}  // namespace layer
