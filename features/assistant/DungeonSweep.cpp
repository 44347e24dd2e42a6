/*
 * Sweeps the selected dungeons run after run, buying and using what the player's options allow,
 * until no further run can be had. nextRun() first waits for late news about stamina, prices and
 * spending, then beginRun() picks a dungeon and queues the steps of one run, the last of which is
 * nextRun() again. These steps share dungeon_, purchases_ and went_, so their order matters.
 * Pausing takes effect between steps, while end() stops the sequence at once. Gains are kept both
 * for each run and as a sum.
 */
#include "features/assistant/DungeonSweep.h"

#include "config/columns.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/assistant/AssistantWindow.h"
#include "features/trials/layers/SeaOfAbyssManager.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "schema/Host.h"
#include "schema/SeaOfAbyssManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/Buying.h"
#include "shared/buying/Spent.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/hub/SecretDungeonManager.h"
#include "shared/dungeons/story/EliteDungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer::AssistantManager {
namespace {

constexpr int64_t bagIsFull = 102;  // the server's error code
constexpr int64_t allStars = 3;

// The tab of the hub that lists such dungeons; not for `story`, which has none. All secret dungeons share
// their runs, and so do those of the abyss.
int64_t tabOf(DungeonKind kind) {
  return kind == elite    ? DungeonHubManager::elite
         : kind == secret ? DungeonHubManager::secret
                          : DungeonHubManager::seaOfAbyss;
}
// These two kinds count runs and resets for each dungeon by itself, through StoryDungeonManager;
// the others share theirs.
bool isOfStory(DungeonKind kind) { return kind == story || kind == elite; }

bool hasThreeStars(const List<msg::ExtendDungeon>& dungeons, int64_t id) {
  return std::ranges::any_of(dungeons, [id](const msg::ExtendDungeon& dungeon) {
    return dungeon.m_dungeonID == id && dungeon.m_star >= allStars;
  });
}

// Items that give stamina, those that give least first.
struct Drink {
  // After drinks() has applied the daily limits, `held` counts just those that may still be used
  // today, which can be fewer than are in the bag.
  int64_t item = 0, gives = 0, held = 0;
  bool isBought = false;
  int64_t more = 0;  // how many could be used today besides those
};
List<Drink> drinks() {
  List<Drink> all;
  for (const auto& [item, isSold] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("Spirit_Water"))) {
    const int64_t gives = ScriptCallHost::GetItemUseParam1(item);
    // Items that give nothing are left out, so later divisions by `gives` never meet a 0.
    if (gives > 0) all.push_back({item, gives, usableCount(item), isSold == 1});
  }
  std::ranges::sort(all, {}, [](const Drink& drink) { return std::pair(drink.gives, drink.item); });
  // Drinks of one kind share a daily limit, handed out in sorted order. With 5 uses left, a drink
  // held 3 times keeps 3 and leaves 2; a second one of that kind, held 4 times, then counts as 2.
  // A kind without a limit starts at INT64_MAX.
  std::map<int64_t, int64_t> uses;  // by kind of drink: how many of that kind may still be drunk today
  for (Drink& drink : all) {
    const int64_t kind = ItemData.Get(drink.item).orEmpty().DailyCDType,
                  most = ItemBags::usesLeftToday(drink.item).value_or(INT64_MAX);
    int64_t& left = uses.try_emplace(kind, most).first->second;
    left -= drink.held = std::min(drink.held, left);
    drink.more = left;
  }
  return all;
}
std::optional<Drink> drinkForSale() {  // the usual one, if none is marked for buying
  constexpr int64_t usual = 1101007;
  const auto all = drinks();
  if (auto marked = lookUpIf(all, &Drink::isBought)) return *marked;
  const auto found = lookUp(all, usual, &Drink::item);
  return found ? std::optional(*found) : std::nullopt;
}
int64_t staminaHeld() {
  int64_t sum = 0;
  for (const Drink& drink : drinks()) sum = math::sum(sum, math::product(drink.gives, drink.held));
  return sum;
}

// Above 0 only if tickets are short: 2 needed with 5 left gives -3. A dungeon without a ticket
// gives 0.
int64_t ticketsMissing(int64_t dungeonId) {
  const auto ticket = sweepTicket(dungeonId);
  return ticket ? ticket->count - Spent::left(ticket->item) : 0;
}
std::optional<Cost> priceOfBoss(int64_t dungeonId) {  // no value: no boss can be called there
  const auto& price = OrnamentDungeonData.Get(dungeonId).orEmpty().CallBossConsume;
  // A price needs both an item and a count, so a shorter list counts as no price.
  return price.size() < 2 ? std::nullopt : std::optional(flatCost(price));
}

// Sorted: experience, then currencies, then items by quality. Among items of one quality the
// last stands first.
Gains inOrder(Gains gains) {
  constexpr int64_t items = 10000;  // smaller ids are currencies
  auto rank = [](const ItemCellData& cell) {
    return cell.m_itemId == CurrencyItem::experience ? 0 : cell.m_itemId < items ? 1 : 2;
  };
  std::ranges::stable_sort(gains, {}, rank);
  // Starts at the first item that is neither experience nor a currency; if there is none, the
  // range is empty and nothing below moves.
  const std::ranges::subrange things(std::ranges::find(gains, 2, rank), gains.end());
  // Reversing before a stable sort is what puts the last one first within a quality. A, B, C of
  // qualities 3, 4, 3 become C, B, A and then B, C, A.
  std::ranges::reverse(things);
  std::ranges::stable_sort(things, std::greater(), [](const ItemCellData& cell) {
    return cell.quality.value_or(ScriptCallHost::GetItemPinzhi(cell.m_itemId));
  });
  return gains;
}
// One cell for each item, and another for bound ones. Pieces of equipment aren't added up.
void addUp(Gains& sum, ItemCellData cell) {
  // The factor of a single run wouldn't hold for a sum over several.
  cell.m_multiple = 0;
  auto same = lookUpIf(sum, [&](const ItemCellData& other) {
    return !cell.quality && !other.quality && !other.m_score && other.m_itemId == cell.m_itemId &&
           other.m_bind == cell.m_bind;
  });
  if (!same) sum.push_back(cell);
  else same->m_itemNum = math::sum(same->m_itemNum, cell.m_itemNum);
}

}  // namespace

// A dungeon whose tab is closed today doesn't count, whatever its stars. Story dungeons skip that
// check because they have no tab. For elite ones a pass is enough, while the secret and abyss
// kinds need completion and three stars as well.
bool isMastered(DungeonKind kind, int64_t id) {
  if (kind != story && !DungeonHubManager::isOpenToday(tabOf(kind))) return false;
  switch (kind) {
    case story: return StoryDungeonManager::starsOf(id) >= allStars;
    case elite: return EliteDungeonManager::isPassed(id);
    case secret:
      return SecretDungeonManager::isCompleted(id) &&
             hasThreeStars(SecretDungeonManager::secretDungeonList(), id);
    case abyss:
      return SeaOfAbyssManager::isCompleted(id) && hasThreeStars(SeaOfAbyssManager::abyssDungeons(), id);
  }
  return false;
}

// The run

void DungeonSweep::begin(const Selection& wanted) {
  wanted_ = wanted;
  // Kept apart from the option because sweep() turns it off once a boss can't be paid for; it then
  // stays off until the next begin().
  callsBoss_ = has(callsBoss);
  // A deadline of 0 has passed already, so stamina() reads the player's record instead of a value
  // assumed in an earlier sweep.
  staminaToldBy_ = 0;
  done_.clear();
  all_.clear();
  demons_.clear();
  stage_ = runs;
  constexpr double start = 0.5;  // seconds in which the player may still pause
  sequence_.run({[](Next next) { after(start, next); }, [this](Next next) { nextRun(next); }});
  changed_();
}
void DungeonSweep::pause() {
  // Only sets the stage: a run already past the checks in nextRun() and beginRun() is finished
  // first. A sweep that has ended stays ended.
  if (stage_ == runs) stage_ = pauses;
  changed_();
}
void DungeonSweep::goOn() {
  stage_ = runs;
  // If the pause hasn't been noticed yet, the old sequence is still going and simply carries on;
  // starting another would sweep twice over.
  if (!sequence_.runs()) sequence_.run({[this](Next next) { nextRun(next); }});
  changed_();
}
// Reached from many steps, with error 0 when there is no server error to pass on. The closing
// words depend on whether the whole sweep gained any experience, not just the last run.
void DungeonSweep::end(int64_t error) {
  sequence_.stop();
  stage_ = ended;
  refused(error);
  const Gains all = this->allGains();
  const bool gained =
      std::ranges::any_of(all, [](const auto& cell) { return cell.m_itemId == CurrencyItem::experience; });
  say(gained ? "AssistantPlay_Text066" : "NewMiaoShuDesc22");
  changed_();
}

// For the secret and abyss kinds the id plays no part: their runs are shared, so the answer is the
// same for each dungeon of the selection.
bool DungeonSweep::hasRuns(int64_t id) const {
  if (isOfStory(wanted_.kind)) return StoryDungeonManager::runsLeftToday(id) > 0;
  return (wanted_.kind == secret ? SecretDungeonManager::counts() : SeaOfAbyssManager::counts()).left() > 0;
}
bool DungeonSweep::sellsRuns(int64_t id) const {
  return isOfStory(wanted_.kind) ? StoryDungeonManager::resetsLeftToday(id) > 0
                                 : DungeonHubManager::runsForSale(tabOf(wanted_.kind)) > 0;
}
PriceLadder::Costs DungeonSweep::priceOfRun(int64_t id) const {
  if (isOfStory(wanted_.kind)) return StoryDungeonManager::resetPrice(id);
  const int64_t tab = tabOf(wanted_.kind);
  return PriceLadder::price(
      DungeonHubManager::runPriceLadder(tab), DungeonHubManager::countsOf(tab).m_buyFightCountDay);
}

// Secret and abyss dungeons take no stamina, so they are never held up for it.
int64_t DungeonSweep::staminaFor(int64_t id) const {
  return isOfStory(wanted_.kind) ? CommonUI::energyToEnter(id) : 0;
}
int64_t DungeonSweep::staminaMissing(int64_t id) const { return staminaFor(id) - stamina(); }
// Right after a run or a drink the record may be out of date, so the value worked out by
// assumeStamina() counts until its deadline. Assumed at second 100, it is used until second 110;
// then the record counts again.
int64_t DungeonSweep::stamina() const {
  return timer::time() < staminaToldBy_ ? stamina_ : PlayerInfo::record().energy;
}
void DungeonSweep::assumeStamina(int64_t stamina) {
  constexpr double patience = 10;
  stamina_ = stamina;
  staminaToldBy_ = timer::time() + patience;
}

// The first dungeon that has runs left. If none has, all count, as long as the player lets runs be bought.
List<int64_t> DungeonSweep::candidates() const {
  for (int64_t id : wanted_.dungeons)
    if (hasRuns(id)) return {id};
  return has(buysTimes) ? wanted_.dungeons : List<int64_t>();
}
// No value means that the run isn't to be had or that an option forbids what it needs. An empty
// bundle means that nothing has to be bought.
std::optional<PurchaseBundle> DungeonSweep::neededPurchases(int64_t id) const {
  const bool isThere = hasRuns(id);
  if (!isThere && !sellsRuns(id)) return {};
  PurchaseBundle all;
  if (!isThere) all.costs = priceOfRun(id);
  bool isAllowed = true;
  // Drinks in the bag are counted before any are bought. If 60 stamina is needed, 20 is there and
  // the drinks held give 20, then 20 is missing, which is 2 bought drinks of 10.
  if (const int64_t missing = staminaMissing(id) - (has(usesStamina) ? staminaHeld() : 0); missing > 0) {
    const auto drink = has(usesStamina) && has(buysStamina) ? drinkForSale() : std::nullopt;
    const int64_t count = drink ? math::howMany(missing, drink->gives) : 0;
    // Drinks beyond today's limit would be of no use for this run, so a need above `more` rules it
    // out instead of being bought in part.
    isAllowed = drink && count <= drink->more;
    if (isAllowed) all.goods[drink->item] = count;
  }
  if (const int64_t missing = ticketsMissing(id); missing > 0) {
    if (has(buysSweepTickets)) all.goods[sweepTicket(id)->item] = missing;
    else isAllowed = false;
  }
  return isAllowed ? std::optional(all) : std::nullopt;
}
bool DungeonSweep::canBeHad(int64_t id) const {
  const auto all = neededPurchases(id);
  return all && all->canBeHad();
}
// A run that is left is enough here, even if its stamina or tickets can't be had; beginRun() then
// leaves purchases_ empty. Returns 0 if no dungeon qualifies.
int64_t DungeonSweep::nextDungeon() const {
  for (int64_t id : candidates())
    if (hasRuns(id) || canBeHad(id)) return id;
  return 0;
}

void DungeonSweep::nextRun(Next next) {
  if (stage_ == pauses) return sequence_.stop();
  List<StepSequence::Step> steps;
  // Stamina comes first because the purchases worked out for the shop depend on it, and beginRun()
  // comes last because it chooses by the fresh prices.
  for (auto step :
       {&DungeonSweep::hearStamina, &DungeonSweep::askShop, &DungeonSweep::hearSpent,
        &DungeonSweep::beginRun})
    steps.push_back([this, step](Next next) { (this->*step)(next); });
  sequence_.ahead(steps);
  next();
}
// The server may tell some seconds late what the last run took and gave. This waits for it if stamina or
// tickets could be short without that.
void DungeonSweep::hearStamina(Next next) {
  // The smaller of the recorded and the assumed stamina decides: if it is enough, it doesn't
  // matter which is right. With 50 recorded, 30 assumed and 20 needed it goes on; with 40 needed
  // it waits until both agree, which happens at the latest when the assumption runs out.
  const int64_t energy = PlayerInfo::record().energy, least = std::min(energy, stamina());
  const bool isEnough =
      std::ranges::all_of(candidates(), [&](int64_t id) { return staminaFor(id) <= least; });
  // Missing tickets are worth waiting for only while Spent still has something due for that item.
  const bool lacksTickets = std::ranges::any_of(
      candidates(), [](int64_t id) { return ticketsMissing(id) > 0 && Spent::due(sweepTicket(id)->item); });
  if ((energy == stamina() || isEnough) && !lacksTickets) next();
  else sequence_.again();
}
void DungeonSweep::askShop(Next next) {
  ShopManager::Counts goods;
  // Asks for the goods of every candidate, as the new prices may change which of them can be had.
  for (int64_t id : candidates())
    if (const auto all = neededPurchases(id)) goods.insert(all->goods.begin(), all->goods.end());
  ShopManager::askAnew(goods, next);
}
void DungeonSweep::hearSpent(Next next) {
  auto all = candidates();
  // Those that can be had come first, in their old order, so the wait is for the dungeon most
  // likely to be chosen next.
  std::ranges::stable_partition(all, [this](int64_t id) { return canBeHad(id); });
  for (int64_t id : all)
    if (const auto purchases = neededPurchases(id)) return purchases->waitForSpent(next);
  next();
}
void DungeonSweep::beginRun(Next next) {
  // Checked again, since the waits before this step give the player time to pause.
  if (stage_ == pauses) return sequence_.stop();
  dungeon_ = nextDungeon();
  if (!dungeon_) return end();
  // Stays empty if the dungeon has a run left but the rest can't be had. Then nothing is bought,
  // and the server's answer to the sweep decides.
  purchases_ = canBeHad(dungeon_) ? neededPurchases(dungeon_) : std::nullopt;
  List<StepSequence::Step> steps;
  // endIfRefused() stands after both steps that set went_, the purchase of a run and the sweep.
  // Room is made before the run for its rewards and again after it, and nextRun() at the end
  // closes the loop.
  for (auto step :
       {&DungeonSweep::makeRoom, &DungeonSweep::endWithoutRoom, &DungeonSweep::buyRuns,
        &DungeonSweep::endIfRefused, &DungeonSweep::buyGoods, &DungeonSweep::drinkStamina,
        &DungeonSweep::drinkPotion, &DungeonSweep::sweep, &DungeonSweep::endIfRefused,
        &DungeonSweep::makeRoom, &DungeonSweep::nextRun})
    steps.push_back([this, step](Next next) { (this->*step)(next); });
  sequence_.ahead(steps);
  next();
}

void DungeonSweep::makeRoom(Next next) {
  constexpr int64_t little = 5;
  if (stage_ == pauses) return next();
  if (!has(smeltsEquipment) || ItemBags::freeCells(BagType::BagNormal) > little) return next();
  const auto uids = EquipManager::piecesToSmelt();
  if (uids.empty()) return next();
  // Another smelting request is still unanswered, so this step is repeated until it is done.
  if (underWay<msg::U2GS_EqFade>()) return sequence_.again();
  EquipManager::smelt(uids, [this, next, uids, isHere = sequence_.isHere()](bool went) {
    constexpr double patience = 10;
    // The answer may come after the sequence was stopped or started anew; it must not move that
    // one on.
    if (!isHere()) return;
    if (!went) return end();
    sequence_.ahead(
        {[=, this, until = timer::time() + patience](Next next) { hearRoom(uids, until, next); }});
    next();
  });
}
// The bag may list the smelted pieces for some seconds more: waits until it has room.
void DungeonSweep::hearRoom(const List<int64_t>& smelted, double until, Next next) {
  constexpr int64_t tooLittle = 2;
  const bool isTold =
      std::ranges::none_of(smelted, [](int64_t uid) { return bool(EquipManager::heldItem(uid)); });
  // Enough room is enough, even if some smelted pieces are still listed. If all are gone or the
  // time is up and 2 cells or fewer are free, the sweep ends with a full bag.
  if (ItemBags::freeCells(BagType::BagNormal) > tooLittle) return next();
  if (isTold || timer::time() >= until) end(bagIsFull);
  else sequence_.again();
}

// makeRoom() lets a full bag pass if smelting is switched off or finds nothing to smelt, so this
// check is what keeps a run from starting without a free cell.
void DungeonSweep::endWithoutRoom(Next next) {
  if (ItemBags::freeCells(BagType::BagNormal) > 0) next();
  else end(bagIsFull);
}

void DungeonSweep::buyRuns(Next next) {
  // A run that is left counts as success, so that endIfRefused() lets it through without a
  // purchase.
  went_ = hasRuns(dungeon_);
  if (went_ || !purchases_) return next();
  // Spent::on() is called before the request goes out, but the payment is booked only if the
  // server agrees.
  auto goesOn = [this, next, paid = Spent::on(purchases_->costs)](int64_t error) {
    went_ = !error;  // other features hear this answer as well, and tell the player the reason
    if (went_) paid();
    next();
  };
  if (isOfStory(wanted_.kind))
    sequence_.ask<msg::GS2U_ResetMainFightCountResult>(
        msg::U2GS_ResetMainFightCount{dungeon_}, next,
        [=](const msg::GS2U_ResetMainFightCountResult& reply) { goesOn(reply.m_errorCode); });
  else
    sequence_.ask<msg::GS2U_buyDungeonFightCountResult>(
        msg::U2GS_buyDungeonFightCount{dungeon_, 1}, next,
        [=](const msg::GS2U_buyDungeonFightCountResult& reply) { goesOn(reply.m_result); });
}

// Ends the sweep if the last purchase or run was refused, held back or not answered.
void DungeonSweep::endIfRefused(Next next) {
  if (went_) next();
  else end();
}

void DungeonSweep::buyGoods(Next next) {
  List<StepSequence::Step> steps;
  // One step for each item, so the purchases follow one another and a stop in between keeps the
  // rest from being bought.
  for (auto [item, count] : purchases_.value_or(PurchaseBundle()).goods)
    steps.push_back([this, item, count](Next next) { buyItem(item, count, next, sequence_.isHere()); });
  sequence_.ahead(steps);
  next();
}
void DungeonSweep::drinkStamina(Next next) {
  int64_t missing = staminaMissing(dungeon_);
  if (missing <= 0 || !has(usesStamina)) return next();
  // Checked before the first drink, so none is wasted on a run that would still lack stamina.
  if (missing > staminaHeld()) return end();
  List<StepSequence::Step> steps;
  // The weakest drinks go first. With 70 missing, 2 held drinks of 10 leave 50, which one drink of
  // 50 covers.
  for (const Drink& drink : drinks()) {
    const int64_t count = std::min(drink.held, math::howMany(missing, drink.gives));
    if (count <= 0) continue;
    missing -= count * drink.gives;
    steps.push_back([this, item = drink.item, count, gain = count * drink.gives](Next next) {
      // The new stamina is worked out before the drink is used. Added afterwards, the gain could
      // count twice if the record had been updated by then.
      useItem(item, count, [this, next, then = stamina() + gain, isHere = sequence_.isHere()](bool went) {
        if (!isHere()) return;
        if (!went) return end();
        assumeStamina(then);
        next();
      });
    });
  }
  sequence_.ahead(steps);
  next();
}

void DungeonSweep::drinkPotion(Next next) {
  // Without purchases_ the run may well be refused, so no potion is spent on it.
  if (!has(usesExpPotion) || !purchases_) return next();
  drinkExpPotion(
      has(buysExpPotion), false, sequence_.isHere(), [this, next, isHere = sequence_.isHere()](bool went) {
        if (!isHere()) return;
        if (went) next();
        else end();
      });
}

template <class Reply>
void DungeonSweep::takeSweepReply(int64_t error, const Reply& reply, Next next) {
  if (error) return end(error);
  // Tickets, boss and stamina are booked only now that the server has accepted the run.
  spends_();
  Gains all = gains(reply);
  // Summed before the entries of m_demonItemList join the list, because demons_ keeps those apart
  // and allGains() adds them itself.
  for (const ItemCellData& cell : all) addUp(all_, cell);
  for (const auto& item : reply.m_demonItemList) {
    if (!item.m_itemID) continue;
    // An entry with an m_itemDBID gets its score and a count of 0; one without it gets its count
    // and no score.
    all.push_back(
        {.m_itemId = item.m_itemID,
         .m_itemNum = item.m_itemDBID ? 0 : item.m_num,
         .m_bind = item.m_bind,
         .m_score = item.m_itemDBID ? std::optional(item.m_point) : std::nullopt,
         .m_multiple = item.m_multiple});
    demons_.push_back(all.back());
  }
  done_.push_back({dungeon_, inOrder(all)});
  went_ = true;
  changed_();
  // Waits until the runs that are left are known, so that none is bought in vain.
  const auto rest = [next, seconds = wanted_.kind == abyss ? 1.5 : 1] { after(seconds, next); };
  const After afterwards{rest, rest};
  if (wanted_.kind == story)
    send(
        msg::U2GS_GetSpecMainCopyMapInfo{{DungeonBaseNewData.Get(dungeon_).orEmpty().Oder[0]}}, quietly,
        afterwards);
  else if (wanted_.kind == abyss) send(msg::U2GS_DungeonOrnamentInfo{}, quietly, afterwards);
  else afterwards.then();
}
void DungeonSweep::sweep(Next next) {
  // Stays false if no answer comes, which makes endIfRefused() end the sweep.
  went_ = false;
  const auto boss = priceOfBoss(dungeon_);
  callsBoss_ = callsBoss_ && boss && PurchaseBundle{.costs = {{boss->item, boss->count}}}.canBeHad();
  PriceLadder::Costs costs;
  if (const auto ticket = sweepTicket(dungeon_)) PriceLadder::add(costs, ticket->item, ticket->count);
  if (callsBoss_) PriceLadder::add(costs, boss->item, boss->count);
  // What will be left is worked out before the request, since the record may already be lower when
  // the answer arrives.
  spends_ = [this, paid = Spent::on(costs), left = stamina() - staminaFor(dungeon_)] {
    paid();
    assumeStamina(left);
  };
  if (wanted_.kind == abyss) return sweepAbyss(next);
  sequence_.ask<msg::GS2U_MopUpCopyMapResult>(
      msg::U2GS_MopUpCopyMap{dungeon_}, next, [this, next](const msg::GS2U_MopUpCopyMapResult& reply) {
        // StoryDungeonManager has told the player why.
        const bool isTold = reply.m_result && StoryDungeonManager::progress(dungeon_);
        if (isTold) end();
        else takeSweepReply(reply.m_result, reply, next);
      });
}
void DungeonSweep::sweepAbyss(Next next) {
  sequence_.ask<msg::GS2U_OrnamentSweepRet>(
      msg::U2GS_OrnamentSweep{dungeon_, callsBoss_}, next,
      [this, next](const msg::GS2U_OrnamentSweepRet& reply) {
        // A refusal may mean that the known state of the abyss is out of date, so it is asked for
        // afresh.
        if (reply.m_err_code) send(msg::U2GS_DungeonOrnamentInfo{}, quietly);
        takeSweepReply(reply.m_err_code, reply, next);
      });
}
Gains DungeonSweep::allGains() const {
  Gains all = all_;  // in the order of a single run: equipment after items
  // Restores the order that inOrder() counts on. It puts the last of one quality first, so within
  // a quality the cells of demons_ come before equipment, and equipment before other items.
  std::ranges::stable_partition(all, [](const ItemCellData& cell) { return !cell.quality; });
  for (const ItemCellData& cell : demons_) all.push_back(cell);
  return inOrder(all);
}

}  // namespace layer::AssistantManager
