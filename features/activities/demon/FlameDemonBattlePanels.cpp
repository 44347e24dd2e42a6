/*
 * Draws what the player sees during and after the fight: the leaders, the countdowns and own
 * results, the end screens and the prize windows. The panels of the fight and its end hold no data
 * of their own; their controls read fight() again whenever an event such as ranked redraws them.
 * Whoever changes the fight therefore stores the new values first and emits the event afterwards.
 * The two prize windows differ: they show the Prize that Show() gave them.
 */
#include "core/timer.h"
#include "features/activities/demon/RankPageSource.h"
#include "features/teams/TeamManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace FlameDemonManager;
using ScriptCallHost::phrase;

namespace {

// Handed to the rank pages as functions, not as references, so that each drawing reads the current
// map's fight, whose rankings are replaced whole by each update.
const Ranking& ranksNow() { return fight().ranks; }
const Ranking& ranksAtEnd() { return fight().end; }

// The leading players and guilds, where the player's team stands in other fights.
class LeadersPanel final : public PanelScript {
  void awake() override { root().setParent(TeamManager::teamArea()); }
  void enable() override { redrawsOn(ranked); }

  static constexpr RankPageSource shown{.of = ranksNow, .bars = true, .most = 10};
  RankPage hunters_{*this, "Players", shown.hunters()}, guilds_{*this, "Guilds", shown.guilds()};
};

// When the fight begins or ends, and what the player has done in it so far.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    // Begins and Ends take turns: in the taught fight the first shows for 20 seconds, then the
    // second for the remaining 160, as that fight ends 180 seconds after arrival. While the hours
    // are unknown both times count as 0, so both differences are negative and neither line shows.
    return {
        {"Begins", showsWhile([] { return untilBegin() > 0; }),
         countsDown("Yanmo_Begins", untilBegin, Node::Timer::minutes, &BattlePanel::redraw)},
        {"Ends", showsWhile([] { return untilBegin() <= 0 && untilEnd() > 0; }),
         countsDown("Yanmo_Ends", untilEnd, Node::Timer::minutes, &BattlePanel::redraw)},
        {"Damage",
         says([] { return phrase("Yanmo_OwnDamage", ScriptCallHost::GetNumberString(ranksNow().damage)); })},
        {"Place", showsWhile([] { return ranksNow().rank > 0; }),
         says([] { return phrase("Yanmo_Place", ranksNow().rank); })},
        {"Revived", showsWhile([] { return revivalCount() > 0; }),
         says([] { return phrase("Yanmo_Revivals", revivalCount()); })},
    };
  }
  void awake() override { root().setParent(TeamManager::battleArea()); }
  void enable() override {
    // The hours may come after the panel has opened, hence scheduled; the revivals have two events
    // because their count has two sources, see revivalCount().
    redrawsOn(ranked, scheduled, revivalsChanged, GuidedInspireManager::revivalsChanged);
  }

  static bool isTaught() { return GuidedInspireManager::isHere(); }
  static double untilBegin() { return (isTaught() ? fight().taught.begins : fightBegins()) - timer::time(); }
  static double untilEnd() { return (isTaught() ? fight().taught.ends : double(endsAt())) - timer::time(); }
  static int64_t revivalCount() { return isTaught() ? GuidedInspireManager::revivals() : revivedToday(); }
};

// The result. It may open late, when the player has already gone elsewhere: then it leads out of no map.
class EndPanel final : public FightEndPanel {
  Controls controls() override {
    return {
        {"Title", label("炎魔试炼")},
        {"Items", itemCells([] { return fight().gains; })},
        {"Btn_Guild", label("YanmoGuildEndPanel_Title"), showsWhile([] { return !fight().ofGuild.empty(); }),
         press([] { FlameDemonGuildEndPanel.Open(); })},
        {"Btn_Quit", label("Yanmo_Leave"), quits(&EndPanel::leave)},
        {"Time", showsWhile(&EndPanel::leavesSoon),
         countsDown("Barlogs_Desc2", &EndPanel::secondsLeft, Node::Timer::seconds, &EndPanel::leave)},
    };
  }
  // showEnd() sets leavesAt before it opens this panel, so the time is already there.
  void start() override { leaveAt(fight().leavesAt); }
  // The guild's gains come in a message of their own; if it is late, this redraw brings up
  // Btn_Guild.
  void enable() override { redrawsOn(ranked); }
  bool isThere() const override { return isHere(); }

  RankPage ranks_{*this, "Ranks", RankPageSource{.of = ranksAtEnd, .strength = true}.hunters()};
};

class GuildEndPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GuildEndPanel::Close)},
        {"Title", label("YanmoGuildEndPanel_Title")},
        {"Items", itemCells([] { return fight().ofGuild; })},
    };
  }
  void enable() override { redrawsOn(ranked); }
};

class PrizePanel : public PanelScript {
 protected:
  // titleKey_ is only a view, so the text must outlive the panel; the literals that both
  // subclasses pass do.
  explicit PrizePanel(std::string_view titleKey) : titleKey_(titleKey) {}

 private:
  Controls controls() override {
    return {
        {"Btn_Quit", press(&PrizePanel::Close)},
        {"Title", label(titleKey_)},
        {"Demon", says([this] { return phrase("Yanmo_Demon", prize_.level); })},
        {"Items", itemCells([this] { return prize_.items; })},
    };
  }

  const std::string_view titleKey_;
  Prize prize_;

 public:
  // Copies the prize, since the controls read prize_ each time they are drawn and the caller's may
  // be a temporary.
  void Show(const Prize& prize) { prize_ = prize; }
};
struct KillRewardPanel final : PrizePanel {
  KillRewardPanel() : PrizePanel("Yanmo_KillReward") {}
};
struct LuckyRewardPanel final : PrizePanel {
  LuckyRewardPanel() : PrizePanel("Yanmo_LuckReward") {}
};

}  // namespace

SCREEN(FlameDemonLeadersPanel, LeadersPanel)
SCREEN(FlameDemonBattlePanel, BattlePanel)
SCREEN(FlameDemonBattleEndPanel, EndPanel)
SCREEN(FlameDemonGuildEndPanel, GuildEndPanel)
SCREEN(FlameDemonKillRewardPanel, KillRewardPanel)
SCREEN(FlameDemonLuckyRewardPanel, LuckyRewardPanel)

}  // namespace layer
