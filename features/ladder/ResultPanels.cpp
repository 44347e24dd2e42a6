/*
 * Shows how a fight ended: one panel between two games, one for the regular stage, and one for the
 * knockout and challenges. Each gets the server's message through Show, keeps a copy in end_ and
 * draws from it. The helpers at the top turn attacker and defender into the player's side and the
 * rival's. The last two panels build on EndPanel, which sets the time to leave and offers the quit
 * button, while each of them says through inCity where the way leads afterwards.
 */
#include "core/timer.h"
#include "features/arenas/arena/ArenaManager.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/bets.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/gains/Gains.h"
#include "shared/looks/HeadManager.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/FightersPage.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

using End = msg::GS2U_King1v1SettleAccounts;

// won, own and rival all rest on this test: a player who isn't the attacker is taken for the
// defender.
bool isAttacker(const End& end) { return isOwn(playerOf(end.m_attacker)); }
// The attacker wins with 1 and the defender with 2. Another result counts as lost for either side.
bool won(const End& end) { return end.m_result == (isAttacker(end) ? 1 : 2); }
// This and rival return references into the message, so it has to outlive them; the panels pass
// their own end_.
const msg::KingFighter& own(const End& end) { return isAttacker(end) ? end.m_attacker : end.m_defender; }
const msg::KingFighter& rival(const End& end) { return isAttacker(end) ? end.m_defender : end.m_attacker; }
std::string_view background(const End& end) {
  return won(end) ? "zhandoujiesuandi/zhandoujiesuandi" : "zhandoujiesuandi2/zhandoujiesuandi2";
}

// Tells between two games of a fight who has won which.
class GameResultPanel final : public PanelScript {
  Controls controls() override {
    // The side is a pointer to a member, so one lambda serves both fighters. It is applied to end_
    // at each draw and so finds the message that Show stored last.
    auto fighter = [this](std::string_view path, msg::KingFighter End::* side) {
      return Control(path, Trait{.draw = [this, side](Node node) {
                       const msg::KingFighter& fighter = end_.*side;
                       HeadManager::createHead(
                           node.child("Head"), fighter.m_head_id, fighter.m_career, fighter.m_head_frame,
                           0.78);
                       node.child("Name").setText(Markup::inSexColour(fighter.m_sex, fighter.m_name));
                     }});
    };
    Controls all{
        {"Background", sprite([this] { return background(end_); })},
        {"Title", sprite([this] { return won(end_) ? "shengli1/shengli1" : "shibai1/shibai1"; })},
        fighter("Attacker", &End::m_attacker),
        fighter("Defender", &End::m_defender),
        {"Time", countsDown(
                     "NEW_1v1_Des133", [this] { return closes_ - timer::time(); }, Node::Timer::seconds,
                     &GameResultPanel::Close)}};
    constexpr std::string_view games[] = {"NEW_1v1_Des51", "NEW_1v1_Des52", "NEW_1v1_Des53"};
    // Rows are made for three games, and a row shows once its game has a record: with two records,
    // Games/1 and Games/2. Paths count from 1, the captured game from 0.
    for (size_t game = 0; game < std::size(games); ++game) {
      const std::string row = str("Games/", game + 1);
      all.push_back({row, label(games[game]), showsWhile([this, game] { return game < gameCount(); })});
      all.push_back({row + "/Attacker", says([this, game] { return outcome(game, true); })});
      all.push_back({row + "/Defender", says([this, game] { return outcome(game, false); })});
    }
    return all;
  }
  size_t gameCount() const { return size_t(end_.m_records.size()); }
  // With the records {2, 1}, game 0 reads the last entry, 1, so the attacker won it, and game 1
  // reads 2, a win for the defender. The comparison with ofAttacker turns this into the outcome
  // for the side asked for. The game must be below gameCount().
  std::string outcome(size_t game, bool ofAttacker) const {  // m_records begins with the latest game
    const bool attackerWon = end_.m_records[gameCount() - 1 - game] == 1;
    return attackerWon == ofAttacker ? phrase("NEW_1v1_Des56") : Markup::inGrey(phrase("NEW_1v1_Des57"));
  }

  End end_;
  double closes_ = 0;

 public:
  // The end is kept as a moment and not as a length, so a redraw doesn't start the count again. If
  // there is no first day of the knockout, the pause of a default KnockoutDay is used.
  void Show(const End& end) {
    end_ = end;
    closes_ = timer::time() + double(knockoutDay(1).value_or(KnockoutDay()).pause);
  }
};

// The end of a fight leads back to the city: to the ladder's screen, or after a challenge to the rivals.
class EndPanel : public FightEndPanel {
 protected:
  // The press and the end of the countdown both lead to leave(), so the player gets back to the
  // city without pressing.
  Control quitButton() {
    return {
        "Btn_Quit", quits(&EndPanel::leave),
        saysUntil(
            [] { return phrase("NEW_1v1_Des60"); }, [this] { return secondsLeft(); }, Node::Timer::minutes,
            whileHere([this] { leave(); }), phrase("NEW_1v1_Des91"))};
  }

  End end_;

 public:
  // This isn't virtual. RegularResultPanel has a Show of its own that hides it and has to call it,
  // or end_ and the time to leave would not be set.
  void Show(const End& end) {
    end_ = end;
    leaveIn(double(knockoutDay(1).value_or(KnockoutDay()).result));
  }
};

// The end of a fight of the regular stage: tells the player's new points and grade.
class RegularResultPanel final : public EndPanel {
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase(won(end_) ? "NEW_1v1_Des54" : "NEW_1v1_Des55"); })},
        {"Score", label("NEW_1v1_Des134")},
        {"Score/Before", says(scoreBefore)},
        {"Score/Now", says([this] { return phrase("NEW_1v1_Des59", score(), scoreChange()); })},
        {"Grade", says([this] { return phrase("NEW_1v1_Des58", gradeText()); })},
        {"Power", says([] { return GetNumberString(PlayerInfo::me().battleValue); })},
        {"RivalPower", says([this] { return GetNumberString(rival(end_).m_battle_value); })},
        {"Rewards", label("Arena_NewDesc15")},
        {"Rewards/Items", itemCells([this] { return gains(end_); })},
        quitButton()};
  }
  Callback<> inCity() const override {
    return [] { openLadder(true); };
  }

  // The first row of the setup holds the change for a win, then the one for a defeat: with {25,
  // -10} a defeat gives -10. If the row or the entry is missing, the score stays as it is.
  int64_t scoreChange() const {
    const auto& scores = ScriptCallHost::GetGlobalSetupTextParam2("LMatch1v1_Score");
    const size_t place = won(end_) ? 0 : 1;
    return !scores.empty() && place < size_t(scores[0].size()) ? scores[0][place] : 0;
  }
  // m_score is taken as the points before the fight, so the change is added here. gradeText uses
  // this sum too, which keeps the grade in line with the points shown.
  int64_t score() const { return own(end_).m_score + scoreChange(); }
  // The search starts at the grade held and moves only to a higher ID whose Param3 the new score
  // has reached. From grade 4 with 1200 points, a grade 5 at 1100 is reached and a grade 6 at 1300
  // isn't. A defeat so never lowers the grade, and the order of the rows doesn't matter.
  std::string gradeText() const {  // players keep a grade that they have reached
    int64_t reached = own(end_).m_grade;
    for (const auto& row : LMatch1v1BaseData.rows())
      if (row.ID > reached && row.Param3 <= score()) reached = row.ID;
    return gradeName(reached);
  }

  // The player's side comes first, whoever attacked. A rival without a name is taken for a robot
  // and looked up by m_rankNumber; if that has no name either, a phrase stands in. The two lost
  // flags are opposites.
  std::array<FightersPage::Side, 2> sides() const {
    const msg::KingFighter& opponent = rival(end_);
    FightersPage::Side own{
        .look = Pattern{.kind = Pattern::localPlayer}, .name = PlayerInfo::me().name, .lost = !won(end_)};
    if (!opponent.m_name.empty())
      return {own, {.look = figure(opponent), .name = opponent.m_name, .lost = won(end_)}};
    const auto robot = ArenaManager::robot(opponent.m_rankNumber);
    return {
        own, {.look = robot.look, .name = robot.name.empty() ? phrase("no") : robot.name, .lost = won(end_)}};
  }
  FightersPage fighters_{*this, "", [this] { return sides(); }};

 public:
  void Show(const End& end) {
    EndPanel::Show(end);
    SFXManager::Play2DSound(won(end) ? "*juqingbenshengli" : "*juqingbenshibai");
  }
};

// The end of a fight of the knockout, or of a challenge: tells who has won.
class KnockoutResultPanel final : public EndPanel {
  Controls controls() override {
    return {
        {"Background", sprite([this] { return background(end_); })},
        {"Title",
         says([this] { return isChallenge() ? phrase("1v1Cup_Doc82") : phrase(foughtRound().name); })},
        {"Effect", Trait{.draw = [this](Node node) { draw(node); }}},
        quitButton()};
  }
  // The exchange empties effect_ before the effect is destroyed, so the panel keeps no node that
  // is gone. With isDrawn_ cleared, the effect plays again at the next opening.
  void disable() override {
    if (effect_) std::exchange(effect_, {}).destroy();
    isDrawn_ = false;
    PlayerInfo::holdBattleValue(false);
  }
  void draw(Node node) {
    // Redraws come here too, but the effect may start only once for each opening. The exchange
    // sets the flag and returns its former value, so a second call leaves at once.
    if (std::exchange(isDrawn_, true)) return;
    effect_ = playOn(
        node, end_.m_result == 1 ? "Prefabs/VFX/UI/Fx_ui_wz1v1_fight_leftwin"
                                 : "Prefabs/VFX/UI/Fx_ui_wz1v1_fight_rightwin");
    showFaceToFace(effect_, playerOf(own(end_)), playerOf(rival(end_)), FighterDetail::name);
  }
  // The number of rounds whose fights the season's stage has reached is also the number of the
  // latest one: if three have begun, it is round 3. This needs the table to be in the order of the
  // stages.
  static Round foughtRound() {  // the last one that has begun: it may be over by now
    return roundOf(
        std::ranges::count_if(rounds, [](const Round& round) { return seasonStage() >= round.fights; }));
  }
  bool isChallenge() const { return end_.m_type == challenge; }
  Callback<> inCity() const override {
    if (isChallenge()) return showRivals;
    return [] { openLadder(); };
  }

  Node effect_;
  bool isDrawn_ = false;
};

}  // namespace

SCREEN(LadderGameResultPanel, GameResultPanel)
SCREEN(LadderRegularResultPanel, RegularResultPanel)
SCREEN(LadderKnockoutResultPanel, KnockoutResultPanel)

}  // namespace layer
