/*
 * Decides which of the two hoards is open, keeps the state of both, and handles what the server
 * tells about them. openHoards() sends the request that fits the open hoard, and the reply passes
 * through updateHoard(), which sets the runs, the open difficulties and the chosen one before it
 * emits runsChanged. Replies to purchases and merges are sorted to their hoard by the dungeon they
 * concern. The map rules reset the runs on entry, and the settlement message closes the battle and
 * shows the result, from which leaveMap() leads back to the hoards.
 */
#include "shared/dungeons/group/HoardManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "schema/HoardManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace HoardManager {
namespace {

WayBack wayToHoards() {
  // wayBackFrom() runs when this WayBack is made, not when it is used, so the lambda remembers
  // where the player came from at that moment.
  return {closeHoards, [back = wayBackFrom(HoardsPanel.name)] { openHoards(back); }};
}

struct State {
  Hoard dwarves{MapAi::dwarfDungeon, {0, wayToHoards}}, elves{MapAi::elfDungeon, {0, wayToHoards}};
};
AccountState<State> state;

}  // namespace

// An unlocked hoard of the elves that isn't open gives none, even while the gate of the dwarves is
// open.
int64_t whichIsOpen() {
  // Once the hoard of the elves is unlocked, that of the dwarves doesn't open any more.
  if (!GuideManager::isLocked(elfGate.functionId)) return elfGate.isOpen() ? elf : none;
  return dwarfGate.isOpen() ? dwarf : none;
}

void openHoards(Callback<> back, int64_t) {  // the page doesn't matter: only one hoard is open at a time
  const After opens = HoardsPanel.onceAnswered(std::move(back));
  const int64_t open = whichIsOpen();
  // Each hoard has a request of its own. If none is open, neither is sent.
  if (open == dwarf) send(msg::U2GS_DungeonPreDepositsInfo{}, opens);
  if (open == elf) send(msg::U2GS_DungeonDepositsExInfo{}, opens);
}
void closeHoards() {
  DwarfHoardPanel.Close();
  ElfHoardPanel.Close();
  HoardsPanel.Close();
}

Hoard& hoardOf(int64_t which) { return which == elf ? state->elves : state->dwarves; }
List<LookupResult<DungeonBaseNewRow>> Hoard::dungeons() const {
  List<LookupResult<DungeonBaseNewRow>> mine;
  // The loop has to bind by reference, because the address of the row is kept in the list; that of
  // a copy would dangle after each round.
  for (const auto& row : DungeonBaseNewData.rows())
    if (row.Type == mapAI) mine.push_back(&row);
  return mine;
}

namespace {

// Unless the chosen difficulty is open, the hardest open one is chosen, or else the first: its
// screen tells what it asks for.
void updateHoard(Hoard& hoard, const RunCounts& counts, const auto& dungeons) {
  hoard.runs.today = counts;
  // The message brings the whole list, so difficulties that it no longer names must not stay open.
  hoard.open.clear();
  for (const auto& dungeon : dungeons) hoard.open.insert(dungeon.m_dungeonID);
  if (!hoard.isOpen(hoard.runs.dungeonId)) {
    const auto all = hoard.dungeons();
    // The set is ordered, so rbegin() is the highest id, which is taken as the hardest. With 11,
    // 12 and 13 open and 14 chosen, the choice becomes 13. With none open it is the first row of
    // the table, or 0 if the table has no row for this hoard.
    hoard.runs.dungeonId = !hoard.open.empty() ? *hoard.open.rbegin() : all.empty() ? 0 : all[0]->ID;
  }
  // Sent last, since the panels redraw from the fields set above.
  eventHub::emit(runsChanged);
}
void GS2U_DungeonPreDepositsInfo(const msg::GS2U_DungeonPreDepositsInfo& info) {
  // The message doesn't tell how many runs were bought: all beyond what the VIP level gives each day.
  const auto all = state->dwarves.dungeons();
  const int64_t given = all.empty() ? 0 : runLimits(all[0]->ID).RecTimeID;
  // If the server allows 5 runs and the VIP level gives 2, then 3 were bought. The count never
  // falls below 0.
  const int64_t bought = std::max<int64_t>(
      0, math::difference(info.m_maxFightCount, VipManager::valueOf(given, PlayerInfo::me().vip)));
  updateHoard(state->dwarves, {info.m_fightCount, info.m_maxFightCount, bought}, info.m_dungeon_list);
}
void GS2U_DungeonDepositsExInfo(const msg::GS2U_DungeonDepositsExInfo& info) {
  updateHoard(
      state->elves, {info.m_fightCount, info.m_maxFightCount, info.m_buyFightCountDay}, info.m_dungeon_list);
}
void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  const int64_t dungeon = dungeonOfPurchase(reply);
  // The dwarves' dungeons are known by their type in the table, those of the elves by how their id
  // begins, as in 2420001. A purchase for another dungeon changes neither hoard.
  if (DungeonBaseNewData.Get(dungeon).orEmpty().Type == MapAi::dwarfDungeon)
    state->dwarves.runs.applyPurchase(reply);
  else if (str(dungeon).starts_with("24200")) state->elves.runs.applyPurchase(reply);
}

void GS2U_mergeFightCountResult(const msg::GS2U_mergeFightCountResult& reply) {
  // The reply is matched through mergedDungeon(): its type in the table has to equal the map AI of
  // a hoard, or nothing is applied.
  const int64_t type = DungeonBaseNewData.Get(mergedDungeon()).orEmpty().Type;
  for (Hoard* hoard : {&state->dwarves, &state->elves})
    if (hoard->mapAI == type) applyMerge(hoard->runs, reply);
}

// Their maps work like those of the resource dungeons.
template <auto which>
MapRule::Definition ruleOf(int64_t ai) {
  MapRule::Definition rule = DungeonHubManager::resourceMapRule(ai);
  // `which` is a template argument, so the lambda captures nothing and can become the plain
  // function pointer that the rule asks for. A captured value would not compile here.
  rule.entered = [](int64_t dungeonId) {
    hoardOf(which).runs.resetOnEntry();
    DungeonHubManager::openBattleInfo(dungeonId);
  };
  return rule;
}
const MapRule dwarves{ruleOf<dwarf>(MapAi::dwarfDungeon)}, elves{ruleOf<elf>(MapAi::elfDungeon)};

void leaveMap() {
  FeatureWays::leaveFor([] { openHoards(); });
}
void GS2U_DungeonPreDepositsSettleAccounts(const msg::GS2U_DungeonPreDepositsSettleAccounts& end) {
  // Results of other dungeon types must pass by, or this would close their battle and show a
  // second result.
  if (end.m_dungeonType != MapAi::dwarfDungeon && end.m_dungeonType != MapAi::elfDungeon) return;
  if (!DungeonEnd::concerns(end.m_dungeonType)) return;
  DungeonHubManager::leaveBattle();
  CommonNotice::openBattleResult(
      {.isWon = end.m_isWin == 1,
       .gains = gains(end),
       .dungeonId = end.m_dungeonID,
       .leave = leaveMap,
       .hidesBattleScreens = true});
}

const Handlers handlers{
    GS2U_DungeonPreDepositsInfo, GS2U_DungeonDepositsExInfo, GS2U_buyDungeonFightCountResult,
    GS2U_mergeFightCountResult, GS2U_DungeonPreDepositsSettleAccounts};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace

// A jump to either hoard opens the one that is open today, or tells that there is none.
static void openCurrentHoard(const JumpRequest& to, std::string_view refusal) {
  // The jump's own hoard affects only the refusal text: a jump to the dwarves opens the elves'
  // hoard when that is the open one. If none is open, the player is sent back after the message.
  const int64_t open = whichIsOpen();
  if (open != none) return openHoards(to.back, open);
  say(refusal);
  to.back();
}
const JumpTarget jumps[]{
    {{dwarfGate.functionId}, [](const JumpRequest& to) { openCurrentHoard(to, "未开启矮人宝藏"); }},
    {{elfGate.functionId}, [](const JumpRequest& to) { openCurrentHoard(to, "未开启精灵宝藏"); }}};

}  // namespace HoardManager

namespace GroupCopyManager = HoardManager;  // its name outside the layer
MODULE(
    "ui/DailyPanel/GroupCopyManager", GroupCopyManager, reg, knownAs("UnReg", unreg),
    knownAs("CheckSpriteOrDwarfOpen", whichIsOpen), knownAs("RequestOpenGroupCopyMainPanel", openHoards))

}  // namespace layer
