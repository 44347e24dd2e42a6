/*
 * Turns the server's messages, the config tables and the player's record into the rows of the
 * welfare pages, and sends what the player claims or buys there. Message handlers overwrite their
 * part of `state` and call tellChange; the functions given as `rewards` build their rows afresh
 * from it whenever they are called. A page's `take` sends a claim or starts a payment, and its
 * `taken` corrects `state` in place, so that the rows fit without waiting for newer data. Marks of
 * the day keep the shop and the fund's invitation from being due again once they were looked at.
 */
#include <optional>

#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/bits.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "features/welfare/WelfareManager.h"
#include "host/Log.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/VipManager.h"
#include "schema/WelfareManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/DayMarks.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/gates.h"

// The pages for players who pay: month cards, VIPs, the growth fund and recharging. Also those for
// gift codes and for binding a phone.
namespace layer::WelfareManager {
namespace {

using PlayerInfo::me;
using ScriptCallHost::phrase;

struct State {
  msg::GS2U_sendMonthlyCardInfo cards;
  msg::GS2U_sendVipWeeklyShop shop;
  // Has no value until the server has told of the fund. isInvited and stateOf read it unchecked,
  // so their callers must have checked it first.
  std::optional<msg::GS2U_sendGrowthFundData> fund;
  int64_t bought = 0;     // how many of the good the player will have bought once the server agrees
  int64_t recharged = 0;  // the sum at the last look, as the record's event doesn't tell what has changed
  // Kept in memory and not as a mark of the day, so a look at the page holds for as long as this
  // state does.
  bool sawPhone = false;
};
AccountState<State> state;

// What the player has looked at today.
bool sawToday(std::string_view tag) { return !ServerValueManager::isNewDayOfMonth(tag); }
using ServerValueManager::markDayOfMonth;

// ---- month cards ----

enum CardType : int64_t { normalCard = 2, highCard, foreverCard };

// What the player buys to get a card of this type. The card that lasts for ever is sold elsewhere.
LookupResult<RechargeManager::PayItem> cardForSale(int64_t type) {
  if (type == normalCard) return RechargeManager::offeredProduct("MONTH_CARD");
  if (type == highCard) return RechargeManager::offeredProduct("HONER_CARD");
  return nullptr;
}
// Compares the id of the card itself, not its type.
bool hasCard(int64_t id) {
  return bool(lookUp(state->cards.m_info_list, id, [](const auto& card) { return card.m_id; }));
}
// A row starts with the type as its id and takes over the id of a card the player owns. With no
// card of type 2 the id stays 2, so the goods shown are those of the table's row 2.
List<TaskShown> cardRewards() {
  return tasksOf(List<int64_t>{normalCard, highCard, foreverCard}, [](int64_t type) {
    TaskShown reward{.id = type, .text = phrase(str("LoginGiftMainPanel_MonthCard", type))};
    // Of several cards of a type, one with a reward to claim counts.
    for (const auto& card : state->cards.m_info_list) {
      auto row = MonthlyCardRewardData.Get(card.m_id);
      // Until a ready card is found, each match overwrites the one before, so of several claimed
      // cards the last one counts.
      if (!row || row->CarType != type || reward.state == TaskShown::ready) continue;
      reward.id = card.m_id;
      reward.state = card.m_isGet == 1 ? TaskShown::ready : TaskShown::claimed;
    }
    addGoods(reward.rewards, MonthlyCardRewardData.Get(reward.id).orEmpty().Item);
    // Runs after the loop, because by then an owned card has put its own id into the row and
    // hasCard finds it. A row for sale is `ready` too, though there is nothing to claim yet;
    // isForSale tells the two apart.
    if (const auto product = cardForSale(type); product && !hasCard(reward.id)) {
      reward.state = TaskShown::ready;
      reward.progress = RechargeManager::priceText(product->discount_price);
      reward.isForSale = true;
    }
    return reward;
  });
}
void GS2U_sendMonthlyCardInfo(const msg::GS2U_sendMonthlyCardInfo& all) {
  state->cards = all;
  tellChange();
}
constexpr Gate cardsGate{.switchId = 6};
const WelfarePage cards{
    {.kind = monthCards,
     .name = "LoginGiftMainPanel_MonthCards",
     .switchId = cardsGate.switchId,
     .rewards = cardRewards,
     .taken =
         [](int64_t id) {
           // cardRewards reads 1 as a reward to claim and other values as claimed, so 0 turns the
           // row to claimed at once.
           for (auto& card : state->cards.m_info_list)
             if (card.m_id == id) card.m_isGet = 0;
         },
     .take =
         [](int64_t id, const WayBack&) {
           // The id is that of an owned card or, in a row for sale, a bare card type. Ownership is
           // asked first, so that an owned card is claimed and not bought again.
           if (hasCard(id)) take(monthCards, id);
           else if (const auto product = cardForSale(id))
             RechargeManager::payWhile(
                 [] { return cardsGate.isOpenOrSays(); }, product->item,
                 [] { return str(state->cards.m_info_list.size()); });
         },
     .leadsToRecharge = true}};

// ---- VIPs: a gift each day, and a shop each week ----

constexpr ServerValue vipGiftTaken{valueOfToday, 26, 1, 1};
constexpr int64_t dailyGift = 0;  // the free gift; the goods of the shop have ids above 0
constexpr std::string_view sawShop = "EnterWeeklyVip_";

// A player with VIP level 0 gets no gift, though vipRewards still shows one.
bool canTakeGift() { return !vipGiftTaken() && me().vip > 0; }
const auto& goods() { return state->shop.m_shopInfo.m_shopDataList; }
// A good that needs VIP 3 and has a limit of 2 can be bought at VIP 4 with one bought already, but
// not with two.
bool canBuy(const auto& good) { return good.m_conditionParam <= me().vip && good.m_buyNum < good.m_limitNum; }

void buyGood(int64_t id, const WayBack& around) {
  using Good = std::decay_t<decltype(goods()[0])>;
  // Searches again on each call, as GS2U_sendVipWeeklyShop may have replaced the whole list while
  // the player decides about paying.
  auto good = [id] { return LookupResult<Good>(lookUp(goods(), id, &Good::m_id)); };
  const auto sold = good();
  if (!sold) return;
  // What the player gets and what it costs. A good that has left the shop gives the values of an
  // empty one, so it too counts as changed.
  auto offer = [good] {
    const Good& now = good().orEmpty();
    return std::tuple(now.m_itemID, now.m_count, now.m_coinType, now.m_price);
  };
  // The new count is fixed when the player presses, not when the server answers. With one bought,
  // `next` is 2; if the news has already raised m_buyNum to 2, `taken` keeps 2, where adding one
  // would give 3.
  auto buy = [id, next = sold->m_buyNum + 1] {
    if (take(vip, id)) state->bought = next;
  };
  pay({sold->m_coinType, sold->m_price}, {}, unlessChanged(offer, buy), around);
}
List<TaskShown> vipRewards() {
  // Without a VIP level the goods of level 1 are shown as a preview.
  List<TaskShown> rewards{
      {.state = TaskShown::stateOf(vipGiftTaken(), canTakeGift()),
       .id = dailyGift,
       .text = phrase("LoginGiftMainPanel_VipGift"),
       .rewards = CommonUI::rewards(vipLevelNewData.Get(std::max<int64_t>(me().vip, 1)).orEmpty().ShowItem)}};
  // A good whose limit is reached shows as claimed, even if the player's VIP level would be too
  // low for it. With one of two bought the progress reads "1/2".
  for (const auto& good : goods())
    rewards.push_back(
        {.state = TaskShown::stateOf(good.m_buyNum >= good.m_limitNum, canBuy(good)),
         .id = good.m_id,
         .text = phrase(
             "LoginGiftMainPanel_VipGood", good.m_conditionParam, good.m_price,
             PlayerInfo::currencyName(good.m_coinType)),
         .progress = str(good.m_buyNum, "/", good.m_limitNum),
         .rewards = {{.m_itemId = good.m_itemID, .m_itemNum = good.m_count}},
         .isForSale = true});
  return rewards;
}
void GS2U_sendVipWeeklyShop(const msg::GS2U_sendVipWeeklyShop& shop) {
  state->shop = shop;
  tellChange();
}
const WelfarePage vips{
    {.kind = vip,
     .name = "LoginGiftMainPanel_Vip",
     .switchId = 9,
     .rewards = vipRewards,
     .taken =
         [](int64_t id) {
           // The news with the new count may have come already, and isn't undone.
           for (auto& good : state->shop.m_shopInfo.m_shopDataList)
             if (good.m_id == id) good.m_buyNum = std::max(good.m_buyNum, state->bought);
         },
     .isDue =
         [] {
           // The gift stays due until it is taken. The shop is due just until the page was looked
           // at today, and then only if something in it can be bought.
           return canTakeGift() || (!sawToday(sawShop) && std::ranges::any_of(goods(), [](const auto& good) {
                    return canBuy(good);
                  }));
         },
     .looked = [] { markDayOfMonth(sawShop); },
     .take =
         [](int64_t id, const WayBack& around) {
           if (id == dailyGift) take(vip, id);
           else buyGood(id, around);
         }}};

// ---- the growth fund ----

// A player buys it once, and is paid at many levels. The more players buy it, the more everybody is given.

enum FundReward : int64_t { ofLevel = 1, ofBuyers };
// The entry with the id 0 invites players to buy the fund. They must have paid at least `leastMoney` before.
constexpr int64_t invitation = 0, fundPrice = 1000, leastMoney = 100;
constexpr std::string_view sawInvitation = "FirstEnterBuyFund_", sawFund = "WFundPage_";

// The sum is rounded down before it is compared, so a player just short of leastMoney isn't let in
// by a fraction.
bool mayBuyFund() {
  return RechargeManager::moneyForRoundedDown(PlayerInfo::record().recharge) >= leastMoney;
}
// Here m_isBuyfunds 1 means that the fund is still to be bought; `taken` sets it to 0 after the
// purchase. The price must be in the purse too, so nobody is invited to something they can't
// afford.
bool isInvited() {
  return PlayerInfo::purse().diamonds >= fundPrice && mayBuyFund() && state->fund->m_isBuyfunds == 1 &&
         !sawToday(sawInvitation);
}
TaskShown::State stateOf(const GrowupRewardRow& row) {
  const auto& fund = *state->fund;
  // A reward for a level needs the fund to be bought, hence the negation: 0 stands for bought.
  if (row.Type == ofLevel)
    return TaskShown::stateOf(
        contains(fund.m_growth_list, row.ID), !fund.m_isBuyfunds && row.Need <= me().level);
  // Rewards for the number of buyers don't ask whether this player bought the fund. With Need 50
  // and Level 20, a player of level 18 must wait even when there are 60 buyers.
  return TaskShown::stateOf(
      contains(fund.m_people_list, row.ID), row.Need <= fund.m_buyFundsCount && row.Level <= me().level);
}
bool isFundDue() {
  if (!state->fund) return false;
  if (isInvited()) return true;
  for (const auto& row : GrowupRewardData.rows())
    if (row.Type == ofLevel && stateOf(row) == TaskShown::ready) return true;
  // The first unclaimed row with enough buyers decides alone. If the player's level is too low for
  // it, the page is due until it was looked at today, to show that something is waiting.
  for (const auto& row : GrowupRewardData.rows())
    if (row.Type == ofBuyers && row.Need <= state->fund->m_buyFundsCount &&
        stateOf(row) != TaskShown::claimed)
      return row.Level <= me().level || !sawToday(sawFund);
  return false;
}
TaskShown rewardOf(const GrowupRewardRow& row) {
  TaskShown reward{.state = stateOf(row), .id = row.ID};
  reward.text = row.Type == ofLevel ? phrase("LoginGiftMainPanel_FundLevel", row.Need)
                                    : phrase("LoginGiftMainPanel_FundBuyers", row.Need, row.Level);
  addGoods(reward.rewards, row.Item);
  return reward;
}
List<TaskShown> fundRewards() {
  if (!state->fund) return {};
  List<TaskShown> rewards;
  // The invitation goes with the purchase. Its button depends on the money paid so far and not on
  // the diamonds in the purse, unlike isInvited.
  if (state->fund->m_isBuyfunds == 1)
    rewards.push_back(
        {.state = TaskShown::stateOf(false, mayBuyFund()),
         .id = invitation,
         .text = phrase("LoginGiftMainPanel_BuyFund", fundPrice, leastMoney),
         .isForSale = true});
  for (auto& reward : tasksOf(GrowupRewardData.rows(), rewardOf)) rewards.push_back(std::move(reward));
  return rewards;
}
void GS2U_sendGrowthFundData(const msg::GS2U_sendGrowthFundData& fund) {
  state->fund = fund;
  tellChange();
}
const WelfarePage fund{
    {.kind = growthFund,
     .name = "LoginGiftMainPanel_Fund",
     .switchId = 3,
     .rewards = fundRewards,
     .taken =
         [](int64_t id) {
           if (!state->fund) return;
           // Clearing the flag removes the invitation and lets the rewards for levels already
           // reached become ready.
           if (id == invitation) state->fund->m_isBuyfunds = 0;
           else if (GrowupRewardData.Get(id).orEmpty().Type == ofLevel)
             state->fund->m_growth_list.push_back(id);
           else state->fund->m_people_list.push_back(id);
         },
     .isDue = isFundDue,
     .looked =
         [] {
           markDayOfMonth(sawFund);
           // The invitation is marked only for a player who may buy. One who reaches leastMoney
           // later the same day is still invited.
           if (mayBuyFund()) markDayOfMonth(sawInvitation);
         },
     .take =
         [](int64_t id, const WayBack& around) {
           // The claim for the invitation is handed to `pay` as what follows the payment; the
           // other rewards cost nothing and are claimed directly.
           if (id == invitation)
             pay({CurrencyItem::diamonds, fundPrice}, {}, [] { take(growthFund, invitation); }, around);
           else take(growthFund, id);
         },
     .leadsToRecharge = true}};

// ---- rewards for recharging, today and in all ----

constexpr ServerValue dayTaken{valueOfPlayer, 39}, totalTaken{valueOfPlayer, 40};
constexpr int64_t daySwitch = 20;

List<TaskShown> rechargeRewards() {
  int64_t ofDay = 0, ofAll = 0;  // counted, as the server marks claimed rewards by their places
  List<TaskShown> rewards;
  auto add = [&](const rechargeAwardRow& row) {
    // IDs from 1000 to 1999 are daily rewards. The two kinds are counted apart, from 1: the IDs
    // 1001, 2001 and 1002 get the places 1, 1 and 2. The order of the table's rows therefore
    // decides which mark belongs to which reward.
    const bool isDaily = row.ID / 1000 == 1;
    // Counted before anything can leave the function, so a row that isn't shown still uses up its
    // place.
    const int64_t place = isDaily ? ++ofDay : ++ofAll;
    if (isDaily && !ServerSwitchManager::activityIsOpen(daySwitch)) return;
    const int64_t taken = isDaily ? dayTaken() : totalTaken();
    const int64_t has = isDaily ? RechargeRewardsManager::diamondsToday() : PlayerInfo::record().recharge;
    constexpr int64_t marks = 32;  // the server's value has no bits for further places
    // Place 31 is the last that can be ready; from 32 on a reward shows as claimed. The progress
    // is capped, so 700 of 500 reads "500/500".
    TaskShown reward{
        .state = TaskShown::stateOf(place >= marks || bit::isBitSet(taken, place), row.Gold <= has),
        .id = row.ID,
        .text = phrase(isDaily ? "LoginGiftMainPanel_DayRecharge" : "LoginGiftMainPanel_Recharge", row.Gold),
        .progress = str(std::min(has, row.Gold), "/", row.Gold)};
    addGoods(reward.rewards, row.Item);
    addGoods(reward.rewards, row.Coin);
    rewards.push_back(std::move(reward));
  };
  for (const auto& row : rechargeAwardData.rows()) guarded([&] { add(row); });
  return rewards;
}
// Has no `taken`: the marks of claimed rewards are server values, and `values` below reports their
// changes.
const WelfarePage recharging{
    {.kind = recharges,
     .name = "LoginGiftMainPanel_Recharges",
     .switchId = 13,
     .rewards = rechargeRewards,
     .leadsToRecharge = true}};

// ---- gift codes ----

void GS2U_PlatActiveCodeResult(const msg::GS2U_PlatActiveCodeResult& reply) {
  succeeded(reply.m_result, "LoginGiftMainPanel_CodeTaken");
}
const WelfarePage codes{{.kind = code, .name = "LoginGiftMainPanel_Code"}};

// ---- the player's phone ----

constexpr ServerValue phoneBound{valueOfPlayer, 51};

const WelfarePage phones{
    {.kind = phone,
     .name = "LoginGiftMainPanel_Phone",
     .switchId = 15,
     .isDue =
         [] {
           // On Android the page is due only if the host's setup has this parameter. Other
           // platforms don't look at it.
           if (host::Platform() == "Android" && !ScriptCallHost::GetGlobalSetupParam("PhoneAwardForAndroid"))
             return false;
           return !phoneBound() && !state->sawPhone;
         },
     .looked = [] { state->sawPhone = true; },
     .note = [] { return phrase(phoneBound() ? "LoginGiftMainPanel_Bound" : "LoginGiftMainPanel_Bind"); }}};

const Handlers handlers{
    GS2U_sendMonthlyCardInfo, GS2U_sendVipWeeklyShop, GS2U_sendGrowthFundData, GS2U_PlatActiveCodeResult};
const EventHandler record{
    PlayerInfo::recordChanged, [] {
      // The exchange returns the old sum and stores the new one, so an event about another part of
      // the record changes nothing here.
      if (std::exchange(state->recharged, PlayerInfo::record().recharge) != PlayerInfo::record().recharge)
        tellChange();
    }};
// These values are kept outside `state`, and no handler above hears of them, so their changes must
// be passed on separately.
const HearsServerValue values[]{
    {vipGiftTaken, tellChange}, {dayTaken, tellChange}, {totalTaken, tellChange}, {phoneBound, tellChange}};

}  // namespace
}  // namespace layer::WelfareManager
