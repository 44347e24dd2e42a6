/*
 * Shows both fighters of a match with their hit points and the time left, after a countdown.
 * Show() takes the match, prepare() starts the countdown and pauses combat for a fighter, and
 * begin() ends the pause and brings the fighters into view. The times come from game() in the
 * manager. When another game of the same match begins, an event runs the countdown again.
 */
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/tournament/CountdownNumbers.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "features/tournament/LifeBar.h"
#include "host/Arenas.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/pauseCombat.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/start/SceneReports.h"

namespace layer {

using namespace GodTournamentManager;

namespace {

// Stands beside a match: who fights, the hit points of both, and the countdown before it begins.
class Panel final : public PanelScript, public VisitListener {
  using Fighter = msg::GS2U_GodFightInfo::Players;

  Controls controls() override {
    auto side = [this](int64_t place) {
      // Show() turns away anything but exactly two players, so both places exist.
      return Trait{.draw = [=, this](Node node) { draw(node, info_.m_players[place]); }};
    };
    return {
        {"Fighters", showsWhile([this] { return hasBegun_; })},
        {"Fighters/Own", side(1)},
        {"Fighters/Rival", side(0)},
        {"Fighters/Time", live(says(&Panel::timeLeft))},
    };
  }
  void enable() override {
    hidSkills_ = false;
    redrawsOn(SceneReports::playerCame, SceneReports::lifeChanged, PlayerInfo::lifeChanged);
    on(nextGameBegins, [this] {
      if (!isWatching()) LocalPlayer::ClearSkillCD();
      // Reads the times that beginGame() in the manager sets on this same event, so that handler
      // has to run first. hasBegun_ isn't reset here, which keeps the fighters in view during the
      // countdown of a later game.
      prepare();
    });
  }
  void gone() override { begin(); }
  void secondUpdate() override { numbers_.tick(); }
  void lookAgain() override {  // spectators have no use for the buttons of skills
    constexpr std::string_view skills = "UseSkillPanel";
    // The skill panel may open later than this one, so the flag is set only once it has been found
    // open; after that it is left alone until the next enable().
    if (!isWatching() || hidSkills_ || !ScriptCallHost::UIIsOpenByName(skills)) return;
    hidSkills_ = true;
    ScriptCallHost::TryHideUIScene(skills);
    BattleUIManager::PlayAutoFightingEffect();
  }

  // Nobody can fight until the countdown is over, or this screen has closed.
  void prepare() {
    // Rounded to whole seconds: 4.6 gives 5, and 0.4 gives 0 and begins at once. So does a start
    // of 0, which the manager sets for spectators who come to a running match.
    const int64_t seconds = math::round(game().begins - timer::time());
    if (seconds <= 0) return begin();
    numbers_.start(seconds);
    // A pause that is still held is kept, so a second call doesn't stack another on it. The old
    // delay is cancelled as well, or it would begin the fight too early.
    if (!isWatching() && !wait_) wait_ = pauseCombat();
    cancel("begins");
    after(double(seconds), &Panel::begin, "begins");
  }
  void begin() {
    hasBegun_ = true;
    wait_.end();
    redraw();
  }

  static std::string timeLeft() { return timer::minutesSeconds(game().ends - timer::time()); }
  static void draw(Node node, const Fighter& fighter) {
    node.child("Name").setText(fighter.m_name);
    node.child("Value").setText(str(ScriptCallHost::phrase("DWZD_Text40"), " ", fighter.m_battle_value));
    CommonUI::createPlayerHead(
        node.child("Head"), {.headId = fighter.m_head_id,
                             .frameId = fighter.m_head_frame,
                             .career = fighter.m_career,
                             .scale = 0.78});
    const auto all = BattleManager::fighters();
    // A fighter whose figure isn't on the map yet gets an empty life bar; the redraw on playerCame
    // fills it later.
    const auto found = lookUp(all, fighter.m_player_id, [](const BattleManager::Fighter& candidate) {
      return candidate.entity.code;
    });
    showLife(node.child("Life"), found ? *found : BattleManager::Fighter());
  }

  msg::GS2U_GodFightInfo info_;
  bool hasBegun_ = false, hidSkills_ = false;
  Subscription wait_;
  CountdownNumbers numbers_{*this, "Numbers"};

 public:
  void Show(const msg::GS2U_GodFightInfo& info) {
    constexpr int64_t over = 4;
    // A spectator who arrives when the match has reached this state is sent away, but a fighter
    // isn't, whatever the state.
    if (info.m_players.size() != 2 || (isWatching() && info.m_state >= over)) {
      say("DWZD_Text57");
      Close();
      return DungeonManager::enterOrLeaveMap();
    }
    info_ = info;
    hasBegun_ = false;
    prepare();
  }
};

}  // namespace

SCREEN(GodMatchPanel, Panel)

}  // namespace layer
