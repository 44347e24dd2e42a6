/*
 * Draws two panels that stand by during a fight in a layered activity, and a third that shows what
 * the run gave. The first two share a base that holds the activity given to Show. It redraws on
 * the activity's event, on a change in the bag and every second, so the controls read layer, keys
 * and bosses anew each time. Show has to come before the first drawing, as the controls use the
 * pointer without a test. The end panel copies its gains once and leaves the map by button or
 * countdown.
 */
#include "core/timeText.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/dungeons/FBManager.h"
#include "features/dungeons/GameBattleManager.h"
#include "features/teams/BaseTeamManager.h"
#include "features/trials/layers/LayeredActivity.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "host/Walking.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"
#include "shared/cells/CW.h"
#include "shared/gains/Gains.h"

using ScriptCallHost::String;

namespace {

class InMap : public PanelScript {
 protected:
  void enable() override {
    on(LayeredActivity::changed, &InMap::redraw);
    on(ItemBagBaseClass::itemsChanged, &InMap::redraw);  // keys were found or spent
  }
  // Time runs on without any event, so the remaining time and the bosses' return need a redraw of
  // their own.
  void secondUpdate() override { redraw(); }
  // Before the server has told of a layer this is an empty record. Callers that must tell the two
  // apart ask isKnown first.
  const msg::LayerInfo& layer() const { return activity_->layer().orEmpty(); }
  bool isKnown() const { return bool(activity_->layer()); }

  LayeredActivity* activity_ = nullptr;

 public:
  void Show(LayeredActivity* activity) { activity_ = activity; }
};

// Beside the main screen: how far the player has come.
class BattlePanel final : public InMap {
  Controls controls() override {
    return {
        text("L_Text_TimeEnd", 20),
        {"BasePanel/Text_TimeEnd", says(&BattlePanel::timeLeft)},
        text("L_Text_FloorCount", 7),
        text("L_Text_KeyCount", 8),
        text("L_Text_Exp", 21),
        text("L_Text_DeadNotice", 9),
        text("L_Text_Notice", 10),
        {"BasePanel", showsWhile(&BattlePanel::isKnown)},
        {"BasePanel/Text_FloorCount",
         says([this] { return String("fuwentext3", str(layer().m_now_layer, "/", layer().m_total_layer)); })},
        {"BasePanel/Text_KeyCount", says([this] { return activity_->keys().held; })},
        {"BasePanel/Text_Exp", says([this] { return ScriptCallHost::GetNumberString(layer().m_total_exp); })},
        {"BasePanel/Text_DeadNotice",
         says([this] { return String("YYHD_lssd2", layer().m_dead_ret_layer); })},
    };
  }
  Control text(std::string_view name, int64_t number) {
    return {str("BasePanel/", name), says([this, number] { return activity_->text(number); })};
  }
  void awake() override {
    // Without a battle area the panel stays where it was opened.
    if (Node area = BaseTeamManager::battleArea()) root().setParent(area);
  }

  // Empty if no activity is known or it has no hours, and a fixed phrase outside them. With 3600
  // seconds left the hours are still shown, with 3599 only minutes and seconds.
  std::string timeLeft() const {
    auto record = activity_->entered();
    if (!record || record->m_interval_list.empty()) return {};
    const auto [state, gone, left] = activity_->hours(*record);
    if (state != LayeredActivity::Hours::open) return String("AutoExport797");
    return left >= 3600 ? timer::timeS_HMS(left) : timer::timeS_MS(left);
  }
};

// Over the fight: the way to the next layer, and when its bosses are back.
class BattleUIPanel final : public InMap {
  Controls controls() override {
    return {
        {"CallBossBtn",
         showsWhile([this] { return isKnown() && layer().m_now_layer < layer().m_total_layer; }),
         press([this] {
           // The tap ends the effect, whether or not the player then gets to the next layer.
           endReady();
           activity_->goNext();
         })},
        {"CallBossBtn/Text", says([this] { return activity_->text(11); })},
        {"CallBossBtn/value", says([this] {
           // Read once, so that the colour and the number come from the same state. Holding just
           // as many keys as needed already makes it green.
           const auto keys = activity_->keys();
           return activity_->text(12, {(keys.enough() ? CW::WStdGreen : CW::WStdRed)(keys.needed)});
         })},
        {"CallBossBtn/Ready",
         Trait{
             .draw =
                 [this](Node place) {
                   // On the last layer the first test fails, and showsReady isn't asked at all.
                   // The node is kept because endReady needs it to remove the effect.
                   if (layer().m_now_layer < layer().m_total_layer && activity_->showsReady())
                     ready_ = VFXManager::Load("Prefabs/VFX/UI/Fx_UI_longshen_Ready", place);
                 }}},
        {"BossStatusBtn", press([this] {
           showsBosses_ = !showsBosses_;
           // Without this the list would open or close only with the next second's redraw.
           redraw();
         })},
        {"Panel", showsWhile([this] { return showsBosses_; })},
        {"Panel/ScrollView/Grid",
         rows([this] { return std::ssize(activity_->bosses()); }, &BattleUIPanel::draw)},
    };
  }
  void disable() override { endReady(); }
  // May be called at any time: the handle is emptied after use, so disable finds nothing more to
  // destroy after a tap has ended the effect.
  void endReady() {
    if (ready_) ready_.destroy();
    ready_ = {};
  }

  void draw(Node row, int64_t index) {
    // Rows follow the order of the map's keys, so row 0 is the boss with the lowest one. The walk
    // is valid because the number of rows is the size of the same map.
    const msg::LayerBoss& boss = std::next(activity_->bosses().begin(), index)->second;
    if (const auto name = GameBattleManager::nameOfMonster(boss.m_boss_id); !name.empty())
      row.child("Name").setText(str("【", name, "Lv.", boss.m_level, "】"));
    // The clock is cut to whole seconds. For a return at 1000, a clock of 940.7 leaves 60 and a
    // red countdown; from 1000 on nothing is left, and the green phrase takes its place.
    const double left = static_cast<double>(boss.m_timestamp) - std::floor(timer::time());
    row.child("Time").setText(
        left > 0 ? CW::WStdRed(timer::timeS_HMS(left)) : CW::WStdGreen(String("AutoExport1390")));
    // Positions come in hundredths, so 1250 means 12.5. The place is worked out now and copied,
    // since the boss's record may be gone from the map by the time of the tap.
    row.onPress(whileHere([this, place = LocalPlayer::Place{boss.m_x / 100.0, boss.m_y / 100.0}] {
      LocalPlayer::MoveTo(place);
      showsBosses_ = false;
      redraw();
    }));
  }

  bool showsBosses_ = false;
  Node ready_;
};

// What the run gave, without the keys. Then the player leaves.
class EndPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"resultText", label("AutoExport2041")},
        {"Gains", itemCells([this] { return gains_; })},
        {"ComUI_Btn_big_dark", label("WildAuto_Desc37"), press(leave)},
        {"TimeText",
         countsDown(
             "Barlogs_Desc2", [] { return ScriptCallHost::GetGlobalSetupParam("Common_QuitTime", 30); },
             Node::Timer::seconds, leave)},
    };
  }
  void awake() override { VFXManager::Load("Prefabs/VFX/UI/Fx_UI_MainCity_Get", child("vfx")); }
  static void leave() { FBManager::U2GS_RequestEnterMap(); }

  Gains gains_;

 public:
  void Show(const LayeredResult& result) {
    gains_ = gains(result.end);
    // A key id of 0 means that there is no key item, and then all gains stay in the list.
    if (const int64_t key = result.activity->keys().item)
      erase_if(gains_, [=](const ItemCellData& gain) { return gain.m_itemId == key; });
  }
};

}  // namespace

SCREEN(LayeredBattlePanel, BattlePanel)
SCREEN(LayeredBattleUIPanel, BattleUIPanel)
SCREEN(LayeredEndResultPanel, EndPanel)
