#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/bets.h"
#include "host/BattleManager.h"
#include "host/BattleUIManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/pauseCombat.h"
#include "shared/looks/HeadManager.h"
#include "shared/screens/Effect.h"
#include "shared/start/SceneReports.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::phrase;

namespace {

// Shows who meets whom while the map of the fight loads.
class LoadingPanel final : public PanelScript {
  void enable() override {
    effect_ = playOn(child("VSPanel"), "Prefabs/VFX/UI/Fx_ui_wz1v1_fight_begin");
    showStage();
    on(changed, &LoadingPanel::showStage);  // a round may begin while the map loads
    if (const auto pair = takePair()) showFaceToFace(effect_, (*pair)[0], (*pair)[1], FighterDetail::record);
  }
  void disable() override {
    if (effect_) std::exchange(effect_, {}).destroy();
  }
  void showStage() {
    if (!effect_) return CommonNotice::floatText(stageName());
    effect_.child("weizhi/huzhang/VFXText (1)/name").setText(stageName());
  }

  Node effect_;
};

// Hides the host's own screen of a battle, which comes up a little later than this one.
class FightScreen : public PanelScript {
  void lateUpdate() override {
    constexpr std::string_view ofHost = "BattleBasePanel";
    if (hidesBattle_ || !ScriptCallHost::UIIsOpenByName(ofHost)) return;
    ScriptCallHost::TryHideUIScene(ofHost);
    hidesBattle_ = true;
  }

 protected:
  void enable() override { hidesBattle_ = false; }

 private:
  bool hidesBattle_ = false;
};

// Stands over the map on which fighters of the knockout wait for their next round.
class PreparePanel final : public FightScreen {
  Controls controls() override {
    return {
        {"Panel/CenterTop/Text",
         saysUntil(
             [] { return phrase("NEW_1v1_Des92", phrase(roundOf(openRound()).name), "{0}:{1}"); },
             [] { return startOf(openRound()) - timer::time(); }, Node::Timer::minutes)},
        {"Panel/BaseButton/Exit", quits([] { askToLeave([] { openLadder(); }); })},
        {"Panel/BaseButton/Exit/Text (1)", label("NEW_1v1_Des91")}};
  }
  void enable() override {
    FightScreen::enable();
    redrawsOn(changed);  // after a login the server tells of the season only when the map has loaded
  }
};

// Stands over a fight: shows both fighters, the games that they have won, and the time of the present game.
class BattlePanel final : public FightScreen, FightView, public VisitListener {
  Controls controls() override {
    return {
        {"Fighters/1", Trait{.draw = [this](Node node) { drawFighter(node, 0); }}},
        {"Fighters/2", Trait{.draw = [this](Node node) { drawFighter(node, 1); }}},
        {"Time", showsWhile([this] { return gameEnds_ > timer::time(); }),
         countsDown(
             "{0}:{1}", [this] { return gameEnds_ - timer::time(); }, Node::Timer::minutes,
             &BattlePanel::redraw)},
        {"Btn_Exit", label("NEW_1v1_Des91"), quits([this] {
           const bool isChallenge = news_ && news_->m_type == challenge;
           askToLeave(isChallenge ? showRivals : [] { openLadder(true); });
         })}};
  }
  void enable() override {
    FightScreen::enable();
    redrawsOn(SceneReports::lifeChanged);
  }
  void start() override { seat_ = fightView.take(*this); }  // a game may begin while something covers this
  void gone() override { wait_.end(); }

  // Holds the fighters back until a game begins. After a lost connection the news may
  // be old, and the game have begun.
  void Show(const msg::GS2U_King1v1Info& news) override {
    enum State : int64_t { starts = 1, runs };
    const bool isFirst = !news_;
    news_ = news;
    const double untilStart = news.m_state == starts ? double(news.m_end_time) - timer::time() : 0;
    const bool hasBegun = news.m_state == runs || (news.m_state == starts && untilStart <= 0);
    if (hasBegun) wait_.end();
    else if (!wait_) wait_ = pauseCombat();
    if (isFirst) LadderLoadingPanel.Close();
    const auto times = knockoutDay(seasonStage() == regularSeason ? 1 : 2);
    gameEnds_ = news.m_state == runs && !isFirst && times ? timer::time() + double(times->game) : 0;
    if (untilStart > 0) BattleUIManager::ShowStartCountDown(untilStart);
    redraw();
  }
  void gameOver(const msg::GS2U_King1v1SettleAccounts& end) override {
    games_ = end.m_records;
    redraw();
  }

  // The player's or the rival's figure on the map. Rivals of the regular stage are always mirrors, which the
  // game plays; in the knockout that is so only if the rival isn't there.
  static std::optional<BattleManager::Fighter> figure(bool isOwn) {
    using BattleManager::Fighter;
    const auto all = BattleManager::fighters();
    auto first = [&](Fighter::Kind kind) {
      const auto found = lookUp(all, kind, &Fighter::kind);
      return found ? std::optional(*found) : std::nullopt;
    };
    if (isOwn) return first(Fighter::self);
    if (seasonStage() > regularSeason)
      if (auto player = first(Fighter::player)) return player;
    return first(Fighter::mirror);
  }
  void drawFighter(Node node, int64_t side) {
    const bool isThere = news_ && side < news_->m_players.size();
    node.setActive(isThere);
    if (!isThere) return;
    const msg::KingPlayer& player = news_->m_players[side];
    HeadManager::createHead(node.child("Head"), player.m_head_id, player.m_career, player.m_head_frame, 0.78);
    node.child("Grade").setText(phrase("NEW_1v1_Des47", gradeName(player.m_grade)));
    node.child("Name").setText(player.m_player_name);

    const auto there = figure(isOwn(player));
    node.child("Level").setText(there ? str(there->level) : "");
    node.child("Life").setText(there ? str(math::floor(there->life), '/', math::floor(there->mostLife)) : "");
    node.child("Bar").setFill(there && there->mostLife > 0 ? there->life / there->mostLife : 1);

    // games_ begins with the latest game, the marks with the first.
    constexpr int64_t most = 3;
    for (int64_t game = 1; game <= most; ++game) {
      const bool isOver = game <= games_.size();
      const bool attackerWon = isOver && games_[games_.size() - game] == 1;
      node.child(str("Won/", game)).setActive(isOver && attackerWon == (side == 0));
    }
  }

  std::optional<msg::GS2U_King1v1Info> news_;
  List<int64_t> games_;
  double gameEnds_ = 0;
  Subscription seat_, wait_;
};

}  // namespace

SCREEN(LadderLoadingPanel, LoadingPanel)
SCREEN(LadderPreparePanel, PreparePanel)
SCREEN(LadderBattlePanel, BattlePanel)

}  // namespace layer
