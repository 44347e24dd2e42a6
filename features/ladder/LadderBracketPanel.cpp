/*
 * Draws the knockout bracket one round at a time, with a tab for each round whose pairs are known.
 * The tab sets the round, and from it follow the start time, the pairs and the layout: compact
 * lines of names for rounds 1 to 3, whole fighters from round 4 on. Turning a tab or a `changed`
 * event redraws the panel.
 */
#include "core/timeText.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/bets.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::phrase;

namespace {

// Shows the whole knockout, round by round, as far as its pairs are known.
class BracketPanel final : public PanelScript {
  static constexpr int64_t namedRounds = 3;  // the first rounds show only names; later ones whole fighters

  Controls controls() override {
    return {
        {"Title", label("NEW_1v1_Des33")},
        {"Btn_Quit", press(&BracketPanel::Close)},
        {"Progress", label("NEW_1v1_Des13")},
        {"Progress/Date", says([this] { return timer::fullDate(startTime()); })},
        {"Progress/Time", says([this] { return timer::timeToSecond(startTime()); })},
        {"First", showsWhile([this] { return round_ <= namedRounds; })},
        {"First/Names", hidden()},
        {"First/Pairs", copies("First/Names", &BracketPanel::lines, &BracketPanel::drawLine),
         arrows("First/Btn_Up", "First/Btn_Down")},
        {"Last/Pair", hidden()},
        {"Last", showsWhile([this] { return round_ > namedRounds; }),
         copies("Last/Pair", &BracketPanel::fights, [](Node row, const msg::KingFight& fight) {
           showFighter(row.child("Attacker"), fight.m_attacker);
           showFighter(row.child("Defender"), fight.m_defender);
         })}};
  }
  void awake() override {
    for (int64_t round = 1; round <= std::ssize(rounds); ++round)
      tabs_.addTab(
          {.name = phrase(roundOf(round).name),
           .turned =
               [this, round](bool on) {
                 if (!on) return;
                 round_ = round;
                 redraw();
               },
           .shows = [round] { return round <= knownRounds(); }});
  }
  void enable() override {
    redrawsOn(changed);
    // Falls back to the first round just when no tab is chosen yet, so the player's choice
    // survives hiding and showing the panel.
    if (!tabs_.currentTab()) tabs_.switchTo(1);
  }

  double startTime() const { return startOf(round_); }
  List<msg::KingFight> fights() const { return fightsOf(round_); }

  // A line of the list has a pair of each half of the bracket.
  using Line = std::array<std::optional<msg::KingFight>, 2>;
  List<Line> lines() const {
    const auto all = fights();
    const int64_t half = halfOf(round_);
    List<Line> lines;
    // Joins pair i with pair half + i, and copes with a list that is too short. With a half of 4
    // and 6 pairs there are 4 lines: the first two hold pairs 0 and 4, then 1 and 5, while the
    // last two have an empty second column.
    for (int64_t i = 0; i < std::min(half, all.size()); ++i)
      lines.push_back({all[i], half + i < all.size() ? std::optional(all[half + i]) : std::nullopt});
    return lines;
  }
  void drawLine(Node row, const Line& line) {
    for (size_t i = 0; i < line.size(); ++i) {
      const Node column = row.child(i ? "B" : "A");
      // The column is switched on as well as off, since a line drawn again may have gained its
      // second pair.
      column.setActive(line[i].has_value());
      if (line[i]) drawNames(column, *line[i]);
    }
  }
  void drawNames(Node row, const msg::KingFight& fight) {
    row.child("Attacker").setText(nameOf(fight.m_attacker));
    row.child("Defender").setText(nameOf(fight.m_defender));
    // A fight without a result has one text while its round can still decide it, and another once
    // the round is over.
    const bool isOver = seasonStage() >= roundOf(round_).over;
    row.child("Winner").setText(
        fight.m_result == attacker   ? nameOf(fight.m_attacker)
        : fight.m_result == defender ? nameOf(fight.m_defender)
                                     : phrase(isOver ? "NEW_1v1_Des89" : "NEW_1v1_Des20"));
  }

  int64_t round_ = 1;
  TabStrip tabs_{*this, "Tabs"};
};

}  // namespace

SCREEN(LadderBracketPanel, BracketPanel)

}  // namespace layer
