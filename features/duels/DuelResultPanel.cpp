/*
 * Shows how a duel ended and, on a second screen, which division the player has moved to. Each
 * screen takes a copy of its data in Show(), and its controls read that copy when they are drawn.
 * The result screen uses two sources: outcome, streak and rival come from the message about the
 * fight, while the player's own division is asked from the manager and may change while the screen
 * is open. The countdown started in Show() ends in the same leave() as the quit button.
 */
#include "config/MapAi.h"
#include "features/duels/DuelManagerPrivate.h"
#include "features/duels/duels.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/FightersPage.h"
#include "shared/player/Me.h"

namespace layer {

using namespace DuelManager;
using duels::won, duels::lost;
using ScriptCallHost::phrase;

namespace {

// The result of a duel. It leads back to the city, where the main screen looks for another rival if isAuto().
class ResultPanel final : public FightEndPanel {
  Controls controls() override {
    return {
        {"Title", says([this] {
           return phrase(
               end_.m_isWin == won    ? "Arena_NewDesc17"
               : end_.m_isWin == lost ? "Arena_NewDesc18"
                                      : "duel_draw");
         })},
        {"Office", says([] { return nameOf(ownDivision()); })},
        {"RivalOffice", says([this] { return nameOf(end_.m_office); })},
        {"Streak",
         says([this] { return end_.m_winNum > 0 ? phrase("Arena_NewDesc14", end_.m_winNum) : ""; })},
        {"Score", says([this] { return phrase("Melee_Desc8", end_.m_score); })},
        {"Next", showsWhile([] { return season() && nextDivision(); }), says([this] {
           // With 1200 points needed for the next division, a score of 1150 shows 50, and one of
           // 1230 shows 0 instead of -30.
           return str(phrase("升段还需积分："), std::max<int64_t>(nextDivision()->Param3 - ended_.score, 0));
         })},
        {"Btn_Quit", label("exit"), quits(&ResultPanel::leave)},
        {"Time", showsWhile(&ResultPanel::leavesSoon),
         countsDown(
             "Task_optimization15", &ResultPanel::secondsLeft, Node::Timer::seconds, &ResultPanel::leave)},
    };
  }
  void enable() override {
    constexpr int64_t ofFight = 103;
    // Hides other screens, but not the one that tells of a new division. That news may come a little later
    // than the result.
    keep(covering(scene(), ofFight, DuelDivisionChangePanel.name));
    // The player's division and the one after it are read from the manager, not from the result,
    // so they have to be drawn again when its data changes.
    redrawsOn(changed);
  }

  static std::string nameOf(int64_t officeId) {
    const std::string name = division(officeId).name;
    return name.empty() ? phrase("no") : name;
  }
  // Relies on ids that rise by one from division to division. A player without a division has id 0
  // and so gets row 1; after the highest there is no row, which hides "Next".
  static LookupResult<Fight1V1BaseRow> nextDivision() { return Fight1V1BaseData.Get(ownDivision() + 1); }

  // After a draw both stand there as losers.
  std::array<FightersPage::Side, 2> sides() const {
    // On joined servers a name gets its server's tag and brackets, as in "tag[Ann]". If the
    // server's name is empty, the tag is left out and "[Ann]" remains.
    auto from = [](std::string_view server, const std::string& player) {
      if (!WorldServerManager::isOpenWorldServer()) return player;
      return str(server.empty() ? "" : WorldServerManager::serverTag(server), "[", player, "]");
    };
    constexpr double towardsRival = 205;
    return {
        {{.look = Pattern{.kind = Pattern::localPlayer},
          .name = from(PlayerPrefs::GetString("ServerName"), PlayerInfo::me().name),
          .lost = end_.m_isWin != won,
          .turned = towardsRival},
         {.look = figure(end_.m_player_ui),
          .name = from(end_.m_serverName, end_.m_playerName),
          .lost = end_.m_isWin != lost,
          .turned = towardsRival}}};
  }

  Callback<> inCity() const override {
    // Captures nothing of the panel, so it can still run when the panel is gone.
    return [] { openScreen({}, true); };
  }
  bool isThere() const override { return DungeonManager::map().ai == MapAi::duel1v1; }

  DuelEnded ended_;
  // Refers into ended_, so the assignment in Show() also changes what is read here. A copied panel
  // would still refer to the original's data.
  const msg::GS2U_OneFightSettleResult& end_ = ended_.end;
  FightersPage fighters_{*this, "Fighters", [this] { return sides(); }};

 public:
  void Show(const DuelEnded& ended) {
    ended_ = ended;
    leaveIn(double(ScriptCallHost::GetGlobalSetupParam("Fight1V1_QuitTime")));
  }
};

// The player has risen or fallen to another division, or has reached their first one.
class DivisionChangePanel final : public PanelScript {
  Controls controls() override {
    // A nameless division before means that there was none. This one test chooses the text and
    // decides between the lone emblem and the pair with the arrow.
    auto isFirst = [this] { return change_.before.name.empty(); };
    auto emblem = [](std::string_view path, Function<duels::Division()> division, Function<bool()> shows) {
      return Control(path, Trait{.draw = [=](Node node) {
                       // An emblem that doesn't apply is drawn with an empty Division instead of
                       // being skipped, so nothing stays from an earlier change.
                       duels::showEmblem(node, shows() ? division() : duels::Division());
                     }});
    };
    auto before = [this] { return change_.before; };
    auto now = [this] { return change_.now; };
    auto isNext = [=] { return !isFirst(); };
    return {
        {"BG", press(&DivisionChangePanel::Close)},
        {"Title", label("YiWeiYi_Desc21")},
        {"Text", says([=, this] {
           const std::string name = change_.now.name.empty() ? phrase("no") : change_.now.name;
           return isFirst() ? phrase("KF_Text46", name) : phrase("KF_Text45", change_.before.name, name);
         })},
        emblem("Before", before, isNext),
        {"Arrow", showsWhile(isNext)},
        emblem("Now", now, isNext),
        emblem("First", now, isFirst),
    };
  }

  DivisionChange change_;

 public:
  void Show(const DivisionChange& change) { change_ = change; }
};

}  // namespace

SCREEN(DuelResultPanel, ResultPanel)
SCREEN(DuelDivisionChangePanel, DivisionChangePanel)

}  // namespace layer
