#include "features/passes/DailyPacksManager.h"

#include <map>

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace DailyPacksManager {
namespace {

constexpr int64_t days = 7, productsOfDays = 3;
// The products NDAY_BUY1 to NDAY_BUY3 are daily packs, NDAY_BUY4 is the pack for seven days.
constexpr std::string_view productFamily = "NDAY_BUY";

using Bought = decltype(msg::GS2U_DailyPackageRet::m_list)::value_type;
struct Known {
  std::map<int64_t, Bought> packs;
  bool areTold = false;
  bool isFreeTaken = false;              // on the server's current day
  double firstAnswer = 0, dayBegan = 0;  // when the server first answered, and when its day began
};
AccountState<Known> state;

const Bought* bought(int64_t pack) { return lookUp(state->packs, pack); }

// The time by which packs belong to a day. Abroad midnight may come hours ahead of the server's, which sells
// no pack twice on its own day. Until that day is over, the packs stay on the player's previous day.
double today() {
  constexpr double halfADay = 43200;
  const double now = timer::time(), midnight = now - double(timer::timeOfDay());
  const bool isAhead = state->firstAnswer && state->firstAnswer < midnight &&
                       state->dayBegan < midnight - halfADay && now < midnight + halfADay;
  return isAhead ? midnight - 1 : now;
}
bool isOfToday(const Bought& pack) {
  const double time = double(pack.m_buy_time);
  const bool isOfServersDay = state->dayBegan && time >= state->dayBegan;  // may go on after midnight
  return isOfServersDay || timer::isSameDate(time, timer::time()) || timer::isSameDate(time, today());
}

// The day of the pack for seven days: 1 when it was bought, above 7 once it is over; 0: it was never bought.
int64_t dayIndex() {
  const Bought* pack = bought(sevenDays);
  return pack ? timer::daysBetween(double(pack->m_buy_time), today()) + 1 : 0;
}

// What a pack holds depends on the player's level. Returns the lowest level to which the same rows apply.
int64_t tier() {
  const auto& rows = DailyPackData.rows();
  if (rows.empty()) return 0;
  int64_t tier = rows[0].WorldLv;
  for (const auto& row : rows)
    if (row.TypeId == rows[0].TypeId && row.WorldLv <= PlayerInfo::me().level) tier = row.WorldLv;
  return tier;
}

}  // namespace

int64_t dayPacks() {
  int64_t packs = 0, last = 0;
  for (const auto& row : DailyPackData.rows())
    if (row.TypeId < sevenDays && std::exchange(last, row.TypeId) != row.TypeId) ++packs;
  return packs;
}
LookupResult<DailyPackRow> rowOf(int64_t pack) { return DailyPackData.Get(key(pack, tier())); }

LookupResult<PlatformInterface::PayItem> productOf(int64_t pack) {
  if (pack == sevenDays) return RechargeManager::offeredProduct(str(productFamily, productsOfDays + 1));
  return pack <= productsOfDays ? RechargeManager::offeredProduct(str(productFamily, pack)) : nullptr;
}
double priceOfAll() {
  double price = 0;
  for (int64_t pack = 1; pack <= productsOfDays; ++pack) price += productOf(pack).orEmpty().discount_price;
  return price * days;
}

List<ItemCellData> rewardsOf(int64_t pack) {
  enum { item = 1, equipment = 3 };
  List<ItemCellData> rewards;
  const auto& column = rowOf(pack).orEmpty().AwardNew;
  for (const auto& [career, kind, id, quality, stars, isBound, count] : rowsOf<7>(column)) {
    if (career != 0 && career != PlayerInfo::me().career) continue;
    ItemCellData cell{.m_itemId = id, .m_itemNum = count, .m_bind = isBound};
    if (kind == equipment) {
      cell.m_itemNum = 0;
      cell.quality = quality;
      cell.m_star = stars;
    } else if (kind != item) {
      cell.m_itemId = CurrencyType::asItem(id);
    }
    rewards.push_back(cell);
  }
  return rewards;
}
List<ItemCellData> preview() {
  List<ItemCellData> items;
  for (const int64_t item : rowOf(sevenDays).orEmpty().Show7Pack) items.push_back({.m_itemId = item});
  return items;
}

bool runsForSeven() { return bought(sevenDays) && dayIndex() <= days; }
int64_t daysLeft() { return days - dayIndex(); }

State stateOf(int64_t dayPack) {
  if (!state->areTold) return State::unknown;
  const Bought* pack = bought(dayPack);
  if (runsForSeven()) return pack && contains(pack->m_award_days, dayIndex()) ? State::taken : State::waits;
  return pack && isOfToday(*pack) ? State::taken : State::forSale;
}
static bool anyIs(State state) {
  for (int64_t pack = 1; pack <= dayPacks(); ++pack)
    if (stateOf(pack) == state) return true;
  return false;
}
bool boughtToday() { return !runsForSeven() && anyIs(State::taken); }
bool isFreeTaken() { return state->isFreeTaken; }
bool isRed() { return !isFreeTaken() || anyIs(State::waits); }

void askForPacks() { send(msg::U2GS_DailyPackageReq{}); }
void claimPack(int64_t pack) { send(msg::U2GS_DailyPackageAward{pack}); }
bool mayBuy(int64_t pack) {
  if (pack == sevenDays) return state->areTold && !runsForSeven() && !boughtToday();
  return stateOf(pack) == State::forSale;
}
void buy(int64_t pack) {
  auto isOffered = [pack] {
    return mayBuy(pack) && gate.isOpenOrSays();  // may have changed while the player read the question
  };
  if (const auto product = productOf(pack))
    RechargeManager::payWhile(isOffered, product->item, [pack] { return str(mayBuy(pack)); });
}

namespace {

void GS2U_DailyPackageRet(const msg::GS2U_DailyPackageRet& reply) {
  state->areTold = true;
  if (!state->firstAnswer && timer::isServerTimeKnown()) state->firstAnswer = timer::time();
  for (const Bought& pack : reply.m_list) {
    state->packs.insert_or_assign(pack.m_pack_id, pack);
    if (pack.m_pack_id == freeGift) state->isFreeTaken = !pack.m_award_days.empty();
  }
  RechargeManager::allowNextPurchase(productFamily);
  eventHub::emit(changed);
}
void GS2U_DailyPackageAwardRet(const msg::GS2U_DailyPackageAwardRet& reply) { refused(reply.m_err_code); }
const Handlers handlers{GS2U_DailyPackageRet, GS2U_DailyPackageAwardRet};

const EventHandler newDay{TimeManager::serverDayBegins, [] {
                            state->isFreeTaken = false;
                            state->dayBegan = timer::time();
                          }};
// Asks for the packs at the login and on each new day. Until the answer comes, the free gift seems to wait.
const EventHandler day{ServerValueManager::settled, [] {
                         if (gate.isOpen()) send(msg::U2GS_DailyPackageReq{}, quietly);
                       }};

const EventHandler paid{RechargeManager::dailyPackPaid, askForPacks};

const MainMenuEntry entry{{.name = "DayGiftBtn", .gate = gate, .red = isRed}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        if (gate.isOpen()) return DailyPacksPanel.Open(to.back);
                        say("AutoExport1866");
                        to.back();
                      }};

}  // namespace
static void openDailyPacks(Callback<> back) { DailyPacksPanel.Open(std::move(back)); }

}  // namespace DailyPacksManager

namespace DayGiftRechargeManager = DailyPacksManager;  // its name outside the layer
MODULE(
    "ui/DayGiftRechargePanel/DayGiftRechargeManager", DayGiftRechargeManager,
    knownAs("OpenDayGiftRechargePanel", openDailyPacks))

}  // namespace layer
