/*
 * Takes the use of an item from the player's tap to the request to the server, in two stages.
 * First a table of rules decides what using the item means, which may be a screen, a question, a
 * feature's own action or nothing. Uses that go on to useStack() then pass a second choice, where
 * the player may have to agree to a poor level, buy what is missing or pay a key before the
 * request is sent. The account's state keeps the last request and the counts of uses; the server's
 * messages fill these counts, and the questions and limits here read them.
 */
#include "shared/bag/ItemBags/use.h"

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "host/Buffs.h"
#include "host/GameSceneManager.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemUse.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growable.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/TimeManager.h"
#include "shared/synthesis/PieceSynthesisManager.h"

namespace layer {

using CommonNotice::askToConfirm;
using ScriptCallHost::phrase;

// Goes through useStack() and not straight to the server, so questions about level, free uses and
// keys still come.
void ItemUse::Used::useOne() const { ItemBags::useStack(stack.m_id, 1, 0, leave, back); }
void ItemUse::Used::use() const {
  if (stack.m_amount > 1)
    CommonNotice::BatchUseItemPanel.Open({.id = stack.m_id, .leave = leave, .back = back});
  else useOne();
}
// The player answers after this call has returned, so the callback holds its own copy.
void ItemUse::Used::ask(std::string text) const {
  askToConfirm(std::move(text), [used = *this] { used.useOne(); });
}
// Empty if the caller gave no way and the bag isn't open either.
Callback<> ItemUse::Used::wayOut() const { return leave ? leave : ItemBags::wayFromBag().leave; }

namespace ItemBags {
namespace {

struct State {
  // isUsing turns true when a request is sent and stays so until endUse(). Meanwhile red dots are
  // refreshed a second after a change of the bags instead of in the next frame.
  UseRequest last;
  std::map<int64_t, int64_t> uses;       // by item
  std::map<int64_t, int64_t> usesToday;  // by group (DailyCDType); a new day of the server clears them
};
AccountState<State> state;

// Overwrites the ids that are named and leaves the others alone, so a message with the full list
// must clear the map first. Negative counts become 0.
void put(std::map<int64_t, int64_t>& counts, const auto& latest) {
  for (auto [id, count] : latest) counts[id] = std::max<int64_t>(count, 0);
}
void GS2U_ItemUseInfoUpdate_netcallback(const msg::GS2U_ItemUseInfoUpdate& news) {
  put(state->uses, news.m_use_info);
}
// The full list: an item that isn't in it must lose its old count, hence the clearing before
// put().
void GS2U_ItemUseInfoSync_netcallback(const msg::GS2U_ItemUseInfoSync& news) {
  state->uses.clear();
  put(state->uses, news.m_use_info);
}
void GS2U_ItemCdInfoUpdate_netcallback(const msg::GS2U_ItemCdInfoUpdate& news) {
  put(state->usesToday, news.m_cd_info);
  eventHub::emit(itemsChanged);  // screens show how many can still be used
}
void GS2U_ItemCdInfoSync_netcallback(const msg::GS2U_ItemCdInfoSync& news) {
  state->usesToday.clear();
  put(state->usesToday, news.m_cd_info);
  eventHub::emit(itemsChanged);
}

int64_t at(const std::map<int64_t, int64_t>& counts, int64_t id) { return valueAt(counts, id); }

using Used = ItemUse::Used;

void tryDailyPackage(const Used&) { say("dynamic_no"); }

void chooseFromChest(const Used& used) {
  UseSelectChestPanel.Open({used.stack.m_id, used.stack.m_cfg_id, used.stack.m_amount});
}

// The first button has an empty callback, so a refusal uses nothing.
List<ConfirmQuestion::Button> cancelOrUse(
    Callback<> use, std::string_view cancelImage = "Atlas00/H00_btn_da03") {
  return {{phrase("CANCEL"), {}, std::string(cancelImage)}, {phrase("SURE"), use, "Atlas00/H00_btn_da02"}};
}

// Asks only if the new time and what is left would exceed the limit; reaching it exactly is fine.
// Two cards of 3600 s with 1000 s left make 8200 s, so a limit of 8200 raises no question and one
// of 8000 does.
void askForOfflineTime(int64_t itemId, int64_t count, Callback<> use) {
  const int64_t seconds = math::product(ScriptCallHost::GetItemUseParam1(itemId), count);
  const int64_t then = math::sum(seconds, ServerValueManager::info().offlineSecondsLeft);
  if (ScriptCallHost::GetGlobalSetupParam("Hook_OffTimeLimit") >= then) return use();
  CommonNotice::confirm(
      {.title = phrase("Elitist_copy5"), .content = phrase("AutoExport455"), .buttons = cancelOrUse(use)});
}

void askFirst(const Used& used) {  // the screen that asks how many to use calls askBeforeUse() itself
  if (used.stack.m_amount > 1) return used.use();
  askBeforeUse(used.stack.m_cfg_id, 1, [used] { used.useOne(); });
}

// The first ItemUse that a feature has declared for the item, by its use type, its type or its detailed type.
template <auto fits>
const ItemUse* findUse(const Used& used) {
  // Definitions without a use function are passed over, so callers can call it on the result
  // without testing it. If several fit, the first in ItemUse::all() wins.
  for (const ItemUse* use : ItemUse::all())
    if (use->definition.use && fits(use->definition, used.item)) return use;
  return nullptr;
}
bool byUseType(const ItemUse::Definition& definition, const ItemRow& item) {
  return contains(definition.useTypes, item.UseType);
}
// The first test keeps a definition that names no item type from fitting an item whose own type is
// 0.
bool byItemType(const ItemUse::Definition& definition, const ItemRow& item) {
  return definition.itemType && definition.itemType == item.ItemType;
}
bool byDetailedType(const ItemUse::Definition& definition, const ItemRow& item) {
  return definition.detailedType && definition.detailedType == item.DetailedType;
}

// If askIfOwned() answers true, it has taken over and nothing is used here. A use that a feature
// declared by use type has to be looked up here as well, because the rule for givers comes before
// the one for declared use types and would otherwise hide it.
void activate(const Used& used) {
  const auto& [stack, item, leave, back] = used;
  if (CommonNotice::askIfOwned(stack.m_id, stack.m_cfg_id, {leave, back})) return;
  if (auto feature = findUse<byUseType>(used)) return feature->definition.use(used);
  used.useOne();
}

// Opens the screen that shows what a card makes grow. It is used there if the player agrees.
void openCard(const Used& used) {
  // Each half is filled in on its own, so a caller can give its own leave and still return to the
  // bag.
  WayBack way = wayFromBag();
  CommonUI::GrowthCardPanel.Open(
      {.card = ItemDisplay::cell(used.stack),
       .leave = used.leave ? used.leave : way.leave,
       .back = used.back ? used.back : way.back});
}

// True if one of the listed types matches. Each instance is a plain function, so the table of
// rules can hold its address.
template <int64_t... types>
bool hasUseType(const Used& used) {
  return ((used.item.UseType == types) || ...);
}
template <int64_t... ids>
bool isItem(const Used& used) {
  return ((used.stack.m_cfg_id == ids) || ...);
}
void doNothing(const Used&) {}
// Both are plain function pointers so that the table can be constexpr; lambdas in it therefore
// can't capture and must take all they need from Used.
struct Rule {
  bool (*fits)(const Used&);
  void (*use)(const Used&);
};
// The use looks the definition up again and doesn't test the result, so it may be called only
// after fits() was true for the same item. In the table, declared detailed types come before the
// general rules for buffs, givers and cards, while declared item types and use types come after
// them.
template <auto fits>
constexpr Rule asDeclared{
    [](const Used& used) { return findUse<fits>(used) != nullptr; },
    [](const Used& used) { findUse<fits>(used)->definition.use(used); }};

// The first rule that fits says what the item does. An item without one is simply used.
constexpr Rule rules[] = {
    {isItem<102001022>, tryDailyPackage},
    {hasUseType<UseType::chest, UseType::otherChest>, chooseFromChest},
    asDeclared<byDetailedType>,
    {[](const Used& used) {
       // Both types and a filled UseParam4 are needed. Such an item is caught here to do nothing;
       // without this rule it would go on to the rules below or be used.
       const ItemRow& item = used.item;
       return item.ItemType == ItemType::usable && item.DetailedType == 14 && !item.UseParam4.empty();
     },
     doNothing},
    {hasUseType<14>, doNothing},
    {isItem<102008003, 102008004>, doNothing},  // cards for a new name are used on the screens for that
    {[](const Used& used) {
       return used.item.DetailedType == 32 && used.item.UseType == UseType::registration;
     },
     [](const Used& used) { CommonNotice::ContactNumbersPanel.Open(used.stack.m_id); }},
    {hasUseType<UseType::buff, UseType::offlineTime>, askFirst},
    {[](const Used& used) { return !Growable::ofGiver(used.item.UseType).givers.empty(); }, activate},
    {[](const Used& used) { return Growable::ofCard(used.item.UseType).cards != 0; }, openCard},
    asDeclared<byItemType>,
    asDeclared<byUseType>,
    {[](const Used& used) { return PieceSynthesisManager::canSynthesize(used.stack.m_cfg_id); },
     [](const Used& used) {
       PieceSynthesisManager::PieceSynthesisPanel.Open({used.stack.m_cfg_id, used.leave, used.back});
     }},
};

// A request to use items of a stack. It may wait until the player has agreed to what that costs.
struct Request {
  // id is the stack and itemId the kind of item. param goes to the server as the caller gave it.
  int64_t id, itemId, count, param;
  Callback<> leave, back;

  // Goes through useNow(), so the request is also recorded as the last use.
  void send() const { useNow(id, count, param, ScriptCallHost::GetItemBagType(itemId)); }
  // Captures a copy, since the Request that is asked about is usually gone when the player
  // answers.
  auto asCallback() const {
    return [request = *this] { request.send(); };
  }
  // Must be called while the bag is still open, before another screen takes over: wayFromBag()
  // gives nothing once it is closed. A way that the caller gave is kept.
  Request withWay() const {
    if (leave && back) return *this;
    WayBack way = wayFromBag();
    return {id, itemId, count, param, leave ? leave : way.leave, back ? back : way.back};
  }
};

// The best level is one below UseParam1: with 300 the item is used at once from level 299 on, and
// at 298 the player is asked first.
void useAtBestLevel(const Request& request, const ItemRow& item) {
  int64_t best = item.UseParam1 - 1;
  if (PlayerInfo::myLevel() >= best) return request.send();
  const bool isTold = !ScriptCallHost::GetStringByName("BestLevelUseItem").empty();
  CommonNotice::confirm(
      {.content = phrase(isTold ? "BestLevelUseItem" : "{0}级使用最划算,确定现在使用？", best),
       .buttons = cancelOrUse(request.asCallback())});
}

// Some uses are free; each further one takes one of another item. The player is
// offered those that are missing.
void useWhatIsFreeFirst(const Request& request, const ItemRow& item) {
  // With 3 free uses of which 1 is spent, 5 wanted and 1 of the other item in the bag, 2 are free
  // and 5 - 2 - 1 = 2 are missing. More uses than free ones leave 0, not a negative number.
  int64_t free = std::max<int64_t>(item.UseParam2 - timesUsed(request.itemId), 0);
  int64_t missing = request.count - free - countOf(item.UseParam3);
  if (missing <= 0) return request.send();
  Request all = request.withWay();
  auto use = [request, missing](int64_t bought) {
    // In the example above, buying 1 of the 2 missing sends a request for 4, and buying both sends
    // all 5. Buying more than was missing doesn't raise the count.
    Request some = request;  // as many as can be paid for: the player may have bought fewer than are missing
    some.count -= std::max<int64_t>(math::difference(missing, bought), 0);
    // If nothing was free, held or bought, no request goes out.
    if (some.count > 0) some.send();
  };
  ShopManager::openQuickPurchase(
      item.UseParam3, {.bought = use, .way = {all.leave, all.back}, .first = missing});
}

void openWithKey(const Request& request, const ItemRow& item) {
  // UseParam2 is the item to pay with and UseParam3 how many of it one box takes: 5 boxes at 2
  // each cost 10.
  const Cost cost{item.UseParam2, math::product(item.UseParam3, request.count)};
  // The colour only shows whether the player has enough. The question comes in both cases, and
  // after consent pay() gets the request as its callback.
  auto colour = cost.enough() ? Markup::inBrightGreen : Markup::inBrightRed;
  CommonNotice::confirm(
      {.title = phrase("RW68"),
       .content = phrase("AutoExport960", cost.item, colour(cost.count)),
       .buttons = {{phrase("CANCEL")}, {phrase("SURE"), [cost, all = request.withWay()] {
                                          pay(cost, "", all.asCallback(), {all.leave, all.back});
                                        }}}});
}

// Clears the daily counts at once, without waiting for a message with new ones. The counts by item
// in uses aren't daily and stay.
const EventHandler newDay{TimeManager::serverDayBegins, [] {
                            state->usesToday.clear();
                            eventHub::emit(itemsChanged);
                          }};

constexpr std::string_view artifactsScreen = "PlayerMainPanel_ArtiEquip";

}  // namespace

const Handlers useHandlers{
    GS2U_ItemUseInfoUpdate_netcallback, GS2U_ItemUseInfoSync_netcallback, GS2U_ItemCdInfoUpdate_netcallback,
    GS2U_ItemCdInfoSync_netcallback};

// Closes just the screens that are open. This is the leave half of the way that wayFromBag()
// gives.
void hidePlayerScreens() {
  for (auto screen : {BagMainPanel.name, artifactsScreen})
    if (ScriptCallHost::UIIsOpenByName(screen)) detours::close(screen);
}
// Empty if the bag isn't open, so that a use begun elsewhere neither closes nor opens the bag.
WayBack wayFromBag() {
  if (!BagMainPanel.isOpen()) return {};
  return {hidePlayerScreens, [] { BagMainPanel.Open(); }};
}

void useItem(const BagItemRecord& stack, Callback<> leave, Callback<> back) {
  auto item = ItemData.Get(stack.m_cfg_id);
  const Used used{stack, item.orEmpty(), leave, back};
  // The level is tested before the rules, so an item above the player's level gets this notice
  // even if its rule does nothing.
  if (PlayerInfo::myLevel() < used.item.Level) return say("Useitem_Grade");
  for (const Rule& rule : rules)
    if (rule.fits(used)) return rule.use(used);
  // No rule fits: a single item goes to useStack(), while for a larger stack the player is asked
  // how many to use.
  used.use();
}

// Takes an id and not a stack because time may have passed on a screen in between; if the stack
// has gone by then, nothing happens.
void useStack(int64_t id, int64_t count, int64_t param, Callback<> leave, Callback<> back) {
  auto stack = findStack(id);
  if (!stack) return;
  const Request request{id, stack->m_cfg_id, count, param, leave, back};
  const ItemRow& item = ItemData.Get(request.itemId).orEmpty();
  // The detailed type is tested before the use type, so a box with one of these two detailed types
  // isn't asked about a key.
  if (item.DetailedType == bestLevel) useAtBestLevel(request, item);
  else if (item.DetailedType == freeUses) useWhatIsFreeFirst(request, item);
  else if (item.UseType == UseType::box || item.UseType == UseType::dailyBox) openWithKey(request, item);
  else request.send();
}

// Skips the questions and the search for the stack, so the caller has to know the bag.
void useUnasked(int64_t id, int64_t count, int64_t param, int64_t bag) {
  if (!send(
          msg::U2GS_UseItem{.m_itemDBID = id, .m_itemCount = count, .m_param = param, .m_bag_id = bag}, each))
    return;
  // Only these two are set; the count and the earlier uses in last remain those of the last
  // useNow().
  state->last.level = PlayerInfo::myLevel();
  state->last.isUsing = true;
}
// False means that nothing was sent, and the record of the last use is then left as it was.
bool useNow(int64_t id, int64_t count, int64_t param, int64_t bag) {
  if (!send(msg::U2GS_UseItem{.m_itemDBID = id, .m_itemCount = count, .m_param = param, .m_bag_id = bag}))
    return false;
  auto stack = findStack(id);
  // Keeps the level and the number of uses as they stood when the request went out, so that they
  // can be compared with those after the answer. If the stack isn't found, the earlier uses are
  // put down as 0.
  state->last = {count, PlayerInfo::myLevel(), stack ? timesUsed(stack->m_cfg_id) : 0, true};
  return true;
}

// use is called at once if no question is needed, later if the player agrees, and not at all if
// the player refuses.
void askBeforeUse(int64_t itemId, int64_t count, Callback<> use) {
  const int64_t type = ScriptCallHost::GetItemUseType(itemId);
  if (type == UseType::buff) askForBuff(itemId, count, std::move(use));
  else if (type == UseType::offlineTime) askForOfflineTime(itemId, count, std::move(use));
  else use();
}
void askForBuff(int64_t itemId, int64_t count, Callback<> use) {
  using LocalPlayer::CanTake;
  const int64_t buffId = ScriptCallHost::GetItemUseParam1(itemId);
  const CanTake answer = LocalPlayer::CheckAdd(buffId);
  if (answer == CanTake::asksFirst) return askToConfirm(phrase("AutoExport452"), use);
  // Only a buff that would replace another needs the comparison below; for the answers left over,
  // the item is used without a question.
  if (answer != CanTake::replaces && answer != CanTake::replacesToo) return use();
  auto old = LocalPlayer::GetReplaceBuff(buffId);
  // The question names both buffs and their times, so without the old buff or one of the two rows
  // it can't be put, and the item isn't used.
  if (!old) return;
  auto now = BuffBaseData.Get(buffId), before = BuffBaseData.Get(old->m_buffId);
  if (!now || !before) return;
  // TimePara is in milliseconds and hoursInWords() is given seconds: two items of 1800000 ms make
  // 3600 s. The old buff's m_lifeTime is passed on without conversion.
  const double seconds = double(math::product(now->TimePara[0], count)) / 1000;
  CommonNotice::confirm(
      {.content = phrase(
           "BuffChange", phrase(now->Name), timer::hoursInWords(seconds), phrase(before->Name),
           timer::hoursInWords(double(old->m_lifeTime))),
       .buttons = cancelOrUse(use, "Atlas00/H00_btn_da02")});
}

const UseRequest& lastUse() { return state->last; }
// The other fields stay, so the last use can still be read after it has ended.
void endUse() { state->last.isUsing = false; }

int64_t timesUsed(int64_t itemId) { return at(state->uses, itemId); }
// Empty means no daily limit, while 0 means that today's uses are spent. Items with the same
// DailyCDType share one count: with a limit of 5 and 3 uses in the group, 2 are left for this
// item, whichever of them was used.
std::optional<int64_t> usesLeftToday(int64_t itemId) {
  auto item = ItemData.Get(itemId);
  if (!item || item->DailyCDType == 0 || item->DailyCDCount == 0) return {};
  return std::max<int64_t>(item->DailyCDCount - at(state->usesToday, item->DailyCDType), 0);
}

}  // namespace ItemBags
}  // namespace layer
