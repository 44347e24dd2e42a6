#include "app/RecordNotation.h"
#include "app/rules/Mails.h"
#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "features/exchange/Categories.h"
#include "features/exchange/Goods.h"
#include "host/Clock.h"
#include "schema/EquipManager.h"
#include "schema/RedPoint.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/player/Currencies.h"

namespace layer {
namespace {

using Record = Character::Record;

MarketManager::Price usualPrice(int64_t item, int64_t quality, int64_t star) {
  using namespace MarketManager;
  return (isEquipment(item) ? priceOf(item, quality, star) : priceOf(item)).value_or(Price());
}
MarketManager::Price usualPrice(int64_t item) {  // for a piece of equipment of the quality in its item's row
  return usualPrice(item, ItemData.Get(item).orEmpty().Character, 0);
}

// What others always offer of such an item: one offer at its usual price.
msg::MarketEntry usualOffer(const ItemRow& item) {
  constexpr int64_t openToAll = 1;
  const auto price = usualPrice(item.ID);
  return {
      .m_id = item.ID,
      .m_itemid = item.ID,
      .m_num = item.Num.empty() ? 1 : item.Num[0].back(),
      .m_price = price.usual,
      .m_currency_type = price.currency,
      .m_equipCharacter = MarketManager::isEquipment(item.ID) ? item.Character : 0,
      .m_buyType = openToAll};
}
bool isAlwaysThere(const ItemRow& item, const Character& who) {  // and it suits the player's level and career
  constexpr int64_t market = 162;
  const bool suits = item.Level <= who.info().m_level &&
                     (!MarketManager::isEquipment(item.ID) || item.DetailedType3 == who.info().m_career);
  return suits && contains(item.GetWay, market);
}

void sortByPrice(List<msg::MarketEntry>& offers, const msg::U2GS_GetConsignmentInfo& asked) {
  enum { cheapestFirst, dearestFirst };
  auto sort = [&](int64_t how, auto price) {
    if (how == cheapestFirst) std::ranges::stable_sort(offers, std::less(), price);
    if (how == dearestFirst) std::ranges::stable_sort(offers, std::greater(), price);
  };
  const auto worth = [](const msg::MarketEntry& offer) {  // a diamond is worth many coins
    constexpr int64_t coins = 100;
    return math::product(offer.m_price, offer.m_currency_type == CurrencyType::coins ? 1 : coins);
  };
  sort(asked.m_price, worth);
  sort(asked.m_totalPrice, [=](const auto& offer) { return math::product(worth(offer), offer.m_num); });
}

// Each thing that the player has bought of an offer, or sold for it, is a deed of its own.
std::string dealt(int64_t offer, int64_t thing) { return str("market ", offer, ' ', thing); }

int64_t leftOf(const msg::MarketEntry& offer, const Character& who) {
  if (who.hasDone(str("market ", offer.m_id))) return 0;
  int64_t things = 0;
  while (things < offer.m_num && who.hasDone(dealt(offer.m_id, things + 1))) ++things;
  return offer.m_num - things;
}

// The player takes a part of an offer, here two things: deal(505, 2)
void deal(Character& who, const RuleArguments& arguments, const Record&) {
  int64_t more = arguments.number(1, 1);
  for (int64_t thing = 1; more > 0; ++thing)
    if (who.noteFirstTime(dealt(arguments.number(0), thing))) --more;
}

// Answers a search: with the offers that are written, and those that others always have, as far as they match
// and the player hasn't bought them. A search by name looks in all categories:
// offers(GS2U_ConsignmentRet(m_items [...]))
void tellOffers(Character& who, const RuleArguments& arguments, const Record& request) {
  msg::U2GS_GetConsignmentInfo asked;
  msg::GS2U_ConsignmentRet all;
  decode(request.bytes, asked);
  decode(recordNotation::record(arguments.at(0)).bytes, all);
  if (!asked.m_filters.empty()) {
    asked.m_part1 = asked.m_part2 = 0;
    asked.m_detailedType3Find = MarketManager::any;
  }

  const auto wanted = MarketManager::requestable(asked, "");
  auto& items = all.m_items;
  for (auto& offer : items) offer.m_num = leftOf(offer, who);
  erase_if(items, [&](const msg::MarketEntry& offer) {
    return !offer.m_num || !lookUp(wanted, offer.m_itemid, &MarketManager::RequestableItem::itemId);
  });
  for (const auto& wantedItem : wanted)
    if (const auto item = ItemData.Get(wantedItem.itemId);
        !asked.m_isRequest && item && isAlwaysThere(*item, who) &&
        !lookUp(items, item->ID, &msg::MarketEntry::m_itemid))
      items.push_back(usualOffer(*item));
  erase_if(items, [&](const msg::MarketEntry& offer) {
    return (!asked.m_filters.empty() && !contains(asked.m_filters, offer.m_itemid)) ||
           (!asked.m_isRequest && asked.m_buyType && asked.m_buyType != offer.m_buyType);
  });
  sortByPrice(items, asked);
  for (auto& offer : items) offer.m_index = ++all.m_len;
  who.tell(all);
}

// Tells the prices for such goods in these offers, or else the usual price:
// asks(GS2U_ConsignmentRet(m_items [...]))
void tellPrices(Character& who, const RuleArguments& arguments, const Record& request) {
  msg::U2GS_ConsignmentBankReferencePrice asked;
  msg::GS2U_ConsignmentRet all;
  msg::GS2U_ConsignmentBankReferencePriceRet answer;
  decode(request.bytes, asked);
  decode(recordNotation::record(arguments.at(0)).bytes, all);
  const auto usual = usualPrice(asked.m_id, asked.m_equipCharacter, asked.m_star);
  auto add = [&](int64_t price) {
    answer.m_info.push_back(
        {.m_id = asked.m_id,
         .m_num = 1,
         .m_price = price,
         .m_equipCharacter = asked.m_equipCharacter,
         .m_star = asked.m_star});
  };
  for (const auto& offer : all.m_items)
    if (offer.m_itemid == asked.m_id && offer.m_equipCharacter == asked.m_equipCharacter &&
        offer.m_star == asked.m_star && offer.m_currency_type == usual.currency && leftOf(offer, who))
      add(offer.m_price);
  if (answer.m_info.empty()) add(usual.usual);
  who.tell(answer);
}

// Tells of equipment that others offer what it is like: as its item.
void tellPiece(Character& who, const RuleArguments&, const Record& request) {
  msg::U2GS_ViewConsignment asked;
  decode(request.bytes, asked);
  const auto offers = who.latest<msg::GS2U_ConsignmentRet>();
  const auto offer = lookUp(offers.m_items, asked.m_index, &msg::MarketEntry::m_id);
  if (!offer || !MarketManager::isEquipment(offer->m_itemid)) return;
  msg::MarketGoods goods{.m_index = offer->m_id, .m_id = offer->m_itemid};
  goods.m_eq1 = {.m_cfg_id = offer->m_itemid, .m_character = offer->m_equipCharacter};
  who.tell(msg::GS2U_ViewConsignment{goods});
}

// Buys what others always offer, here two of it, at the usual price: fetch(1100004, 2)
void buyAtUsualPrice(Character& who, const RuleArguments& arguments, const Record&) {
  const int64_t item = arguments.number(0), count = arguments.number(1, 1);
  const auto price = usualPrice(item);
  if (!price.usual) return;
  who.pay({{price.currency, math::product(price.usual, count)}});
  who.gain({{item, count}});
}

// Whether it is a piece that was the player's: it comes back as it was.
bool isOwnPiece(const msg::MarketGoods& goods) {
  return goods.m_index && Character::isNeverStacked(goods.m_id);
}
void give(Character& who, const msg::MarketGoods& goods) {
  if (goods.m_eq1.m_cfg_id) who.gain(goods.m_eq1, goods.m_num);
  else if (isOwnPiece(goods)) who.changeBag(ItemBags::looseBag(goods.m_id), {{goods.m_index, goods.m_id, 1}});
  else who.gain({{goods.m_id, goods.m_num}});
}
// Sends goods by mail. A piece comes to the bag instead, as a mail can't say what it is like.
void give(Character& who, const msg::MarketGoods& goods, const std::string& title, std::string why) {
  msg::MailHead mail{.m_title = title, .m_content = std::move(why), .m_senderName = "The market"};
  if (goods.m_eq1.m_cfg_id || isOwnPiece(goods)) {
    mail.m_content += " You find it in your bag.";
    give(who, goods);
  } else {
    mail.m_items = {{goods.m_id, goods.m_num}};
  }
  post(who, std::move(mail));
}

// Delivers what the player has requested, in the quality that they have paid for: deliver()
void deliver(Character& who, const RuleArguments&, const Record& request) {
  msg::U2GS_RequestInSell asked;
  decode(request.bytes, asked);
  msg::MarketGoods goods{.m_id = asked.m_itemid, .m_num = asked.m_num};
  if (MarketManager::isEquipment(asked.m_itemid))
    goods.m_eq1 = {
        .m_cfg_id = asked.m_itemid,
        .m_character = asked.m_equipCharacter,
        .m_star = asked.m_star,
        .m_gem_hole_num = asked.m_equipCharacter};
  give(who, goods, "The market", "Tom had what you asked for.");
}

// Offers things of a stack, here two, in the currency 1 and for 20 each: sell(61, 2, 1, 20)
void sell(Character& who, const RuleArguments& arguments, const Record&) {
  const auto* stack = who.findStack(arguments.number(0));
  if (!stack) return;
  constexpr int64_t aDay = 86400;
  const int64_t count = std::clamp<int64_t>(arguments.number(1, 1), 1, std::max<int64_t>(stack->m_amount, 1));
  auto offered = who.latest<msg::GS2U_ConsignmentBankSelfRet>();
  const auto pieces = who.latest<msg::GS2U_EqUpdate>();
  const auto piece = lookUp(pieces.m_eqs, stack->m_id, &msg::EquipPiece::m_equid);
  const msg::EquipPiece as = piece ? *piece : msg::EquipPiece();
  offered.m_info.push_back(
      {.m_index = Character::isNeverStacked(stack->m_cfg_id) ? stack->m_id : who.newStack(),
       .m_id = stack->m_cfg_id,
       .m_num = count,
       .m_price = arguments.number(3),
       .m_currency_type = arguments.number(2),
       .m_time = math::floor(Clock::Now()) + aDay,
       .m_equipCharacter = as.m_character,
       .m_star = as.m_star,
       .m_eq1 = as});
  who.hear(offered);
  who.takeFromStack(stack->m_id, count);
}

// Gives back what the player has offered: withdraw(INDEX)
void withdraw(Character& who, const RuleArguments& arguments, const Record&) {
  auto offered = who.latest<msg::GS2U_ConsignmentBankSelfRet>();
  const auto goods = lookUp(offered.m_info, arguments.number(0), &msg::MarketGoods::m_index);
  if (!goods) return;
  const msg::MarketGoods back = *goods;
  erase_if(offered.m_info, [&](const auto& offer) { return offer.m_index == arguments.number(0); });
  who.hear(offered);
  give(who, back);
}

// Sells what the player has offered for no more than the usual price, less a tax in ten-thousandths. Diamonds
// wait at the market, other money comes by mail, and so does what was too dear: trade(500)
void trade(Character& who, const RuleArguments& arguments, const Record&) {
  auto offered = who.latest<msg::GS2U_ConsignmentBankSelfRet>();
  auto trades = who.latest<msg::GS2U_ConsignmentBankRecordRet>();
  if (offered.m_info.empty()) return;
  for (const auto& goods : std::exchange(offered.m_info, {})) {
    constexpr int64_t whole = 10000, sold = 1;
    const int64_t price = math::product(goods.m_price, goods.m_num);
    const ItemRow& item = ItemData.Get(goods.m_id).orEmpty();
    const std::string title = str("The market: ", item.Name, goods.m_num > 1 ? str(" x", goods.m_num) : "");
    if (goods.m_price > usualPrice(goods.m_id, goods.m_equipCharacter, goods.m_star).usual) {
      give(who, goods, title, "Nobody wants to pay so much.");
      continue;
    }
    const int64_t paid = math::product(price, whole - arguments.number(0)) / whole;
    if (goods.m_currency_type == CurrencyType::diamonds) trades.m_current_num += paid;
    else if (goods.m_currency_type == CurrencyType::boundDiamonds) trades.m_current_bind_num += paid;
    else
      post(
          who, {.m_title = title,
                .m_content = "Tom has bought what you offered. This is what he paid, less the tax.",
                .m_senderName = "The market",
                .m_items = {{CurrencyType::asItem(goods.m_currency_type), paid}}});
    trades.m_info.push_back(
        {.m_time = math::floor(who.now),
         .m_state = sold,
         .m_id = goods.m_id,
         .m_price = price,
         .m_currency_type = goods.m_currency_type});
  }
  who.hear(trades);
  who.tell(offered);
  if (trades.m_current_num || trades.m_current_bind_num)
    who.tell(msg::GS2U_genRedDotPush{.m_type = RedPoint::proceeds});
}

const Rules rules{
    {"offers", tellOffers}, {"asks", tellPrices},   {"fetch", buyAtUsualPrice},
    {"sell", sell},         {"withdraw", withdraw}, {"trade", trade},
    {"deliver", deliver},   {"deal", deal},         {"piece", tellPiece},
};

}  // namespace
}  // namespace layer
