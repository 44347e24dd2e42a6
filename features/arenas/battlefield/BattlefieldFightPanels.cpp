/*
 * Draws the status list beside a battlefield fight, keeps a log of chest messages with a panel to
 * read it, and runs a variant of the list for the lesson battle. BattlePanel registers as the view
 * that the manager tells of map and ranking news, while LessonPanel reads lessonBattle(), which
 * the functions exposed at the end fill. Both inherit the drawing from FightPanel, which asks
 * lines() for fresh values on opening and every second. The message handler, the red point of
 * BattlePanel and ChestPanel share the chest log, and chestsChanged keeps the two panels in step.
 */
#include <ranges>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timeText.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "host/BattleUIManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/cells/Safe.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/GameSoundNoticeManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using namespace BattlefieldManager;
using CommonUI::BattleStatusLine, CommonUI::battleStatus, CommonUI::BattleStatusView;
using ScriptCallHost::phrase;

namespace {

constexpr std::string_view chestsChanged = "BattleFieldChestsChanged";

// Who got what from the chests.
struct ChestLog {
  List<std::string> lines;  // the latest 20, the oldest first
  int64_t seen = 0;         // how many of these lines, from the oldest on, the player has seen
  bool isNews = false;
};
MapState<ChestLog> chestLog;

void GS2U_BattlefieldMessage(const msg::GS2U_BattlefieldMessage& found) {
  constexpr int64_t most = 20;
  auto& [lines, seen, isNews] = *chestLog;
  // Dropping the oldest line moves the others down by one, so seen shrinks with it. With 20 lines
  // and 18 seen, 19 lines with 17 seen remain, and the new line makes 20 with three unseen. The
  // max keeps seen at 0 if the dropped line was itself unseen.
  if (lines.size() == most) {
    lines.erase(lines.begin());
    seen = std::max<int64_t>(0, seen - 1);
  }
  lines.push_back(timer::timeToMinute() + Markup::safe(found.m_message));
  // Once the player has looked at the chests, later messages are logged without a red point, until
  // the manager clears that flag when the battlefield opens again.
  isNews = !lookedAtChests() && !BattlefieldChestPanel.isOpen();
  eventHub::emit(chestsChanged);
}
const Handlers handlers{GS2U_BattlefieldMessage};

constexpr std::string_view red = "FF0000", green = "00FF00";

BattleStatusLine line(
    std::string_view tag, std::string_view key, std::string value, std::string_view colour) {
  return {
      .tag = std::string(tag),
      .labelText = phrase(key),
      .value = std::move(value),
      .valueColor = std::string(colour)};
}
BattleStatusLine timeLeftLine(std::string value) {
  return line("DownTime", "MeleeNewDesc10", std::move(value), green);
}
BattleStatusLine countLine(std::string_view tag, std::string_view key, int64_t number) {
  return line(tag, key, str(number), number > 0 ? green : red);
}
BattleStatusLine chestCountLine(int64_t number) { return countLine("Chest", "Yongheng_NewDesc11", number); }
BattleStatusLine bossCountLine(int64_t number) { return countLine("Boss", "Yongheng_NewDesc12", number); }

// The panel beside the fight: what the battlefield and the battle that teaches it have in common.
class FightPanel : public PanelScript {
 protected:
  // Already called while the panel opens, so it has to work from the fields' initial values,
  // before any news has come.
  virtual List<BattleStatusLine> lines() const = 0;

  void awake() override {
    List<BattleStatusLine> all = lines();
    // The score is not part of lines() because it is refreshed by its tag through
    // refreshBattleValue. The tag here and in those calls must stay the same.
    BattleStatusLine own = line("MyScore", "MeleeNewDesc13", str(score()), "FFE79AFF");
    own.group = 2;
    all.push_back(own);
    CommonUI::BattleStatusPanel.Open(
        {.parent = root(),
         .first = {phrase("Yongheng_NewDesc44")},
         .second =
             {phrase("AutoExport1354"),
              [](bool on) {
                if (on) BattlefieldRankPanel.Open();
              }},
         .rankTitle = phrase("AutoExport1659"),
         .lines = all});
  }
  void secondUpdate() override { showLines(); }

  void showLines() const {
    for (const auto& shown : lines()) battleStatus.tell(&BattleStatusView::refreshLine, shown);
    CommonUI::refreshBattleValue("MyScore", str(score()));
  }
  // Static because the lesson's news reaches it without a panel object. It replaces the rank texts
  // and the stored score together, so an empty list with a score of 0 works as a reset.
  static void refreshRanking(const List<msg::BattlefieldRanked>& ranks, int64_t own) {
    List<std::string> texts;
    for (const auto& ranked : ranks)
      texts.push_back(phrase("BattleFieldPanel_Rank", ranked.m_rank, ranked.m_name, ranked.m_value));
    battleStatus.tell(&BattleStatusView::refreshRankList, texts);
    setScore(own);
    CommonUI::refreshBattleValue("MyScore", str(own));
  }
};

// The panel on the battlefield itself.
class BattlePanel final : public FightPanel, public BattleView {
  Controls controls() override {
    return {
        {"Btn_Chests", label("Yongheng_NewDesc19"), showsWhile([this] { return phase_ != closed; }),
         redPoint([] { return chestLog->isNews; }), press([] { BattlefieldChestPanel.Open(); })},
        {"Btn_Tasks", label("AutoExport994"), redPoint([] { return rewardWaits(); }),
         press([] { BattlefieldTaskPanel.Open(); })},
    };
  }
  void awake() override {
    FightPanel::awake();
    BattleUIManager::CloseActiveOpenTime();
    // From here on the manager's news reaches this panel. The base has to open the status panel
    // first, since that news refreshes it.
    keep(battle.take(*this));
  }
  void enable() override { redrawsOn(changed, chestsChanged); }
  void disable() override { BattlefieldChestPanel.Close(); }
  void secondUpdate() override {
    FightPanel::secondUpdate();
    // Map news may come long before the opening, so the wait is checked again each second until it
    // is short enough to show.
    if (phase_ == closed) countDownToOpening();
  }

  List<BattleStatusLine> lines() const override { return {timeLine(), chestLine(), bossLine()}; }
  BattleStatusLine timeLine() const {
    if (phase_ != closed) return timeLeftLine(timer::minutesSeconds(until(there_.m_closeTime)));
    return line("DownTime", "Yongheng_NewDesc9", untilOpening(), red);
  }
  static std::string untilOpening() {
    constexpr double day = 24 * 60 * 60;
    const double left = secondsToGo();
    // A wait of exactly 86400 seconds still reads in hours; 90000 seconds, or 25 hours, read in
    // days.
    return left > day ? timer::daysHoursMinutes(left) : timer::hoursMinutesSeconds(left);
  }
  BattleStatusLine chestLine() const {
    // moreChests_ changes only with map news, so this stays a countdown until the next news, even
    // if the time has run out by then.
    if (!moreChests_) return chestCountLine(there_.m_collectionNum);
    return line("Chest", "Yongheng_NewDesc17", timer::minutesSeconds(until(there_.m_collectionTime)), red);
  }
  BattleStatusLine bossLine() const {
    if (phase_ != withoutBoss) return bossCountLine(there_.m_monsterNum);
    return line("Boss", "Yongheng_NewDesc13", timer::minutesSeconds(until(there_.m_monsterTime)), red);
  }
  // Goes negative once the moment has passed, which lets mapChanged tell coming chests from past
  // ones.
  static double until(int64_t time) { return double(time) - timer::time(); }

  void mapChanged(const msg::GS2U_BattlefieldMapObject& there) override {
    // Has to run while phase_ still holds the previous state: the boss is announced on the way out
    // of withoutBoss, and not again once phase_ has moved on.
    if (phase_ == withoutBoss && there.m_monsterNum > 0) GameSoundNoticeManager::announceBoss();
    there_ = there;
    // Taken from the manager's latest state message and held until the next map news, so that the
    // lines drawn in between match the numbers in there_.
    phase_ = state();
    // An unknown state counts as closed here and starts no chest countdown.
    moreChests_ = phase_.value_or(closed) != closed && until(there.m_collectionTime) > 0;
    BattleUIManager::CloseActiveOpenTime();

    if (phase_ == closed) {
      CommonUI::StageRewardPanel.Close();
      CommonNotice::showPlayNotice(phrase("Battlefield_Desc3", untilOpening()));
      countDownToOpening();
    } else if (!CommonUI::StageRewardPanel.isThere()) {
      CommonUI::openStageRewards();
    }
    if (moreChests_)
      CommonNotice::showPlayNotice(
          phrase("AutoExport1702", timer::hoursMinutesSeconds(until(there.m_collectionTime))));
    showLines();
    redraw();
  }
  // Does nothing at 420 seconds, sets the countdown at 299 and clears it at 0. secondsToGo()
  // follows the manager's current state and gives 0 once that is no longer closed, so the
  // countdown is cleared even while phase_ still says closed.
  static void countDownToOpening() {
    constexpr double soon = 300;
    const double left = secondsToGo();
    if (left <= 0) BattleUIManager::CloseActiveOpenTime();
    else if (left <= soon) BattleUIManager::SetActiveTime(left);
  }
  void showRanks(const msg::GS2U_BFScoreRankSample& ranking) override {
    refreshRanking(ranking.m_ranks, ranking.m_my_score);
  }

  std::optional<int64_t> phase_;  // as of the latest news of the map
  msg::GS2U_BattlefieldMapObject there_;
  bool moreChests_ = false;  // this news told when the next chests come
};

class ChestPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ChestPanel::Close)},
        {"Title", label("Yongheng_NewDesc19")},
        {"Line", hidden()},
        {"Lines", copies(
                      "Line", [] { return std::views::reverse(chestLog->lines); },
                      [](Node row, const std::string& text, int64_t index) {
                        // The rows run from the newest on, so size minus index is a line's place
                        // counted from the oldest. With five lines, three seen and index counted
                        // from 0, rows 0 and 1 give 5 and 4 and are new, while row 2 gives 3 and
                        // is not.
                        const bool isNew = chestLog->lines.size() - index > chestLog->seen;
                        row.child("New").setActive(isNew);
                        row.child("New").setText(phrase("新"));
                        // The three full-width spaces leave room for the mark in front of the
                        // text.
                        row.child("Text").setText(isNew ? "\u3000\u3000\u3000" + text : text);
                      })}};
  }
  void enable() override {
    redrawsOn(chestsChanged);
    // This flag keeps later messages from raising the red point. isNews is cleared for those
    // already in, and the event makes BattlePanel redraw its button.
    lookAtChests();
    chestLog->isNews = false;
    eventHub::emit(chestsChanged);
  }
  void gone() override { chestLog->seen = chestLog->lines.size(); }  // until then new lines are marked as new
};

// The panel of the battle that teaches the battlefield. The host tells its news, not the server.
class LessonPanel final : public FightPanel {
  void enable() override { on(changed, &LessonPanel::showLines); }
  void secondUpdate() override {
    // Counts down from 300 without any server time and stops at 0. The step precedes the base call
    // so that the refreshed line shows the new value.
    left_ = std::max(0.0, left_ - 1);
    FightPanel::secondUpdate();
  }
  List<BattleStatusLine> lines() const override {
    return {
        timeLeftLine(timer::minutesSeconds(left_)), chestCountLine(lessonBattle().chests),
        bossCountLine(lessonBattle().bosses)};
  }

  double left_ = 300;

 public:
  using FightPanel::refreshRanking;
};

}  // namespace

SCREEN(BattlefieldFightPanel, BattlePanel)
SCREEN(BattlefieldChestPanel, ChestPanel)
SCREEN(BattlefieldLessonPanel, LessonPanel)

namespace BattlefieldLesson {
namespace {

void mapChanged(int64_t bosses, int64_t chests) {
  constexpr int64_t bossGuide = 1850;
  lessonBattle().bosses = bosses;
  lessonBattle().chests = chests;
  // The bosses are tested first, so sawBoss is set only when one is there. Counts of 0, 1, 0, 1
  // announce the boss and start the guide at the first 1 only, because exchange returns true from
  // then on.
  if (bosses > 0 && !std::exchange(lessonBattle().sawBoss, true)) {
    GameSoundNoticeManager::announceBoss();
    GuideManager::execHereInTurn(bossGuide);
  }
  eventHub::emit(changed);
}
// Keeps the ranks because openLessonResult() builds its final ranking from them.
void showRanks(const List<msg::BattlefieldRanked>& ranks, int64_t own) {
  lessonBattle().ranks = ranks;
  LessonPanel::refreshRanking(ranks, own);
}

}  // namespace
}  // namespace BattlefieldLesson

namespace BattleFieldGuidPanel = BattlefieldLesson;  // its name outside the layer
// Callers outside the layer use the quoted names, so these strings must stay even if the functions
// are renamed.
MODULE(
    "manager/BattleFieldGuidPanel", BattleFieldGuidPanel, knownAs("BattleFieldState", mapChanged),
    knownAs("ShowScoreRank", showRanks))

}  // namespace layer
