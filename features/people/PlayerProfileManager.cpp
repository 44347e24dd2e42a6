/*
 * Keeps the last record received of another player and opens the profile or the summary on it.
 * Both ways in store what the screen will need and then call askForProfile(), which opens the
 * screen at once if the held record fits and otherwise only prints an error. A record that arrives
 * later for the player asked for last opens the screen then.
 */
#include "features/people/PlayerProfileManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/print.h"
#include "host/Notices.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace PlayerProfileManager {
namespace {

struct State {
  int64_t asked = 0;
  bool isFull = false;  // opens the profile; otherwise the summary
  Callback<> back;
  SummaryVisit visit;
  msg::GS2U_PlayerBattleInfo held;
};
AccountState<State> state;

void openHeldProfile() {
  if (state->isFull) PlayerProfilePanel.Open(state->back);
  else PlayerSummaryPanel.Open(state->visit);
}
void askForProfile(int64_t playerId, bool isFull, bool showsHeld) {
  // Stored even if nothing opens now, because the handler compares a later record with it.
  state->asked = playerId;
  state->isFull = isFull;
  if (showsHeld && playerId && playerId == state->held.m_playerID) openHeldProfile();
  else printError("目前已暂屏蔽");  // the request is switched off
}

void GS2U_PlayerBattleInfo(const msg::GS2U_PlayerBattleInfo& player) {
  // Records with an error or of somebody else leave the held one untouched.
  if (player.m_errorCode || player.m_playerID != state->asked) return;
  state->held = player;
  openHeldProfile();
}

}  // namespace

const msg::GS2U_PlayerBattleInfo& shownProfile() { return state->held; }

void openProfile(int64_t playerId, Callback<> back, bool showsHeld) {
  // Has to come first, as askForProfile() may open the screen at once and hand this callback to
  // it.
  state->back = std::move(back);
  askForProfile(playerId, true, showsHeld);
}
void openSummary(int64_t playerId, const WayBack& way) {
  if (playerId == PlayerInfo::me().id) return say("你不能与自己交互");
  state->visit = {way.leave, way.back};
  askForProfile(playerId, false, true);
}

namespace byName {
static void initInfoPanel(int64_t playerId, const Value& /*argument*/, const WayBack& way) {
  PlayerProfileManager::openSummary(playerId, way);
}
}  // namespace byName
}  // namespace PlayerProfileManager

namespace CheckTeamManager = PlayerProfileManager;  // its name outside the layer
MODULE("manager/CheckTeamManager", CheckTeamManager, GS2U_PlayerBattleInfo, byName::initInfoPanel)

}  // namespace layer
