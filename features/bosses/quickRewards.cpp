/*
 * Keeps count of the rewards that personal and world bosses still give, and takes one without a
 * fight. Counts from the server pass through setRuns(), which stores them and emits `changed`.
 * takeQuickReward() checks the rewards left, then the quick ones, and each check tells the player
 * why it fails. Personal bosses ask about the ticket before the request goes out, and the reply
 * brings new counts. Running out on a personal boss's map can also start the way out.
 */
#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

// Personal and world bosses give a few rewards each day. Quick ones are those taken without a fight.
namespace BossHuntManager {
namespace {

struct State {
  std::map<int64_t, Runs> runs;  // by QuickKind
  bool diamonds = false;  // the player's last choice: unbound ones are spent once the bound ones run out
};
AccountState<State> state;

// A player without a reward left is led out of a personal boss's map after two seconds.
constexpr std::string_view leavingTag = "PersonBossQuickRewardTimesOut";
struct Visit {
  bool ends = false;  // the two seconds are running
  // Without this, a delay begun on one map would still run after the player left it and lead them
  // out of the next.
  Subscription end{[] { timer::cancelDelay(leavingTag); }};
};
MapState<Visit> visit;

void leaveSoon() {
  constexpr double time = 2;
  // The map is tested first, so the flag is set only on a personal boss's map. If it was set
  // already, the delay is running and no second one starts.
  if (!isPersonal(DungeonManager::map().ai) || std::exchange(visit->ends, true)) return;
  auto leave = [] {
    visit->ends = false;
    DungeonManager::enterOrLeaveMap();
  };
  timer::delay(time, leave, leavingTag);
}

// Rows of (least level, highest level, VIP level needed). Players above the first row's levels are offered
// quick rewards; its VIP level counts for all.
const List<List<int64_t>>& levelsOf(int64_t quickKind) {
  return ScriptCallHost::GetGlobalSetupTextParam2(
      quickKind == ofPersonalBosses ? "QuickGet_Single" : "QuickGet_World");
}

void tellNoQuickIsLeft(int64_t quickKind) {
  const auto& levels = levelsOf(quickKind);
  const int64_t vip = PlayerInfo::me().vip, level = PlayerInfo::myLevel();
  // The reasons are tried in order and the first two return, so only a player who has the VIP
  // level needed gets to the rows and to leaveSoon().
  if (!vip && VipManager::storedLevel() > 0) return say("KSSY_Text16");  // the player's VIP time has run out
  if (!levels.empty() && levels[0].size() > 2 && vip < levels[0][2]) {
    constexpr int64_t function = 3078, bought = 1, hunts = 116;
    return CommonNotice::openVipPower(
        function, bought, {[] { BossHuntMainPanel.Close(); }, [] { UIJumpManager::jumpTo(hunts); }});
  }
  // The number of the row picks the text, and it grows for rows that don't match too. With rows 1
  // to 99, 100 to 199 and 200 to 299, level 150 falls in row 1 and gets KSSY_Text4. Both limits
  // belong to the row.
  int64_t number = 0;
  for (const auto& [least, most] : rowsOf<2>(levels)) {
    if (least <= level && level <= most)
      say(number == 1 ? "KSSY_Text4" : number == 2 ? "KSSY_Text5" : "KSSY_Text6");
    ++number;
  }
  if (quickKind == ofPersonalBosses) leaveSoon();
}

std::string priceOf(const Ticket& ticket) {  // begins a new line
  const auto& [item, money] = ticket;
  const std::string name = ScriptCallHost::GetItemName(item.item);
  if (item.count && money.count) return '\n' + phrase("PersonPage_QuickCost", name, item.count, money.count);
  if (item.count) return '\n' + phrase("PersonPage_QuickItem", name, item.count);
  return money.count ? '\n' + phrase("PersonPage_QuickMoney", money.count) : std::string();
}
void askForTicket(int64_t dungeonId) {
  // Reads the toggle when the player agrees, not when the question opens, so a change made in the
  // dialog counts.
  auto take = [dungeonId] {
    if (canPayPersonalBossOrSays(dungeonId, state->diamonds)) requestQuickReward(dungeonId);
  };
  CommonNotice::confirm(
      {.title = phrase("RotaryNewText6"),
       .content = phrase("KSSY_Text17") + priceOf(ticketOf(dungeonId)),
       .showsToggle = true,
       .toggleText = phrase("KSSY_Text18"),
       .toggleIsOn = state->diamonds,
       .onToggle = [](bool on) { state->diamonds = on; },
       .buttons = noOrYes("RotaryNewText8", "RotaryNewText9", take)});
}

}  // namespace

// Rewards

bool areRunsKnown(int64_t quickKind) { return state->runs.contains(quickKind); }
const Runs& runs(int64_t quickKind) {
  // Static, so that the reference returned for an unknown kind stays valid after the call.
  static constexpr Runs none;
  return areRunsKnown(quickKind) ? state->runs.at(quickKind) : none;
}
void setRuns(int64_t quickKind, const Runs& left) {
  state->runs[quickKind] = left;
  eventHub::emit(changed);
}

bool offersQuickReward(int64_t quickKind) {
  const auto& levels = levelsOf(quickKind);
  // The highest level of the first row is still excluded: if it is 100, the offer begins at 101. A
  // missing or short first row means no offer.
  return !levels.empty() && levels[0].size() > 1 && PlayerInfo::myLevel() > levels[0][1];
}
bool hasRewardLeftOrSays(int64_t quickKind) {
  if (runs(quickKind).left > 0) return true;
  if (quickKind == ofPersonalBosses) {
    // Float texts are cleared before the new one is said.
    ScriptCallHost::ClearFloatText();
    say("KSSY_Text19");
    leaveSoon();
  } else {
    say("KSSY_Text2");
  }
  return false;
}
bool hasQuickRewardLeftOrSays(int64_t quickKind) {
  if (runs(quickKind).quick > 0) return true;
  ScriptCallHost::ClearFloatText();
  tellNoQuickIsLeft(quickKind);
  return false;
}

void takeQuickReward(int64_t quickKind, int64_t mapId) {
  // The || stops at the first failed check, so the player is told one reason and not both.
  if (!hasRewardLeftOrSays(quickKind) || !hasQuickRewardLeftOrSays(quickKind)) return;
  if (quickKind == ofPersonalBosses) askForTicket(mapId);
  else requestQuickReward(mapId);
}
void requestQuickReward(int64_t mapId) { send(msg::U2GS_quick_award{mapId}); }

namespace {

void GS2U_GetArtiDungeonInfoResult(const msg::GS2U_GetArtiDungeonInfoResult& reply) {
  setRuns(ofPersonalBosses, {reply.m_enterCount, reply.m_quick_award_times});
}
void GS2U_quick_award_ret(const msg::GS2U_quick_award_ret& reply) {
  if (refused(reply.m_err_code)) return;
  // The kind and the map are taken from the request that was sent, or from the current map if none
  // is known. A map found in WildBossNewData belongs to world bosses, and any other is counted as
  // personal.
  const auto wish = asked<msg::U2GS_quick_award>();
  const int64_t mapId = wish ? wish->m_dungeonID : DungeonManager::map().id;
  setRuns(
      WildBossNewData.Get(mapId) ? ofWorldBosses : ofPersonalBosses, {reply.m_enter_times, reply.m_times});
}
const Handlers handlers{GS2U_GetArtiDungeonInfoResult, GS2U_quick_award_ret};

}  // namespace
}  // namespace BossHuntManager
}  // namespace layer
