/*
 * Counts, buys and merges today's runs of a dungeon. A merge goes through three steps:
 * canMergeOrSays checks level, runs and price, requestMerge sends the number and marks the runs as
 * asked, and applyMerge takes the answer and marks them as agreed or resets them. toggleMerging
 * starts or undoes this from a screen. Purchases go through buy and applyPurchase, and screens
 * hear of changes through runsChanged.
 */
#include "shared/dungeons/DungeonRuns.h"

#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

// With a MaxTime of 5 and 3 runs left the result is 3. A MaxTime of 0, or a dungeon without a row,
// means a limit of 99. Without `limited`, only the runs left count.
int64_t DungeonRuns::most() const {
  if (!limited) return today.left();
  constexpr int64_t usual = 99;
  const int64_t limit = DungeonBaseNewData.Get(dungeonId).orEmpty().MaxTime;
  return std::min(limit ? limit : usual, today.left());
}
int64_t DungeonRuns::mergePrice() const { return GetGlobalSetupParam("DemonSquad_GatherMoney"); }

// Checks the level or VIP, then the runs, then the price, and stops at the first failure. The
// return value is the verdict at once, while `answer` gets its own from the check of the currency,
// which may ask the player. With showTips off, the first two failures return without calling
// `answer`.
bool DungeonRuns::canMergeOrSays(bool showTips, Callback<bool> answer) {
  const int64_t level = GetGlobalSetupParam("DemonSquad_Gather"),
                vip = GetGlobalSetupParam("DemonSquad_hebingVIP");
  // Either one is enough: a player below the level may still merge with the VIP level, and the
  // other way round.
  if (PlayerInfo::myLevel() < level && VipManager::levelInForce() < vip) {
    if (!showTips) return false;
    constexpr int64_t toVip = 120;
    auto raiseVip = [around = around()](bool) { UIJumpManager::jumpTo(toVip, around); };
    CommonNotice::confirm(
        {.title = phrase("Yingqin_text100"),
         .content = phrase("DemonSquare_Desc1", MaxLevelManager::plainLevelText(level), vip),
         .buttons = noOrYes("DemonSquare_Desc6", "Wing_text32", raiseVip)});
    answer(false);
    return false;
  }
  if (today.left() < fewest) {
    if (!showTips) return false;
    say("DemonSquare_Desc2");
    answer(false);
    return false;
  }
  // The first run costs nothing extra: at a price of 10, merging 3 runs costs 20.
  const int64_t cost = math::product(mergePrice(), runsAtOnce() - 1);
  if (answer)
    PlayerInfo::checkCurrencyEnough(
        CurrencyType::boundDiamonds, cost,
        [answer](PlayerInfo::CostVerdict code, int64_t) {
          // Having the currency and agreeing to the cost both count as a yes.
          answer(code == PlayerInfo::costHeld || code == PlayerInfo::costAgreed);
        },
        showTips);
  // The immediate verdict adds both kinds of diamonds together, so unbound ones can make up for
  // missing bound ones.
  if (cost <= math::sum(PlayerInfo::purse().diamonds, PlayerInfo::purse().boundDiamonds)) return true;
  if (showTips) say("DemonSquare_Desc28");
  return false;
}
bool DungeonRuns::askToMerge() { return requestMerge(*this, dungeonId); }
void DungeonRuns::showMerging(bool) { eventHub::emit(runsChanged); }

int64_t DungeonRuns::vipFunctionId() const { return runLimits(dungeonId).MaxBuyTimeID; }
int64_t DungeonRuns::priceLadder() const { return GetGlobalSetupParam("DemonSquad_TimesConsum", 23); }
void DungeonRuns::buyMore() {
  // The callbacks hold `this`, so these runs must outlive the dialog. The number bought is passed
  // as a function, so it can be read when it is needed.
  CommonNotice::openBuyCountOrVip(
      vipFunctionId(), [this] { return today.m_buyFightCountDay; }, priceLadder(), {},
      [this](int64_t times) { buy(times); }, around());
}
void DungeonRuns::buy(int64_t times) const {
  // At least one run is bought, even if `times` is 0 or negative.
  send(msg::U2GS_buyDungeonFightCount{dungeonId, std::max<int64_t>(1, times)});
}
void DungeonRuns::applyPurchase(const msg::GS2U_buyDungeonFightCountResult& reply) {
  if (refused(reply.m_result)) return;
  // The purchase is added to the local counts before the event, so listeners already see the new
  // number.
  today.addBought(reply.m_times);
  say("DemonSquare_Desc22");
  eventHub::emit(runsChanged);
}

int64_t dungeonOfPurchase(const msg::GS2U_buyDungeonFightCountResult& reply) {
  if (reply.m_dungeonID) return reply.m_dungeonID;
  const auto purchase = asked<msg::U2GS_buyDungeonFightCount>();
  return purchase ? purchase->m_dungeonID : 0;
}
int64_t mergedDungeon() {
  auto merge = asked<msg::U2GS_mergeFightCount>();
  return merge ? merge->m_dungeonID : 0;
}
bool requestMerge(MergeableRuns& runs, int64_t dungeonId) {
  if (!send(msg::U2GS_mergeFightCount{dungeonId, runs.runsAtOnce()})) return false;
  // The callback holds a reference, so `runs` must still exist when the answer comes.
  message::follow(msg::GS2U_mergeFightCountResult::id, {.otherwise = [&runs] { runs.takeBack(); }});
  // Only a request that really merges waits as `asked`; applyMerge uses this to tell whether the
  // player still wants the answer.
  if (runs.merges()) runs.merge = MergeableRuns::asked;
  return true;
}
void applyMerge(MergeableRuns& runs, const msg::GS2U_mergeFightCountResult& reply) {
  // A merge of 1 is a valid answer, but it means that nothing is merged.
  const bool isWell = !refused(reply.m_result), isMerged = isWell && reply.m_mergeTimes > 1;
  if (isWell) runs.merged = reply.m_mergeTimes;
  if (runs.merge != MergeableRuns::asked) {  // the player has turned merging off meanwhile
    // The server has merged although the choice is gone, so a request for 1 run at once takes it
    // back there too.
    if (isMerged) send(msg::U2GS_mergeFightCount{mergedDungeon(), 1});
    return;
  }
  // Starts from a clean choice, so a refusal or an answer of 1 leaves merging off. Otherwise the
  // server's number is taken over, and dropped again if canMerge() finds that it no longer fits.
  runs.resetMerging();
  if (isMerged) {
    runs.merge = MergeableRuns::agreed;
    runs.count = reply.m_mergeTimes;
    if (!runs.canMerge()) runs.resetMerging();
  }
  runs.showMerging(runs.merges());
}

void toggleMerging(MergeableRuns& runs, bool on, const Screen<MergeableRuns*>& asksHowMany) {
  // Kept because askToMerge reads the changed choice. If the request to turn merging off can't be
  // sent, both values are put back, and the toggle shows the old state again.
  const auto before = std::pair(runs.merge, runs.count);
  runs.merge = on ? MergeableRuns::chosen : MergeableRuns::none;
  if (on) asksHowMany.Open(&runs);
  else if (before.first > MergeableRuns::chosen && !runs.askToMerge())
    std::tie(runs.merge, runs.count) = before;
  eventHub::emit(runsChanged);
}

std::string intimacyGainText(const List<std::string>& names, int64_t intimacy) {
  std::string all;
  // The separator goes before each name but the first: A and B become "A、B", in the wording that
  // phrase gives for the mark.
  for (const auto& name : names) all += (all.empty() ? "" : phrase("、")) + name;
  return all.empty() ? "" : phrase("QMD_FBDesc01", all, intimacy);
}

}  // namespace layer
