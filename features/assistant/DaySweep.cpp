/*
 * Lists what can be swept today and runs the sweeps that the player has agreed to. sweepables()
 * builds the list anew at each call from the dungeons, the bone yard and the arena, and a
 * SweepPlan works out what a number of runs needs and costs. sweep() and sweepAll() turn plans
 * into steps of one sequence per account, so that sweeps follow one another. The steps of a sweep
 * share a Running, whose hasEnded makes the later ones pass. Each step has to call `next` to let
 * the sequence go on.
 */
#include "features/assistant/DaySweep.h"

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/arenas/arena/ArenaManager.h"
#include "features/assistant/StepSequence.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/Texts.h"
#include "schema/ArenaManager.h"
#include "schema/BoneYardManager.h"
#include "shared/buying/Spent.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

using ScriptCallHost::phrase;

namespace AssistantManager {
namespace {

// These are IDs of rows in the sweep table, so the arena is 8. The IDs below 7 stand for places in
// `tabs`.
enum Kind : int64_t { boneYard = 7, arena };
// The row with the ID n uses the entry n - 1, so the order here has to match the table's IDs and
// the first six names in sweepables().
constexpr int64_t tabs[]{DungeonHubManager::mount, DungeonHubManager::pet,    DungeonHubManager::wing,
                         DungeonHubManager::holy,  DungeonHubManager::dragon, DungeonHubManager::treasury};

struct State {
  StepSequence sequence;
};
AccountState<State> state;

// What there is

void takeDungeon(Sweepable& activity, int64_t dungeonId) {
  // A dungeonId other than 0 later tells buyRuns() and requestSweep() to use the dungeon's
  // requests and not the arena's. A dungeon without a ticket gets an empty Cost, for which
  // missingTickets() gives 0.
  activity.dungeonId = dungeonId;
  const auto& row = DungeonBaseNewData.Get(dungeonId).orEmpty();
  activity.ticket = sweepTicket(dungeonId).value_or(Cost());
  activity.gives = shownItems(row);
}

// Fills in the hardest dungeon of a tab that the player has mastered; false if there is none today.
bool fill(Sweepable& activity, int64_t tab) {
  constexpr int64_t mastered = 3;
  if (!DungeonHubManager::isOpenToday(tab)) return false;
  // The largest ID counts as the hardest, so this relies on IDs that rise with the difficulty.
  // Having 3 stars in 101 and 102 but 2 in 103 gives 102.
  int64_t hardest = 0;
  for (const auto& dungeon : DungeonHubManager::dungeonsOf(tab))
    if (dungeon.m_star >= mastered) hardest = std::max(hardest, dungeon.m_dungeonID);
  if (!hardest) return false;
  takeDungeon(activity, hardest);
  const auto& order = DungeonBaseNewData.Get(hardest).orEmpty().Oder;
  // The third number of the dungeon's order is its difficulty. One that is missing or below 1
  // counts as 1.
  activity.name += DungeonHubManager::difficultyName(order.size() > 2 ? std::max<int64_t>(1, order[2]) : 1);
  const RunCounts counts = DungeonHubManager::countsOf(tab);
  activity.free = counts.left();
  activity.buyable = DungeonHubManager::runsForSale(tab);
  activity.priceLadder = DungeonHubManager::runPriceLadder(tab);
  activity.bought = counts.m_buyFightCountDay;
  activity.promotion = DungeonHubManager::tab(tab).orEmpty().promotionKind;
  return true;
}
bool fillBoneYard(Sweepable& activity) {
  const RunCounts& counts = BoneYardManager::counts();
  if (!DungeonHubManager::isOpenToday(DungeonHubManager::boneYardTrial) || !counts.m_maxFightCount ||
      !BoneYardManager::sweepNeeds().areMet())
    return false;
  takeDungeon(activity, BoneYardManager::mapID);
  activity.free = counts.left();
  activity.buyable = BoneYardManager::runsForSale();
  activity.priceLadder = DungeonHubManager::runPriceLadder(DungeonHubManager::boneYardTrial);
  activity.bought = counts.m_buyFightCountDay;
  return true;
}
bool fillArena(Sweepable& activity) {
  if (!ArenaManager::gate.isOpen()) return false;
  const int64_t left = ArenaManager::challengesLeft();
  activity.free = std::max<int64_t>(0, left);
  // A negative count leaves nothing free and nothing for sale; with 0 left, runs can still be
  // bought.
  activity.buyable = left < 0 ? 0 : ArenaManager::purchasesLeft();
  activity.priceLadder = ArenaManager::priceLadder;
  activity.bought = ArenaManager::boughtToday();
  activity.gives = {{.m_itemId = CurrencyItem::coins}, {.m_itemId = CurrencyItem::experience}};
  return true;
}
// An ID that is neither in `tabs` nor one of Kind gives false, and sweepables() leaves that row
// out.
bool fill(Sweepable& activity) {
  if (activity.row.ID == boneYard) return fillBoneYard(activity);
  if (activity.row.ID == arena) return fillArena(activity);
  return activity.row.ID >= 1 && activity.row.ID <= std::ssize(tabs) &&
         fill(activity, tabs[activity.row.ID - 1]);
}

// A sweep, step by step. One that can't go on ends, and the next one follows.

std::optional<Cost> priceIn(const SweepPlan& plan, int64_t item) {  // no value: the plan buys none
  // Asks for the price of the whole number that the plan needs, not of one piece. There is also no
  // value while the shop can't name a price.
  const auto goods = plan.neededPurchases().goods;
  const auto count = lookUp(goods, item);
  return count ? ShopManager::priceOf(item, *count) : std::nullopt;
}
// Taken once when the sweep is set up, the prices stay as limits for its purchases, even if it
// waits for others first. `plan` has to remain the first field, since the prices are worked out
// from it.
struct Running {
  SweepPlan plan;
  // The prices that the player has read.
  std::optional<Cost> tickets = priceIn(plan, plan.activity.ticket.item);
  std::optional<Cost> potion = priceIn(plan, commonPotion);
  // Set by a step that can't go on, or from outside when the sweep is called off. stepsOf() then
  // skips the steps that are left.
  bool hasEnded = false;
};
using Sweep = std::shared_ptr<Running>;

// Gives a copy, since the list that it searches is gone on return. No value means that the
// activity has nothing left to sweep, or isn't open.
std::optional<Sweepable> sweepable(int64_t id) {
  const auto all = sweepables();
  const auto found = lookUp(all, id, [](const Sweepable& activity) { return activity.row.ID; });
  return found ? std::optional(*found) : std::nullopt;
}

// A sweep that waited for another one, or over midnight, may find other runs left than the player agreed to.
void compareWithAgreed(const Sweep& sweep, Callback<> next) {
  const Sweepable& agreed = sweep->plan.activity;
  const auto now = sweepable(agreed.row.ID);
  const int64_t free = now ? now->free : 0;
  // More runs than agreed end the sweep just as fewer do: 2 free runs agreed and 3 found means
  // that the plan no longer fits. A changed number of purchases would also change the price of the
  // next ones.
  sweep->hasEnded = !now || free != agreed.free || now->bought != agreed.bought;
  if (sweep->hasEnded) {
    say("AssistantPlay_Text041", free);
  } else if (sweep->plan.lacksTickets()) {  // checked before a potion is used for it
    say("AiHelperText005");
    sweep->hasEnded = true;
  }
  next();
}
// The purchase may wait for a price, so it is checked again when that comes. isHere() is taken
// now, while the step runs, to tell later whether the sequence is still at it.
Function<bool()> isWanted(const Sweep& sweep) {
  return [sweep, isHere = state->sequence.isHere()] { return isHere() && !sweep->hasEnded; };
}
void drinkBeforeSweep(const Sweep& sweep, Callback<> next) {
  if (!sweep->plan.needsPotion()) return next();
  // A potion is bought only if its price was known when the sweep was set up, and for no more than
  // that. One from the bag may be used either way.
  drinkExpPotion(sweep->potion.has_value(), true, isWanted(sweep), next, sweep->potion);
}
void buyTickets(const Sweep& sweep, Callback<> next) {
  const int64_t missing = sweep->plan.missingTickets();
  if (!missing) return next();
  // Without a price that the player has read, the limit is an empty Cost. Passing no value would
  // mean that there is no limit.
  buyItem(sweep->plan.activity.ticket.item, missing, next, isWanted(sweep), sweep->tickets.value_or(Cost()));
}
void useCards(const Sweep& sweep, Callback<> next) {
  if (sweep->plan.missingTickets()) {  // without tickets further runs are of no use
    say("AiHelperText005");
    sweep->hasEnded = true;
  }
  if (sweep->hasEnded || !sweep->plan.cards) return next();
  useItem(sweep->plan.activity.row.NumberItem, sweep->plan.cards, [=](bool went) {
    SweepPlan& plan = sweep->plan;
    // The plan's runs include those that the cards give. If 2 cards are refused out of 5 runs, 3
    // runs are left; if the 2 cards were all there was, none are, and the sweep ends.
    if (!went) plan.runs -= std::exchange(plan.cards, 0);  // the other runs are swept
    sweep->hasEnded |= plan.runs <= 0;
    next();
  });
}
// Goes on even after a refusal: the server sweeps as many runs as it allows.
void buyRuns(const Sweep& sweep, Callback<> next) {
  const int64_t missing = sweep->plan.missingRuns();
  if (!missing) return next();
  // The player may just have bought runs by hand. Then the next ones cost more than they have agreed to.
  const auto now = sweepable(sweep->plan.activity.row.ID);
  sweep->hasEnded = !now || now->bought != sweep->plan.activity.bought;
  if (sweep->hasEnded) {
    say("AssistantPlay_Text041", now ? now->free : 0);
    return next();
  }
  // The cost is worked out before the request goes out, and paid() counts it as spent only if the
  // reply has no error. The sequence goes on in both cases.
  const auto answered = [next, paid = Spent::on(sweep->plan.priceOfRuns())](const auto& reply) {
    if (!reply.m_result) paid();
    next();
  };
  if (const int64_t dungeon = sweep->plan.activity.dungeonId)
    state->sequence.ask<msg::GS2U_buyDungeonFightCountResult>(
        msg::U2GS_buyDungeonFightCount{dungeon, missing}, next, answered);
  else
    state->sequence.ask<msg::GS2U_buyArenaFightCount>(msg::U2GS_buyArenaFightCount{missing}, next, answered);
}
void requestSweep(const Sweep& sweep, Callback<> next) {
  enum { ofDungeons = 1, ofArena };
  enum { free = 1, paid };
  const SweepPlan& plan = sweep->plan;
  // The next sweep needs the runs and tickets that are left, so it waits for the last answer.
  const auto learn = [next] {
    // Goes on whichever way the request ends, so a refusal doesn't hold up the sweeps that follow.
    const auto goOn = [next] { after(1, next); };
    askForSweepables();
    message::follow(msg::GS2U_ActiveExtendDungeonInfo::id, {goOn, goOn});
  };
  // Adds the tickets for the runs to what the request costs: 2 tickets a run and 3 runs make 6.
  // Noting them as spent lets missingTickets() of the next sweep reckon with what is left.
  PriceLadder::Costs costs = plan.priceOfRequest();
  if (const Cost tickets = plan.activity.ticket.times(plan.runs); tickets.count)
    PriceLadder::add(costs, tickets.item, tickets.count);
  const auto answered = [learn, paid = Spent::on(costs)](const msg::GS2U_HelperMopUpRet& reply) {
    if (!reply.m_err_code) paid();
    learn();
  };
  state->sequence.ask<msg::GS2U_HelperMopUpRet>(
      msg::U2GS_HelperMopUp{
          .m_type = plan.activity.dungeonId ? ofDungeons : ofArena,
          .m_dungeonID = plan.activity.dungeonId,
          .m_mode = plan.isPaid ? paid : free,
          .m_times = plan.runs,
          .m_callBossNum = plan.bosses},
      learn, answered);
}

List<StepSequence::Step> stepsOf(const Sweep& sweep) {
  List<StepSequence::Step> steps;
  // The order matters: the plan is compared before anything is spent, tickets are there before
  // cards are used up, and runs are bought before they are swept.
  for (auto step : {compareWithAgreed, drinkBeforeSweep, buyTickets, useCards, buyRuns, requestSweep})
    steps.push_back([=](Callback<> next) {
      // Looks at hasEnded only when the step's turn comes, so a sweep can still be called off
      // while it waits in the sequence.
      if (sweep->hasEnded) next();
      else step(sweep, next);
    });
  return steps;
}

void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply) {
  // Replies to a request that wasn't sent from here are passed over, so they open no list of
  // rewards.
  if (!asked<msg::U2GS_HelperMopUp>()) return;
  if (!refused(reply.m_err_code)) DungeonHubManager::showSwept(reply);
  if (!state->sequence.runs()) askForSweepables();  // a running sequence asks in its next step
}
const Handlers handlers{GS2U_HelperMopUpRet};

}  // namespace

List<Sweepable> sweepables() {
  // The names of what can be swept, if the table lists nothing.
  constexpr std::string_view usual[]{"坐骑材料本", "魔宠材料本", "翅膀材料本", "圣物材料本",
                                     "龙神材料本", "地精宝库",   "埋骨之地",   "竞技场"};
  List<Sweepable> rows, all;
  for (const auto& row : HelperSweep1NewData.rows())
    rows.push_back({.row = row, .name = phrase(row.Describe)});
  // The IDs follow from the places: the first name gets 1 and the eighth 8, which is the arena. So
  // the names can't change places without `tabs` and Kind.
  if (rows.empty())
    for (std::string_view name : usual)
      rows.push_back({.row = {.ID = rows.size() + 1}, .name = phrase(name)});
  for (Sweepable& activity : rows) {
    if (!guarded([&] { return fill(activity); })) continue;
    // With the setting off no runs are for sale here, whatever the activity offers, so the plans
    // made from this list don't buy any.
    activity.buyable = daySweep(buysRuns).isOn() ? std::max<int64_t>(0, activity.buyable) : 0;
    const int64_t card = activity.row.ID == arena ? 0 : activity.row.NumberItem;
    activity.cards = card ? usableCount(card) : 0;
    if (activity.runs() + activity.cards > 0) all.push_back(activity);
  }
  // IDs below 7 share the key 0 and go by Order; 7 and 8 follow as they are. The IDs 8, 3 (Order
  // 2), 7 and 1 (Order 5) become 3, 1, 7, 8.
  std::ranges::stable_sort(all, {}, [](const Sweepable& activity) {  // bone yard and arena come last
    return std::pair(activity.row.ID < boneYard ? 0 : activity.row.ID, activity.row.Order);
  });
  return all;
}
// The dungeons are asked for last, and requestSweep() counts on it: it waits for one message that
// it takes for the last answer.
void askForSweepables() {
  send(msg::U2GS_GetArenaPlayerInfo{});
  send(msg::U2GS_DungeonBoneYardInfo{}, quietly);
  DungeonHubManager::askForDungeons();
}
std::string runsText(const Sweepable& activity, bool withCards) {
  // The total includes the cards only in this text; the two below speak of the runs without them.
  if (withCards && activity.cards)
    return phrase(
        "AssistantPlay_Text043", activity.runs() + activity.cards, activity.free, activity.buyable,
        activity.cards);
  if (activity.buyable)
    return phrase("AssistantPlay_Text042", activity.runs(), activity.free, activity.buyable);
  return phrase("AssistantPlay_Text041", activity.free);
}

std::string costText(const PriceLadder::Costs& costs) {
  std::string all;
  for (auto [item, amount] : costs) all += (all.empty() ? "" : "+") + phrase("AutoExport122", item, amount);
  return all;
}

// With 2 tickets a run, 5 runs and 7 tickets left, 3 are missing. More tickets than needed give 0,
// not a negative number.
int64_t SweepPlan::missingTickets() const {
  if (!activity.ticket.count) return 0;
  return std::max<int64_t>(0, activity.ticket.times(runs).count - Spent::left(activity.ticket.item));
}
// Tells whether buying can't help: the player doesn't allow it, or the shop has too few. A number
// for sale that isn't known counts as 0.
bool SweepPlan::lacksTickets() const {
  const int64_t missing = missingTickets();
  return missing > 0 && (!daySweep(buysTickets).isOn() ||
                         ShopManager::countForSale(activity.ticket.item).value_or(0) < missing);
}
bool SweepPlan::needsPotion() const { return daySweep(drinksPotion).isOn() && !potionWorks(); }
// The full name in the condition means the setting; buysPotion alone would be this method. Without
// a dungeonId, as in the arena, none is bought, nor while the bag holds one that can be drunk.
bool SweepPlan::buysPotion() const {
  return activity.dungeonId && needsPotion() && daySweep(AssistantManager::buysPotion).isOn() &&
         !strongestPotion() && mayBuyPotion();
}

// The bosses are called in each run: 2 bosses and 3 runs cost 6 times the price of one.
Cost SweepPlan::priceOfBosses() const {
  if (!bosses) return {};
  return BoneYardManager::bossPrice().times(math::product(bosses, runs));
}
// Starts on the ladder after the runs bought already: with 2 bought and 3 missing, it takes the
// third to the fifth price.
PriceLadder::Costs SweepPlan::priceOfRuns() const {
  return PriceLadder::price(activity.priceLadder, activity.bought, missingRuns());
}
// What goes to the server with the sweep itself: the extra for a paid sweep, once for each run,
// and the bosses. Tickets and bought runs are reckoned elsewhere.
PriceLadder::Costs SweepPlan::priceOfRequest() const {
  PriceLadder::Costs costs;
  for (const Cost& cost :
       {isPaid && !activity.row.BindingNeed.empty() ? flatCost(activity.row.BindingNeed).times(runs) : Cost(),
        priceOfBosses()})
    if (cost.count) PriceLadder::add(costs, cost.item, cost.count);
  return costs;
}
PurchaseBundle SweepPlan::neededPurchases() const {
  PurchaseBundle all{.costs = priceOfRuns()};
  for (auto [item, amount] : priceOfRequest()) PriceLadder::add(all.costs, item, amount);
  // If the player doesn't let tickets be bought, they aren't listed here, and the bundle may look
  // affordable. So callers have to check lacksTickets() as well.
  if (const int64_t missing = missingTickets(); missing && daySweep(buysTickets).isOn())
    all.goods[activity.ticket.item] = missing;
  // The potion is a luxury: if there isn't enough for all, it is left out.
  PurchaseBundle withPotion = all;
  withPotion.goods[commonPotion] = 1;
  return buysPotion() && withPotion.canBeHad() ? withPotion : all;
}
void SweepPlan::askAnew(Callback<> then) const {
  constexpr double aMoment = 0.5;
  // The bag may soon hold tickets that the last sweep gave.
  if (missingTickets() && Spent::due(activity.ticket.item))
    return timer::delay(aMoment, [plan = *this, then] { plan.askAnew(then); });
  PurchaseBundle asked = neededPurchases();
  // neededPurchases() may have left the potion out. It is put back for the asking, so that the
  // next call can judge by a fresh price.
  if (buysPotion()) asked.goods[commonPotion] = 1;
  asked.askAnew(then);
}

// The table may name a currency by its type or by its item.
static bool isDoubled(int64_t item, int64_t functionId) {
  return DoubleActivityData.Get(key(item, functionId)) ||
         (CurrencyType::is(item) && DoubleActivityData.Get(key(CurrencyType::ofItem(item), functionId)));
}
List<ItemCellData> givenBy(const Sweepable& activity, bool isPaid) {
  const auto promotion = PromotionCenterManager::multipleOf(activity.promotion);
  List<ItemCellData> all = activity.gives;
  for (ItemCellData& cell : all) {
    // The extras are added and not multiplied: a paid sweep with a BindingAward of 5000 gives 1.5,
    // and a promotion with the multiple 2 makes that 2.5, not 3.
    double times = 1 + (isPaid ? double(activity.row.BindingAward) / 10000 : 0);
    if (promotion && isDoubled(cell.m_itemId, activity.row.OpenactionID))
      times += double(promotion->m_multiNum - 1);
    if (times > 1 && cell.m_itemId != CurrencyItem::experience)
      cell.countText = phrase("AssistantPlay_Text044", times);
  }
  return all;
}

Subscription sweep(const SweepPlan& plan, Callback<> ended) {
  const Sweep sweep = std::make_shared<Running>(Running{plan});
  List<StepSequence::Step> steps = stepsOf(sweep);
  // This step stands outside stepsOf(), so `ended` is called even if the sweep ended early or was
  // called off.
  steps.push_back([ended](Callback<> next) {
    ended();
    next();
  });
  state->sequence.add(steps);
  // Ending the subscription only marks the sweep: steps not yet begun are skipped, but a request
  // already sent isn't taken back.
  return Subscription([sweep] { sweep->hasEnded = true; });
}

// Runs that only cards would give don't count here, though sweepables() lists them.
bool anythingToSweep() {
  return std::ranges::any_of(sweepables(), [](const Sweepable& activity) { return activity.runs() > 0; });
}
void sweepAll(bool isPaid) {
  if (assistantActivity().sweeps) return;
  List<StepSequence::Step> steps;
  const auto isShort = std::make_shared<bool>(false);  // some runs were left out for lack of money
  for (const Sweepable& listed : sweepables())
    steps.push_back([=, id = listed.row.ID](Callback<> next) {
      const auto activity = sweepable(id);  // looked up anew: the last sweep may have changed it
      if (!activity) return next();
      const SweepPlan all{.activity = *activity, .isPaid = isPaid, .runs = activity->runs()};
      all.askAnew([=, isHere = state->sequence.isHere()] {
        // If the sequence was stopped while the prices were on their way, neither this sweep nor
        // the next one may start, so `next` isn't called.
        if (!isHere()) return;
        SweepPlan plan = all;
        const bool isPayable = plan.neededPurchases().canBeHad();
        *isShort |= !isPayable;
        // Falls back to the free runs if the whole can't be paid or tickets are lacking: 2 free
        // and 3 to buy become 2. These may still need tickets or the paid sweep's extra, so the
        // price is checked once more below.
        if (!isPayable || plan.lacksTickets()) plan.runs = activity->free;
        if (plan.runs > 0 && plan.neededPurchases().canBeHad()) {
          CommonNotice::GotItemsPanel.Close();  // the rewards of the last dungeon
          DaySweepRunsPanel.Open({*activity, isPaid, plan.runs});
          // Puts the steps before those of the activities still waiting. It has to happen before
          // next(), or the next activity would come first.
          state->sequence.ahead(stepsOf(std::make_shared<Running>(Running{plan})));
        }
        next();
      });
    });
  steps.push_back([=](Callback<> next) {
    assistantActivity().sweeps = false;
    DaySweepRunsPanel.Close();
    say(*isShort ? "DaySweep_Payable" : "AssistantPlay_Text111");
    next();
  });
  // Set before the steps are added: should the sequence begin at once, the last step clears the
  // flag, and setting it afterwards would leave it on for good.
  assistantActivity().sweeps = true;
  state->sequence.add(steps);
}

void stopSweepingAll() {
  // Does nothing unless sweepAll() is under way, so a single sweep begun by sweep() isn't cut off.
  // Stopping the sequence also drops the last step, so the flag and the panel are put right here.
  if (!std::exchange(assistantActivity().sweeps, false)) return;
  state->sequence.stop();
  DaySweepRunsPanel.Close();
}

}  // namespace AssistantManager
}  // namespace layer
