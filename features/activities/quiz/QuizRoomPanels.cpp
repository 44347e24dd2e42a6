/*
 * Draws the quiz while the player is in its room: the question with its two answers, the standing
 * beside it, and the result at the end. The first two open on arrival and follow the changed event
 * through each phase; the result opens when the server sends it. An answer travels from the button
 * through sendAnswer() to the server, and comes back as chosenAnswer(), which also lights the
 * button of the area where the player stands.
 */
#include "core/timer.h"
#include "features/activities/quiz/QuizManager.h"
#include "features/teams/TeamManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace QuizManager;
using ScriptCallHost::phrase;

namespace {

// The question, and both answers with the votes for each.
class QuestionPanel final : public PanelScript {
  Controls controls() override {
    // Makes one of the two buttons. Votes for yes are in m_num1 and votes for no in m_num2. The
    // button lights up by chosenAnswer() and not by the press, so walking into an area lights it
    // too.
    auto answer = [this](std::string_view path, std::string_view key, Answer which) {
      return Control(
          path, says([=] { return phrase(key, which == yes ? room().votes.m_num1 : room().votes.m_num2); }),
          onWhile([=] { return chosenAnswer() == which; }), greyWhile([] { return !canAnswer(); }),
          press([=, this] {
            // Outside the asking phase, or for a viewer, the press sends nothing and only tells
            // why.
            if (canAnswer()) sendAnswer(which);
            else say(room().isViewer ? "AutoExport2308" : "XOAnswerPanel_Closed");
            redraw();  // the pressed answer lights up only once the server has agreed
          }));
    };
    return {
        {"Question", showsWhile([] { return bool(question()); }),
         says([] { return phrase(question()->Question); })},
        {"Answers", showsWhile([] { return bool(question()); })},
        answer("Answers/Btn_Yes", "XOAnswerPanel_Yes", yes),
        answer("Answers/Btn_No", "XOAnswerPanel_No", no),
        {"Answers/Right", showsWhile([] { return room().now.m_state == Room::reveals; }), says([] {
           return phrase(question()->Answer == yes ? "XOAnswerPanel_WasYes" : "XOAnswerPanel_WasNo");
         })},
    };
  }
  void enable() override { redrawsOn(changed); }
};

// Beside the question: how many still play, and the player's own points.
class StandingPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Players", says([] { return phrase("XOBattlePanel_Players", room().players); })},
        {"Points", says([] { return phrase("XOBattlePanel_Points", points()); })},
        {"Viewer", showsWhile([] { return room().isViewer; }), label("XOBattlePanel_Viewer")},
        {"Bet", showsWhile([] { return room().hasBet; }), label("XOBattlePanel_Bet")},
    };
  }
  // Needs the battle area to exist, which the quiz's arrival code checks before it opens this
  // panel.
  void awake() override { root().setParent(TeamManager::battleArea()); }
  void enable() override { redrawsOn(changed); }

  static int64_t points() {
    for (const auto& player : room().ranks)
      if (player.m_player_id == PlayerInfo::me().id) return player.m_point;
    // The room's list leaves out players without points, so not being found means 0.
    return 0;
  }
};

// The result, and the way out.
class ResultPanel final : public FightEndPanel {
  // A rank of 0 hides the place, while the points are shown in any case. The way out is the same
  // by button and by countdown: both end in leave().
  Controls controls() override {
    return {
        {"Title", label("XOVictoryPanel_Title")},
        {"Place", showsWhile([] { return room().result.m_rank > 0; }),
         says([] { return phrase("XORewardPanel_Place", room().result.m_rank); })},
        {"Points", says([] { return phrase("XOBattlePanel_Points", room().result.m_point); })},
        {"Items", itemCells([] { return gains(room().result); })},
        {"Btn_Exit", label("XOVictoryPanel_Leave"), quits(&ResultPanel::leave)},
        {"Time", showsWhile(&ResultPanel::leavesSoon),
         countsDown("Barlogs_Desc2", &ResultPanel::secondsLeft, Node::Timer::seconds, &ResultPanel::leave)},
    };
  }
  // The time was fixed when the result came, before this panel was opened, so the countdown runs
  // from the result and not from the moment at which the panel appears.
  void start() override { leaveAt(room().leavesAt); }
};

}  // namespace

SCREEN(QuizQuestionPanel, QuestionPanel)
SCREEN(QuizStandingPanel, StandingPanel)
SCREEN(QuizResultPanel, ResultPanel)

}  // namespace layer
