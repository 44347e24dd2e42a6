/*
 * Holds two screens for the matched boss: one to find a match and start the fight, one for the
 * result. The main panel reads info() and match() and redraws on `changed`; the time until the
 * fight decides which of its two buttons shows. The end panel works on the result that Show()
 * stores, and takes the outcome panel behind it away when it is destroyed.
 */
#include "core/timer.h"
#include "features/bosses/field/MatchedBossManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/gains/Gains.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace MatchedBossManager;
using ScriptCallHost::phrase;

namespace {

class MainPanel final : public PanelScript {
  Controls controls() override {
    // The countdown is given redraw because reaching zero swaps Btn_Start for Btn_Match without a
    // message from the server.
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Title", label("WorldBossMainPanel_Title")},
        {"Boss", says([] { return MonsterInfo::nameOf(info().m_bossID); })},
        {"Level", says([] { return phrase("grade", info().m_bossLevel); })},
        {"Left", says([] { return phrase("WorldBossMainPanel_Left", info().m_leftCount); })},
        {"Btn_Match", label("WorldBossMainPanel_Match"), press(requestMatch),
         showsWhile([] { return !isMatched(); })},
        {"Btn_Start", label("WorldBossMainPanel_Start"), press(requestStart), showsWhile(isMatched)},
        {"Time", showsWhile([] { return untilFight() > 0; }),
         countsDown("WorldBossMainPanel_Time", untilFight, Node::Timer::seconds, &MainPanel::redraw)},
    };
  }
  void enable() override { redrawsOn(changed); }

  // Once its fight has begun, a match that the player didn't enter no longer counts.
  static bool isMatched() { return untilFight() > 0; }
  // With a start at 1000 and a clock at 990 this is 10, so the player counts as matched; at 1000
  // it is 0 and they don't. A cleared match starts at 0, which gives a negative number.
  static double untilFight() { return double(match().m_startTime) - timer::time(); }
};

class EndPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Result", says([this] { return phrase(end_.m_isWin ? "SettlePanel_Won" : "SettlePanel_Lost"); })},
        {"Gains", itemCells([this] { return gains(end_); })},
        {"Btn_Exit", label("SettlePanel_Leave"), quits(&EndPanel::leave)},
    };
  }
  void destroy() override { DungeonEnd::DungeonOutcomePanel.Close(); }
  void leave() {  // on the way to the city the change of map closes the screen
    if (DungeonManager::isMainCity()) Close();
    else DungeonManager::enterOrLeaveMap();
  }

  // A copy, as the lambdas in controls() read it after Show() has returned.
  msg::GS2U_WorldBossDungeonResult end_;

 public:
  void Show(const msg::GS2U_WorldBossDungeonResult& end) { end_ = end; }
};

}  // namespace

SCREEN(MatchedBossMainPanel, MainPanel)
SCREEN(MatchedBossEndPanel, EndPanel)

}  // namespace layer
