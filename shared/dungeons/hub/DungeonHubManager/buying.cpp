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

// A sweep of all of today's runs. Further runs and missing tickets are bought first; the request for the
// sweep goes out once both have come.
struct Sweep {
  SweepAllOffer offer;
  bool awaitsRuns = false, awaitsTickets = false;
};
struct State {
  std::shared_ptr<Sweep> sweep = std::make_shared<Sweep>();  // the latest: callbacks of older ones do nothing
};
MapState<State> state;  // a change of map ends the sweep, also if something was bought for it
// The last sweep that was sent. Its answer may come late, when the player is on another map.
AccountState<SweepAllOffer> sentOffer;
constexpr int64_t ofDungeons = 1;  // as U2GS_OneKeyMopUp::m_type

int64_t setupNumber(std::string_view key) { return ScriptCallHost::GetGlobalSetupParam(key); }

// Its columns name the VIP functions that tell how many runs a tab has each day,
// and how many more may be bought.
const SuitTimeRow& runLimitsOf(int64_t id) { return runLimits(tab(id).orEmpty().dungeonID); }

std::string amountOf(const Cost& price, int64_t times) {
  return PriceLadder::text({{price.item, price.times(times).count}});
}

}  // namespace

// Further runs

int64_t runPriceLadder(int64_t id) {
  auto key = tab(id).orEmpty().runPriceKey;
  return setupNumber(key.empty() ? "PetTimesConsum" : key);
}
int64_t vipFunctionOf(int64_t tab) { return runLimitsOf(tab).MaxBuyTimeID; }
int64_t runsForSale(int64_t tab) {
  const int64_t most = vipFunctionOf(tab) ? VipManager::valueOf(vipFunctionOf(tab)) : 0;
  return std::max<int64_t>(0, math::difference(most, countsOf(tab).m_buyFightCountDay));
}

int64_t runsLeftToBuy(int64_t tab) {
  const auto& limit = runLimitsOf(tab);
  if (!limit.RecTimeID || !limit.MaxBuyTimeID) return 0;
  int64_t given = VipManager::valueOf(limit.RecTimeID, PlayerInfo::me().vip);
  int64_t most = VipManager::valueOf(limit.MaxBuyTimeID);
  auto runs = countsOf(tab);
  int64_t beyond = runs.m_maxFightCount - given - std::max<int64_t>(0, runs.m_fightCount - given);
  return std::max<int64_t>(0, std::min(most - beyond, most - runs.m_buyFightCountDay));
}

Cost nextRunPrice(int64_t tab) {
  const auto costs = PriceLadder::price(runPriceLadder(tab), countsOf(tab).m_buyFightCountDay);
  return costs.empty() ? Cost() : Cost{costs.begin()->first, costs.begin()->second};
}

void offerRuns(int64_t id) {
  auto entry = tab(id);
  if (entry && isClosedAndSays(entry->tabFunctionId)) return;
  auto buy = [id](int64_t count) {
    send(msg::U2GS_buyDungeonFightCount{chosenDungeon(id), std::max<int64_t>(1, count)});
  };
  auto around = wayToHub();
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
  if (!entry || isClosedAndSays(entry->tabFunctionId)) return;
  chooseTab(entry->id);
  chooseDungeon(entry->id, dungeonId);
  if (countsOf(entry->id).left() <= 0) {
    say("NewMiaoShuDesc24");
    return offerRuns(entry->id);
  }
  if (hasTicketOrOffers(dungeonId)) sweep(dungeonId);
}
}  // namespace

bool hasTicketOrOffers(int64_t dungeonId) {
  auto ticket = sweepTicket(dungeonId);
  if (!ticket) {
    say("扫荡券id未配置");
    return false;
  }
  if (ItemBags::countOf(ticket->item) >= ticket->count) return true;
  say("Fuben_BaseDesc9");
  auto around = wayToHub();
  ItemWayManager::show(ticket->item, around);
  return false;
}

namespace {
void show(int64_t dungeonId, const Gains& gains) {
  CommonNotice::openBattleResult(
      {.isWon = true,
       .starCount = 3,
       .gains = gains,
       .leave =
           [] {
             if (!DungeonHubPanel.isOpen()) openHubTab(chosenTab());
           },
       .pressSecond = [dungeonId] { sweepAgain(dungeonId); },
       .chain = Chains::resourceDungeonScreens + 10});
}
void countRun(int64_t tab) {
  auto runs = countsOf(tab);
  ++runs.m_fightCount;
  setRunCounts(tab, runs);
}
}  // namespace

void GS2U_MopupDungeonActiveExtend(const msg::GS2U_MopupDungeonActiveExtend& reply) {
  if (reply.m_coinList.empty() && reply.m_itemList.empty()) return say("NewMiaoShuDesc22");
  show(reply.m_dungeonID, gains(reply));
  if (auto entry = tabOfDungeon(reply.m_dungeonID)) countRun(entry->id);
}

void applySweep(int64_t tab, int64_t error, int64_t dungeonId, const Gains& gains) {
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

std::string bossCallKey() {
  constexpr int64_t ofTheHunt = 5;  // the bone yard, the only dungeon with bosses to call
  return str("OneKeyKillCallBoss", ofTheHunt, PlayerInfo::me().id, timer::daysSinceOpening());
}
bool callsBoss(const SweepAllOffer& offer) {
  return offer.bossCalls > 0 && PlayerPrefs::GetInt(bossCallKey()) == 1;
}

void requestSweep(const std::shared_ptr<Sweep>& sweep) {
  if (sweep != state->sweep || sweep->awaitsRuns || sweep->awaitsTickets) return;
  const auto& offer = sweep->offer;
  int64_t runs = offer.runsLeft + offer.runsForSale;
  if (runs <= 0) return say("NewMiaoShuDesc22");
  const int64_t bosses = callsBoss(offer) ? offer.bossCalls / runs : 0;
  if (!send(msg::U2GS_OneKeyMopUp{
          .m_type = ofDungeons, .m_dungeonID = offer.dungeonId, .m_times = runs, .m_callBossNum = bosses}))
    return;
  *sentOffer = offer;
  state->sweep = std::make_shared<Sweep>();
}
void giveUpSweep(const std::shared_ptr<Sweep>& sweep) {
  if (sweep == state->sweep) state->sweep = std::make_shared<Sweep>();
}
// Called when the purchase of runs was answered or refused. Either way the sweep of all runs of the offer is
// requested, and the server sweeps what there is.
void goOnAfterRuns(const std::shared_ptr<Sweep>& sweep) {
  if (std::exchange(sweep->awaitsRuns, false)) requestSweep(sweep);
}

bool buyRuns(const std::shared_ptr<Sweep>& sweep, int64_t runs) {
  if (runs <= 0) return true;
  auto unanswered = [sweep] { goOnAfterRuns(sweep); };
  sweep->awaitsRuns =
      send(msg::U2GS_buyDungeonFightCount{sweep->offer.dungeonId, runs}, {.otherwise = unanswered});
  return sweep->awaitsRuns;
}

int64_t ticketsMissing(const SweepAllOffer& offer) {
  const int64_t runs = math::sum(offer.runsLeft, offer.runsForSale);
  return math::difference(offer.ticketsOfRun.times(runs).count, offer.ticketsOfRun.held());
}
auto needsOf(const SweepAllOffer& offer) {
  return std::tuple(offer.runsLeft, offer.runsForSale, offer.boughtToday, ticketsMissing(offer));
}

// What the further runs cost, and the bosses as well if the player wants them.
PriceLadder::Costs priceOfRuns(const SweepAllOffer& offer) {
  auto costs = PriceLadder::price(runPriceLadder(offer.tab), offer.boughtToday, offer.runsForSale);
  const Cost bosses = offer.bossCallCost.times(offer.bossCalls);
  if (callsBoss(offer)) PriceLadder::add(costs, bosses.item, bosses.count);
  return costs;
}

// The offer as it stands when this is called: what the player is asked, and later what they agree to.
using Now = Function<SweepAllOffer()>;
void offerSweep(const Now& now, std::optional<Cost> toldPrice = {});

// Buys runs and tickets. Runs are only bought if the tickets to sweep them can be had as well. If
// the tickets cost more than the player was told, or another number is needed by now, the player
// is asked again about all of it.
void buyWhatIsMissing(const std::shared_ptr<Sweep>& sweep, const Now& now, const Cost& toldPrice) {
  if (sweep != state->sweep) return;
  const auto& offer = sweep->offer;
  const int64_t runs = offer.runsForSale, tickets = ticketsMissing(offer);
  if (tickets <= 0) {
    if (buyRuns(sweep, runs)) requestSweep(sweep);
    return;
  }
  const PurchaseBundle all{.costs = priceOfRuns(offer), .goods = {{offer.ticketsOfRun.item, tickets}}};
  auto bought = [sweep] {
    timer::delay(0.5, [sweep] {  // the server tells of the tickets a little after its answer
      sweep->awaitsTickets = false;
      requestSweep(sweep);
    });
  };
  auto showWays = [offer] {
    say("Fuben_BaseDesc9");
    ItemWayManager::show(offer.ticketsOfRun.item, {offer.leave, offer.back});
  };
  auto buy = [=](const ShopManager::Prices& prices) {
    if (sweep != state->sweep) return;
    const Cost price{prices.begin()->second.currencyOrItem, prices.begin()->second.totalPrice};
    if (price.count > 0 && (price.item != toldPrice.item || price.count > toldPrice.count))
      return offerSweep(now, price);
    if (!all.canBeHad()) return showWays();
    if (!buyRuns(sweep, runs)) return;
    sweep->awaitsTickets = true;
    ShopManager::buyQuickly(
        all.goods, bought, {sweep->offer.leave, sweep->offer.back}, 0, [sweep] { giveUpSweep(sweep); });
  };
  auto needs = [now] { return needsOf(now()); };
  ShopManager::askPrices(all.goods, unlessChanged(needs, buy, [now] { offerSweep(now); }), showWays);
}

void offerSweep(const Now& now, std::optional<Cost> toldPrice) {
  // The last sweep is paid for, but its request hasn't gone out yet.
  if (state->sweep->awaitsRuns || state->sweep->awaitsTickets) return say("Login_notOver");
  const SweepAllOffer offer = now();
  auto sweep = state->sweep = std::make_shared<Sweep>(Sweep{.offer = offer});
  if (int64_t least = limitOfSweeps(dungeonRuns).works; PlayerInfo::me().vip < least)
    return say("Yjsd_text5", least);
  if (offer.runsLeft <= 0 && offer.runsForSale <= 0) return say("Fam_Rule16");

  const auto costs = PriceLadder::price(runPriceLadder(offer.tab), offer.boughtToday, offer.runsForSale);
  int64_t runs = math::sum(offer.runsLeft, offer.runsForSale);
  std::string content = phrase("Yjsd_text1", offer.name, runs);
  if (offer.runsForSale > 0)
    content += "\n" + phrase("Yjsd_text2", offer.runsForSale, PriceLadder::text(costs));
  const int64_t tickets = std::max<int64_t>(ticketsMissing(offer), 0);
  constexpr Cost usual{CurrencyItem::boundDiamonds, 10};  // for a ticket, until the shop has told its price
  const Cost price = toldPrice.value_or(usual.times(tickets));
  if (tickets > 0) content += "\n" + phrase("Yjsd_text3", tickets, amountOf(price, 1));
  const auto& boss = offer.bossCallCost;
  auto needs = [now] { return needsOf(now()); };
  auto askAgain = [now] { offerSweep(now); };
  auto buy = [sweep, now, price] { buyWhatIsMissing(sweep, now, price); };
  auto pay = [offer, tickets, price, paid = unlessChanged(needs, buy, askAgain)] {
    auto all = priceOfRuns(offer);
    if (tickets > 0) PriceLadder::add(all, price.item, price.count);
    PriceLadder::pay(all, paid, {offer.leave, offer.back});
  };
  auto toggled = [](bool on) {
    if (on) say("OrnamentRank_Desc33");
    PlayerPrefs::SetInt(bossCallKey(), on);
  };
  CommonNotice::confirm(
      {.title = phrase("RotaryNewText6"),
       .content = content,
       .showsToggle = offer.bossCalls > 0,
       .toggleText = phrase("Yjsd_text4", offer.bossCalls, amountOf(boss, offer.bossCalls)),
       .toggleIsOn = callsBoss(offer),
       .onToggle = toggled,
       .buttons = noOrYes("RotaryNewText8", "RotaryNewText9", unlessChanged(needs, pay, askAgain))});
}

}  // namespace

void offerSweeps(const Function<SweepAllOffer()>& now) { offerSweep(now); }

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  if (auto entry = tabOfDungeon(dungeonOfPurchase(reply))) {
    if (reply.m_result == 0) {
      auto runs = countsOf(entry->id);
      runs.addBought(reply.m_times);
      setRunCounts(entry->id, runs);
    }
    if (reply.m_result || DungeonHubPanel.isThere()) succeeded(reply.m_result, "Fuben_BaseDesc10");
  }
  goOnAfterRuns(state->sweep);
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
  if (sentOffer->swept) return sentOffer->swept();
  auto runs = countsOf(sentOffer->tab);
  runs.m_fightCount = runs.m_maxFightCount;
  setRunCounts(sentOffer->tab, runs);
}

}  // namespace DungeonHubManager
}  // namespace layer
