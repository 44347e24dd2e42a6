/*
 * Offers two panels: a list of one round's fights with their support and the player's bets, and a
 * smaller one for picking the winner of a single fight. A tab sets the round, and the list,
 * rewards and countdowns read it whenever they are drawn. The bet button of a row checks the stage
 * and the bets left, then opens the second panel with the fight's id. That panel looks the fight
 * up again, there and at every `changed` event, and closes itself once the fight can't be bet on.
 */
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/bets.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::phrase;

namespace {

// Goes into phrase() as an argument, so that its own placeholders are still in the text for the
// countdown to fill.
constexpr std::string_view timeFormat = "{0}:{1}:{2}";

double untilStart(int64_t round) { return startOf(round) - timer::time(); }

// Tells how many bets the player has left in that round.
std::string guessesText(int64_t round) {
  const std::string name = phrase(roundOf(round).name);
  // The total is at least 1, even if the table has no row for the round, so the text can't end in
  // "/0".
  const int64_t left = betsLeft(round),
                most = std::max<int64_t>(1, LMatch1v1QuizData.Get(round).orEmpty().Num);
  return left > 0 ? phrase("NEW_1v1_Des168", name, str(left, '/', most)) : phrase("NEW_1v1_Des167", name);
}
// Counts down to the start of a round, which is when its bets close. The round comes as a function
// because the panel's round changes after its controls have been built. What happens at the end is
// up to the caller: the list redraws, the choice panel closes.
Trait closing(Function<int64_t()> round, Callback<> end) {
  return saysUntil(
      [=] { return guessesText(round()) + phrase("NEW_1v1_Des169", timeFormat); },
      [=] { return untilStart(round()); }, Node::Timer::hours, end, phrase("NEW_1v1_Des170"));
}

// Lists all fights of a round, on whom others have bet, and the player's own bets.
class BetPanel final : public PanelScript {
  Controls controls() override {
    auto round = [this] { return round_; };
    auto redraws = whileHere([this] { redraw(); });
    return {
        {"Title", label("NEW_1v1_Des178")},
        {"Btn_Quit", press(&BetPanel::Close)},
        {"Rewards", label("NEW_1v1_Des161")},
        {"Rewards/Items", itemCells([this] { return rewardsOf(round_); })},
        {"Fights/Fight", hidden()},
        {"Fights", copies(
                       "Fights/Fight", [this] { return fightsOf(round_); }, &BetPanel::draw)},
        {"Opens", showsWhile([this] { return secondsToOpen() > 0; }),
         saysUntil(
             [] { return phrase("NEW_1v1_Des187", timeFormat); }, [this] { return secondsToOpen(); },
             Node::Timer::hours, redraws)},
        {"Closes", showsWhile([this] { return secondsToOpen() <= 0; }), closing(round, redraws)}};
  }
  void awake() override {
    // Rounds count from 1, as roundOf() expects. Each tab's functions hold their own copy of the
    // number.
    for (int64_t round = 1; round <= std::ssize(rounds); ++round)
      tabs_.addTab(
          {.name = phrase(roundOf(round).name),
           .turned = [this, round](bool on) { turnToRound(round, on); },
           .redPoint = [round] { return wonBetWaits(round); },
           .decorate =
               [round](Node tab) {
                 tab.child("State").setText(stateOf(round));
                 tab.child("Closed").setActive(!hasOpened(round));
               }});
  }
  // openRound() is 0 while no round takes bets, and the list then starts at round 1.
  void start() override { tabs_.switchTo(std::max<int64_t>(1, openRound())); }
  void enable() override { redrawsOn(changed); }

  // Stages are compared by size, so this relies on their numbers growing in the course of a
  // season. A round whose stage has come but whose fights haven't arrived counts as not opened.
  static bool hasOpened(int64_t round) {
    return seasonStage() >= roundOf(round).opens && !fightsOf(round).empty();
  }
  // A tab carries a text while its round takes bets and another once it is over. In between, while
  // the stage is neither, it stays empty.
  static std::string stateOf(int64_t round) {
    if (!hasOpened(round)) return "";
    if (seasonStage() >= roundOf(round).over) return phrase("NEW_1v1_Des164");
    return openRound() == round ? phrase("NEW_1v1_Des165") : "";
  }
  void turnToRound(int64_t round, bool on) {
    if (!on) return;
    // round_ must hold the new round before redraw(), as the controls read it there.
    const bool isOther = std::exchange(round_, round) != round;  // the first one shows by itself
    if (isOther && !hasOpened(round)) say("NEW_1v1_Des166");
    redraw();
  }
  // Only the first round has an opening time of its own in the calendar, so every other round
  // gives 0. A result above 0 shows "Opens", and anything else shows "Closes" in its place.
  double secondsToOpen() const {
    return round_ == 1 && seasonStage() < roundOf(1).opens ? calendar().betsOpen - timer::time() : 0;
  }

  void draw(Node row, const msg::KingFight& fight) {
    const auto bet = betOn(fight.m_fight_id);
    const Support part = support(fight);
    row.child("Number").setText(fight.m_group);
    // Without a bet neither side is marked. With one, its m_result holds the side the player
    // chose.
    auto isMine = [&](Side side) { return bet && bet->m_result == side; };
    drawSide(row.child("Attacker"), fight.m_attacker, part.attacker, isMine(attacker));
    drawSide(row.child("Defender"), fight.m_defender, part.defender, isMine(defender));
    drawGuess(row, fight);
  }
  static void drawSide(Node place, const msg::KingPlayer& player, int64_t percent, bool isMine) {
    // An id of 0 means that nobody holds this place yet. Both nodes are switched either way, so
    // that a place drawn again doesn't keep its former look.
    const bool isThere = player.m_player_id;
    place.child("Nobody").setActive(!isThere);
    place.child("Nobody").setText(phrase("NEW_1v1_Des162"));
    const Node shown = place.child("Fighter");
    shown.setActive(isThere);
    shown.child("Career").setSprite(str("Atlas00/00_ic_job", player.m_career));
    shown.child("Name").setText(Markup::inSexColour(player.m_sex, player.m_player_name));
    shown.child("Title").setText(phrase("NEW_1v1_Des184"));
    shown.child("SupportTitle").setText(phrase("NEW_1v1_Des177"));
    shown.child("Support").setText(str(percent, '%'));
    // The bar takes a share from 0 to 1: 65 percent becomes 0.65.
    shown.child("Bar").setValue(double(percent) / 100);
    place.child("Mine").setActive(isMine);
    place.child("Mine").setText(phrase("NEW_1v1_Des163"));
  }
  // Shows at most one of three things: the bet button while the fight is open to bets, the reward
  // button after a right guess, or a text for the other states. The text is empty for `open` and
  // `right` because their buttons speak for them. Until both players are known, nothing of this
  // shows.
  void drawGuess(Node row, const msg::KingFight& fight) {
    const BetState guess = betStateOf(fight);
    const bool canGuess = fight.m_attacker.m_player_id && fight.m_defender.m_player_id;
    const Node choose = row.child("Btn_Bet"), take = row.child("Btn_Take"), state = row.child("State");
    choose.setActive(canGuess && guess == BetState::open);
    choose.setText(phrase("NEW_1v1_Des178"));
    // `fight` refers into the list being drawn, which may be gone by the time of the press, so the
    // handler copies the id.
    choose.onPress([this, id = fight.m_fight_id] { tryToGuess(id); });
    take.setActive(canGuess && guess == BetState::right);
    take.setText(phrase("NEW_1v1_Des182"));
    take.setRedPoint(true);
    take.onPress([id = fight.m_fight_id] { takeReward(id); });
    const std::string_view text = guess == BetState::missed  ? "NEW_1v1_Des164"
                                  : guess == BetState::waits ? "NEW_1v1_Des173"
                                  : guess == BetState::wrong ? "NEW_1v1_Des171"
                                  : guess == BetState::paid  ? "NEW_1v1_Des172"
                                                             : "";
    state.setActive(canGuess && !text.empty());
    if (!text.empty()) state.setText(phrase(text));
  }
  // Checks at the moment of the press, as the stage may have moved on since the row was drawn. The
  // order picks the message: a round that is over says so even if the player has no bets left. The
  // first round has its own text for coming too early.
  void tryToGuess(int64_t fightId) {
    if (seasonStage() >= roundOf(round_).over) say("NEW_1v1_Des175");
    else if (seasonStage() < roundOf(round_).opens) say(round_ == 1 ? "NEW_1v1_Des188" : "NEW_1v1_Des166");
    else if (betsLeft(round_) <= 0) say("NEW_1v1_Des174");
    else LadderBetChoicePanel.Open(fightId);
  }

  int64_t round_ = 1;
  TabStrip tabs_{*this, "Tabs", "Fights"};
};

// Shows both fighters of a fight side by side, and lets the player bet on one of them.
class ChoicePanel final : public PanelScript {
  Controls controls() override {
    // The pointer to a member is applied to fight_ at each draw, so the control follows when
    // Show() puts another fight there.
    auto side = [this](std::string_view name, msg::KingPlayer msg::KingFight::* player, Side number) {
      return Control(name, Trait{.draw = [=, this](Node node) { draw(node, fight_.*player, number); }});
    };
    return {
        {"Title", label("NEW_1v1_Des176")},
        {"Btn_Quit", press(&ChoicePanel::Close)},
        side("Attacker", &msg::KingFight::m_attacker, attacker),
        side("Defender", &msg::KingFight::m_defender, defender),
        {"Support", label("NEW_1v1_Des177")},
        {"Support/Bar", showsWhile([this] { return fight_.m_num1 || fight_.m_num2; }),
         at([this] { return double(support(fight_).attacker) / 100; })},
        {"Time", closing([this] { return fight_.m_round; }, whileHere([this] { Close(); }))}};
  }
  void awake() override {
    // Showing the same fight again takes over its new support numbers, or closes the panel if bets
    // have ended or run out meanwhile.
    on(changed, [this] { Show(fight_.m_fight_id); });
  }

  void draw(Node node, const msg::KingPlayer& player, Side number) {
    HeadManager::createHead(node.child("Head"), player.m_head_id, player.m_career, player.m_head_frame, 0.78);
    node.child("Name").setText(Markup::inSexColour(player.m_sex, player.m_player_name));
    node.child("Server").setText(phrase("NEW_1v1_Des181", player.m_server_name));
    node.child("Power").setText(str(phrase("NEW_1v1_Des180"), player.m_battle_value));
    // A player without fights gets 0 percent instead of a division by zero. Parts are rounded up:
    // 2 wins in 3 fights give 67.
    const double fights = double(player.m_season_fight_times), wins = double(player.m_season_win_times);
    node.child("WinRate").setText(
        str(phrase("NEW_1v1_Des179"), fights > 0 ? math::ceil(100 * wins / fights) : 0, '%'));
    node.child("Btn_Bet").setText(phrase("NEW_1v1_Des178"));
    // Holds the id of the fight that was drawn, so the bet goes to the fight the player saw.
    node.child("Btn_Bet").onPress([this, number, id = fight_.m_fight_id] {
      betOnFight(id, number);
      Close();
    });
  }

  msg::KingFight fight_;

 public:
  // Runs on opening and again at each change of the ladder. It closes the panel if the fight is
  // unknown, isn't open to bets or its round has no bets left. `found` has to be tested first, as
  // the other two conditions read through it.
  void Show(int64_t fightId) {
    const auto& all = season().orEmpty().m_rounds;
    const auto found = lookUp(all, fightId, &msg::KingFight::m_fight_id);
    if (!found || betStateOf(*found) != BetState::open || !betsLeft(found->m_round)) return Close();
    // A copy, because the server's next answer replaces the season that `found` belongs to.
    fight_ = *found;
    redraw();
  }
};

}  // namespace

SCREEN(LadderBetPanel, BetPanel)
SCREEN(LadderBetChoicePanel, ChoicePanel)

}  // namespace layer
