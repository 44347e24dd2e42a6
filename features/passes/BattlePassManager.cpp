/*
 * Answers what the season offers and how far the player has come, and turns purchases and claims
 * into requests. Questions go through season(), badge() and progress() to the records that
 * PromotionCenterManager holds, so a new record takes effect without any step here. Requests carry
 * the season's id. Accepted replies lead to askForProgress(), because the replies themselves don't
 * tell the whole new state. The panels use these rules for drawing and call the claim and buy
 * functions when a button is pressed.
 */
#include "features/passes/BattlePassManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace BattlePassManager {
namespace {

using PromotionCenterManager::gate;
constexpr int64_t seasonType = 16;
const ActivityKind notInHub{{.type = seasonType, .isElsewhere = true}};

// Both ends of the season belong to it. Without a season the test is false before any date is
// read.
bool isRunning() {
  const auto now = season();
  return now && double(now->m_startTime) <= timer::time() && timer::time() <= double(now->m_endTime);
}

}  // namespace

// A record without levels counts as no season, so whoever gets a record here can rely on at least
// one entry in its level list.
LookupResult<msg::ActivityBaseRecord> season() {
  const auto current = PromotionCenterManager::currentActivity(seasonType);
  return current.orEmpty().m_glory_badge.m_reward_list.empty() ? nullptr : current;
}
// isOpen() covers the feature gate as well as the dates, so the same notice appears whichever of
// them fails.
LookupResult<msg::ActivityBaseRecord> seasonOnSaleOrSays() {
  if (isOpen()) return season();
  say("该活动已结束!");
  return {};
}
// Without a season this refers into the empty record, so callers can walk its lists without a
// check.
const msg::GloryBadge& badge() { return season().orEmpty().m_glory_badge; }

// A missing record and a record with level 0 both give `atStart`. It is static because a reference
// to it is returned. takesPart() has to read the record itself, since the difference is lost here.
const Progress& progress() {
  static const Progress atStart{.m_battle_lv = 1};
  const auto player = PromotionCenterManager::playerIn(season().orEmpty().m_id);
  return player && player->m_player_glory_badge.m_battle_lv > 0 ? player->m_player_glory_badge : atStart;
}

bool isOpen() { return gate.isOpen() && isRunning(); }

// A known season outside its dates opens nothing: the activities are asked for again and `back` is
// dropped. Without any season the first test fails and the panel opens.
void openScreen(int64_t tab, Callback<> back) {
  if (season() && !isRunning()) return PromotionCenterManager::askForActivities();
  panel.Open(tab, std::move(back));
}

// ---- levels ----

// Where the server lists a level twice, the later entry counts.
int64_t lastLevel() {
  // The smaller of the highest level number and the count of entries. Levels 1, 2, 3 give 3; a
  // list 1, 2, 2, 3 gives min(3, 4) = 3; a list with a gap, 1, 2, 5, gives min(5, 3) = 3. An empty
  // list gives 0.
  const auto& levels = badge().m_reward_list;
  int64_t last = 0;
  for (const auto& level : levels) last = std::max(last, level.m_level);
  return std::min<int64_t>(last, levels.size());
}
// Searching from the back makes the later of two equal entries the first match. The view doesn't
// copy the list, so the result points into the season's record.
LookupResult<msg::BadgeLevel> level(int64_t number) {
  const auto latestFirst = std::views::reverse(badge().m_reward_list);
  return lookUp(latestFirst, number, &msg::BadgeLevel::m_level);
}
// A level that isn't listed needs 0, which callers have to allow for before they divide.
int64_t expOf(int64_t number) { return level(number).orEmpty().m_exp; }

// m_curr_exp counts from level 1 on, so the needs of all levels below are taken off. With needs of
// 100, 150 and 200, a player at level 3 with 300 has 300 - 250 = 50 of 200. The bound on `end`
// keeps the loop within the listed levels, even if the player's level lies beyond them.
Experience experience(const Progress& from) {
  int64_t below = 0;
  const int64_t end = std::min(from.m_battle_lv, lastLevel() + 1);
  for (int64_t number = 1; number < end; ++number) below = math::sum(below, expOf(number));
  return {math::difference(from.m_curr_exp, below), expOf(from.m_battle_lv)};
}

// With 120 levels, a player at level 15 can buy min(105, 100) = 100. At the last level this is 0
// and beyond it negative; priceOfLevels() then refuses every count.
int64_t levelsForSale(const Progress& from) {
  constexpr int64_t most = 100;
  return std::min(lastLevel() - from.m_battle_lv, most);
}

// The list holds the size of a unit first and then the two parts of its cost. A shorter list means
// that experience isn't sold.
std::optional<ExpPrice> expPrice() {
  const auto& terms = badge().m_buyexp;
  if (terms.size() < 3) return {};
  return ExpPrice{terms[0], {terms[1], terms[2]}};
}
// Experience is sold in whole units.
std::optional<Cost> priceOfLevels(const Progress& from, int64_t count) {
  // Units without size or price are refused before anything is divided by them.
  const auto price = expPrice();
  if (!price || price->exp <= 0 || price->cost.count <= 0 || count < 1 || count > levelsForSale(from))
    return {};
  const auto [has, needs] = experience(from);
  // The first level costs only what is left of the current one; each further level adds its full
  // need. With 50 of 200 at level 3, two levels take 150 plus the need of level 4.
  int64_t missing = math::difference(needs, has);
  for (int64_t number = 1; number < count; ++number)
    missing = math::sum(missing, expOf(from.m_battle_lv + number));
  // Nothing is missing if the player's total already covers these levels; the price is then zero
  // units.
  const int64_t units = missing > 0 ? math::howMany(missing, price->exp) : 0;
  return price->cost.times(units);
}

// Only the number of levels is sent, not the price that was shown. The season is looked up at this
// moment, as it may have ended while the screen was open.
bool buyLevels(int64_t count) {
  const auto now = seasonOnSaleOrSays();
  return now && send(msg::U2GS_BuyGloryBadgeLvReq{.m_ac_id = now->m_id, .m_level_num = count});
}

// ---- rewards ----

Rewards rewardsIn(const List<msg::BadgeEquip>& equipment, const List<msg::BadgeItem>& items) {
  // A currency shares the number space of items by an offset: currency 7 becomes item 1007. Both
  // the quality lookup and the cell need the shifted id.
  constexpr int64_t anItem = 1, currencies = 1000;
  Rewards all;
  for (const auto& piece : equipment)
    all.push_back(
        {.kind = Reward::equipment,
         .row = piece.m_rank_lv,
         .quality = piece.m_equip_quality,
         .sort = piece.m_sort,
         .cell = {
             .m_itemId = piece.m_equip_id,
             .m_itemNum = piece.m_number,
             .m_bind = piece.m_is_bind,
             .quality = piece.m_equip_quality,
             .m_star = piece.m_equip_star}});
  // Items bring no quality of their own, so it is looked up and kept in the Reward only. The
  // cell's quality stays unset, and that is how nameOf() in the store tells items from equipment.
  for (const auto& item : items) {
    const bool isItem = item.m_type == anItem;
    const int64_t id = isItem ? item.m_item_id : item.m_item_id + currencies;
    all.push_back(
        {.kind = isItem ? Reward::item : Reward::currency,
         .row = item.m_rank_lv,
         .quality = ScriptCallHost::GetItemPinzhi(id),
         .sort = item.m_sort,
         .cell = {.m_itemId = id, .m_itemNum = item.m_number, .m_bind = item.m_is_bind}});
  }
  return all;
}
// Negating the quality puts the highest first; among equals, equipment comes before items and
// items before currencies. The stable sort keeps the server's order for the rest. An item of
// quality 3, a currency of 5 and equipment of 5 end up as equipment, currency, item.
void sortBestFirst(Rewards& rewards) {
  std::ranges::stable_sort(
      rewards, {}, [](const Reward& reward) { return std::pair(-reward.quality, reward.kind); });
}
// An unknown level gives an empty list.
Rewards rewardsOf(int64_t number) {
  const msg::BadgeLevel& levelRow = level(number).orEmpty();
  Rewards rewards = rewardsIn(levelRow.m_equip_reward, levelRow.m_item_reward);
  sortBestFirst(rewards);
  return rewards;
}
// The order of the rewards is kept, so after sortBestFirst() the cell at index 0 is the best of
// its row. The places in the reward panel count on that.
List<ItemCellData> cellsOf(const Rewards& rewards, int64_t row) {
  List<ItemCellData> cells;
  for (const Reward& reward : rewards)
    if (!row || reward.row == row) cells.push_back(reward.cell);
  return cells;
}

// A record with level 0 counts as not taking part, while a record that hasn't arrived yet doesn't
// stand in the way.
static bool takesPart() {
  const auto player = PromotionCenterManager::playerIn(season().orEmpty().m_id);
  return !player || player->m_player_glory_badge.m_battle_lv;
}
// Payment is checked first, so an unpaid row gives `none` even for levels up to m_reward_lv. That
// one number marks what is taken in all rows. With m_reward_lv 4 and m_battle_lv 6, level 4 is
// taken, 5 and 6 wait, and 7 gives `none`.
Claim claimOf(int64_t level, int64_t row) {
  const Progress& now = progress();
  const bool isPaid = row == firstPaid    ? now.m_rank_lv >= 1 && isBought(1)
                      : row == secondPaid ? now.m_rank_lv >= 2
                                          : true;
  if (!isPaid || !takesPart()) return Claim::none;
  if (level <= now.m_reward_lv) return Claim::taken;
  return level <= now.m_battle_lv ? Claim::waits : Claim::none;
}
// The request names the level but no row. Nothing is checked here: the reward panel shows the
// button only while claimOf() says `waits`.
void claimLevel(int64_t level) {
  if (const auto now = season()) send(msg::U2GS_GloryBadgeLevelReq{.m_ac_id = now->m_id, .m_level = level});
}
bool levelRewardWaits() {
  const Progress& now = progress();
  if (!takesPart()) return false;
  // Row 1 needs rank 0, row 2 rank 1 and row 3 rank 2.
  auto isReached = [&](const Reward& reward) { return reward.row - 1 <= now.m_rank_lv; };
  return std::ranges::any_of(badge().m_reward_list, [&](const msg::BadgeLevel& level) {
    return level.m_level > now.m_reward_lv && level.m_level <= now.m_battle_lv &&
           std::ranges::any_of(rewardsOf(level.m_level), isReached);
  });
}

// The server's number is taken as a Claim directly, so the order of that enum is part of the
// protocol: 0 none, 1 waits, 2 taken.
Claim dailyReward() { return Claim(progress().m_daily_reward); }
bool dailyRewardWaits() { return dailyReward() == Claim::waits; }
void claimDaily() {
  const auto now = season();
  if (!now) return;
  if (dailyReward() == Claim::none) return say("YYHD_bp50");
  send(msg::U2GS_GloryBadgeDailyReq{now->m_id});
}

// ---- goods ----

void updateBuyTimes(List<msg::BadgeGoods>& goods, const msg::GS2U_BuyGloryBadgeGoodsReq& bought) {
  // Goods are known by shop and goods id together. The reply's number replaces the old one instead
  // of being added, so applying the same reply twice does no harm.
  for (auto& item : goods)
    if (item.m_shop_id == bought.m_shop_id && item.m_goods_id == bought.m_goods_id)
      item.m_buy_times = bought.m_buy_times;
}

// ---- tiers ----

namespace {

// The product key is text, and "0" stands for a tier that isn't sold for money.
bool costsMoney(const msg::BadgeTier& tier) { return tier.m_recharge_coin != "0"; }

}  // namespace

// Tiers count from 1 here but from 0 in m_type, so tier 2 is the entry with m_type 1. Tier 1 is
// returned even without a price, while tier 2 has to cost coins or money to exist; hasTwoTiers()
// in the reward panel builds on this.
LookupResult<msg::BadgeTier> tier(int64_t number) {
  const auto& tiers = badge().m_consume_list;
  const auto found = std::ranges::find(tiers, number - 1, &msg::BadgeTier::m_type);
  if (found == tiers.end()) return {};
  const bool isSold = found->m_coin_num != 0 || costsMoney(*found);
  return number == 1 || isSold ? found : nullptr;
}
// Tier 1 has a flag of its own, the others go by rank. So rank 2 alone doesn't mean that tier 1
// was bought.
bool isBought(int64_t tier) {
  return tier == 1 ? progress().m_is_advance == 1 : progress().m_rank_lv >= tier;
}
// Money takes precedence over coins. If the product isn't on offer, the text stays empty even
// where the tier also names a coin price.
std::string priceOf(const msg::BadgeTier& tier) {
  if (costsMoney(tier)) {
    const auto product = RechargeManager::offeredProduct(tier.m_recharge_coin);
    return product ? RechargeManager::priceText(product->discount_price) : "";
  }
  if (tier.m_coin_num <= 0) return "";
  return str("<Item size=40 style=1 cfgid=", CurrencyType::asItem(tier.m_coin_id), ">", tier.m_coin_num);
}
// There are two ways to pay. A tier with a product goes through RechargeManager and ends here;
// otherwise the player pays with the tier's coins and the request follows. If the product isn't on
// offer, nothing happens.
void buyTier(int64_t number, const WayBack& way) {
  const auto sold = tier(number);
  if (!sold || !seasonOnSaleOrSays()) return;
  if (costsMoney(*sold)) {
    if (const auto product = RechargeManager::offeredProduct(sold->m_recharge_coin))
      RechargeManager::payWhile(
          [] { return bool(seasonOnSaleOrSays()); }, product->item,
          [number] { return str(season().orEmpty().m_id, ' ', isBought(number)); });
    return;
  }
  // What the player agreed to: the season, the terms of the tier and whether it was bought. The
  // tuple holds a copy of the tier, so it doesn't depend on the record staying in place.
  auto offered = [number] {
    return std::tuple(season().orEmpty().m_id, tier(number).orEmpty(), isBought(number));
  };
  // This runs later than buyTier(), so it keeps only the number and asks for the season again
  // instead of holding on to `now` or `sold`.
  auto buy = [number] {
    if (const auto now = seasonOnSaleOrSays())
      send(msg::U2GS_UpGloryBadgeReq{.m_ac_id = now->m_id, .m_type = number});
  };
  pay({sold->m_coin_id, sold->m_coin_num}, "YYHD_bp35", unlessChanged(offered, buy), way);
}

// ---- the server ----

void askForProgress() {
  if (const auto now = season()) PromotionCenterManager::askForPlayer(now->m_id);
}

namespace {

// The answers don't tell what has changed, so the server is asked.
template <class Reply>
void finishRequest(const Reply& reply) {
  if (!refused(reply.m_err_code)) askForProgress();
}
// The season is compared first: a reply for another one neither shows a notice nor closes the
// screen.
void GS2U_UpGloryBadgeRet(const msg::GS2U_UpGloryBadgeRet& reply) {
  if (reply.m_ac_id != season().orEmpty().m_id || refused(reply.m_err_code)) return;
  say("YYHD_bp38");
  askForProgress();
  BattlePassBuyTiersPanel.Close();
}
// The stored count is set at once, so the list is right before the newly asked progress arrives. A
// failed reply leaves it alone and goes on to refused() in finishRequest().
void GS2U_BuyGloryBadgeGoodsReq(const msg::GS2U_BuyGloryBadgeGoodsReq& reply) {
  const auto player = PromotionCenterManager::storedPlayer(season().orEmpty().m_id);
  if (player && !reply.m_err_code) updateBuyTimes(player->m_player_glory_badge.m_shop, reply);
  finishRequest(reply);
}
const Handlers handlers{
    GS2U_UpGloryBadgeRet, finishRequest<msg::GS2U_BuyGloryBadgeLvRet>,
    finishRequest<msg::GS2U_GloryBadgeLevelReq>, finishRequest<msg::GS2U_GloryBadgeDailyReq>,
    GS2U_BuyGloryBadgeGoodsReq};
// Buying a tier for money sends no request from buyTier(), so this event is what brings the new
// progress.
const EventHandler paid{RechargeManager::passPaid, askForProgress};

// ---- ways here ----

// At the last level the daily reward lights no dot, though it can still be taken.
bool isRed() { return (dailyRewardWaits() && progress().m_battle_lv < lastLevel()) || levelRewardWaits(); }
const MainMenuEntry entry{
    {.name = "BattlePassBtn", .gate = gate, .shows = isRunning, .red = isRed, .textKey = "YYHD_bp21"}};
const JumpTarget jump{
    {gate.functionId, 1037}, [](const JumpRequest& to) { openScreen(rewards, to.back); }, isOpen};

}  // namespace

// ---- screens ----

void openBuyLevels() {
  // Without a season lastLevel() is 0 and the player's level at least 1, so that case ends in the
  // notice too.
  if (progress().m_battle_lv >= lastLevel()) return say("YYHD_bp52");
  BattlePassBuyLevelsPanel.Open();
}

static void openBuyPass() { BattlePassBuyTiersPanel.Open(); }
static void openAllRewards() { BattlePassBigRewardPanel.Open(); }
static void openLevelPurchase() { openBuyLevels(); }

// The functions below run after controls() has returned, which is why `isLast` is captured by
// copy.
Controls LevelPage::controls() {
  auto isLast = [] { return progress().m_battle_lv >= lastLevel(); };
  auto dates = [] {
    constexpr std::string_view form = "Y.MM.DD-hh:mm:ss";
    const auto now = season();
    return now ? str(ScriptCallHost::phrase("AutoExport1781"), dateText(form, double(now->m_startTime)),
                     ScriptCallHost::phrase("~"), dateText(form, double(now->m_endTime)))
               : "";
  };
  return {
      {"Caption", label(caption_)},
      {"Number", says([] { return progress().m_battle_lv; })},
      {"Dates", says(dates)},
      {"Progress", says([=] {
         if (isLast()) return ScriptCallHost::phrase("YYHD_bp52");
         const auto [has, needs] = experience();
         return str(ScriptCallHost::phrase("YYHD_bp2"), has, "/", needs);
       })},
      {"Bar", filled([=] {
         const auto [has, needs] = experience();
         return isLast() || needs <= 0 ? 1 : std::clamp(double(has) / double(needs), 0., 1.);
       })},
      {"Btn_GetExp", label("YYHD_bp43"), press([] { panel.turnTo(tasks); })},
      {"Btn_BuyLevels", label("YYHD_bp3"), press(openBuyLevels)},
  };
}

}  // namespace BattlePassManager

MODULE(
    "ui/BattlePassPanel/BattlePassManager", BattlePassManager, isOpen, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenBuyPanel", openBuyPass), knownAs("OpenBuyLvPanel", openLevelPurchase),
    knownAs("OpenBigRewardPanel", openAllRewards))

}  // namespace layer
