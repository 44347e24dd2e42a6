/*
 * Holds the rules that both raffles share: when one runs, what a draw needs, which prizes wait in
 * the store and what calls the player to it. Server messages change state_ through hear() and the
 * setters, which then emit Raffle::changed so that open screens read it again. Screens go the
 * other way, through draw() and the take functions, which send requests and leave the result to
 * the replies. Some replies don't name their raffle, so RaffleAnswers finds it among those that
 * registered themselves when constructed. Differences between the raffles come in through kind.
 */
#include "features/raffles/Raffle.h"

#include <cmath>

#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "shared/buying/ShopManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/models/Models.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using CommonNotice::floatText;
using ScriptCallHost::phrase;
using ServerValueManager::isNewDayFor, ServerValueManager::markToday;

namespace {

// Currencies are shown as items whose id is the currency's type plus this, so type 3 is item 1003.
constexpr int64_t firstCurrencyItem = 1000;
// Indexed by what news() returns; 0 means no news and has no mark.
constexpr std::string_view newsMarks[] = {"", "Cloud_Start", "Cloud_Limit", "Cloud_End"};

// A static inside a function exists from its first use, so raffles that are globals in other
// source files can register in whatever order they are built.
std::vector<Raffle*>& raffles() {
  static std::vector<Raffle*> all;
  return all;
}
void tellScreens() { eventHub::emit(Raffle::changed); }

}  // namespace

// Turns a prize into a cell. A currency id of 1000 or more is taken as shifted already, as
// setStore() does it. Equipment drops the count, and a piece for another career gives an empty
// cell; career 0 fits everyone.
ItemCellData prizeCell(
    int64_t kind, int64_t id, int64_t count, int64_t bind, int64_t quality, int64_t star, int64_t career) {
  if (kind != PrizeKind::equipment)
    return {
        .m_itemId = kind == PrizeKind::item || id >= firstCurrencyItem ? id : id + firstCurrencyItem,
        .m_itemNum = count,
        .m_bind = bind};
  if (career != 0 && career != PlayerInfo::me().career) return {};
  return {.m_itemId = id, .m_bind = bind, .quality = quality, .m_star = star};
}

// The callbacks and the list of raffles hold this object's address, so it must neither move nor
// die before them.
Raffle::Raffle(const Kind& definition, std::source_location at)
    : kind(definition),
      entrance_(
          {.name = kind.button,
           .gate = kind.gate,
           .shows = [this] { return !isHidden(); },
           .red = [this] { return isNew() || !store().empty() || (kind.rewardWaits && kind.rewardWaits()); }},
          at),
      calls_(
          {.name = kind.newsButton,
           .gate = kind.gate,
           .area = MainMenuEntry::strip,
           .buttons = [this] { return newsButtons(); }},
          at),
      recharged_(RechargeRewardsManager::firstRechargeMade, [this] { markOpenUnlessHidden(); }) {
  raffles().push_back(this);
}

// ---- how it stands ----

bool Raffle::isHidden() const {
  // A wheel without an end time does not hide the raffle; one whose end has passed does, even if
  // the shop's own times still run.
  return !RechargeRewardsManager::isFirstRewardTaken(1) || phase() == none ||
         (wheel().m_endTime && timer::time() > double(wheel().m_endTime));
}
// No end time means no raffle. With start 100, limit until 200 and end 300, time 50 is ahead, 150
// limited, 250 open and 301 over; 300 itself still counts as open.
Raffle::Phase Raffle::phase() const {
  const double now = timer::time();
  if (!shop().m_end_time) return none;
  if (now < double(shop().m_start_time)) return ahead;
  if (now > double(shop().m_end_time)) return over;
  return now < double(shop().m_limit_before) ? limited : open;
}
// Settling ends a raffle early, but not before its start. The comparison relies on none and ahead
// coming first in Phase.
bool Raffle::isOver() const { return phase() == over || (phase() > ahead && info().m_is_settle == 1); }
// Unlike phase() == limited, this also holds before the start.
bool Raffle::isLimited() const { return phase() != none && timer::time() < double(shop().m_limit_before); }
int64_t Raffle::drawsLeft() const {
  return std::max<int64_t>(shop().m_personal_limit - info().m_personal_buy, 0);
}
int64_t Raffle::drawsLeftAfter(int64_t draws) const {
  // Counts from what was bought when the draw was sent, so it doesn't matter whether the new
  // counts have arrived. A limit of 50 with 20 bought before and 10 drawn leaves 20.
  return std::max<int64_t>(shop().m_personal_limit - state_->hadBought - draws, 0);
}

// m_display_pro tells a curve: the chance with one draw, a number of draws, the chance with that number, and
// the exponent. Beyond that number the chance rises evenly, up to 1 for whoever buys all draws.
double Raffle::chance() const {
  const auto& curve = shop().m_display_pro;
  const double bought = double(info().m_personal_buy), all = double(shop().m_server_limit);
  if (curve.size() < 4 || bought <= 0) return 0;
  // Also keeps the division below sound: past this line all is greater than bought, and so greater
  // than end where that branch is taken.
  if (all <= bought) return 1;
  // Chances come in ten-thousandths and the exponent in hundredths. With {100, 11, 2000, 200}, 6
  // draws give 0.01 + 0.19 * (5/10)^2 = 0.0575; of 111 draws in all, 61 give 0.2 + 50 * 0.8 / 100
  // = 0.6.
  const double first = double(curve[0]) / 10000, end = double(curve[1]), last = double(curve[2]) / 10000;
  if (end <= bought) return last + (bought - end) * (1 - last) / (all - end);
  return first + (last - first) * std::pow((bought - 1) / (end - 1), double(curve[3]) / 100);
}

// The last entry of the first list that isn't empty, in the order currencies, items, equipment.
// Without prizes the cell has item id 0, which callers test for.
ItemCellData Raffle::bigPrize() const {
  constexpr int64_t bound = 1;
  if (const auto& all = shop().m_currency_info; !all.empty())
    return {.m_itemId = (all.end() - 1)->m_type + firstCurrencyItem, .m_bind = bound};
  if (const auto& all = shop().m_item_info; !all.empty())
    return {.m_itemId = (all.end() - 1)->m_itemID, .m_bind = bound};
  if (shop().m_eq_info.empty()) return {};
  const auto& piece = *(shop().m_eq_info.end() - 1);
  return {
      .m_itemId = piece.m_cfg_id,
      .m_bind = piece.m_bind,
      .quality = piece.m_character,
      .m_star = piece.m_star};
}

// The raffles' texts are numbered alike from different starts: with firstText 25, the text
// numbered 2 is looked up under 27.
std::string Raffle::text(Text which, std::initializer_list<Piece> arguments) const {
  return ScriptCallHost::FormatByName(str(kind.texts, kind.firstText + which), arguments);
}

// ---- what the player does ----

void Raffle::Open(Callback<> back) {
  if (!kind.gate.isOpen()) return;
  markToday(mark("CheckCloudRedPoint"));
  // Opening the screen counts as having seen the current news, so its button goes away for today.
  if (const int64_t seen = news()) markToday(mark(newsMarks[seen]));
  kind.panel.Open(std::move(back));
}

void Raffle::draw(int64_t times, const WayBack& way) {
  // Kept for showDrawnPrizes(), whose question may send the player elsewhere long after this call.
  state_->way = way;
  if (isHidden() || phase() == ahead || phase() == over) return say("不在活动时间内");
  if (!CommonUI::Common3DModelPanel[0].isOpen()) return say("界面未正确加载，请重新打开");
  if (phase() == limited && info().m_personal_buy == shop().m_personal_limit)
    return say(
        "已达当前个人购买最大次数，今日{0}点开放购买限制",
        timer::localDate(double(shop().m_limit_before)).hour);

  auto buy = [this, request = msg::U2GS_rouletteDraw{shop().m_roulette_id, std::max<int64_t>(times, 1)}] {
    // Noted only if the request went out, and before the reply can raise m_personal_buy;
    // drawsLeftAfter() counts from it.
    if (send(request)) state_->hadBought = info().m_personal_buy;
  };
  // A server message can replace the raffle or its price while the player is still being asked, so
  // the purchase is tied to both.
  auto sold = [this] { return std::pair(shop().m_roulette_id, price()); };
  if (price().both) buy();  // takes tickets and money together: only the server checks these
  else price().pay(times, {.name = kind.priceQuestion, .byDayOfMonth = true}, unlessChanged(sold, buy), way);
}

void Raffle::takePrize(const msg::CloudPrize& prize) const {
  // The tips of a prize may stay open after it was taken.
  if (!contains(store(), prize)) return say("Xunbao_text42");
  send(msg::U2GS_getSingleTempItem{
      .m_id = shop().m_roulette_id,
      .m_type = prize.m_type,
      .m_param1 = prize.m_param1,
      .m_param2 = prize.m_param2,
      .m_bind = prize.m_bind,
      .m_chara = prize.m_chara,
      .m_star = prize.m_star});
}
void Raffle::takeAllPrizes() const {
  send(msg::U2GS_getSingleTempItem{.m_isAll = 1, .m_id = shop().m_roulette_id});
}

std::string Raffle::skipKey() const {
  // The raffle's id is part of the key, so the choice doesn't carry over to the next raffle.
  return str(PlayerInfo::me().id, shop().m_roulette_id, "PromotionNew_MatrixSkip");
}
void Raffle::setSkips(bool on) {
  state_->skips = on;
  if (kind.remembersSkip) PlayerPrefs::SetInt(skipKey(), on);
}

// ---- what calls the player ----

int64_t Raffle::news() const {
  enum { nothing, started, unlimited, ended };
  const Phase now = phase();
  // Once the end has been seen today, the earlier kinds of news stay quiet too.
  if (now == none || now == ahead || !isNewDayFor(mark(newsMarks[ended]))) return nothing;
  // Needs no check of its mark, as the line above has just made it.
  if (isOver()) return ended;
  const int64_t news = now == limited ? started : unlimited;
  return isNewDayFor(mark(newsMarks[news])) ? news : int64_t{nothing};
}
bool Raffle::isNew() const { return isNewDayFor(mark("CheckCloudRedPoint")); }
List<MainMenuEntry::Button> Raffle::newsButtons() {
  const int64_t news = this->news();
  if (!news) return {};
  const std::string& name = OpenactionData.Get(kind.gate.functionId).orEmpty().Name;
  return {{.text = phrase(str("CloudManager_News", news), name), .press = [this] { Open(); }}};
}
void Raffle::markOpenUnlessHidden() const {
  if (GuideManager::isServerOpen(kind.gate.functionId) && !isHidden())
    GuideManager::markOpen(kind.gate.functionId);
}

// ---- the server ----

void Raffle::hear(const msg::CloudInfo& info) {
  // No end time means the raffle was withdrawn. Only the shop part is replaced, and if the main
  // menu is up the screens close, dialogs first. The way back is worked out before the panel
  // closes and taken last.
  if (!info.m_shop_info.m_end_time) {
    state_->info.m_shop_info = info.m_shop_info;
    if (MainMenuManager::isUp()) {
      const auto back = wayBackFrom(kind.panel.name);
      for (std::string_view dialog : kind.dialogs) ScriptCallHost::TryCloseUIScene(dialog);
      kind.panel.Close();
      say("活动暂未开启");
      back();
    }
    return tellScreens();
  }
  // Must be compared before the new info overwrites the old.
  const bool isNext = info.m_shop_info.m_roulette_id != shop().m_roulette_id ||
                      info.m_shop_info.m_end_time != shop().m_end_time;
  // Its old end time would otherwise make isHidden() hide the new raffle.
  if (isNext) state_->wheel = {};  // the wheel belonged to the last raffle
  state_->info = info;
  // skipKey() contains the raffle's id, so this has to follow the assignment of info.
  if (kind.remembersSkip) state_->skips = PlayerPrefs::GetInt(skipKey()) == 1;
  markOpenUnlessHidden();
  if (kind.panel.isOpen()) send(msg::U2GS_getRouletteInfo{shop().m_roulette_id});
  // Asked even with the screen closed, because a filled store gives the menu entrance its red
  // point.
  askStore();
  tellScreens();
}
void Raffle::hear(const msg::CloudCounts& counts) {
  state_->info.m_server_buy = counts.m_server_buy;
  state_->info.m_personal_buy = counts.m_personal_buy;
  tellScreens();
}
void Raffle::hear(const msg::CloudBuys& buys) {
  if (phase() == none) return;
  state_->buys = buys;
  // Newest first; purchases of the same second keep the server's order.
  std::ranges::stable_sort(
      state_->buys.m_all_buy_list, [](const auto& a, const auto& b) { return a.m_time > b.m_time; });
  tellScreens();
}
void Raffle::hear(const msg::CloudWins& wins) {
  state_->wins = wins;
  erase_if(state_->wins.m_bonus_list, [](const auto& win) {
    return win.m_item_info.empty() && win.m_eq_info.empty();
  });
  std::ranges::stable_sort(
      state_->wins.m_bonus_list, [](const auto& a, const auto& b) { return a.m_time > b.m_time; });
  tellScreens();
}
void Raffle::markSettled() {
  // Set at once so that isOver() holds now; an open panel also asks for fresh data.
  state_->info.m_is_settle = 1;
  if (kind.panel.isOpen()) kind.request(*this);
  tellScreens();
}

void Raffle::askStore() const { send(msg::U2GS_getPlayerTempBag{shop().m_roulette_id}); }
void Raffle::setStore(const List<msg::CloudPrize>& prizes) {
  state_->store = prizes;
  for (auto& prize : state_->store)
    if (prize.m_param1 < 100) prize.m_param1 += firstCurrencyItem;
  tellScreens();
}

void Raffle::setWheel(const msg::GS2U_sendRouletteInfo& wheels) {
  if (wheels.m_roulette_list.empty()) return;
  List<msg::RouletteReward> rewards, ring;
  for (const auto& wheel : wheels.m_roulette_list) {
    for (const auto* list : {&wheel.m_itemSp_list, &wheel.m_itemCom_list})
      for (const auto& reward : *list) rewards.push_back(reward);
    // Puts the rewards in the order in which they sit on the ring. A place without a matching
    // reward is left out.
    for (const int64_t place : wheel.m_sit_list) {
      const auto found = lookUp(rewards, place, &msg::RouletteReward::m_index);
      if (found) ring.push_back(*found);
      if (ring.size() == places) break;
    }
    // Of several wheels the last one stays, and the price below is taken from it.
    state_->wheel = wheel;
  }
  state_->ring = ring;

  state_->price = TurnPrice::of(state_->wheel);
  if (price().both) print("云购的消耗道具为“和”逻辑，赶紧改下");
  tellScreens();
}

void Raffle::showDrawnPrizes(const msg::GS2U_rouletteDrawResult& result) {
  constexpr int64_t leadsOn = 150027, jump = 233;
  // This answer asks whether to go elsewhere instead of reporting a failure, so it is handled
  // before kind.succeeded() sees it.
  if (result.m_result == leadsOn)
    return CommonNotice::confirm(
        {.title = phrase("RotaryNewText6"),
         .content = phrase("RotaryNewText7"),
         .buttons = noOrYes(
             "RotaryNewText8", "RotaryNewText9", [way = state_->way] { UIJumpManager::jumpTo(jump, way); })});
  if (!kind.succeeded(*this, result)) return;

  List<msg::DrawnReward> prizes, pieces;  // equal pieces show as one prize with their number
  for (const auto* list : {&result.m_itemSp_list, &result.m_itemCom_list})
    for (const auto& prize : *list) {
      if (prize.m_type != PrizeKind::equipment) {
        prizes.push_back(prize);
        continue;
      }
      // Three pieces with the same m_param1 leave one entry whose m_times was raised twice.
      // Equipment ends up behind the other prizes.
      const auto same = std::ranges::find(pieces, prize.m_param1, &msg::DrawnReward::m_param1);
      if (same == pieces.end()) pieces.push_back(prize);
      else ++same->m_times;
    }
  for (const auto& piece : pieces) prizes.push_back(piece);
  view.tell(&View::drawn, prizes);
  // The reply only lists what was drawn; the store's new content has to be asked for.
  askStore();
}

void Raffle::removeTakenPrizes(const msg::GS2U_getSingleTempItemResult& result) {
  if (refused(result.m_result)) return;
  floatText(text(tookAll));
  List<ItemCellData> got;
  erase_if(state_->store, [&](const msg::CloudPrize& prize) {
    // Without m_isAll only the first match goes: got is no longer empty after it, so equal prizes
    // further on stay in the store.
    const bool isIt = result.m_isAll || (got.empty() && prize.m_param1 == result.m_param1 &&
                                         prize.m_param2 == result.m_param2 && prize.m_bind == result.m_bind &&
                                         prize.m_chara == result.m_chara && prize.m_star == result.m_star);
    if (isIt)
      got.push_back(
          prizeCell(prize.m_type, prize.m_param1, prize.m_param2, prize.m_bind, prize.m_chara, prize.m_star));
    return isIt;
  });
  if (!got.empty()) CommonUI::FlyingItemsPanel.Open({.items = got});
  if (result.m_isAll) kind.store.Close();
  tellScreens();
}

// Both raffles get the same records, which don't tell to which one they belong: it is the one that has asked,
// otherwise the one whose screen is open.
struct RaffleAnswers {
  template <class Request>
  static Raffle* askingRaffle() {
    // A request whose id fits no raffle gives null, and the reply is dropped; the open screen
    // counts only when nothing was asked.
    const auto request = asked<Request>();
    for (Raffle* raffle : raffles())
      if (request ? request->m_id == raffle->shop().m_roulette_id : raffle->kind.panel.isOpen())
        return raffle;
    return nullptr;
  }

  static void GS2U_sendRouletteInfo(const msg::GS2U_sendRouletteInfo& reply) {
    if (Raffle* raffle = askingRaffle<msg::U2GS_getRouletteInfo>()) raffle->setWheel(reply);
  }
  static void GS2U_rouletteDrawResult(const msg::GS2U_rouletteDrawResult& reply) {
    if (Raffle* raffle = askingRaffle<msg::U2GS_rouletteDraw>()) raffle->showDrawnPrizes(reply);
  }
  static void GS2U_getSingleTempItemResult(const msg::GS2U_getSingleTempItemResult& reply) {
    if (Raffle* raffle = askingRaffle<msg::U2GS_getSingleTempItem>()) raffle->removeTakenPrizes(reply);
  }
  static void GS2U_sendPlayerTempBag(const msg::GS2U_sendPlayerTempBag& reply) {
    Raffle* raffle = askingRaffle<msg::U2GS_getPlayerTempBag>();
    // The store may also arrive unasked with no raffle screen open. Then the first registered
    // raffle that has an end time gets it, which keeps the red point current.
    for (Raffle* candidate : raffles())
      if (!raffle && candidate->phase() != Raffle::none && !asked<msg::U2GS_getPlayerTempBag>())
        raffle = candidate;
    if (raffle) raffle->setStore(reply.m_bag_list);
  }
};

static const Handlers handlers{
    RaffleAnswers::GS2U_sendRouletteInfo, RaffleAnswers::GS2U_rouletteDrawResult,
    RaffleAnswers::GS2U_getSingleTempItemResult, RaffleAnswers::GS2U_sendPlayerTempBag};

}  // namespace layer
