#include "app/NewsEntry.h"
#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/textAndNumbers.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "shared/buying/Buying.h"
#include "shared/buying/PriceLadder.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

// Rules for what the player pays and gets.
namespace {

using Record = Character::Record;

// Takes a price, here three times: pay([[1001, 50]], 3). With a number behind that it takes only this row of
// the price, with a 0 the first row that the player can pay.
void pay(Character& who, const RuleArguments& arguments, const Record&) {
  List<Cost> costs = goodsIn(costsFor(who, arguments.at(0)), arguments.number(1, 1));
  if (arguments.size() > 2 && !costs.empty()) {
    const auto held = std::ranges::find_if(costs, [&](const Cost& cost) { return who.canPay({cost}); });
    const int64_t first = held == costs.end() ? 0 : held - costs.begin(), which = arguments.number(2);
    costs = {costs[which ? which - 1 : first]};
  }
  who.pay(costs);
}

void gain(Character& who, const RuleArguments& arguments, const Record&) {
  who.gain(goodsIn(arguments.at(0), arguments.number(1, 1)));
}

// Gives rewards whose rows also say for which career they are, of what kind, and whether they are bound. Some
// have tiers.
void reward(Character& who, const RuleArguments& arguments, const Record&) {
  const auto tier = arguments.size() > 1 ? std::optional(arguments.number(1)) : std::nullopt;
  who.gain(goodsIn(CommonUI::rewards(rowsIn(arguments[0]), tier)));
}

// Takes the price of further attempts, each dearer than the last. climb(24, 2, 1) is for two attempts by
// ladder 24 of ConsumptionTime, after one that was bought before.
void payLadderPrice(Character& who, const RuleArguments& arguments, const Record&) {
  List<Cost> costs;
  for (auto [item, amount] :
       PriceLadder::price(arguments.number(0), arguments.number(2), arguments.number(1, 1)))
    costs.push_back({item, amount});
  who.pay(costs);
}

// Takes what runs of a dungeon cost: energy, and tickets or the money that stands in for them. Several runs
// in one cost bound diamonds for each but the first. If the player has spent some of it meanwhile, what is
// left will do: toll(940001, 2)
void payToll(Character& who, const RuleArguments& arguments, const Record&) {
  constexpr int64_t merging = 10;
  const int64_t dungeon = arguments.number(0), runs = arguments.number(1, 1);
  enum { ticket = 1, money = 6 };  // kinds of costs in the dungeon's row
  List<Cost> tickets = allCosts(DemonLimitData.Get(dungeon).orEmpty().Consume), price;
  for (const auto& row : DungeonBaseNewData.Get(dungeon).orEmpty().Consume) {
    if (row.size() < 4) continue;
    if (row[1] == ticket) tickets.push_back({row[2], math::product(row[3], runs)});
    if (row[1] == money) price.push_back({row[2], math::product(row[3], runs)});
  }
  const bool hasTickets =
      std::ranges::all_of(tickets, [&](const Cost& cost) { return who.count(cost.item) >= cost.count; });
  List<Cost> costs = hasTickets || price.empty() ? tickets : price;
  costs.push_back({CurrencyItem::boundDiamonds, math::product(merging, runs - 1)});
  for (Cost& cost : costs) {
    for (const Cost& lacking : who.missing({cost})) cost.count -= lacking.count;
    who.pay({cost});
  }
  const int64_t energy = math::product(CommonUI::energyToEnter(dungeon), runs);
  if (energy) who.changeEnergy(-std::min(energy, who.info().m_energy));
}

// Sells what the request names, at the price that the player was told: by the shop, or on another screen
// where the same can be bought quickly: buy()
void buy(Character& who, const RuleArguments&, const Record& request) {
  auto trade = [&](const msg::ShopGoodsRecord& goods, int64_t count) {
    const auto price = ShopManager::costOf(goods);
    const auto sale = ShopManager::saleOf(goods);
    who.pay({{price.id, ShopManager::totalCost(goods, count)}});
    who.gain({{sale.itemId, math::product(sale.count, count)}});
  };
  msg::U2GS_ShopBuyNew purchase;
  decode(request.bytes, purchase);
  for (const auto& line : purchase.m_buy_list) {
    auto find = [&](auto& goods) {
      return std::ranges::find(goods, line.m_shopDataID, &msg::ShopGoodsRecord::m_shopDataID);
    };
    auto shop = who.latest(msg::GS2U_ShopDataListAck{0, line.m_shopID});
    auto& goods = shop.m_shopInfo.m_shopDataList;
    if (const auto sold = find(goods); sold != goods.end()) {
      trade(*sold, line.m_count);
      sold->m_buyNum = math::sum(sold->m_buyNum, line.m_count);
      who.hear(shop);
      continue;
    }
    for (const auto& otherShop : who.latest<msg::GS2U_GetShopDataInfoRet>().m_data_list)
      if (const auto sold = find(otherShop.m_shop_data_list);
          otherShop.m_shop_id == line.m_shopID && sold != otherShop.m_shop_data_list.end())
        trade(*sold, line.m_count);
  }
}

const Rules rules{
    {"pay", pay},      {"gain", gain}, {"award", reward}, {"climb", payLadderPrice},
    {"toll", payToll}, {"buy", buy},
};

}  // namespace
}  // namespace layer
