/*
 * Draws what a player sees during the battlefield: lines beside the fight, the ranking sample, and
 * a log of what chests gave. FightPanel opens the shared side panel and refreshes it each second
 * from lines(), which the subclasses fill. BattlePanel takes them from the server's news of the
 * map, TaughtPanel from the taught() state that the module functions at the end write. The chest
 * log lives outside the panels, so messages are collected while its screen is closed, and
 * chestsChanged tells the open screens to redraw.
 */
#include <ranges>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timeText.h"
#include "features/arenas/battlefield/BattleFieldManagerPrivate.h"
#include "host/BattleUIManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/Visited.h"
#include "shared/cells/Safe.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/GameSoundNoticeManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using namespace BattleFieldManager;
using CommonUI::BattleLeftLine, CommonUI::battleLeft, CommonUI::BattleLeftView;
using ScriptCallHost::phrase;

namespace {

constexpr std::string_view chestsChanged = "BattleFieldChestsChanged";

// What chests gave to whom.
struct ChestLog {
  // Oldest first and at most 20; ChestPanel turns them round for showing.
  List<std::string> lines;  // the latest ones
  int64_t seen = 0;         // of them, from the first
  bool isNews = false;
};
MapState<ChestLog> chests;

void GS2U_BattlefieldMessage(const msg::GS2U_BattlefieldMessage& found) {
  constexpr int64_t most = 20;
  auto& [lines, seen, isNews] = *chests;
  // Since seen counts from the front, it has to shrink with the line that is dropped. With 20
  // lines and 18 seen, 19 and 17 remain, and the new line makes 3 unseen; without the step it
  // would still be 2.
  if (lines.size() == most) {
    lines.erase(lines.begin());
    seen = std::max<int64_t>(0, seen - 1);
  }
  lines.push_back(timer::timeToMinute() + Markup::safe(found.m_message));
  // Set afresh by each message and not only raised: one that arrives while the log is open clears
  // the flag.
  isNews = !lookedAtChests() && !BattleFieldChestReward.isOpen();
  iochandler::emit(chestsChanged);
}
const Handlers handlers{GS2U_BattlefieldMessage};

constexpr std::string_view red = "FF0000", green = "00FF00";

BattleLeftLine line(std::string_view tag, std::string_view key, std::string value, std::string_view colour) {
  return {
      .m_tag = std::string(tag),
      .m_Des = phrase(key),
      .m_Value = std::move(value),
      .m_ValueColor = std::string(colour)};
}
BattleLeftLine timeLeft(std::string value) {
  return line("DownTime", "MeleeNewDesc10", std::move(value), green);
}
// A count of 0 reads red, anything above it green.
BattleLeftLine counted(std::string_view tag, std::string_view key, int64_t number) {
  return line(tag, key, str(number), number > 0 ? green : red);
}
BattleLeftLine chestsThere(int64_t number) { return counted("Chest", "Yongheng_NewDesc11", number); }
BattleLeftLine bossesThere(int64_t number) { return counted("Boss", "Yongheng_NewDesc12", number); }

// What stands beside the fight.
class FightPanel : public PanelScript {
 protected:
  // Also called from awake, before any news has come, so an override must be able to answer from
  // its initial fields.
  virtual List<BattleLeftLine> lines() const = 0;

  void awake() override {
    List<BattleLeftLine> all = lines();
    // The tag is the name by which showLines and rank refresh the score later, so all three must
    // use the same one. The score is added here because lines() leaves it out.
    BattleLeftLine own = line("MyScore", "MeleeNewDesc13", str(score()), "FFE79AFF");
    own.m_parentType = 2;
    all.push_back(own);
    CommonUI::BattleLeftPanel.Open(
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
  // A subclass that overrides this has to call it too, or its lines stand still.
  void secondUpdate() override { showLines(); }

  void showLines() const {
    for (const auto& shown : lines()) battleLeft.tell(&BattleLeftView::refreshLine, shown);
    CommonUI::refreshBattleValue("MyScore", str(score()));
  }
  // Static, so that the host's call can reach it without a panel at hand. The score is stored as
  // well as shown; otherwise the next showLines would put the earlier one back.
  static void rank(const List<msg::BattlefieldRanked>& ranks, int64_t own) {
    List<std::string> texts;
    for (const auto& ranked : ranks)
      texts.push_back(phrase("BattleFieldPanel_Rank", ranked.m_rank, ranked.m_name, ranked.m_value));
    battleLeft.tell(&BattleLeftView::refreshRankList, texts);
    setScore(own);
    CommonUI::refreshBattleValue("MyScore", str(own));
  }
};

// On the battlefield itself.
class BattlePanel final : public FightPanel, public BattleView {
  Controls controls() override {
    return {
        {"Btn_Chests", label("Yongheng_NewDesc19"), showsWhile([this] { return phase_ != closed; }),
         redPoint([] { return chests->isNews; }), press([] { BattleFieldChestReward.Open(); })},
        {"Btn_Tasks", label("AutoExport994"), redPoint([] { return waits(); }),
         press([] { BattlefieldTaskPanel.Open(); })},
    };
  }
  void awake() override {
    // Opens the side panel first, because news that arrives once the view is taken writes to it.
    FightPanel::awake();
    BattleUIManager::CloseActiveOpenTime();
    keep(battle.take(*this));
  }
  void enable() override { redrawsOn(changed, chestsChanged); }
  void disable() override { BattleFieldChestReward.Close(); }
  void secondUpdate() override {
    FightPanel::secondUpdate();
    if (phase_ == closed) countDownToOpening();
  }

  List<BattleLeftLine> lines() const override { return {timeLine(), chestLine(), bossLine()}; }
  BattleLeftLine timeLine() const {
    if (phase_ != closed) return timeLeft(timer::minutesSeconds(until(there_.m_closeTime)));
    return line("DownTime", "Yongheng_NewDesc9", untilOpening(), red);
  }
  static std::string untilOpening() {
    constexpr double day = 24 * 60 * 60;
    const double left = secondsToGo();
    // 90000 seconds are shown with days, while exactly 86400 still go to the form with hours.
    return left > day ? timer::daysHoursMinutes(left) : timer::hoursMinutesSeconds(left);
  }
  // While more chests are announced, the time until they come takes the place of their number.
  BattleLeftLine chestLine() const {
    if (!moreChests_) return chestsThere(there_.m_collectionNum);
    return line("Chest", "Yongheng_NewDesc17", timer::minutesSeconds(until(there_.m_collectionTime)), red);
  }
  BattleLeftLine bossLine() const {
    // Before the boss is there the line counts down to its coming; in the other phases it gives
    // the number of bosses.
    if (phase_ != withoutBoss) return bossesThere(there_.m_monsterNum);
    return line("Boss", "Yongheng_NewDesc13", timer::minutesSeconds(until(there_.m_monsterTime)), red);
  }
  static double until(int64_t time) { return double(time) - timer::time(); }

  void mapChanged(const msg::GS2U_BattlefieldMapObject& there) override {
    // This must run while phase_ still holds the earlier phase. The boss is announced on the step
    // out of withoutBoss, and later news with the boss present stays silent.
    if (phase_ == withoutBoss && there.m_monsterNum > 0) GameSoundNoticeManager::announceBoss();
    there_ = there;
    phase_ = state();
    // An empty phase would compare as different from closed, so value_or turns it into closed and
    // no chests are promised.
    moreChests_ = phase_.value_or(closed) != closed && until(there.m_collectionTime) > 0;
    BattleUIManager::CloseActiveOpenTime();

    if (phase_ == closed) {
      CommonUI::StageAwardPanel.Close();
      CommonNotice::showPlayNotice(phrase("Battlefield_Desc3", untilOpening()));
      // Done at once, so that the countdown does not wait for the next secondUpdate.
      countDownToOpening();
    } else if (!CommonUI::StageAwardPanel.isThere()) {
      // News of the map comes repeatedly, hence the check that the awards are not there already.
      CommonUI::openStageAwards();
    }
    if (moreChests_)
      CommonNotice::showPlayNotice(
          phrase("AutoExport1702", timer::hoursMinutesSeconds(until(there.m_collectionTime))));
    // The side panel is a screen of its own that redraw does not reach, so both calls are needed.
    showLines();
    redraw();
  }
  // The large countdown belongs to the last 300 seconds: with 301 left nothing happens, with 300
  // it starts, and at 0 it is taken away.
  static void countDownToOpening() {
    constexpr double soon = 300;
    const double left = secondsToGo();
    if (left <= 0) BattleUIManager::CloseActiveOpenTime();
    else if (left <= soon) BattleUIManager::SetActiveTime(left);
  }
  void showRanks(const msg::GS2U_BFScoreRankSample& ranking) override {
    rank(ranking.m_ranks, ranking.m_my_score);
  }

  // No value until the first news. Compared directly, that counts as not closed.
  std::optional<int64_t> phase_;  // as of the latest news of the map
  msg::GS2U_BattlefieldMapObject there_;
  bool moreChests_ = false;  // it told when they come
};

class ChestPanel final : public PanelScript, public Visited {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ChestPanel::Close)},
        {"Title", label("Yongheng_NewDesc19")},
        {"Line", hidden()},
        {"Lines", copies(
                      "Line", [] { return std::views::reverse(chests->lines); },
                      [](Node row, const std::string& text, int64_t index) {
                        // Index 0 is the newest line. With 5 lines of which 3 are seen, indices 0
                        // and 1 give 5 and 4, both above 3, and are new; index 2 gives 3 and is
                        // not.
                        const bool isNew = chests->lines.size() - index > chests->seen;
                        row.child("New").setActive(isNew);
                        row.child("New").setText(phrase("新"));
                        // The three full-width spaces leave room for the mark that stands in front
                        // of a new line.
                        row.child("Text").setText(isNew ? "\u3000\u3000\u3000" + text : text);
                      })}};
  }
  void enable() override {
    redrawsOn(chestsChanged);
    lookAtChests();
    // Cleared before the event goes out, so that the button's red point is redrawn without it. The
    // seen count is left alone here, which keeps the new lines marked while the player reads.
    chests->isNews = false;
    iochandler::emit(chestsChanged);
  }
  void gone() override { chests->seen = chests->lines.size(); }  // what is new stays so until then
};

// Where the battlefield is taught, the host leads the fight.
class TaughtPanel final : public FightPanel {
  void enable() override { on(changed, &TaughtPanel::showLines); }
  void secondUpdate() override {
    // Lowered before the lines are refreshed, so the first tick already shows 299 seconds; it
    // stops at 0.
    left_ = std::max(0.0, left_ - 1);
    FightPanel::secondUpdate();
  }
  List<BattleLeftLine> lines() const override {
    return {
        timeLeft(timer::minutesSeconds(left_)), chestsThere(taught().chests), bossesThere(taught().bosses)};
  }

  // Five minutes in seconds, counted by this panel alone and not taken from a server time.
  double left_ = 300;

 public:
  using FightPanel::rank;
};

}  // namespace

SCREEN(BattleFieldPanel, BattlePanel)
SCREEN(BattleFieldChestReward, ChestPanel)
SCREEN(taughtBattleFieldPanel, TaughtPanel)

namespace BattleFieldGuidPanel {
namespace {

void mapChanged(int64_t bosses, int64_t chests) {
  constexpr int64_t bossGuide = 1850;
  taught().bosses = bosses;
  taught().chests = chests;
  // The exchange runs only if there is a boss, so news without one does not use up the first
  // sight. From then on it returns true, and the sound and the guide come just once for as long as
  // sawBoss stays set.
  if (bosses > 0 && !std::exchange(taught().sawBoss, true)) {
    GameSoundNoticeManager::announceBoss();
    GuideManager::execHereInTurn(bossGuide);
  }
  // Sent after the numbers are stored, because TaughtPanel reads them from taught() when it hears
  // this.
  iochandler::emit(changed);
}
void showRanks(const List<msg::BattlefieldRanked>& ranks, int64_t own) {
  // Kept in the taught state as well, apart from the texts that the side panel is given.
  taught().ranks = ranks;
  TaughtPanel::rank(ranks, own);
}

}  // namespace
}  // namespace BattleFieldGuidPanel

MODULE(
    "manager/BattleFieldGuidPanel", BattleFieldGuidPanel, knownAs("BattleFieldState", mapChanged),
    knownAs("ShowScoreRank", showRanks))

}  // namespace layer
