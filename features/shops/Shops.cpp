#include "features/shops/Shops.h"

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "features/guild/GuildManager.h"
#include "features/shops/Requirements.h"
#include "host/Texts.h"
#include "shared/buying/ShopIndex.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ShopManager {
namespace {

constexpr Gate gate{.functionId = 70};
constexpr int64_t pagedShopType = 1;  // the type of the shops on the screen's pages

struct State {
  std::map<int64_t, int64_t> timesTaken;  // how often the player has taken part, by activity
  std::set<int64_t> canBuy;               // the shops where there is something to buy, as the server tells
  bool vipRose = false;                   // the VIP level is higher than at the last look at the gifts
};
AccountState<State> state;

// What the server tells

void GS2U_ShopBuyNotify(const msg::GS2U_ShopBuyNotify& news) {
  if (news.m_canBuy == 1) state->canBuy.insert(news.m_shopID);
  else state->canBuy.erase(news.m_shopID);
  eventHub::emit(offersChanged);
}
void GS2U_LogTimesSync(const msg::GS2U_LogTimesSync& news) {
  for (const auto& log : news.m_list) state->timesTaken[log.m_type] = log.m_times;
  eventHub::emit(offersChanged);  // some goods can only be bought by those who have taken part often enough
}
const Handlers handlers{GS2U_ShopBuyNotify, GS2U_LogTimesSync};

const EventHandler vip{ServerValueManager::vipHigher, [] {
                         state->vipRose = true;
                         eventHub::emit(offersChanged);
                       }};

// Who may enter. Each lockOf gives the reason why the player may not (it can be an empty text), or nothing.

std::optional<std::string> lockOf(int64_t kind, int64_t value) {
  enum { ofFunction = 1, ofLevel, ofGuild };
  switch (kind) {
    case ofFunction:
      if (!value || !GuideManager::isLocked(value)) return {};
      return GuideManager::lockText(value);
    case ofLevel:
      if (PlayerInfo::myLevel() >= value) return {};
      return phrase("等级达到{0}级", value);
    case ofGuild:
      if (PlayerInfo::isInGuild()) return {};
      return phrase("Barbecue_Start_Timetext3");
  }
  return "";
}

// The reason of the group's first condition that isn't met. A group without conditions lets nobody in.
std::optional<std::string> lockOf(const List<List<int64_t>>& conditions, int64_t group) {
  bool isThere = false;
  for (const auto& [ofGroup, kind, value] : rowsOf<3>(conditions)) {
    if (ofGroup != group) continue;
    isThere = true;
    if (auto lock = lockOf(kind, value)) return lock;
  }
  if (isThere) return {};
  return "";
}

int64_t firstShop() {
  auto pages = pagesShown();
  return pages.empty() ? 0 : shopsOn(pages[0])[0];
}

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        const int64_t shop = to.p1 ? to.p1 : firstShop();
                        if (shop) openShop(shop, to.back, to.itemId);
                        else to.refuse();
                      }};
const MainMenuEntry entry{
    {.name = "ShopBtn",
     .gate = gate,
     .shows = [] { return firstShop() != 0; },
     .red =
         [] {
           return std::ranges::any_of(
               pagesShown(), [](int64_t page) { return std::ranges::any_of(shopsOn(page), isRed); });
         }}};

}  // namespace

int64_t timesTaken(int64_t activity) { return valueAt(state->timesTaken, activity); }

// A shop opens if all conditions of its first group are met, or all of its second one. If not, the player
// reads of the first group.
std::optional<std::string> whyLocked(int64_t shopId) {
  if (GuideManager::isLocked(gate.functionId)) return GuideManager::lockText(gate.functionId);
  const auto& conditions = rowOf(shopId).orEmpty().OpenCondition;
  if (conditions.empty()) return {};
  auto lock = lockOf(conditions, 1);
  return lock && lockOf(conditions, 2) ? lock : std::nullopt;
}
bool mayEnterShop(int64_t shopId) { return !whyLocked(shopId); }
bool mayEnterShopOrSays(int64_t shopId) {
  auto lock = whyLocked(shopId);
  if (lock) CommonNotice::floatText(lock->empty() ? phrase("AutoExport613") : *lock);
  return !lock;
}

List<int64_t> shopsOn(int64_t page) {
  List<int64_t> shown;
  const auto& pages = ConfigIndex::shops().shopsByType.at(pagedShopType);
  if (auto shops = lookUp(pages, page))
    for (int64_t shopId : *shops)
      if (!whyLocked(shopId)) shown.push_back(shopId);
  return shown;
}
List<int64_t> pagesShown() {
  List<int64_t> shown;
  for (const auto& [page, shops] : ConfigIndex::shops().shopsByType.at(pagedShopType))
    if (!shopsOn(page).empty()) shown.push_back(page);
  return shown;
}

// The mark that the player has looked at a shop of gifts today, for its red dot; "": other shops have none.
static std::string_view dayMark(int64_t shopId) {
  return shopId == giftShop ? "VipGiftDayRedTag" : shopId == weeklyGiftShop ? "WeekGiftsDayRedTag" : "";
}
bool isRed(int64_t shopId) {
  if (shopId == giftShop && state->vipRose) return true;
  const auto mark = dayMark(shopId);
  return state->canBuy.contains(shopId) && (mark.empty() || ServerValueManager::isNewDayFor(mark));
}
void markLookedAt(int64_t shopId) {
  if (shopId == giftShop) state->vipRose = false;
  if (shopId == guildShop) GuildManager::lookAtShop();
  if (auto mark = dayMark(shopId); !mark.empty()) ServerValueManager::markToday(mark);
}

void openShop(int64_t shopId, Callback<> back, int64_t soughtItem) {
  if (shopId == guildShop && !PlayerInfo::isInGuild()) return GuildManager::openGuildOrList(back);
  if (!mayEnterShopOrSays(shopId)) return back();
  openUnchecked(shopId, back, soughtItem);
}
void openShopFrom(int64_t shopId, const WayBack& way) {
  if (mayEnterShopOrSays(shopId)) openUnchecked(shopId, {}, 0, way);
}
void openUnchecked(int64_t shopId, Callback<> back, int64_t soughtItem, const WayBack& way) {
  auto show = [=](const Stock& stock) {
    if (rowOf(stock.shopId).orEmpty().Type != pagedShopType) {
      say("AutoExport613");
      return back();
    }
    way.leave();
    ShopMainPanel.Open({stock, way.back ? way.back : back, soughtItem});
  };
  askForStock(shopId, show, back);
}

void askWhetherSoldOut(int64_t shopId, int64_t goodsId, Callback<bool> tell) {
  if (!mayEnterShopOrSays(shopId)) return;
  askForStock(shopId, [=](const Stock& stock) {
    const auto goods = lookUp(stock.goods, goodsId, &msg::ShopGoodsRecord::m_shopDataID);
    tell(!goods || (goods->m_limitType != noLimit && leftToBuy(*goods) <= 0));
  });
}

namespace byName {
static void OpenShopManager(int64_t shopId, Callback<> back, bool onlyAsks) {
  if (!onlyAsks) openShop(shopId, back);
  else if (mayEnterShopOrSays(shopId)) askForStock(shopId, {});
}
static bool CheckShopShowByShopId(int64_t shopId, bool tells) {
  return tells ? mayEnterShopOrSays(shopId) : mayEnterShop(shopId);
}
// Returns whether the player may enter, and if not, why.
static std::pair<bool, std::string> CheckShopIdShowReturnLockStr(int64_t shopId) {
  const auto why = whyLocked(shopId);
  return {!why, why.value_or("")};
}
}  // namespace byName
}  // namespace ShopManager

MODULE(
    "manager/ShopManager", ShopManager, byName::OpenShopManager, byName::CheckShopShowByShopId,
    byName::CheckShopIdShowReturnLockStr, knownAs("bShopGoodsBought", askWhetherSoldOut))

}  // namespace layer
