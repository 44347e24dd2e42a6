/*
 * Shows the state of a running fight and the feed of kills beside it. The first panel owns almost
 * no state: it reads fight(), recomputes its countdowns live, and refreshes the status lines, the
 * voice and its controls when the manager emits `changed`. Its one way to act on the fight is
 * rise(), from the button or from update() when the countdown ends. The kills panel is separate:
 * Show() feeds it, update() ages and moves its lines, and it closes itself when none is left.
 */
#include "config/columns.h"
#include "config/nameOfMap.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/arenas/BattleEnd.h"
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "host/Arenas.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using namespace AshuraManager;
using CommonUI::BattleStatusLine, CommonUI::battleStatus, CommonUI::BattleStatusView;
using ScriptCallHost::phrase;

namespace {

// The ground has three maps. Whoever loses their last life on one of them rises on the next.
constexpr int64_t lastMap = 3;
// 0 if the current map is not in the table.
int64_t mapNumber() {
  for (const auto& [number, map] : rowsOf<2>(base().MapID))
    if (map == DungeonManager::map().id) return number;
  return 0;
}
// Null on the last map, as the table has no higher number, and also if the settings lack the map.
LookupResult<MapsettingRow> nextMap() {
  for (const auto& [number, map] : rowsOf<2>(base().MapID))
    if (number == mapNumber() + 1) return MapsettingData.Get(map);
  return nullptr;
}

// Beside the fight: the time, how it goes, and how a fallen player rises.
class Panel final : public PanelScript {
  Controls controls() override {
    // Builds a countdown that shows only while left() lies within its bounds. Since the text is
    // rounded down, the upper bound gets 1 more: with 30 as the most, 30.9 still shows as 30, and
    // 31 is hidden. The -1 of a time that is not set falls below the least and hides the tip.
    auto tip = [this](
                   std::string_view path, std::string_view key, double (*left)(), int64_t least = 0,
                   int64_t most = INT64_MAX) {
      auto shows = [=] { return double(least) <= left() && left() < double(most) + 1; };
      return Control(
          path, live(showsWhile(shows)), live(says([=] { return phrase(key, math::floor(left())); })));
    };
    constexpr int64_t soon = 30;
    return {
        tip("Tips/Buff", "Ashura_zuzhoutime",
            [] { return secondsLeftIn(Phase::open, double(fight().buffTime)); }),
        tip("Tips/Ready", "Melee_Desc13",
            [] { return secondsLeftIn(Phase::ready, double(fight().times.m_battleTime)); }),
        tip(
            "Tips/Close", "Melee_Desc14", [] { return until(double(fight().times.m_closeTime)); }, 1, soon),
        tip("Tips/Alone", "Ashura_Desc41", [] { return secondsLeftIn(Phase::open, fight().closesAlone); }),
        tip("Tips/Rise", "WorldBoss_Resurrection_Time1", [] { return until(fight().rises); }),

        {"Fallen", showsWhile([] { return fight().rises && !fight().askedToRise; })},
        {"Fallen/Title", label("XueSeDesc46")},
        {"Fallen/Killer", says([] { return phrase("Heaven_Desc44", BattleManager::killerName()); })},
        {"Fallen/LivesLabel", label("XueSeDesc47")},
        {"Fallen/Lives", says([] { return phrase("Ashura_Desc22", fight().lives.value_or(0)); })},
        {"Fallen/Time",
         live(says([] { return phrase("Battlefield_Desc23", math::floor(until(fight().rises))); }))},
        {"Fallen/Btn_Rise", showsWhile([] { return mapNumber() != lastMap; }), says(&Panel::whereToRise),
         press(rise)},
    };
  }
  void awake() override {
    CommonUI::BattleStatusPanel.Open(
        {.parent = root(),
         .first = {phrase("XueSeDesc1")},
         .second =
             {phrase("AutoExport1354"),
              [](bool on) {
                if (on) AshuraRankPanel.Open();
              }},
         .rankTitle = phrase("AutoExport1659"),
         .lines = lines()});
  }
  // The event reports only later changes, so the lines are also sent once at the start.
  void enable() override {
    on(changed, &Panel::showAll);
    showLines();
  }
  // Rises by itself when the countdown ends. By then rise() also clears `rises`, which keeps this
  // from sending a request on every frame. An earlier press leaves `rises` set, so the request
  // goes out again at the end unless the revival came first.
  void update(double /*seconds*/) override {
    if (fight().rises && until(fight().rises) <= 0) rise();
  }

  // A time of 0 means that none is set, and gives -1 rather than a huge negative number.
  static double until(double time) { return time ? time - timer::time() : -1; }
  static double secondsLeftIn(Phase phase, double time) {
    return fight().phase() == phase ? until(time) : -1;
  }

  // With lives left the player stays on this map, so no map is named. Lives that are still unknown
  // count as 0 here.
  static std::string whereToRise() {
    const auto next = fight().lives.value_or(0) > 0 ? nullptr : nextMap();
    return next ? phrase("AutoExport1025", nameOfMap(*next)) : phrase("XueSeDesc48");
  }
  void announceNextMap() {
    constexpr std::string_view voice = "Sounds/speech/yd_63";
    // Lives that are still unknown do not equal 0, so nothing is announced before the server has
    // told them.
    const bool leadsOn = fight().rises && fight().lives == 0 && mapNumber() == 1 && nextMap();
    // The exchange must come first: it stores the new state on every call, so the voice is heard
    // only on the change from false to true, not at each refresh, and can be heard again after the
    // player has risen.
    if (std::exchange(leadsOn_, leadsOn) || !leadsOn || SFXManager::IsPlayingSound("yd_63")) return;
    SFXManager::Play2DSound(voice);
  }

  static List<BattleStatusLine> lines() {
    const Fight& now = fight();
    // Once the player has asked to rise, they no longer count as down, even before the server
    // answers. The lives shown follow this: with 3 lives, the line says 3 while they are down and
    // 2 otherwise, and never less than 0.
    const bool isDown = now.rises && !now.askedToRise;
    constexpr std::string_view heart = "<Image x=24 y=20 align=1 path=Atlas54/54_ic_MingShu> ";
    auto line = [](std::string_view tag, std::string_view key, std::string value, std::string_view colour,
                   int64_t group = 1) {
      return BattleStatusLine{
          .tag = std::string(tag),
          .labelText = phrase(key),
          .value = std::move(value),
          .valueColor = std::string(colour),
          .group = group};
    };
    // The value is a pattern for the time; the seconds themselves travel in secondsLeft, held at 0
    // because until() can be negative.
    BattleStatusLine time = line("downTime", "XueSeDesc44", "{0}:{1}", "00FF00");
    time.secondsLeft = std::max(until(double(now.times.m_closeTime)), 0.0);
    BattleStatusLine inMainField =
        line("mainFieldNum", "AutoExport1667", str(now.inMainField.value_or(0)), "FF6400FF", 3);
    // Hidden until the server has told the number, so the 0 put in for a missing one is not seen.
    inMainField.isVisible = now.inMainField.has_value();
    return {
        time,
        line(
            "rebornCount", "XueSeDesc39",
            now.lives ? str(heart, phrase("Ashura_Desc22", std::max<int64_t>(*now.lives - !isDown, 0))) : "",
            "00FF00"),
        line("myKill", "XueSeDesc41", str(now.kills), "00FF00"),
        line("lifePlayer", "XueSeDesc42", now.alive ? str(*now.alive) : "", "FF0000"),
        line("myScore", "XueSeDesc40", str(now.score), "FFE79AFF", 2),
        inMainField,
        line("tips", "AutoExport1668", "", "", 3)};
  }
  static void showLines() {
    for (const auto& line : lines()) battleStatus.tell(&BattleStatusView::refreshLine, line);
    List<std::string> leaders;
    for (const auto& leader : fight().leaders)
      leaders.push_back(phrase("BloodyPanel_Rank", leader.m_rank, leader.m_name, leader.m_score));
    battleStatus.tell(&BattleStatusView::refreshRankList, leaders);
  }
  void showAll() {
    showLines();
    announceNextMap();
    redraw();
  }

  bool leadsOn_ = false;  // the fallen player will rise on the next map
};

// Who has struck down whom. A new line pushes the others up; each goes after 5 seconds.
class KillsPanel final : public PanelScript {
  // In seconds for `lasts`, and in units of position for the others: a line needs 52 / 50 = 1.04
  // seconds to move up by its own height.
  static constexpr double height = 52, speed = 50, lasts = 5;

  Controls controls() override {
    return {
        {"Line", hidden()},
        {"Lines", copies(
                      "Line", [this] { return kills_; }, &KillsPanel::draw)},
    };
  }
  // New kills are added at the end and all last equally long, so the oldest go first, from the
  // front. That lowers both the size and the index of the others by one, so place() leaves them
  // where they are: of lines at 156, 104 and 52, those at 104 and 52 remain.
  void update(double seconds) override {
    const int64_t before = kills_.size();
    for (Kill& kill : kills_) kill.age += seconds;
    erase_if(kills_, [](const Kill& kill) { return kill.age >= lasts; });
    if (kills_.empty()) return Close();
    if (kills_.size() != before) redraw();
    if (!toRise_) return;
    toRise_ = std::max(toRise_ - speed * seconds, 0.0);
    for (int64_t i = 0; const Node line : child("Lines").children()) place(line, i++);
  }

  struct Kill {
    msg::GS2U_AshuraKillInfo who;
    double age = 0;
  };
  void draw(Node line, const Kill& kill, int64_t index) const {
    line.child("Name1").setText(fighterName(kill.who.m_serverName1, kill.who.m_name1));
    line.child("Name2").setText(fighterName(kill.who.m_serverName2, kill.who.m_name2));
    place(line, index);
  }
  // Counts from the newest line, which rests at one height. With two kills and 52 still to rise,
  // they stand at 52 and 0, and end at 104 and 52.
  void place(Node line, int64_t index) const {
    line.setPosition({0, height * double(kills_.size() - index) - toRise_, 0});
  }

  List<Kill> kills_;  // the latest one last
  double toRise_ = 0;

 public:
  // The added height cancels the longer list in place(), so older lines start from where they were
  // and do not jump. Kills that arrive together add up.
  void Show(const msg::GS2U_AshuraKillInfo& kill) {
    kills_.push_back({kill});
    toRise_ += height;
  }
};

}  // namespace

SCREEN(AshuraFightPanel, Panel)
SCREEN(AshuraKillsPanel, KillsPanel)

}  // namespace layer
