/*
 * Draws the panel over the bone yard fight and lets the player start early, call bosses and open
 * the other screens. Its figures come from the run that the manager keeps: runChanged redraws
 * them, while server news about the map's state, the number of waves and the next wave refreshes
 * the texts or the one countdown. Buttons send requests, and the changed run comes back through
 * the manager, so the panel holds no copy of it. Its own state is the countdown's node and whether
 * the start button has been pressed.
 */
#include "core/timer.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/BattleUIManager.h"
#include "host/GameSceneManager.h"
#include "host/GhostGoManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"
#include "shared/start/SceneReports.h"

namespace layer {

using namespace BoneYardManager;
using DungeonManager::Map, DungeonManager::map, ScriptCallHost::phrase;

namespace {

// Stands over the fight: how the run goes, and what the player can do besides building towers.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Info/Text_Title", label("BaiGuiBaseDesc09")},
        {"Info/Text_Batch", label("FuBenText017"), showsWhile(knowsWaves)},
        {"Info/Batch", showsWhile(knowsWaves),
         says([] { return phrase("FuBenText024", currentRun().m_batch, GameSceneManager::TotalWave()); })},
        {"Info/Text_Escaped", label("FuBenText019")},
        {"Info/Escaped", says([] { return currentRun().m_escape_num; })},
        {"Info/Text_Soul", label("FuBenText020")},
        {"Info/Soul", says(soulsLeft)},
        {"Info/Btn_Help", press([] { BoneYardAdvicePanel.Open(); })},
        {"Info/Text_Exp", label("FuBenText021")},
        {"Info/Exp", says([] { return ScriptCallHost::GetNumberString(currentRun().m_exp); })},
        {"Info/Text_Rewards", label("FuBenText022")},
        {"Info/Rewards", itemCells(rewards)},
        {"Info/Text_Tips", label("FuBenText023")},
        {"Info/Towers", rows(towerKinds, &BattlePanel::drawKind)},
        {"Text_Hint", label("在可建塔位置，点击图标选择建塔"), showsWhile(isPreparing)},
        {"Btn_Start", label("soulTipsDesc03"), press(&BattlePanel::askToStart)},
        {"Tip_Start", label("点击这里立即开始刷怪"), showsWhile([this] { return !knowsStart_; })},
        {"Btn_CallBoss", says(&BattlePanel::bossesLeft), press(&BattlePanel::callBoss)},
        {"Btn_Build", label("soulTipsDesc04"), press([] { BattleUIManager::OpenWorldMap(true); })},
        {"Btn_Rewards", label("Barlogs_Desc10"), press([] { BoneYardGainsPanel.Open(); })},
    };
  }
  // While the total is 0, the wave number and its heading stay hidden; GS2U_MonsterTotalWave
  // redraws them.
  static bool knowsWaves() { return GameSceneManager::TotalWave() > 0; }
  void awake() override {
    CommonUI::addFoldButton(root(), child("Info"));
    after(2, [] {  // after a lost connection, towers may stand already
      // The guide effect is for a player without towers; the manager removes it when the server
      // accepts the first one.
      if (currentRun().m_towers.empty()) GhostGoManager::ShowGuidVfx();
      if (map().state == Map::ended) return;
      for (const auto& tower : currentRun().m_towers)
        GhostGoManager::ShowUpLevelVfx(tower.m_index, canGrow(tower));
    });
  }
  void enable() override {
    redrawsOn(runChanged);
    on(newBatch, [](const Value& wave) { say("第{0}波怪物开始进攻，建造守卫抵御魔军", wave.whole()); });
    on(&BattlePanel::GS2U_dungeons_map_state);
    on(SceneReports::battleScreenReady, &BattlePanel::countDownToNext);  // it may show no countdowns before
    on(&BattlePanel::GS2U_MonsterTotalWave);
    on(&BattlePanel::GS2U_dungeons_round_next);
    on(&BattlePanel::GS2U_BoneYardStartImmediacyRet);
    // The handlers above tell only of later changes, so the present state has to be shown once
    // here. This also starts the first countdown.
    showState();
  }

  // Gives an empty run before the server has sent one, so the controls can read its fields without
  // a check.
  static const msg::BoneYardRun& currentRun() { return BoneYardManager::run().orEmpty(); }
  static bool isPreparing() { return map().state <= Map::preparing; }

  void drawKind(Node row, int64_t index) {
    // Rows count from 0, kinds of tower from 1.
    const Node button = showIcon(row, index + 1);
    button.onPress([button, kind = index + 1] { BoneYardTowerTips.Open({button, kind}); });
  }

  void GS2U_dungeons_map_state(const msg::GS2U_dungeons_map_state&) { showState(); }
  void showState() {
    // After the end the upgrade marks go from all spots at once; the loop needn't know which of
    // them have a tower.
    if (map().state == Map::ended)
      for (int64_t spot = 0; spot <= spots; ++spot) GhostGoManager::ShowUpLevelVfx(spot, false);
    countDownToNext();
    redraw();
  }

  void GS2U_MonsterTotalWave(const msg::GS2U_MonsterTotalWave&) { redraw(); }

  // Takes the place of the last countdown.
  void countDown(std::string_view text, double seconds) {
    // The old tip has to go first: countDown_ holds a single node, and overwriting it would lose
    // the only handle to the earlier tip. With 0 seconds or less the old tip goes and no new one
    // comes.
    endCountDown();
    if (seconds > 0) countDown_ = BattleUIManager::PopCountDownTip(text, seconds);
  }
  void endCountDown() {
    if (countDown_) countDown_.destroy();
    // Forgetting the node keeps a second call from destroying it again.
    countDown_ = {};
  }
  void GS2U_dungeons_round_next(const msg::GS2U_dungeons_round_next&) { countDownToWave(); }
  void countDownToWave() { countDown(phrase("{0}秒后刷新下一波怪物"), secondsToWave()); }
  void countDownToNext() {
    // During the preparation stateTime is the moment when the fight starts: with stateTime 500 and
    // the clock at 470, the tip counts 30 seconds. Later on, the news of the next wave decides.
    if (isPreparing()) countDown(phrase("{0}秒后开始战斗"), map().stateTime - timer::time());
    else countDownToWave();
  }

  void askToStart() {
    // The first press hides the tip for as long as this panel object lives, even if the player
    // then cancels.
    knowsStart_ = true;
    redraw();
    CommonNotice::confirm(
        {.title = phrase("Demon_BaseDesc8"),
         .content = phrase("是否要跳过准备时间直接开始刷怪？"),
         .buttons = {
             {phrase("CANCEL"), {}, "Atlas00/H00_btn_da02"},
             {phrase("SURE"), [] { send(msg::U2GS_BoneYardStartImmediacy{}); }, "Atlas00/H00_btn_da02"}}});
  }
  void GS2U_BoneYardStartImmediacyRet(const msg::GS2U_BoneYardStartImmediacyRet& reply) {
    // If the fight has begun by now, it counts down to the next wave.
    if (!refused(reply.m_err_code) && isPreparing()) endCountDown();
  }

  static std::string bossesLeft() {
    const int64_t calls = 10;  // one in each of ten waves
    // The current wave counts as used up once its boss has been called. In wave 4 that leaves 10 -
    // 3 = 7 calls before the call and 6 after it. Wave 0 gives -1, which the clamp raises to 0, so
    // all 10 are left; past wave 10 it stays at 0.
    const int64_t wave = currentRun().m_batch, over = currentRun().m_is_call_boss ? wave : wave - 1;
    return phrase("soulTipsDesc02", calls - std::clamp<int64_t>(over, 0, calls));
  }
  // The batch can still be 0 before the first wave; the price of wave 1 is taken then.
  static int64_t price() { return bossPrice(std::max<int64_t>(currentRun().m_batch, 1)).count; }
  static void callBoss() {
    if (isPreparing()) return say("准备阶段不可召唤Boss，请稍等");
    // Cancelling stores the toggle too, so the player can switch the automatic calls on or off
    // without calling a boss now.
    auto keep = [](bool always) { callsEveryBoss() = always; };
    auto call = [calls = unlessChanged(
                     price, [] { summonBoss(); }, callBoss)](bool always) {  // the price depends on the wave
      callsEveryBoss() = always;
      calls();
    };
    CommonNotice::confirm(
        {.title = phrase("召唤Boss"),
         .content = str(phrase("GhostDes15", price()), "\n", phrase("（优先使用绑定钻石）")),
         .showsToggle = true,
         .toggleText = phrase("GhostDes16"),
         .toggleIsOn = callsEveryBoss(),
         .buttons = {
             {phrase("CANCEL"), keep, "Atlas00/H00_btn_da02"},
             {phrase("SURE"), call, "Atlas00/H00_btn_da02"}}});
  }

  Node countDown_;
  bool knowsStart_ = false;
};

}  // namespace

SCREEN(BoneYardManager::BoneYardBattlePanel, BattlePanel)

}  // namespace layer
