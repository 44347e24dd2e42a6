/*
 * Draws three screens of the battlefield: the tab where the player enters it, the display beside
 * the fight, and the result at the end. The controls() of each tie node paths to functions that
 * read the current state when a node is drawn. The tab asks the server for news whenever it is
 * enabled, and checks the conditions of entry before it enters the map. The fight display redraws
 * on events about waves and hit points. The result keeps the settlement message it was opened with
 * and leaves by itself when its time is up.
 */
#include "core/timeText.h"
#include "core/timer.h"
#include "features/rankings/RankingManager.h"
#include "features/seats/SeatManager.h"
#include "features/tournament/CountdownNumbers.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManagerPrivate.h"
#include "features/tournament/LifeBar.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/UITouchRotate.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/gains/Gains.h"
#include "shared/looks/HeadManager.h"
#include "shared/models/Models.h"
#include "shared/notices/say.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/SceneReports.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace GodBattlefieldManager;
using ScriptCallHost::phrase;

namespace {

// The tab from where the player enters the battlefield.

class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Bonuses", label("SLTZ_Text4")},
        {"Bonuses/Line", hidden()},
        {"Bonuses/Lines",
         copies("Bonuses/Line", bonuses, [](Node line, const std::string& bonus) { line.setText(bonus); })},
        {"Rewards", label("SLTZ_Text5")},
        {"Rewards/Items", itemCells(&MainPanel::rewards, [this] { return way_; })},
        {"Entry", label("SLTZ_Text6")},
        {"Entry/LevelLabel", label("SLTZ_Text7")},
        {"Entry/Level", saysInLine([] {
           // The colour comes from isHighEnough(), the same test that enter() makes, so a green
           // level is never refused there as too low.
           const std::string text = phrase("grade", MaxLevelManager::levelText(levelNeeded(), 28, true));
           return (isHighEnough() ? Markup::inGreen : Markup::inRed)(text);
         })},
        {"Entry/RuleLabel", label("SLTZ_Text8")},
        {"Entry/Rule", label("SLTZ_Text12")},
        {"Entry/CountLabel", label("SLTZ_Text9")},
        {"Entry/Count", says([] { return str(entriesToday(), "/", dungeonRow().MaxTime); })},
        {"Btn_Rule", press([] { CommonNotice::showHelp("SLTZ_Text11"); })},
        {"Btn_Ranks", label("SLTZ_Text24"), press([this] {
           // Copied before leaving, so that way.back is read from this local and not from a panel
           // that has just been left.
           const WayBack way = way_;
           way.leave();
           RankingManager::openRanking(RankingManager::contests, RankingManager::ofGodBattlefield, way.back);
         })},
        {"Btn_God", label("SLTZ_Text25"), press(&MainPanel::goToSeats)},
        {"Btn_Enter", press(&MainPanel::enter),
         says([] { return phrase(SeatManager::ownKind() ? "SLTZ_Text10" : "SLTZ_Text27"); })},
    };
  }
  void enable() override {
    // The request goes out on each enable, even while isNewDay() holds; that check withholds just
    // the figure.
    send(msg::U2GS_DungeonGodInfo{});
    if (!isNewDay()) showPlayer();
  }
  // Layer 0 is the one that showPlayer() opens, so the two numbers must stay the same. This runs
  // even if enable() has skipped the figure.
  void disable() override { CommonUI::closeModelPanel(0); }

  void showPlayer() {
    constexpr int64_t layer = 0, kind = ModelPurpose::GodBattlefield_Main;
    CommonUI::openModelPanel(layer, kind);
    CommonUI::showLocalPlayerModel(
        layer, {.what = {.scale = 0.7, .clips = {"show_1", "show_LoopIdle"}},
                .origin = child("ModelNode"),
                .showType = kind,
                .shown = whileHere([this](Node model, Node platform) {
                  turnByDragging(child("RotateNode"), model, platform);
                })});
  }

  // The needed level itself is enough: if 300 is needed, a player of level 300 passes and one of
  // level 299 does not.
  static bool isHighEnough() { return levelNeeded() <= PlayerInfo::me().level; }
  static Gains rewards() { return itemsForMe(battlefieldRow().AwardShow); }

  void goToSeats() {
    constexpr int64_t toSeats = 412;
    UIJumpManager::jumpTo(toSeats, way_);
  }
  // The checks run in a fixed order and stop at the first that fails, so the player reads one
  // reason at a time. Having no kind of gods comes first, because it leads to the seats instead of
  // just refusing. The button's text depends on the same SeatManager::ownKind(), so it changes
  // together with what a press does. The check of the map comes last, as it may speak for itself.
  void enter() {
    if (!SeatManager::ownKind()) {
      say("SLTZ_Text26");
      return goToSeats();
    }
    if (!hasEntries()) return say("SLTZ_Text13");
    if (!isHighEnough()) return say("SLTZ_Text14");
    if (DungeonManager::canEnterMapOrSays(dungeon)) enterMap();
  }

  // Taken once, when the panel is built. The item cells, the ranking and the jump to the seats all
  // get it, so each of them can lead back to this tab.
  const WayBack way_ = panel.wayBackTo(battlefield);
};

// Stands beside the fight: the wave, the next rewards, and the hit points of both sides.

class FightPanel final : public PanelScript {
  using Fighter = BattleManager::Fighter;

  Controls controls() override {
    return {
        {"Switch", Trait{.bind = [this](Node button) { CommonUI::addFoldButton(button, child("Info")); }}},
        {"Info/Title", label("SLTZ_Text2")},
        {"Info/WaveLabel", label("SLTZ_Text15"), showsWhile([] { return wave() > 0; })},
        {"Info/Notice", label("SLTZ_Text16")},
        {"Info/Waves", showsWhile([] { return wave() > 0; })},
        {"Info/Waves/Wave", says([] { return phrase("SLTZ_Text17", wave()); })},
        {"Info/Waves/Award", says([] {
           // A reward of 0 means that no rewarded wave is ahead, which has a text of its own.
           const int64_t reward = nextRewardedWaves().reward;
           return reward ? phrase("SLTZ_Text18", reward) : phrase("SLTZ_Text19");
         })},
        {"Info/Waves/Awards", itemCells([] { return rewardsOf(nextRewardedWaves().reward); })},
        {"Info/Waves/Level", showsWhile([] { return nextRewardedWaves().level > 0; }), says([] {
           // The present wave counts as one still to be fought. In wave 5, with the next level at
           // wave 8, the text says 8 - 5 + 1 = 4. If there is no next level, this node is hidden
           // by the condition above.
           const int64_t next = nextRewardedWaves().level;
           return phrase("SLTZ_Text20", next - wave() + 1, nameOfLevel(levelOf(next)));
         })},
        {"Lives", showsWhile([] { return !BattleManager::fighters().empty(); })},
        {"Lives/Own", Trait{.draw = [](Node bar) { showLife(bar, fighter(true)); }}},
        {"Lives/Own/Name", says([] { return PlayerInfo::me().name; })},
        {"Lives/Enemy", Trait{.draw = [](Node bar) { showLife(bar, fighter(false)); }}},
        {"Lives/Enemy/Name", label("SLTZ_Text23")},
        {"Time", live(says([] { return timer::shortCountdownText(BattleManager::timeLeft()); }))},
    };
  }
  void awake() override {
    // Both sides get the head of the player, the enemy's side too.
    for (auto side : {"Lives/Own/Head", "Lives/Enemy/Head"}) HeadManager::createSelfHead(child(side), 0.78);
    // Clearing a wave starts the countdown to the next; secondUpdate() has to tick it, or the
    // numbers would stand still.
    on(waveCleared, [this] { numbers_.start(battlefieldRow().CountTime); });
  }
  void enable() override {
    redrawsOn(waveChanged);
    redrawsOn(SceneReports::lifeChanged, PlayerInfo::lifeChanged);
  }
  void secondUpdate() override { numbers_.tick(); }

  // Gives the first fighter on the wanted side. Whoever isn't of the kind Fighter::self counts as
  // the enemy, whatever else they are. If nobody is found, an empty Fighter comes back, so
  // showLife() has to cope with one.
  static Fighter fighter(bool isSelf) {
    for (const Fighter& candidate : BattleManager::fighters())
      if ((candidate.kind == Fighter::self) == isSelf) return candidate;
    return {};
  }
  // A wave without a row goes through orEmpty(), so the cells are made from an empty FirstAward
  // and the lookup needs no check here.
  static List<ItemCellData> rewardsOf(int64_t wave) {
    return CommonUI::rewards(GodBattleFightData.Get(wave).orEmpty().FirstAward);
  }

  CountdownNumbers numbers_{*this, "Numbers"};
};

// The result of a run. Show() must have stored the message before the controls are drawn, since
// the texts, the record mark and the items are read from end_.
class ResultPanel final : public FightEndPanel {
  Controls controls() override {
    return {
        {"Title", label("AutoExport1676")},
        {"Level", showsWhile([this] { return newLevel(end_.m_wave) > 0; }),
         says([this] { return phrase("SLTZ_Text21", nameOfLevel(newLevel(end_.m_wave))); })},
        {"Score", says([this] { return phrase("SLTZ_Text22", end_.m_score); })},
        {"Record", label("DemonSquare_Desc85"), showsWhile([this] { return end_.m_isNewScore > 0; })},
        {"Items", itemCells([this] { return gains(end_); })},
        {"Btn_Quit", label("WildAuto_Desc37"), quits(&ResultPanel::leave)},
        {"Time", showsWhile(&ResultPanel::leavesSoon),
         countsDown("Barlogs_Desc2", &ResultPanel::secondsLeft, Node::Timer::seconds, &ResultPanel::leave)},
    };
  }
  void awake() override { GameSceneManager::ReleaseLocalState(); }
  void enable() override { effect_.playBehind(child("Title"), child("Title"), scene().chain()); }
  // Ended by hand, as the effect is started anew with each enable().
  void disable() override { effect_.end(); }

  msg::GS2U_DungeonGodSettleAccounts end_;
  Effect effect_;

 public:
  void Show(const msg::GS2U_DungeonGodSettleAccounts& end) {
    end_ = end;
    // If the setup has no Common_QuitTime, the player is taken out after 30 seconds. The Time
    // control shows this countdown and calls leave() at its end, just as the quit button does.
    leaveIn(double(ScriptCallHost::GetGlobalSetupParam("Common_QuitTime", 30)));
  }
};

}  // namespace

SCREEN(GodBattlefieldMainPanel, MainPanel)
SCREEN(GodBattlefieldFightPanel, FightPanel)
SCREEN(GodBattlefieldResultPanel, ResultPanel)

}  // namespace layer
