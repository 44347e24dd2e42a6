#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseBundle.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManagerPrivate.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/gains/GainsManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DungeonHubManager {
namespace {

// A sweep of all runs of today. What it lacks is bought first, and it goes out once all of that has come.
struct Sweep {
  SweepAllOffer record;
  bool awaitsRuns = false, awaitsTickets = false;
};
struct State {
  std::shared_ptr<Sweep> sweep = std::make_shared<Sweep>();  // the latest
};
MapState<State> state;             // on another map nothing follows what is bought
AccountState<SweepAllOffer> sent;  // the last one that went out: its answer may come late, and on another map
constexpr int64_t ofDungeons = 1;

int64_t setup(std::string_view key) { return ScriptCallHost::GetGlobalSetupParam(key); }

// The VIP functions that tell how many runs a tab has each day, and how many more may be bought.
const SuitTimeRow& limits(int64_t id) { return runLimits(tab(id).orEmpty().dungeonID); }

std::string amountOf(const Cost& price, int64_t times) {
  return PriceLadder::text({{price.item, price.times(times).count}});
}

}  // namespace

// Further runs

int64_t runPriceLadder(int64_t id) {
  auto key = tab(id).orEmpty().runPriceKey;
  return setup(key.empty() ? "PetTimesConsum" : key);
}
int64_t vipFunctionOf(int64_t tab) { return limits(tab).MaxBuyTimeID; }
int64_t runsForSale(int64_t tab) {
  const int64_t most = vipFunctionOf(tab) ? VipManager::usesOf(vipFunctionOf(tab)) : 0;
  return std::max<int64_t>(0, math::difference(most, countsOf(tab).m_buyFightCountDay));
}

int64_t runsLeftToBuy(int64_t tab) {
  const auto& limit = limits(tab);
  if (!limit.RecTimeID || !limit.MaxBuyTimeID) return 0;
  int64_t given = VipManager::usesOf(limit.RecTimeID, PlayerInfo::me().vip);
  int64_t most = VipManager::usesOf(limit.MaxBuyTimeID);
  auto runs = countsOf(tab);
  int64_t beyond = runs.m_maxFightCount - given - std::max<int64_t>(0, runs.m_fightCount - given);
  return std::max<int64_t>(0, std::min(most - beyond, most - runs.m_buyFightCountDay));
}

Cost nextRun(int64_t tab) {
  const auto costs = PriceLadder::price(runPriceLadder(tab), countsOf(tab).m_buyFightCountDay);
  return costs.empty() ? Cost() : Cost{costs.begin()->first, costs.begin()->second};
}

void offerRuns(int64_t id) {
  auto entry = tab(id);
  if (entry && isClosedToday(entry->tabFunctionId)) return;
  auto buy = [id](int64_t count) {
    send(msg::U2GS_buyDungeonFightCount{chosenDungeon(id), std::max<int64_t>(1, count)});
  };
  auto around = way();
  CommonNotice::openBuyCountOrVip(
      vipFunctionOf(id), [id] { return countsOf(id).m_buyFightCountDay; }, runPriceLadder(id), {}, buy,
      around);
}

// One sweep

void sweepOnce(int64_t dungeonId) { send(msg::U2GS_MopupDungeonActiveExtend{dungeonId}); }
void sweep(int64_t dungeonId) {
  auto entry = tabOfDungeon(dungeonId);
  if (!entry) return;
  if (entry->sweep) entry->sweep(dungeonId);
  else sweepOnce(dungeonId);
}

namespace {
void sweepAgain(int64_t dungeonId) {
  auto entry = tabOfDungeon(dungeonId);
  if (!entry || isClosedToday(entry->tabFunctionId)) return;
  chooseTab(entry->id);
  chooseDungeon(entry->id, dungeonId);
  if (countsOf(entry->id).left() <= 0) {
    say("NewMiaoShuDesc24");
    return offerRuns(entry->id);
  }
  if (payTicket(dungeonId)) sweep(dungeonId);
}
}  // namespace

bool payTicket(int64_t dungeonId) {
  auto ticket = sweepTicket(dungeonId);
  if (!ticket) {
    say("扫荡券id未配置");
    return false;
  }
  if (ItemBags::countOf(ticket->item) >= ticket->count) return true;
  say("Fuben_BaseDesc9");
  auto around = way();
  ItemWayManager::show(ticket->item, around);
  return false;
}

namespace {
void show(int64_t dungeonId, const Gains& gains) {
  CommonNotice::openBattleResult(
      {.m_isWin = true,
       .m_starCount = 3,
       .gains = gains,
       .m_btn1CallBack =
           [] {
             if (!DungeonHubPanel.isOpen()) openHubTab(chosenTab());
           },
       .m_btn2CallBack = [dungeonId] { sweepAgain(dungeonId); },
       .m_chain = Chains::resourceDungeonScreens + 10});
}
void countRun(int64_t tab) {
  auto runs = countsOf(tab);
  ++runs.m_fightCount;
  count(tab, runs);
}
}  // namespace

void GS2U_MopupDungeonActiveExtend(const msg::GS2U_MopupDungeonActiveExtend& reply) {
  if (reply.m_coinList.empty() && reply.m_itemList.empty()) return say("NewMiaoShuDesc22");
  show(reply.m_dungeonID, gains(reply));
  if (auto entry = tabOfDungeon(reply.m_dungeonID)) countRun(entry->id);
}

void swept(int64_t tab, int64_t error, int64_t dungeonId, const Gains& gains) {
  auto entry = tabOfDungeon(dungeonId);
  if (!entry || entry->id != tab) return;
  if (!error) countRun(tab);
  if (!DungeonHubPanel.isThere()) return;
  if (!refused(error)) show(dungeonId, gains);
}

// All runs of today at once

SweepLimit limitOfSweeps(int64_t kind) {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(kind == arenaFights ? "Jjc_ms" : "Grfb_sd");
  return rows.empty() ? SweepLimit() : SweepLimit{rows[0][0], rows[0][1]};
}

namespace {

std::string bossMark() {
  constexpr int64_t ofTheHunt = 5;  // the tab of the bone yard, which alone has bosses to call
  return str("OneKeyKillCallBoss", ofTheHunt, PlayerInfo::me().id, timer::daysSinceOpening());
}
bool callsBoss(const SweepAllOffer& record) {
  return record.m_callBossNum > 0 && PlayerPrefs::GetInt(bossMark()) == 1;
}

void request(const std::shared_ptr<Sweep>& sweep) {
  if (sweep != state->sweep || sweep->awaitsRuns || sweep->awaitsTickets) return;
  const auto& record = sweep->record;
  int64_t runs = record.m_runsLeft + record.m_runsForSale;
  if (runs <= 0) return say("NewMiaoShuDesc22");
  const int64_t bosses = callsBoss(record) ? record.m_callBossNum / runs : 0;
  if (!send(msg::U2GS_OneKeyMopUp{
          .m_type = ofDungeons, .m_dungeonID = record.m_dungeonID, .m_times = runs, .m_callBossNum = bosses}))
    return;
  *sent = record;
  state->sweep = std::make_shared<Sweep>();
}
void giveUp(const std::shared_ptr<Sweep>& sweep) {
  if (sweep == state->sweep) state->sweep = std::make_shared<Sweep>();
}
// Goes on after a refusal, too: the server sweeps the runs that there are.
void runsAreSettled(const std::shared_ptr<Sweep>& sweep) {
  if (std::exchange(sweep->awaitsRuns, false)) request(sweep);
}

bool buyRuns(const std::shared_ptr<Sweep>& sweep, int64_t runs) {
  if (runs <= 0) return true;
  auto unanswered = [sweep] { runsAreSettled(sweep); };
  sweep->awaitsRuns =
      send(msg::U2GS_buyDungeonFightCount{sweep->record.m_dungeonID, runs}, {.otherwise = unanswered});
  return sweep->awaitsRuns;
}

int64_t ticketsMissing(const SweepAllOffer& record) {
  const int64_t runs = math::sum(record.m_runsLeft, record.m_runsForSale);
  return math::difference(record.m_sweepTicket.times(runs).count, record.m_sweepTicket.held());
}
auto needsOf(const SweepAllOffer& record) {
  return std::tuple(record.m_runsLeft, record.m_runsForSale, record.m_bought, ticketsMissing(record));
}

// With the bosses, if the player wants them.
PriceLadder::Costs priceOfRuns(const SweepAllOffer& record) {
  auto costs = PriceLadder::price(runPriceLadder(record.m_tab), record.m_bought, record.m_runsForSale);
  const Cost bosses = record.m_callBossCost.times(record.m_callBossNum);
  if (callsBoss(record)) PriceLadder::add(costs, bosses.item, bosses.count);
  return costs;
}

// What the player is asked, and what they agree to.
using Now = Function<SweepAllOffer()>;
void offer(const Now& now, std::optional<Cost> toldPrice = {});

// Runs are paid for only where the tickets to sweep them can be had. Where these cost more than the player was told, or
// others are needed by now, they are asked about all of it once more.
void buyWhatIsMissing(const std::shared_ptr<Sweep>& sweep, const Now& now, const Cost& told) {
  if (sweep != state->sweep) return;
  const auto& record = sweep->record;
  const int64_t runs = record.m_runsForSale, tickets = ticketsMissing(record);
  if (tickets <= 0) {
    if (buyRuns(sweep, runs)) request(sweep);
    return;
  }
  const PurchaseBundle all{.costs = priceOfRuns(record), .goods = {{record.m_sweepTicket.item, tickets}}};
  auto bought = [sweep] {
    timer::delay(0.5, [sweep] {  // the items come a little after the answer
      sweep->awaitsTickets = false;
      request(sweep);
    });
  };
  auto showWays = [record] {
    say("Fuben_BaseDesc9");
    ItemWayManager::show(record.m_sweepTicket.item, {record.m_leave, record.m_back});
  };
  auto buy = [=](const ShopManager::Prices& prices) {
    if (sweep != state->sweep) return;
    const Cost price{prices.begin()->second.currencyOrItem, prices.begin()->second.totalPrice};
    if (price.count > 0 && (price.item != told.item || price.count > told.count)) return offer(now, price);
    if (!all.canBeHad()) return showWays();
    if (!buyRuns(sweep, runs)) return;
    sweep->awaitsTickets = true;
    ShopManager::buyQuickly(
        all.goods, bought, {sweep->record.m_leave, sweep->record.m_back}, 0, [sweep] { giveUp(sweep); });
  };
  auto needs = [now] { return needsOf(now()); };
  ShopManager::askPrices(all.goods, unlessChanged(needs, buy, [now] { offer(now); }), showWays);
}

void offer(const Now& now, std::optional<Cost> toldPrice) {
  // The last sweep is paid for, and hasn't gone out yet.
  if (state->sweep->awaitsRuns || state->sweep->awaitsTickets) return say("Login_notOver");
  const SweepAllOffer record = now();
  auto sweep = state->sweep = std::make_shared<Sweep>(Sweep{.record = record});
  if (int64_t least = limitOfSweeps(dungeonRuns).works; PlayerInfo::me().vip < least)
    return say("Yjsd_text5", least);
  if (record.m_runsLeft <= 0 && record.m_runsForSale <= 0) return say("Fam_Rule16");

  const auto costs = PriceLadder::price(runPriceLadder(record.m_tab), record.m_bought, record.m_runsForSale);
  int64_t runs = math::sum(record.m_runsLeft, record.m_runsForSale);
  std::string content = phrase("Yjsd_text1", record.m_name, runs);
  if (record.m_runsForSale > 0)
    content += "\n" + phrase("Yjsd_text2", record.m_runsForSale, PriceLadder::text(costs));
  const int64_t tickets = std::max<int64_t>(ticketsMissing(record), 0);
  constexpr Cost usual{CurrencyItem::boundDiamonds, 10};  // for each, as long as the shop hasn't told
  const Cost price = toldPrice.value_or(usual.times(tickets));
  if (tickets > 0) content += "\n" + phrase("Yjsd_text3", tickets, amountOf(price, 1));
  const auto& boss = record.m_callBossCost;
  auto needs = [now] { return needsOf(now()); };
  auto askAgain = [now] { offer(now); };
  auto buy = [sweep, now, price] { buyWhatIsMissing(sweep, now, price); };
  auto pay = [record, tickets, price, paid = unlessChanged(needs, buy, askAgain)] {
    auto all = priceOfRuns(record);
    if (tickets > 0) PriceLadder::add(all, price.item, price.count);
    PriceLadder::pay(all, paid, {record.m_leave, record.m_back});
  };
  auto toggled = [](bool on) {
    if (on) say("OrnamentRank_Desc33");
    PlayerPrefs::SetInt(bossMark(), on);
  };
  CommonNotice::confirm(
      {.m_title = phrase("RotaryNewText6"),
       .m_content = content,
       .m_toggleShow = record.m_callBossNum > 0,
       .m_toggleText = phrase("Yjsd_text4", record.m_callBossNum, amountOf(boss, record.m_callBossNum)),
       .m_toggleIsOn = callsBoss(record),
       .m_toggleFun = toggled,
       .m_btns = noOrYes("RotaryNewText8", "RotaryNewText9", unlessChanged(needs, pay, askAgain))});
}

}  // namespace

void offerSweeps(const Function<SweepAllOffer()>& now) { offer(now); }

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  if (auto entry = tabOfDungeon(dungeonOfPurchase(reply))) {
    if (reply.m_result == 0) {
      auto runs = countsOf(entry->id);
      runs.bought(reply.m_times);
      count(entry->id, runs);
    }
    if (reply.m_result || DungeonHubPanel.isThere()) succeeded(reply.m_result, "Fuben_BaseDesc10");
  }
  runsAreSettled(state->sweep);
}

void showSwept(const msg::GS2U_HelperMopUpRet& reply) {
  GainsManager::showGains(
      {.m_items = reply.m_itemList,
       .m_coins = reply.m_coinList,
       .m_eqs = reply.m_eq_list,
       .m_exp = reply.m_exp});
  say("AssistantPlay_Text066");
}
void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply) {
  if (!answersMine(&msg::U2GS_OneKeyMopUp::m_type, ofDungeons) || refused(reply.m_err_code)) return;
  showSwept(reply);
  if (sent->m_swept) return sent->m_swept();
  auto runs = countsOf(sent->m_tab);
  runs.m_fightCount = runs.m_maxFightCount;
  count(sent->m_tab, runs);
}

}  // namespace DungeonHubManager
}  // namespace layer
