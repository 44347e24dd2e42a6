/*
 * Runs the overlay of a border battle and of the collecting time. Once a second secondUpdate turns
 * the open hours into mode_, and a change of mode switches the task strip, the boss list and the
 * visible controls. Between those changes fightChanged, cart rides and taps on the damage, team
 * and curse buttons cause redraws, which read the shared battle data afresh. Because the task
 * strip belongs to another screen, it is given back on destruction.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/activities/escort/EscortManager.h"
#include "features/teams/TeamManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/BossList.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/RankPage.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

// From this curse on the player gets nothing from bosses; 0: there is no limit.
int64_t curseLimit() { return BorderBattleBaseData.Get(borderMapId).orEmpty().CursedLimit; }

List<Ranker> fighters() {
  List<Ranker> all;
  for (const auto& fighter : ranks().m_rank_list)
    if (fighter.m_damage > 0)
      all.push_back(Ranker::ofDamage(fighter.m_rank, fighter.m_name, fighter.m_damage));
  return all;
}
bool takesDrop(const Ranker& fighter) {
  // The raw list is searched again, as the award flag isn't passed on to ofDamage. Rank and name
  // must both match, so a namesake at another rank doesn't get the sign.
  return std::ranges::any_of(ranks().m_rank_list, [&](const auto& entry) {
    return entry.m_isAward == 1 && entry.m_rank == fighter.rank && entry.m_name == fighter.name;
  });
}

List<BossList::Boss> bossesHere() {
  enum : int64_t { there = 1, defeated };
  List<BossList::Boss> all;
  for (const auto& boss : bosses()) {
    // m_revive_time is compared with two small codes here: 1 gives the green text, 2 the red one
    // for a defeated boss, and other values the second red text.
    const std::string state =
        boss.m_revive_time == there
            ? Markup::inGreen(phrase("AutoExport1390"))
            : Markup::inRed(phrase(boss.m_revive_time == defeated ? "WildAuto_Desc60" : "AutoExport1391"));
    all.push_back({boss.m_boss_id, boss.m_level, state, {boss.m_x, boss.m_y}});
  }
  return all;
}

// The screen over a border's map. During a battle it shows the bosses and the fighters. While players
// collect, a button leads to the place for that.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Notice", live(showsWhile([this] { return !notice().empty(); })), live(says(&BattlePanel::notice))},
        {"Left", showsWhile(&BattlePanel::isBattleOn)},
        {"Fold", showsWhile(&BattlePanel::isBattleOn)},
        {"Left/Btn_Damage", label("BJRQText144"), press([this] { setShowsTeam(false); })},
        {"Left/Btn_Team", label("AutoExport686"), press(&BattlePanel::tapTeam)},
        {"Left/Team", showsWhile([this] { return showsTeam_; })},
        {"Bosses", showsWhile(&BattlePanel::isBattleOn)},
        {"Btn_Curse", showsWhile(&BattlePanel::isCursed), press(&BattlePanel::toggleCurseText)},
        {"Btn_Curse/Text", label("bounty10078")},
        {"Btn_Curse/Limit", says([] { return phrase("BJRQText44", curseLimit()); })},
        {"AboutCurse", showsWhile([this] { return isCursed() && tellsOfCurse_; }), label("BJRQText45")},
        {"Btn_Convene", live(showsWhile([this] { return isBattleOn() && mayConvene(); })), press(convene)},
        {"Btn_Convene/Text", label("BJRQText92")},
        {"Btn_Convene/About", label("BJRQText93")},
        {"Btn_Convene/Wait", live(showsWhile([] { return untilConvene() > 0; })),
         live(says([] { return math::floor(untilConvene()); })),
         live(filled([] { return untilConvene() / 60; }))},
        {"Btn_Collect", showsWhile([this] { return mode_ == collecting && !isCarried_; }),
         label("BJRQText74"), press(&BattlePanel::walkToCollecting)},
    };
  }
  void awake() override {
    CommonUI::addFoldButton(child("Fold"), child("Left"));
    on(EscortManager::cartRidden, [this](const Value& ride) {
      if (ride == Value(EscortManager::rides)) isCarried_ = true;
      if (ride == Value(EscortManager::walks)) isCarried_ = false;
      redraw();
    });
  }
  void enable() override { redrawsOn(fightChanged); }
  void destroy() override { showTasks(true); }

  // During a battle the player's tasks are hidden, as the fighters stand in their place.
  void secondUpdate() override {
    const int64_t now = isRunning(battles) ? battles : isRunning(collecting) ? collecting : idle;
    // While the task strip can't be found at the start of a battle, mode_ stays unchanged, so the
    // switch is tried again the next second. Storing the mode first would leave the strip
    // unhidden.
    if (now == mode_ || (now == battles && !ScriptCallHost::FindUISceneByName(tasks.name))) return;
    // Set before the calls below, because isBattleOn reads it.
    mode_ = now;
    // The ride event tells of changes alone, so a ride that began earlier is read here.
    isCarried_ = LocalPlayer::IsOnConvoyCar();
    showTasks(!isBattleOn());
    bosses_.unfold(isBattleOn());
    redraw();
  }
  static void showTasks(bool shows) {
    if (shows) ScriptCallHost::TryShowUIScene(tasks.name);
    else tasks.Hide();
  }
  bool isBattleOn() const { return mode_ == battles; }
  // A limit of 0 has to be ruled out first, or a player with curse 0 would count as cursed.
  bool isCursed() const { return isBattleOn() && curseLimit() && curse() >= curseLimit(); }

  // Counts down to the bosses, to collecting or to the end of the battle; empty while none of them is near.
  std::string notice() const {
    const int64_t now = timer::timeOfDay();
    for (const auto& [start, end] : hours(mode_)) {
      if (now < start || end < now) continue;
      const auto until = [now](int64_t time) { return timer::minutesSeconds(double(time - now)); };
      if (mode_ == collecting) {
        const int64_t begins = start + collectingDelay();
        return now < begins ? phrase("BJRQText78", begins - now) : "";
      }
      // With start 72000, a guard delay of 300 and end 73800, the countdown to the bosses runs to
      // 72300, the text is then empty until 73740, and the last 60 seconds count down to the end.
      if (now <= start + guardDelay()) return phrase("BJRQText41") + until(start + guardDelay());
      return now >= end - 60 ? phrase("BJRQText42") + until(end) : "";
    }
    return {};
  }

  void setShowsTeam(bool showsTeam) {
    showsTeam_ = showsTeam;
    ranks_.turnOn(!showsTeam);
    redraw();
  }
  void tapTeam() {
    if (showsTeam_) return TeamManager::TeamMainPanel.Open({});
    // hasTeam_ turns true at the first tap and stays so, which places the team under Left/Team
    // once. Later taps just show it or, if it is already showing, open the team screen.
    if (!std::exchange(hasTeam_, true)) TeamManager::showTeamIn([team = child("Left/Team")] { return team; });
    setShowsTeam(true);
  }

  void toggleCurseText() {
    constexpr std::string_view tag = "HideWarCurseBtn";
    tellsOfCurse_ = !tellsOfCurse_;
    redraw();
    // An older timer would hide a text reopened meanwhile: shown at second 0, hidden at 1 and
    // shown at 2, it would vanish at 4 instead of 6.
    cancel(tag);
    after(
        4,
        [this] {
          tellsOfCurse_ = false;
          redraw();
        },
        tag);
  }

  void walkToCollecting() {
    const auto& areas = BorderCollBaseData.Get(borderMapId).orEmpty().CollectionAera;
    if (!areas.empty()) LocalPlayer::MoveTo({double(areas[0][0]), double(areas[0][1])});
  }

  static constexpr const auto& tasks = TaskManager::TaskStripPanel;
  static constexpr int64_t unknown = -1, idle = 0;
  // Starts apart from idle, so the first secondUpdate still sets up the screen when nothing is
  // going on.
  int64_t mode_ = unknown;
  bool showsTeam_ = false, hasTeam_ = false, tellsOfCurse_ = false;
  bool isCarried_ = false;  // the player rides on a convoy's cart, and shouldn't leave it to collect
  BossList bosses_{*this, "Bosses", bossesHere};
  RankPage ranks_{
      *this,
      "Left/Ranks",
      {.places = fighters,
       .mine = [] { return Ranker::ofDamage(ranks().m_rank, PlayerInfo::me().name, ranks().m_damage); },
       .bars = true,
       .most = 500,
       .more =
           [](Node row, const Ranker& fighter) {
             row.setActive(fighter.amount > 0);
             const Node drop = row.child("Drop");
             drop.setActive(takesDrop(fighter));
             drop.setText(phrase("BJRQText198"));
           }}};
};

}  // namespace

SCREEN(BorderBattlePanel, BattlePanel)

}  // namespace layer
