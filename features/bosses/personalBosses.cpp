/*
 * Runs the fights against personal bosses, from the checks of level and price to the result
 * screen, and picks the nest boss that suits the player. When such a map ends, its MapRule calls
 * openPersonalResult(), which may plan fightAgain() for the city and then shows the gains. The
 * account state carries the wish to repeat and the count of maps from one fight to the next.
 * Sweeps have their own reply and result.
 */
#include <ranges>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/guarded.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/gains/Gains.h"
#include "shared/guides/FeatureWays.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

// Personal bosses, whom the player fights alone: each has a dungeon, whose entry costs a ticket. Also finds
// the boss of the demon nest that fits the player best.
namespace BossHuntManager {
namespace {

using End = msg::GS2U_CopyMapSettleAccounts;

struct State {
  Repeat repeat;
  std::optional<int64_t> nestVip;  // the VIP level for which nestBoss was chosen
  BossAt nestBoss;
  int64_t maps = 0, wonOn = -1;  // how many maps the player has left, now and at the last victory
};
AccountState<State> state;

// Adds one to the count as the player leaves a map. fightAgain() relies on it to tell whether the
// boss's map was the last one left.
struct Visit {
  Subscription end{[] { ++state->maps; }};
};
MapState<Visit> visit;

}  // namespace

bool isPersonal(int64_t mapAi) { return mapAi == MapAi::personalBoss || mapAi == MapAi::personalBossUnrated; }

// Entering

Ticket ticketOf(int64_t dungeonId) {
  // Columns are read by kind: an item row gives id and count, a money row only its count, as the
  // currency is fixed to bound diamonds. Other kinds are passed over, and a later row of the same
  // kind replaces an earlier one. An unknown dungeon gives an empty ticket.
  enum Kind { item = 1, money = 6 };
  Ticket ticket;
  for (const auto& [flag, kind, id, count] : rowsOf<4>(DungeonBaseNewData.Get(dungeonId).orEmpty().Consume)) {
    if (kind == item) ticket.item = {id, count};
    if (kind == money) ticket.money = {CurrencyItem::boundDiamonds, count};
  }
  return ticket;
}
List<const DungeonBaseNewRow*> personalBosses() {
  // The pointers lead into the config table, so the caller doesn't own the rows. A boss is listed
  // if the second number of Oder is at most MaxDiff: with MaxDiff 5, a 5 is listed and a 6 is not.
  // Rows without a second number are left out.
  List<const DungeonBaseNewRow*> all;
  for (const DungeonBaseNewRow& row : DungeonBaseNewData.rows())
    if (row.Type == MapAi::personalBoss && row.Oder.size() > 1 && row.Oder[1] <= row.MaxDiff)
      all.push_back(&row);
  return all;
}
MissingLevels missingFor(const DungeonBaseNewRow& dungeon) {
  // Gives the level that is needed, not the gap: if 100 and 120 are asked and 110 is reached, the
  // result is 120. It is 0 if nothing is asked or the highest value is reached.
  auto missing = [&](EntryKind kind, int64_t reached) {
    const auto asked = entryValues(dungeon, kind);
    const int64_t most = asked.empty() ? 0 : std::ranges::max(asked);
    return most > reached ? most : 0;
  };
  return {
      missing(EntryKind::level, PlayerInfo::myLevel()), missing(EntryKind::vip, VipManager::levelInForce())};
}
bool sayMissingLevels(const MissingLevels& missing) {
  // One message at most: a missing level is named before a missing VIP level.
  if (missing.level) say("Fam_Rule20", missing.level);
  else if (missing.vip) say("VIP等级不足");
  return missing.any();
}

bool canPayPersonalBossOrSays(int64_t dungeonId, bool diamonds) {
  if (!DungeonBaseNewData.Get(dungeonId)) return false;
  const auto [item, money] = ticketOf(dungeonId);
  // Unbound diamonds count only if the caller allows them.
  const int64_t held =
      math::sum(PlayerInfo::purse().boundDiamonds, diamonds ? PlayerInfo::purse().diamonds : 0);
  // Either the item or the money is enough by itself. A ticket that lacks one of the two ids is
  // reported in the log and treated as one that can't be paid.
  if (!item.item || !money.item) print("传入的参数不正确，请检查");
  else if (item.enough() || money.count <= held) return true;
  say("TIPBUYG");
  return false;
}

void askRuns() { send(msg::U2GS_GetArtiDungeonInfo{}); }
void enterPersonalBoss(int64_t dungeonId) { send(msg::U2GS_EnterArtiCopyMap{dungeonId}); }

Repeat& repeat() { return state->repeat; }
static void fightAgain() {
  // A win at count 4 sets wonOn to 4, and leaving the boss's map makes the count 5, which passes.
  // One more map in between makes it 6, and this repeat is dropped while the wish stays on.
  if (!repeat().on || state->maps != state->wonOn + 1) return;  // the player has been elsewhere meanwhile
  openKind(PersonalBossMaps);
  // If the player can't pay, the wish is switched off, so later wins plan no further fight until
  // it is set again.
  if (canPayPersonalBossOrSays(repeat().dungeonId, repeat().diamonds)) enterPersonalBoss(repeat().dungeonId);
  else repeat().on = false;
}

namespace {

void sayBought(int64_t code) { succeeded(code, "Demon_BaseDesc31"); }
void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  // The dungeon of the request comes first, and that of the reply is used only if no request is
  // known. Purchases for dungeons that aren't personal say nothing here.
  const auto wish = asked<msg::U2GS_buyDungeonFightCount>();
  const auto dungeon = DungeonBaseNewData.Get(wish ? wish->m_dungeonID : reply.m_dungeonID);
  if (isPersonal(dungeon.orEmpty().Type)) sayBought(reply.m_result);
}
void GS2U_BuyDungeonCountResult(const msg::GS2U_BuyDungeonCountResult& reply) { sayBought(reply.m_result); }
void GS2U_ArtiDungeonBuy(const msg::GS2U_ArtiDungeonBuy& reply) {
  if (!reply.m_errorCode) say("Demon_BaseDesc32");
}

// The end of a fight

// Shows money, then equipment, then other items. Of more than ten pieces and items only ten show at first,
// and a button opens the screen anew with the others (`from`).
void showEnd(const End& end, int64_t from = 0, bool countsDown = true) {
  constexpr int64_t most = 10, allStars = 3;
  // gains() gets a result with one list filled at a time, which keeps the three groups apart.
  // Money goes straight into `shown` and doesn't count towards the ten.
  Gains things = gains(End{.m_eq_list = end.m_eq_list}), shown = gains(End{.m_coinList = end.m_coinList});
  for (const auto& item : gains(End{.m_itemList = end.m_itemList})) things.push_back(item);
  // With 13 things the first screen shows 0 to 9 and offers the rest; the second starts at 10,
  // shows the last three beneath the same money and has no further button. Exactly ten fit without
  // one.
  const bool hasMore = from == 0 && things.size() > most;
  const int64_t to = hasMore ? most : things.size();
  for (int64_t i = from; i < to; ++i) shown.push_back(things[i]);

  CommonNotice::BattleResult settle{
      .isWon = end.m_isWin == 1,
      .starCount = end.m_stars,
      .gains = std::move(shown),
      .text = end.m_stars == allStars ? phrase("NewMiaoShuDesc21") : "",
      .dungeonId = end.m_dungeonID,
      .waits = !countsDown,
      .closesAfter = 30,
      .leave = [] { DungeonManager::enterOrLeaveMap(); }};
  if (hasMore) {
    settle.secondButtonText = phrase("剩余奖励");
    settle.pressSecond = [=] { showEnd(end, most); };
  }
  // The quick reward takes the second button if that is free, and the third if the remaining gains
  // need the second.
  if (offersQuickReward(ofPersonalBosses)) {
    auto quick = [=] {
      showEnd(end, from, false);  // it stays beneath the question, as the player leaves the map from there
      takeQuickReward(ofPersonalBosses, DungeonManager::map().id);
    };
    if (hasMore) {
      settle.thirdButtonText = phrase("KSSY_Text1");
      settle.pressThird = quick;
    } else {
      settle.secondButtonText = phrase("KSSY_Text1");
      settle.pressSecond = quick;
    }
    if (!repeat().on) {  // otherwise the player leaves by themselves, to fight again
      settle.closingText = phrase("KSSY_Text7");
      settle.closedByItself = quick;
    }
  }
  CommonNotice::openBattleResult(settle);
}

void GS2U_MopUpCopyMapResult(const msg::GS2U_MopUpCopyMapResult& reply) {
  const auto& dungeon = DungeonBaseNewData.Get(StoryDungeonManager::sweptDungeon(reply)).orEmpty();
  // A type of 0 in the reply means that the type of the dungeon's row decides.
  const int64_t type = reply.m_dungeonType ? reply.m_dungeonType : dungeon.Type;
  // The type is tested first, so refused() isn't reached for sweeps of other dungeons.
  if (type != MapAi::personalBoss || refused(reply.m_result) || reply.m_isWin != 1) return;
  BossHuntMainPanel.Close();
  CommonNotice::openBattleResult({.isWon = true, .gains = gains(reply), .closesByItself = false, .leave = [] {
                                    BossHuntMainPanel.Open({.kind = PersonalBossMaps});
                                  }});
}

const Handlers handlers{
    GS2U_buyDungeonFightCountResult, GS2U_BuyDungeonCountResult, GS2U_ArtiDungeonBuy,
    GS2U_MopUpCopyMapResult};

}  // namespace

void openPersonalResult(const End& end) {
  // Only a win is repeated, and in the dungeon just won. The count of maps is noted while the
  // player is still on this map, so that leaving it raises the count by exactly one.
  if (end.m_isWin == 1 && repeat().on) {
    repeat().dungeonId = end.m_dungeonID;
    state->wonOn = state->maps;
    FeatureWays::planForCity(fightAgain);
  }
  if (offersQuickReward(ofPersonalBosses)) askRuns();  // this fight has used up one
  showEnd(end);
}

static const MapRule maps{
    {.ais = {MapAi::personalBoss, MapAi::personalBossUnrated},
     .entered = [](int64_t) { PersonalBossFightPanel.Open(); },
     .ended =
         [](const End& end) {
           guarded([&] { openPersonalResult(end); });
           (end.m_isWin ? DungeonEnd::playEnd : DungeonEnd::endFight)(end.m_isWin, end.m_settleType);
         }}};

// The strongest boss that the player is up to, on the last map of the nest that their VIP level opens.
static BossAt bestOfNest(int64_t vip) {
  // Goes from the last row to the first, so the first map that passes is the furthest one open. If
  // none of its bosses suits the player's level, the search goes on with the map before.
  for (const DemonRow& row : std::views::reverse(DemonData.rows())) {
    const bool isNest = row.OpenControl == 1 && !row.MapType.empty() && row.MapType[0] == DemonNest;
    if (!isNest || !BorderInvasionManager::isOrdinaryMap(row.ID)) continue;
    if (row.Entry.empty() || row.Entry[0].size() < 2 || row.Entry[0][1] > vip) continue;
    // MonsterAttr and BossBorn are read side by side, so the shorter one sets the limit, and empty
    // ones skip the loop. It also runs backwards: with levels 100, 150 and 200 and a player at
    // 160, the boss of 150 is taken.
    for (int64_t i = std::min(row.MonsterAttr.size(), row.BossBorn.size()); i-- > 0;)
      if (row.MonsterAttr[i].size() > 5 && row.BossBorn[i].size() > 1 &&
          row.MonsterAttr[i][5] <= PlayerInfo::myLevel())
        return {row.ID, row.BossBorn[i][1]};
  }
  return {};
}
BossAt bestNestBoss() {
  const int64_t vip = VipManager::levelInForce();
  // The table is searched only if the VIP level differs from that of the last call. At first
  // nestVip is empty, which differs from any number, so the first call searches.
  if (std::exchange(state->nestVip, vip) != vip) state->nestBoss = bestOfNest(vip);
  return state->nestBoss;
}

}  // namespace BossHuntManager
}  // namespace layer
