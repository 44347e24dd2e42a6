/*
 * Keeps the player's kind of god, their step and the known holders of each step, and steers the
 * tab that shows them. Server messages change the state and then call tellChange, on which the
 * panels read it again through the getters. Screens open through openScreen, which either swaps
 * the panels of the open tab or opens the tab, whose show function then picks the panel. openSteps
 * asks the server for the holders first.
 */
#include "features/seats/SeatManagerPrivate.h"

#include <map>

#include "core/Module.h"
#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "screens/tabs.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace SeatManager {
namespace {

struct State {
  int64_t kind = 0, step = 0, changes = 0;
  // By kind and step. A list is replaced whole when the server sends it, and the player is then
  // moved to its front.
  std::map<std::pair<int64_t, int64_t>, List<msg::DivineHolder>> holders;
  bool isHigher = false;  // the player has risen to a higher step, and hasn't seen it yet
  bool joins = false;     // the player has asked for their first kind
  bool isShown = false;   // the tab of the seats is open
};
AccountState<State> state;

bool isMe(const msg::DivineHolder& holder) { return holder.m_playerId == PlayerInfo::me().id; }

// Moves the player to the holders of the new step. The player always stands first among the holders.
void moveMe(int64_t kind, int64_t step) {
  // Needs the old kind and step still in the state. If the player goes from kind 1, step 5 to kind
  // 2, step 9, they leave list {1, 5} and become the first of {2, 9}. With step 0 they are only
  // taken out.
  auto& before = state->holders[{state->kind, state->step}];
  if (before.empty() || !isMe(before[0])) return;
  const msg::DivineHolder me = before[0];
  before.erase(before.begin());
  if (!step) return;
  auto& now = state->holders[{kind, step}];
  now.insert(now.begin(), me);
}

void GS2U_divine_god(const msg::GS2U_divine_god& seat) {
  const auto open = kinds();
  // One past the lowest step, so that a first step counts as a rise. With 9 steps this is 10: a
  // stored 10 and a new 9 is a rise, as is 5 to 3, but 3 to 5 isn't.
  const int64_t none = open.empty() ? 1 : GodSystemData.Get(open[0])->MaxSteps + 1;
  const std::string seen = str(PlayerInfo::me().id, "HigherGodLvRedPoint");
  const bool isHigher = seat.m_level && seat.m_level < PlayerPrefs::GetInt(seen, none);
  PlayerPrefs::SetInt(seen, seat.m_level ? seat.m_level : none);

  // Before the state takes the new values, since moveMe looks the player up by the old ones.
  // Joining a first kind skips this, so talents that came ahead of the kind are kept.
  if (state->kind && seat.m_type && seat.m_type != state->kind) {
    moveMe(seat.m_type, seat.m_level);
    forgetTalents();
  }
  state->kind = seat.m_type;
  state->step = seat.m_level;
  state->changes = seat.m_used_change_times;
  // Keeps an earlier rise that is still unseen. The stored step is already the new one, so a
  // repeated message would otherwise wipe it out.
  state->isHigher |= isHigher;
  tellChange();
}

void GS2U_divine_talent_change_type_ret(const msg::GS2U_divine_talent_change_type_ret& reply) {
  if (refused(reply.m_err_code)) return;
  SeatChangeKindPanel.Close();
  const std::string& name = GodSystemData.Get(reply.m_type).orEmpty().Name;
  // Noted when the request was sent, so it doesn't matter whether the new kind has reached the
  // state before this reply.
  if (state->joins) {
    say("ZSDT_Text2", name);
    if (areTalentsOpen())
      CommonNotice::askToConfirm(phrase("ZSDT_Text3", name), [] { openScreen(talentTree); });
  } else {
    say("ZSDT_Text4");
    CommonNotice::confirm({.content = phrase("ZSDT_Text5", name), .buttons = {{phrase("Hero_Awaken12")}}});
  }
  tellChange();
}

void GS2U_divine_god_show_ret(const msg::GS2U_divine_god_show_ret& reply) {
  // Without a step there is nobody to look for, so the search is off from the start.
  bool isFound = state->step == 0;
  for (const auto& step : reply.m_info_list) {
    auto& list = state->holders[{step.m_type, step.m_level}] = step.m_show_list;
    if (isFound) continue;
    const auto me = std::ranges::find_if(list, isMe);
    isFound = me != list.end();
    // Brings the player to the front and keeps the order of the rest: A, B, me, C becomes me, A,
    // B, C.
    if (isFound) std::rotate(list.begin(), me, me + 1);
  }
  if (message::comesUnasked<msg::U2GS_divine_god_show>()) openScreen(steps);
  tellChange();
}

const Handlers handlers{GS2U_divine_god, GS2U_divine_talent_change_type_ret, GS2U_divine_god_show_ret};

void closeAll() {
  SeatStepReachedPanel.Close();
  SeatStepsPanel.Close();
  SeatTalentsPanel.Close();
}
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfSeats,
    {.name = "DivineSeats_Title",
     .show =
         [](int64_t page, int64_t detail) {
           // `detail` is the chosen talent; on the page of steps the chosen kind, or 0 if the server has yet
           // to be asked who holds them.
           state->isShown = true;
           for (auto screen : {SeatStepsPanel.name, SeatTalentsPanel.name})  // they may open later
             tabs::setHost(screen, PlayerTabs::panel.name);
           closeAll();
           if (page == talentTree) SeatTalentsPanel.Open({.talent = detail});
           else if (detail) SeatStepsPanel.Open(detail);
           else openSteps();
         },
     .hide =
         [] {
           state->isShown = false;
           closeAll();
         },
     .shows = isOpen,
     .redPoint = isRed}};
const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { PlayerTabs::Open(tabOfSeats, to.back, 1); }},
    {{talentsGate.functionId},
     [](const JumpRequest& to) { PlayerTabs::Open(tabOfSeats, to.back, talentTree); }}};

}  // namespace

void tellChange() { eventHub::emit(changed); }

int64_t ownKind() { return state->kind; }
int64_t ownStep() { return state->step; }
int64_t changesOfKind() { return state->changes; }
List<int64_t> kinds() {
  List<int64_t> open;
  for (const auto& kind : GodSystemData.rows())
    if (kind.Open == 1) open.push_back(kind.ID);
  // False sorts before true, so the own kind leads: with own kind 3, the kinds 1, 2, 3 come out as
  // 3, 1, 2.
  std::ranges::sort(open, {}, [](int64_t kind) { return std::pair(kind != state->kind, kind); });
  return open;
}
int64_t firstKind() {
  const auto all = kinds();
  return all.empty() ? 0 : all[0];
}
int64_t stepsOf(int64_t kind) {
  constexpr int64_t most = 100;
  return std::min(GodSystemData.Get(kind).orEmpty().MaxSteps, most);
}
const List<msg::DivineHolder>& holders(int64_t kind, int64_t step) {
  // Static, because a reference to it is returned.
  static const List<msg::DivineHolder> nobody{};
  const auto found = lookUp(state->holders, {kind, step});
  return found ? *found : nobody;
}

void changeKind(int64_t kind) {
  if (send(msg::U2GS_divine_talent_change_type{kind})) state->joins = state->kind == 0;
}

bool areSeatsRed() { return !state->kind || state->isHigher; }
bool isRed() { return isOpen() && (areSeatsRed() || areTalentsRed()); }

void openScreen(SeatPage page, int64_t kind) {
  if (!isOpen()) return say("YYHD_kfkh31");
  if (!kind) kind = firstKind();
  // Takes effect at once through the last pair of brackets. The talent page gets 0, because its
  // detail is a talent and not a kind; the panel then falls back to firstKind().
  if (!state->isShown) return PlayerTabs::back(tabOfSeats, page, page == steps ? kind : 0)();
  closeAll();
  if (page == talentTree) SeatTalentsPanel.Open({kind});
  else SeatStepsPanel.Open(kind);
}
static void openSeats(int64_t kind) { openScreen(steps, kind); }
void openSteps(int64_t kind) {
  auto show = [kind] {  // also after a refusal, which only leaves the holders out
    // The player may have left the tab while the request was under way.
    if (state->isShown) openScreen(steps, kind);
  };
  send(msg::U2GS_divine_god_show{}, {show, show});
}
void showReachedStep() {
  // Cleared before the panel opens, so a second call does nothing.
  if (std::exchange(state->isHigher, false)) SeatStepReachedPanel.Open({state->kind, state->step});
}

}  // namespace SeatManager

namespace SWManager = SeatManager;  // its name outside the layer
MODULE("manager/SWManager", SWManager, knownAs("OpenSWPanel", openSeats))

}  // namespace layer
