/*
 * Shows who meets whom in the latest known round of the knockout, and leads to the bracket,
 * rewards, reports, bets and the player's own fight. Until the first round opens, one page lists
 * the names of its pairs. After that two group pages take over, one for each half of the bracket,
 * and in the end one for the final and one for the third place. isAnnounced() switches between the
 * two forms. The group pages get their titles and pairs through functions that go by
 * knownRounds(), so they move on to the next round at a redraw.
 */
#include "core/timeText.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/LadderRewardManager.h"
#include "features/ladder/bets.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/cells/Markup.h"
#include "shared/screens/Effect.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::phrase;

namespace {

using Fights = List<msg::KingFight>;

// These count from 1, like the result of knownRounds(). The comparisons below need the fight for
// the third place to come right before the final.
constexpr int64_t semifinals = 4, thirdPlace = 5, final = 6;  // rounds

// The part with that number, from 0, of a round whose parts have `places` pairs each. The server may have
// sent fewer pairs than there are places.
Fights part(const Fights& all, int64_t number, int64_t places) {
  Fights some;
  // With 6 pairs and 4 places, part 1 holds pairs 4 and 5, and part 2 is empty.
  for (int64_t i = number * places; i < std::min(all.size(), (number + 1) * places); ++i)
    some.push_back(all[i]);
  return some;
}

std::string startText(int64_t round) {
  const double start = startOf(round);
  // A round whose start isn't known, with a time of 0, gets no text instead of a meaningless date.
  return start > 0 ? phrase(
                         "NEW_1v1_Des21", CommonUI::weekdayName(timer::dayOfWeek(start)),
                         timer::timeToMinute(start))
                   : "";
}

// Also true before any season runs, as the stage is then 0, provided that the first round opens at
// a later stage.
bool isAnnounced() { return seasonStage() < rounds[0].opens; }  // the pairs are known, but no round is open

// Before the first round opens, shows only the names of its pairs: one half at a time, in two columns.
class AnnouncedPage final : public Page {
 public:
  AnnouncedPage(Page& owner, std::string_view path) : Page(owner, path) { turnOn(true); }

 private:
  Controls controls() override {
    constexpr int64_t places = 4;
    auto column = [this](int64_t number) {
      // group_ is read at each draw, so a turn of the tab moves both columns. Each half has two
      // parts of 4 pairs: for half 1 the right column takes part 1 * 2 + 1 = 3, which is pairs 12
      // to 15.
      return [=, this] { return part(fightsOf(1), group_ * 2 + number, places); };
    };
    return {
        {"", showsWhile(isAnnounced)},
        {"Pair", hidden()},
        {"Left", copies("Pair", column(0), draw)},
        {"Right", copies("Pair", column(1), draw)},
    };
  }
  void awake() override {
    // count_ rises as each tab is added, so the first one holds group 0 and the second group 1.
    for (std::string_view name : {"NEW_1v1_Des23", "NEW_1v1_Des22"})
      groups_.addTab({.name = phrase(name), .turned = [this, group = count_++](bool on) {
                        if (!on) return;
                        group_ = group;
                        redraw();
                      }});
    // Tabs count from 1 but groups from 0, so this turns to group 0.
    groups_.switchTo(1);
  }
  static void draw(Node row, const msg::KingFight& fight) {
    for (auto [name, player] : {std::pair("Attacker", fight.m_attacker), {"Defender", fight.m_defender}}) {
      const std::string text = nameOf(player);
      // An empty place has a text of its own from nameOf(), which stays uncoloured as there is no
      // player behind it.
      row.child(name).setText(player.m_player_id ? Markup::inSexColour(player.m_sex, text) : text);
    }
  }

  int64_t group_ = 0, count_ = 0;
  TabStrip groups_{*this, "Groups"};
};

// Shows half of a round's pairs under a title of its own. In the first round these are so
// many that two tabs share them.
class GroupPage final : public Page {
 public:
  struct GroupPairs {
    Function<std::string()> title;
    Function<Fights()> fights;
    std::array<std::string_view, 2> parts;  // text keys
  };
  GroupPage(Page& owner, std::string_view path, GroupPairs group)
      : Page(owner, path), group_(std::move(group)) {
    turnOn(true);
  }

 private:
  Controls controls() override {
    return {
        {"", showsWhile([] { return !isAnnounced(); })},
        {"Title", says([this] { return group_.title(); })},
        {"Pair", hidden()},
        {"Pairs", copies("Pair", &GroupPage::pairs, &GroupPage::draw)}};
  }
  void awake() override {
    for (size_t part = 0; part < group_.parts.size(); ++part)
      parts_.addTab(
          {.name = phrase(group_.parts[part]),
           .turned =
               [this, part](bool on) {
                 if (!on) return;
                 part_ = int64_t(part);
                 redraw();
               },
           .shows = hasParts});
    parts_.switchTo(1);
  }
  // Ends the effects while the page is hidden. The next draw asks glow_ for them again.
  void disable() override { glow_.end(); }

  // The tabs exist in the first round alone. From the second on, pairs() ignores part_ and gives
  // the whole group.
  static bool hasParts() { return knownRounds() == 1; }
  Fights pairs() const {
    constexpr int64_t places = 4;
    // Tab 1 shows the first four pairs of the group, and tab 2 the next four.
    return hasParts() ? part(group_.fights(), part_, places) : group_.fights();
  }
  void draw(Node row, const msg::KingFight& fight) {
    for (auto [name, player] : {std::pair("Attacker", fight.m_attacker), {"Defender", fight.m_defender}}) {
      const Node place = row.child(name);
      showFighter(place, player);
      constexpr std::string_view ranks[] = {"", "NEW_1v1_Des86", "NEW_1v1_Des87", "NEW_1v1_Des88"};
      // Ranks 1 to 3 have a text. The check also keeps any other number from reading beyond the
      // array.
      const bool isKing = player.m_king_rank > 0 && player.m_king_rank < std::ssize(ranks);
      place.child("Rank").setText(isKing ? phrase(ranks[player.m_king_rank]) : "");
      if (const Node glow = glow_.keep(
              place.child("Head"), isOwn(player) ? "Prefabs/VFX/UI/Fx_ui_wz1v1_fight_flash" : "",
              LadderManager::chain + 2))
        glow.setPosition({24, 24, 0});
    }
  }

  const GroupPairs group_;
  int64_t part_ = 0;
  Effects glow_;  // on the player's own head
  TabStrip parts_{*this, "Parts"};
};

// The ladder's page for the knockout: who meets whom in the present round, and the
// way to the player's own fight.
class KnockoutPanel final : public PanelScript {
  Controls controls() override {
    // Without a season the next time is 0, which makes this negative and hides both countdowns.
    auto toNext = [] { return double(season().orEmpty().m_next_time) - timer::time(); };
    constexpr std::string_view places = "{0}:{1}:{2}";
    // The two countdowns belong to different stages: openRound() matches the one in which a round
    // takes bets, stageName() the one in which it is fought. Either way they need time left, so
    // that no line stays with a time that has run out.
    auto isFought = [=] { return !stageName().empty() && toNext() > 0; };
    auto comes = [=] { return openRound() && toNext() > 0; };
    // "Progress" tells the name and start of one round. From the fight for the third place on, two
    // rounds are shown at once, and title() puts a start time above each group instead.
    return {
        {"Progress", label("NEW_1v1_Des13"), showsWhile([] { return knownRounds() < thirdPlace; })},
        {"Progress/Title", says([] { return phrase(roundOf(knownRounds()).name); })},
        {"Progress/Time", says([] { return startText(knownRounds()); })},
        {"Btn_AgainstPlan", label("NEW_1v1_Des12"), press([] { LadderBracketPanel.Open(); })},
        {"Btn_Award", label("NEW_1v1_Des6"), redPoint(LadderRewardManager::rewardsAreRed),
         press([] { LadderRewardManager::LadderRewardPanel.Open(LadderRewardManager::championsTab); })},
        {"Btn_Report", label("NEW_1v1_Des4"),
         press([] { LadderRewardManager::LadderHistoryPanel.Open(LadderRewardManager::knockout); })},
        {"Btn_Bet", label("NEW_1v1_Des178"), redPoint([] { return wonBetWaits(); }),
         press([] { LadderBetPanel.Open(); })},
        {"Btn_EnterGame", label("NEW_1v1_Des144"), showsWhile([=] { return comes() && fightWaits(); }),
         redPoint(true), press([] { send(msg::U2GS_EnterKing1v1{}); })},
        {"Waits", showsWhile(comes),
         saysUntil(
             [=] { return phrase("NEW_1v1_Des44", places, phrase(roundOf(openRound()).name)); }, toNext,
             Node::Timer::hours, whileHere([this] { redraw(); }))},
        {"Underway", showsWhile(isFought),
         saysUntil(
             [=] { return phrase("NEW_1v1_Des43", stageName(), places); }, toNext, Node::Timer::hours,
             whileHere([this] { redraw(); }))}};
  }
  void enable() override { redrawsOn(changed); }

  // The pairs of one half of the bracket (0 or 1). At the end: the final (0) and the
  // fight for the third place (1).
  static Fights fights(int64_t group) {
    const int64_t round = knownRounds();
    // Once the fight for the third place is known, both groups are read by their round number and
    // no longer as halves of one list.
    if (round >= thirdPlace) return fightsOf(group ? thirdPlace : final);
    return part(fightsOf(round), group, halfOf(round));
  }
  static std::string title(int64_t group) {
    // Up to round 3 the title names the half of the bracket, and the semifinals have none.
    if (knownRounds() < semifinals) return phrase(group ? "NEW_1v1_Des22" : "NEW_1v1_Des23");
    if (knownRounds() < thirdPlace) return "";
    const int64_t round = group ? thirdPlace : final;
    return str(phrase(roundOf(round).name), "  ", startText(round));
  }
  AnnouncedPage announced_{*this, "Announced"};
  GroupPage first_{
      *this,
      "GroupA",
      {.title = [] { return title(0); },
       .fights = [] { return fights(0); },
       .parts = {"NEW_1v1_Des24", "NEW_1v1_Des25"}}};
  GroupPage second_{
      *this,
      "GroupB",
      {.title = [] { return title(1); },
       .fights = [] { return fights(1); },
       .parts = {"NEW_1v1_Des25", "NEW_1v1_Des26"}}};
};

}  // namespace

SCREEN(LadderKnockoutPanel, KnockoutPanel)

}  // namespace layer
