/*
 * Lays a screen over the treasure snatch: on the left either the state of the battle or the ranks
 * by damage, beside it the bosses, and an exit that asks first. Whether ranks_ is shown decides
 * which of the two halves is visible, so there is no second flag for it. News of the fight or of
 * the season redraws the screen, and the helpers then read scores, bosses and ranks afresh. The
 * result screen is the shared RunEndPanel without changes.
 */
#include "config/columns.h"
#include "core/timeText.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/BattleManager.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/BossList.h"
#include "shared/dungeons/RunEndPanel.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

// By how many percent the score of the player's server raises drops. The table begins with the highest score.
int64_t addition() {
  // Takes the first row whose score has been reached, which is the best one only because the
  // scores fall from row to row. With rows of 1000 for 5000 and 500 for 2000, a score of 700 gives
  // 2000 / 100 = 20 percent. Below the lowest score it is 0, and fractions of a percent are
  // dropped.
  for (const auto& [score, adds] : rowsOf<2>(BorderTreasuryBaseData.Get(treasureMapId).orEmpty().DropAdd))
    if (score <= treasureScore()) return adds / 100;
  return 0;
}

Gains treasures() { return shownRewards(season().ofRewards(), &BorderRewardShowRow::InShow); }

List<BossList::Boss> bossesHere() {
  List<BossList::Boss> all;
  for (const auto& boss : treasureBosses()) {
    const std::string state =
        boss.m_is_born ? Markup::inGreen(phrase("AutoExport1390")) : Markup::inRed(phrase("AutoExport1391"));
    all.push_back({boss.m_boss_id, boss.m_level, state, {boss.m_x, boss.m_y}});
  }
  return all;
}

List<Ranker> fighters() {
  List<Ranker> all;
  // Those without damage are left out; the others keep the rank and the order that the server gave
  // them.
  for (const auto& fighter : treasureRanks().m_rank_list)
    if (fighter.m_damage > 0)
      all.push_back(Ranker::ofDamage(fighter.m_rank, fighter.m_name, fighter.m_damage));
  return all;
}

// The screen over the map of the treasure snatch.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Left/Btn_Battle", label("BJRQText143"), press([this] { setShowsRanks(false); })},
        {"Left/Btn_Ranks", label("BJRQText144"), press([this] { setShowsRanks(true); })},
        {"Left/Battle", showsWhile([this] { return !ranks_.isShown(); })},
        caption("Season", "BJRQText145"),
        {"Left/Battle/Season/Value", says([] { return phrase("KF_Text18", seasonNumber()); })},
        caption("Left", "BJRQText146"),
        {"Left/Battle/Left/Value", live(says(timeLeft))},
        caption("Addition", "BJRQText147"),
        {"Left/Battle/Addition/Value", says([] { return str(addition(), '%'); })},
        {"Left/Battle/Addition/Btn_Why", press([this] {
           tellsWhy_ = !tellsWhy_;
           redraw();
         })},
        {"Left/Battle/Addition/Why", showsWhile([this] { return tellsWhy_; }),
         says([] { return str(phrase("BJRQText148"), treasureScore()); })},
        caption("Treasures", "BJRQText150"),
        {"Left/Battle/Treasures/Items", itemCells(treasures)},
        {"Btn_Exit", label("exit"), showsWhile([this] { return leads_; }), quits(askToLeave)},
    };
  }
  Control caption(std::string_view line, std::string_view key) {
    // The line's name becomes part of the path, so "Left" here means the node Left/Battle/Left and
    // not the whole left side.
    return {str("Left/Battle/", line), label(key)};
  }
  void awake() override {
    ranks_.turnOn(false);
    CommonUI::addFoldButton(child("Fold"), child("Left"));
  }
  void enable() override { redrawsOn(fightChanged, changed); }
  void lookAgain() override {
    // Tries until the host's button has been found once. After that leads_ stays set for as long
    // as this screen exists.
    if (!leads_) takeExit();
  }

  static std::string timeLeft() {
    const double left = BattleManager::timeLeft();
    return left > 0 ? timer::shortCountdownText(left) : phrase("AutoExport797");
  }

  void setShowsRanks(bool showsRanks) {
    ranks_.turnOn(showsRanks);
    // The visibility of Left/Battle hangs on ranks_, so it has to be drawn again after the switch.
    redraw();
  }

  // Replaces the host's exit button, which doesn't ask. It may load later
  // than this screen: so this tries again.
  void takeExit() {
    const UIScene battle = ScriptCallHost::OnlyFindActiveUIScene("BattleBasePanel");
    // Until the host's screen is there, leads_ stays false and our own button hidden, so the two
    // exits don't stand side by side.
    if (!battle) return;
    battle.child("Panel/BaseButton/Exit").setActive(false);
    leads_ = true;
    redraw();
  }
  static void askToLeave() {
    // Only the second button sends the request to leave; the first has an empty callback.
    CommonNotice::confirm(
        {.title = phrase("Convoy_Whole_Text23"),
         .content = phrase("BranchAuto1472"),
         .buttons = {
             {phrase("CANCEL"), {}, "Atlas00/H00_btn_da02"},
             {phrase("SURE"), [](bool) { send(msg::U2GS_ExitDemonsBorder{}); }, "Atlas00/H00_btn_da02"}}});
  }

  bool tellsWhy_ = false, leads_ = false;
  BossList bosses_{*this, "Bosses", bossesHere};
  RankPage ranks_{
      *this,
      "Left/Ranks",
      {.places = fighters,
       .mine =
           [] {
             const auto& own = treasureRanks();
             // The player's own rank counts once anybody has done damage, even if the player has
             // done none. While nobody has, it is passed as 0, for which the text is empty.
             const bool isRanked = own.m_damage > 0 || !fighters().empty();
             return Ranker::ofDamage(isRanked ? own.m_rank : 0, PlayerInfo::me().name, own.m_damage);
           },
       .bars = true,
       .most = 10,
       .unranked = "",
       .more = [](Node row, const Ranker&) { row.setActive(treasureRanks() != msg::DamageRanks()); }}};
};

}  // namespace

SCREEN(TreasureSnatchBattlePanel, BattlePanel)
SCREEN(TreasureSnatchResultPanel, RunEndPanel)

}  // namespace layer
