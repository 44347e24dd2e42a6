/*
 * Finds the player's own store through the shop id that the activity names, and builds all the
 * rest from that record: the lines to buy from, the refresh button and the dot. The dot turns red
 * when a refresh is due or the current turn hasn't been looked at today, and looked() sets the
 * marks that put the second cause out. Purchases and refreshes leave as action callbacks, and the
 * registered kind translates a purchase back into the items it gives.
 */
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "shared/player/DayMarks.h"

namespace layer {

using namespace PromotionCenterManager;
using namespace ServerValueManager;
using ScriptCallHost::phrase;

// A store that offers other goods to each player. From time to time they can have them replaced for nothing.
namespace {

using Store = std::decay_t<decltype(Player().m_player_mystery[0])>;

// The loop goes on after a match, so of several records with the same shop id the last one wins.
// Without a shop in the activity the result stays empty.
LookupResult<Store> storeOf(const Activity& activity, const Player& player) {
  LookupResult<Store> latest;
  if (!activity.m_m_shop_list.empty())
    for (const Store& store : player.m_player_mystery)
      if (store.m_shop_id == activity.m_m_shop_list[0].m_shop_id) latest = &store;
  return latest;
}
LookupResult<Store> storeOf(int64_t id) { return storeOf(activity(id).orEmpty(), player(id)); }
// Reads the first shop unchecked, so call it only with a store that storeOf() has found, which
// proves that the list has one. The whole seconds have to exceed the interval: for 3600, a wait of
// 3600.9 floors to 3600 and is too short, 3601 is enough.
bool canRefresh(const Activity& activity, const Store& store) {
  const double since = timer::time() - double(store.m_auto_refresh_time);
  return math::floor(since) > activity.m_m_shop_list[0].m_auto_refresh_interval;
}

// The turn is part of the key, so a new turn counts as unseen even if the turn before it was
// looked at today.
std::string turnMark(const Store& store) { return str("MysteryShop_EveryTurn", store.m_cur_turns); }
std::string bargainMark(const Store& store) { return str("MysteryShop_LowestPrice", store.m_cur_turns); }

ActivityKind::Dot dot(const Activity& activity, const Player& player) {
  if (!player.m_id) return {};
  const auto store = storeOf(activity, player);
  if (!store) return {.orNew = false};
  const bool hasBargain =
      std::ranges::any_of(store->m_goods_list, [](const auto& goods) { return goods.m_is_min_price == 1; });
  return {
      .red = canRefresh(activity, *store) || isNewDayFor(turnMark(*store)) ||
             (hasBargain && isNewDayFor(bargainMark(*store))),
      .orNew = false};
}

class Panel final : public ActivityPage {
  const Store& store() const { return storeOf(activity(), player()).orEmpty(); }

  List<Line> lines() override {
    List<Line> lines;
    for (const auto& goods : store().m_goods_list) {
      const auto& [currency, price] = goods.m_price;
      Line line{
          .text = goods.m_is_min_price == 1 ? phrase("PromotionStore_Bargain") : "",
          .items = {cellOf(goods.m_item)},
          .button = {phrase("PromotionPage_SoldOut")},
          .costs = {currencyCell(currency, price)}};
      if (!goods.m_is_buy) {
        // The goods are captured by value and sought in the store as it is when the check runs.
        // Comparing them whole, not just by id, also notices a changed price.
        auto offered = [id = id(), goods] { return contains(storeOf(id).orEmpty().m_goods_list, goods); };
        line.button = {
            phrase("MonthCard_Buy"),
            afterPaying(
                currency, price, unlessChanged(offered, actionCallback(Action::buy, goods.m_goods_id)))};
      }
      lines.push_back(std::move(line));
    }
    return lines;
  }
  List<Button> buttons() override {
    const auto mine = storeOf(activity(), player());
    if (!mine) return {};
    // While no refresh is due the button still shows, but with an empty callback.
    const bool isDue = canRefresh(activity(), *mine);
    return {
        {phrase("PromotionStore_Refresh"),
         isDue ? actionCallback(Action::draw, mine->m_shop_id) : Callback<>(), isDue}};
  }
  void looked() override {
    const auto mine = storeOf(activity(), player());
    if (!mine) return;
    markToday(turnMark(*mine));
    markToday(bargainMark(*mine));
  }
};

constexpr Screen<int64_t> PromotionMysteryStorePanel = pageCard("ui/PromotionNew/PromotionNew_MysteryStore");
const ActivityKind kind{
    {.type = 114,
     .dot = dot,
     .page = &PromotionMysteryStorePanel,
     .sells = [](const Activity& activity, const msg::ActivityAction& purchase) {
       List<ItemCellData> cells;
       // Compares with the goods id because that is what the buy action above sends as its index.
       for (const auto& goods : storeOf(activity, player(activity.m_id)).orEmpty().m_goods_list)
         if (goods.m_goods_id == purchase.m_index) cells.push_back(cellOf(goods.m_item));
       return cells;
     }}};

}  // namespace

SCREEN(PromotionMysteryStorePanel, Panel)

}  // namespace layer
