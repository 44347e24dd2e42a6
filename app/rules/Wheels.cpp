#include <random>

#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "features/raffles/Raffle.h"
#include "features/wheels/TurnPrice.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Clock.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

namespace layer {

// Wheels of fortune, with the prizes and prices that their records list.
namespace {

using Record = Character::Record;
using WheelProgress = Character::WheelProgress;

template <class Request>
std::optional<Request> asked(const Record& request) {
  Request read;
  return request.id == Request::id && decode(request.bytes, read) ? std::optional(read) : std::nullopt;
}

// Tells how far the player is at the wheel that was sent just before. The text says where somebody new
// begins. Everybody begins there anew at a wheel that ends at another time than the last one of its number,
// but keeps the points that are left:
// wheel(GS2U_sendRouletteSaveInfo(m_info_list [(m_changeIntegral 7)]))
void tellWheel(Character& who, const RuleArguments& arguments, const Record&) {
  const auto wheels = who.latest<msg::GS2U_sendRouletteInfo>();
  const auto& runs = wheels.m_roulette_list[0];
  WheelProgress& mine = who.wheels[runs.m_id];
  if (mine.end != runs.m_endTime) {
    msg::GS2U_sendRouletteSaveInfo asNew;
    decode(recordNotation::record(arguments.at(0)).bytes, asNew);
    msg::RouletteStanding& standing = asNew.m_info_list[0];
    if (mine.end) standing.m_changeIntegral = mine.standing.m_changeIntegral;
    mine.end = runs.m_endTime;
    mine.standing = standing;
  }
  mine.standing.m_itemCount = mine.store.size();
  who.tell(msg::GS2U_sendRouletteSaveInfo{{mine.standing}});
}

// What turns cost: tickets, and money in place of those that the player lacks. Some wheels take both.
List<Cost> priceOf(const Character& who, const TurnPrice& price, int64_t turns) {
  const auto& [ticket, money, both] = price;
  const bool isEither = ticket && money && !both;
  const int64_t byTicket = isEither ? std::min(turns, who.count(ticket->item) / ticket->count) : turns;
  List<Cost> costs;
  if (ticket) costs.push_back(ticket->times(byTicket));
  if (money) costs.push_back(money->times(isEither ? turns - byTicket : turns));
  return costs;
}

// Puts the player into the ranking of those who have turned the wheel most. An entry of the same name is
// taken for theirs.
void rankPlayer(msg::RouletteStanding& mine, const std::string& name) {
  auto& top = mine.m_top_list;
  erase_if(top, [&](const auto& player) { return player.m_name == name; });
  if (mine.m_drawTimes >= mine.m_rankBase) top.push_back({0, name, mine.m_drawTimes});
  std::ranges::stable_sort(top, std::greater(), [](const auto& player) { return player.m_value; });
  int64_t place = 0;
  for (auto& player : top)
    if (player.m_rank = ++place; player.m_name == name) mine.m_rankNum = place;
}

ItemCellData cellOf(const msg::CloudPrize& prize) {
  return prizeCell(prize.m_type, prize.m_param1, prize.m_param2, prize.m_bind, prize.m_chara, prize.m_star);
}

void handOver(Character& who, const List<msg::CloudPrize>& prizes) {
  for (const auto& prize : prizes)
    if (const ItemCellData cell = cellOf(prize); cell.m_itemId) who.gain({{cell.m_itemId, cell.m_itemNum}});
}

// Turns the wheel as often as the request says. turn(store) leaves the prizes in the wheel's store, turn()
// hands them over. Each turn is worth ten points.
void turn(Character& who, const RuleArguments& arguments, const Record& request) {
  const auto [id, turns] = asked<msg::U2GS_rouletteDraw>(request).value();
  const WheelManager::Wheel& wheel = WheelManager::wheel(id);
  if (wheel.m_itemCom_list.empty() && wheel.m_itemSp_list.empty()) return;  // there is no such wheel for them
  who.pay(priceOf(who, TurnPrice::of(wheel), turns));
  WheelProgress& mine = who.wheels[id];
  msg::GS2U_rouletteDrawResult result{.m_times = turns};
  msg::GS2U_rouletteItemMsg news{.m_id = id};
  std::minstd_rand chance(static_cast<uint32_t>(std::llround(Clock::Now() * 1000)));
  chance.discard(2);  // the first numbers hardly differ while the clock moves little
  for (int64_t i = 0; i < turns; ++i) {
    constexpr int64_t rare = 20, share = 4, whole = 10000, diamonds = 11;
    auto any = [&](int64_t count) { return static_cast<int64_t>(chance() >> 8) % count; };
    const bool isSpecial = wheel.m_itemCom_list.empty() || (!wheel.m_itemSp_list.empty() && !any(rare));
    const auto& prizes = isSpecial ? wheel.m_itemSp_list : wheel.m_itemCom_list;
    const auto& prize = prizes[any(prizes.size())];
    msg::CloudPrize won{prize.m_tp, prize.m_p1, prize.m_p2, prize.m_bind, prize.m_chara, prize.m_star};
    if (prize.m_tp == share) {  // of the diamonds that have gathered in the bowl
      won = {PrizeKind::currency, diamonds, mine.standing.m_salIntegral * prize.m_p2 / whole};
      mine.standing.m_salIntegral -= won.m_param2;
    }
    auto& drawn = isSpecial ? result.m_itemSp_list : result.m_itemCom_list;
    if (auto same = lookUp(drawn, prize.m_index, &msg::DrawnReward::m_index)) ++same->m_times;
    else drawn.push_back({prize.m_tp, prize.m_p1, prize.m_index, 1});
    const ItemCellData cell = cellOf(won);
    news.m_mix_list.push_back(str(ItemDisplay::itemName(cell.m_itemId), " x", cell.m_itemNum));
    if (arguments[0] == "store") mine.store.push_back(won);
    else handOver(who, {won});
  }
  mine.standing.m_drawTimes += turns;
  mine.standing.m_changeIntegral += 10 * turns;
  rankPlayer(mine.standing, who.info().m_name);
  who.tell(result);
  who.tell(news);
}

// Tells or hands over what waits in a wheel's store, or sells something for its points, as the request asks:
// prizes()
void handlePrizes(Character& who, const RuleArguments&, const Record& request) {
  if (const auto look = asked<msg::U2GS_getPlayerTempBag>(request))
    return who.tell(msg::GS2U_sendPlayerTempBag{who.wheels[look->m_id].store});
  if (const auto take = asked<msg::U2GS_getSingleTempItem>(request)) {
    const auto& [isAll, id, type, param1, param2, bind, quality, star] = *take;
    auto& store = who.wheels[id].store;
    const auto first =
        isAll ? store.begin()
              : std::ranges::find(store, msg::CloudPrize{type, param1, param2, bind, quality, star});
    const auto end = isAll ? store.end() : first + (first != store.end());
    handOver(who, {first, end});
    store.erase(first, end);
    return who.tell(msg::GS2U_getSingleTempItemResult{0, isAll, param1, param2, bind, quality, star});
  }
  const auto take = asked<msg::U2GS_rouletteTake>(request).value();
  auto& [end, mine, store] = who.wheels[take.m_id];
  if (take.m_kind == WheelManager::store) handOver(who, std::exchange(store, {}));
  else {
    auto index = [](const auto& entry) { return entry.m_index; };
    const auto& goods = WheelManager::wheel(take.m_id).m_changeInfo_list;
    const auto& sold = *std::ranges::find(goods, take.m_index, index);
    const int64_t price = math::product(sold.m_integral, take.m_num);
    if (price > mine.m_changeIntegral) throw Character::CantPay();
    mine.m_changeIntegral -= price;
    if (auto same = lookUp(mine.m_change_list, take.m_index, index)) same->m_times += take.m_num;
    else mine.m_change_list.push_back({take.m_index, take.m_num});
    handOver(who, {{sold.m_item.m_tp, sold.m_item.m_p1, math::product(sold.m_item.m_p2, take.m_num)}});
  }
  who.tell(msg::GS2U_rouletteTakeRet{take});
}

// Hands over what is left in the stores of wheels that are over: leftovers()
void handOverLeftovers(Character& who, const RuleArguments&, const Record&) {
  for (auto& [id, wheel] : who.wheels)
    if (wheel.end && double(wheel.end) <= who.now) handOver(who, std::exchange(wheel.store, {}));
}

const Rules rules{
    {"wheel", tellWheel}, {"turn", turn}, {"prizes", handlePrizes}, {"leftovers", handOverLeftovers}};

}  // namespace
}  // namespace layer
