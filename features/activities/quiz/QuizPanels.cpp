/*
 * Draws the quiz's screens outside its room: the schedule with the way in, the rewards, the
 * ranking and the bets. They hold no quiz data, but read QuizManager on each drawing, and those
 * whose data the server can change draw again on the changed event. The ranking and the bets are
 * not opened directly: their buttons send a request, and the screen opens with the answer. A bet
 * likewise shows as placed only after the server has accepted it and the event has come back.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/activities/quiz/QuizManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace QuizManager;
using ScriptCallHost::phrase;

namespace {

// When the quiz is, and the way in.
class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Title", label("XOPanel_Title")},
        {"Rule", label("XOPanel_Rule")},
        {"Time", showsWhile([] { return startsAt() > 0; }), says([] {
           return phrase(
               "XOPanel_Time", dateText("MM-DD hh:mm", double(startsAt())),
               dateText("hh:mm", double(endsAt())));
         })},
        {"Btn_Enter", label("XOPanel_Enter"), greyWhile(levelIsLow), press([] {
           // The press checks the level itself, so that a player below it is told which level is
           // needed and no request goes out.
           if (levelIsLow()) say("XOPanel_Level", enterLevel());
           else enterRoom();
         })},
        {"Btn_Reward", label("XOPanel_Rewards"), press([] { QuizRewardPanel.Open(); })},
        {"Btn_Rank", label("XOPanel_Ranks"), press(openRanks)},
        {"Btn_Bet", label("XOPanel_Bets"), press(openBets)},
    };
  }
  // Nothing is asked here, because openOnceTold() opens this screen only when the schedule has
  // come.
  void enable() override { redrawsOn(changed); }

  // The needed level itself is enough: if it is 50, a player of 49 is kept out and one of 50 gets
  // in.
  static bool levelIsLow() { return PlayerInfo::me().level < enterLevel(); }
};

class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Title", label("XOPanel_Rewards")},
        {"Nobody", showsWhile([] { return rewards().empty(); }), label("XORewardPanel_None")},
        {"Places", copies("Places/Row", rewards, &RewardPanel::draw)},
    };
  }
  void draw(Node row, const Reward& reward) {
    constexpr int64_t boxes = 3;
    // Only rows that begin at places 1 to 3 have a box, and the place ends the sprite's name, as
    // in _01 for the first. A row for places 4 to 10 hides the box, and reads "4-10" instead of a
    // single number.
    const bool hasBox = 1 <= reward.from && reward.from <= boxes;
    row.child("Box").setActive(hasBox);
    if (hasBox) row.child("Box").setSprite(str("Atlas36/36_ic_BaoXiang_0", reward.from));
    row.child("Place").setText(phrase(
        "XORewardPanel_Place",
        reward.from == reward.to ? str(reward.from) : str(reward.from, "-", reward.to)));
    showItemCells(row.child("Items"), reward.items, wayBack());
  }
};

List<Ranker> rankers(const List<msg::XOPlayer>& players) {
  List<Ranker> all;
  for (const auto& player : players)
    all.push_back(
        {.rank = player.m_rank,
         .playerId = player.m_player_id,
         .name = player.m_name,
         .values = {str(player.m_point)},
         .amount = double(player.m_point)});
  return all;
}

class RankPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&RankPanel::Close)}, {"Title", label("XOPanel_Ranks")}};
  }
  void enable() override { redrawsOn(changed); }

  RankPage ranks_{*this, "Ranks", {.places = [] { return rankers(ranks()); }}};
};

// Looks for a name made for this very option, such as XOBetPanel_Option2_1 for option 1 of
// question 2, and otherwise falls back on a general text with the option's number. The underscore
// keeps question 1, option 12 apart from question 11, option 2.
std::string nameOf(int64_t question, int64_t option) {
  const std::string name = ScriptCallHost::GetStringByName(str("XOBetPanel_Option", question, '_', option));
  return name.empty() ? phrase("XOBetPanel_Answer", option) : name;
}

// Questions on which the player can bet, once on each.
class BetPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BetPanel::Close)},
        {"Title", label("XOPanel_Bets")},
        {"Amount", label("XOBetPanel_Amount")},
        {"Guesses", copies("Guesses/Row", betQuestions, &BetPanel::draw)},
    };
  }
  void awake() override {
    constexpr int64_t least = 10, most = 10000;
    pad_.init(least, least, most, least);
  }
  void enable() override { redrawsOn(changed); }

  void draw(Node row, const BetQuestion& guess) {
    row.child("Question").setText(phrase(guess.text));
    row.child("Own").setActive(guess.chosen != 0);
    row.child("Own").setText(phrase("XOBetPanel_Own", guess.amount, nameOf(guess.id, guess.chosen)));
    copyForEach(
        row.child("Options"), row.child("Options/Option"), guess.options,
        [&](Node button, const BetQuestion::Option& option) {
          button.setText(phrase("XOBetPanel_Option", nameOf(guess.id, option.key), rounded(option.odds, 2)));
          // Grey only shows that the bet is made. The button still takes the press, to explain
          // that there is one bet for each question.
          button.setGrey(guess.chosen != 0);
          // Captures plain values, not `guess` or `option`: these refer to a list that
          // betQuestions() builds for the drawing, while the press comes later. The amount is read
          // at the press, so it is the one then picked.
          button.onPress([this, id = guess.id, key = option.key, isOver = guess.chosen != 0] {
            if (isOver) say("XOBetPanel_Once");
            else placeBet(id, key, pad_.value());
          });
        });
  }

  // One picker serves all questions; its amount goes to whichever option is pressed.
  AmountPicker pad_{*this, "Pad"};
};

}  // namespace

SCREEN(QuizMainPanel, MainPanel)
SCREEN(QuizRewardPanel, RewardPanel)
SCREEN(QuizRankPanel, RankPanel)
SCREEN(QuizBetPanel, BetPanel)

}  // namespace layer
