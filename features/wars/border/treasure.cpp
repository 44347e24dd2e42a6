/*
 * Keeps the state of the treasure snatch, works out when it opens, and runs its menu entry, battle
 * panel and result. The score and the server's last call belong to the account, while bosses and
 * ranks belong to the visit to the map. Messages from the server fill both through the handlers at
 * the end, and a new score, boss list or ranking is followed by an event so that screens can
 * redraw. untilSnatch() decides whether the map is open, and the red dot and the menu entry build
 * on it.
 */
#include "config/MapAi.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "features/wars/border/BorderInvasionManagerPrivate.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MainMenuEntry.h"

// The treasure snatch: a map that opens once a day. Its bosses drop more for
// players of a server with a high score.
namespace layer::BorderInvasionManager {
namespace {

struct State {
  int64_t score = 0;
  msg::GS2U_DemonsBorderState call;
};
AccountState<State> state;

struct Fight {
  List<msg::TreasureBosses::Boss_list> bosses;
  msg::DamageRanks ranks;
};
MapState<Fight> fight;

// The menu entry needs a call from the server and a player who isn't in the map already. Then it
// shows either before the start that the call names, if this season holds it, or while the snatch
// is open and entries are left.
bool isCalled() {
  const double start = double(state->call.m_start_time);
  const bool isNear = isSnatchOpen() && season().holds(start) && start > timer::time();
  return state->call.m_state > 0 && DungeonManager::map().id != treasureMapId && (isNear || isSnatchRed());
}
const MainMenuEntry entry{
    {.name = "BorderTreasureBtn",
     .area = MainMenuEntry::strip,
     .shows = isCalled,
     .press = [] { openBorder(treasurePage); },
     .textKey = "JumpWay_Desc370",
     .says = [] { return startsIn(double(state->call.m_start_time) - timer::time()); }}};

// Entering uses up the call. Without this reset the menu entry could return when the player leaves
// with entries to spare; now it waits for the server's next call.
void beginVisit(int64_t /*map*/) {
  state->call = {};
  TreasureSnatchBattlePanel.Open();
}
const MapRule maps{{.ais = {MapAi::borderTreasure}, .entered = beginVisit}};

}  // namespace

// Seconds until the next start: 0 while the map is open, empty if no hours are set or the season
// doesn't hold that moment. The hours are seconds of the day.
std::optional<int64_t> untilSnatch() {
  constexpr int64_t aDay = 24 * 60 * 60;
  const auto all = hours(treasureSnatch);
  if (all.empty()) return {};
  const auto [start, end] = all[0];
  const int64_t now = timer::timeOfDay();
  const bool isOpen = start <= now && now < end;  // other activities still run in their last second
  // With hours from 72000 to 73800, the time 70000 gives 2000. At 73800 today's run is over, so
  // tomorrow's counts: 72000 - 73800 + 86400 = 84600.
  const int64_t left = isOpen ? 0 : start - now + (end <= now ? aDay : 0);
  // Tests the moment of the start, not the present one, so after the season's last run nothing is
  // announced.
  if (!season().holds(timer::time() + double(left))) return {};
  return left;
}

void askTreasure() { send(msg::U2GS_GetDemonsBorderUI{}); }
int64_t treasureScore() { return state->score; }
// Stays at 0 when more entries were used than the table allows.
int64_t treasureEntriesLeft() {
  return std::max<int64_t>(
      0, BorderTreasuryBaseData.Get(treasureMapId).orEmpty().Frequency - treasureEntries());
}
bool isSnatchRed() { return isSnatchOpen() && untilSnatch() == 0 && treasureEntriesLeft() > 0; }
const List<msg::TreasureBosses::Boss_list>& treasureBosses() { return fight->bosses; }
const msg::DamageRanks& treasureRanks() { return fight->ranks; }

// The server

namespace {

void GS2U_GetDemonsBorderUIRet(const msg::GS2U_GetDemonsBorderUIRet& reply) {
  state->score = reply.m_score;
  eventHub::emit(changed);
}
void GS2U_DemonsBorderState(const msg::GS2U_DemonsBorderState& news) { state->call = news; }

void GS2U_DemonsBorderBossListSync(const msg::GS2U_DemonsBorderBossListSync& all) {
  // Replaces the whole list, and sorts it by id so that bosses keep their order on the screen
  // whatever order they arrive in.
  fight->bosses = all.m_boss_list;
  std::ranges::stable_sort(fight->bosses, {}, &msg::TreasureBosses::Boss_list::m_boss_id);
  eventHub::emit(fightChanged);
}
// Overwrites known bosses where they stand, which keeps the sorted order. A boss that isn't in the
// list is passed over, so the full list has to come first.
void GS2U_DemonsBorderBossListUpdate(const msg::GS2U_DemonsBorderBossListUpdate& news) {
  for (const auto& boss : news.m_boss_list) {
    auto known = lookUp(fight->bosses, boss.m_boss_id, &msg::TreasureBosses::Boss_list::m_boss_id);
    if (known) *known = boss;
  }
  eventHub::emit(fightChanged);
}
void GS2U_DemonsBorderRankSync(const msg::GS2U_DemonsBorderRankSync& all) {
  fight->ranks = all;
  eventHub::emit(fightChanged);
}
void GS2U_DemonsBorderSettleAccounts(const msg::GS2U_DemonsBorderSettleAccounts& end) {
  if (!DungeonEnd::concerns(MapAi::borderTreasure)) return;
  Gains won = gains(end);
  // Marks each piece that has an id as bound or not; if the bags can't tell, it counts as not
  // bound.
  for (auto& piece : won)
    if (piece.m_id) piece.m_bind = ItemBags::isBound(piece.m_id).value_or(false);
  // The multiple arrives in ten-thousandths: 15000 becomes 1.5.
  TreasureSnatchResultPanel.Open({std::move(won), double(end.m_multiple) / 10000});
}

const Handlers handlers{GS2U_GetDemonsBorderUIRet,     GS2U_DemonsBorderState,
                        GS2U_DemonsBorderBossListSync, GS2U_DemonsBorderBossListUpdate,
                        GS2U_DemonsBorderRankSync,     GS2U_DemonsBorderSettleAccounts};

}  // namespace
}  // namespace layer::BorderInvasionManager
