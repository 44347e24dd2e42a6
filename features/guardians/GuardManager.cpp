/*
 * Holds the player's guardians as the server last listed them and combines them with the config
 * tables to tell which guardian stands for each type, what it costs to activate, renew, advance or
 * awaken it, and which buttons turn red. An action first picks its costs, then passes through a
 * buying or paying step whose callback sends the request. The replies mostly announce success by
 * messages, while the owned guardians change only when a new list arrives. The red marks and the
 * actions read the same cost functions, so a change to one of those shows up in both.
 */
#include "features/guardians/GuardManager.h"

#include <cmath>
#include <set>

#include "config/ItemCodes.h"
#include "core/Call.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/growth/GrownKind.h"
#include "features/growth/Growth/Raise.h"
#include "features/guides/GuideManager.h"
#include "features/items/GetItemWayManger.h"
#include "features/items/PushItemManager.h"
#include "features/items/PushedKind.h"
#include "features/items/UseItemJump.h"
#include "features/menu/MainMenuEntry.h"
#include "features/player/DayMarks.h"
#include "features/player/PlayerInfo.h"
#include "features/ways/JumpTarget.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/ShopManager.h"
#include "schema/Skill.h"
#include "screens/gates.h"
#include "shared/buying/FunctionGates.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/CW.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

using ScriptCallHost::String;

namespace GuardManager {
namespace {

constexpr int64_t advanceFunction = 220, awakenFunction = 365;
constexpr int64_t totalRecharge = 1200000, dailyRecharge = 1200003;  // guardians that recharging brings
// These numbers must match the reasons that offers tells apart at the end: 2 keeps the guardian as
// it is, 4 keeps it only while IsExpirePushByID still holds.
enum PushReason : int64_t { ranOutNow = 2, ranOut = 4 };

struct State {
  std::map<int64_t, msg::Guard> owned;
  // A key stays here after the guardian has run out, which is how an expired one is told from one
  // never had.
  std::map<int64_t, bool> had;  // false once the player was told that it ran out
  std::set<int64_t> seen;       // that the player has looked at
};
AccountState<State> state;

// An id without a row reads from an empty row, so callers needn't check the id first.
int64_t typeOf(int64_t id) { return GuardBaseNewData.Get(id).orEmpty().Type; }
std::string nameOf(int64_t id) { return String(GuardBaseNewData.Get(id).orEmpty().NameText); }
bool isOpen() { return gate.isOpen(); }
Found<EquipGhostNewRow> row(int64_t id) { return EquipGhostNewData.Get(id); }

// One guardian for each type, by the type.
std::map<int64_t, int64_t> types() {
  std::map<int64_t, int64_t> types;
  // An active guardian overwrites the entry while an inactive one only fills a gap. So the last
  // active row of a type wins, or else its first row: with rows A inactive, B active and C active
  // the result is C, with none active it is A. ofType makes the same choice and has to stay in
  // step.
  for (const auto& guard : GuardBaseNewData.rows())
    if (HaveActiveGuard(guard.ID)) types[guard.Type] = guard.ID;
    else types.emplace(guard.Type, guard.ID);
  return types;
}

const MainMenuEntry entry{
    {.name = "GuardBtn", .gate = gate, .red = IsRedEvery, .press = [] { OpenGuardMainPanel(); }}};
// The two detailed types are the same ones that offers accepts as guardian items.
const GrownKind kind{
    {.number = ArrivedPanelEnum::Guardian,
     .figure = Pattern::guard,
     .items = {
         {.type = ItemType::usable, .detailedType = 40, .isFigure = true},
         {.type = ItemType::usable, .detailedType = 41, .isFigure = true}}}};
void tell() { iochandler::onmsg(changed); }
void push(int64_t id, PushReason reason) {
  PushItemManager::AddGuardPush(id, reason);
  PushItemManager::ChangePushUIState(0);
}

void GS2U_sendGuardList(const msg::GS2U_sendGuardList& all) {
  // The list is complete, so guardians missing from it must vanish. The had map is kept, since it
  // remembers them.
  state->owned.clear();
  for (const auto& guard : all.m_guard_list) state->owned[guard.m_guard_id] = guard;
  for (int64_t id : all.m_get_guard_list) {
    // emplace leaves an existing entry alone, so a false from an earlier list survives and the
    // expiry isn't pushed again each time a list comes. It has to run before IsExpirePushByID,
    // which asks whether the guardian is in this map. The reference lets the assignment below
    // change the stored value.
    bool& isNews = state->had.emplace(id, true).first->second;
    if (isNews && IsExpirePushByID(id)) {
      push(id, ranOut);
      isNews = false;
    }
  }
  tell();
  iochandler::onmsg(redraws);
}
void GS2U_activeGuardResult(const msg::GS2U_activeGuardResult& reply) {
  if (!succeeded(reply.m_result, "激活成功", "*yangchengjihuo")) return;
  // Being true again, the entry lets the next expiry of this guardian be told once more.
  state->had[reply.m_guard_id] = true;
  iochandler::onmsg("checkTuJianTaskActTarget", reply.m_guard_id);
  iochandler::onmsg(PushItemManager::showFirst);
  tell();
  iochandler::onmsg(celebrates);
}
void GS2U_renewGuard(const msg::GS2U_renewGuard& reply) {
  // Group 0 is what KeepForGood sends in place of a group of costs.
  const bool isForGood = !reply.m_cost_group_id;
  if (!succeeded(reply.m_result, isForGood ? std::string_view() : "SHXGText038")) return;
  if (!isForGood) iochandler::onmsg(PushItemManager::showFirst);
  tell();
  iochandler::onmsg(celebrates);
}
void GS2U_equipGuardResult(const msg::GS2U_equipGuardResult& reply) {
  if (succeeded(reply.m_result, reply.m_guard_id ? "SHXGText045" : "SHXGText049")) tell();
}
void GS2U_awakenGuard(const msg::GS2U_awakenGuard& reply) {
  if (succeeded(reply.m_result, "觉醒成功！", "*yangchengjuexin")) tell();
}
void GS2U_guardExpirePush(const msg::GS2U_guardExpirePush& news) {
  push(news.m_guard_id, ranOutNow);
  tell();
}

const Handlers handlers{GS2U_sendGuardList,    GS2U_activeGuardResult, GS2U_renewGuard,
                        GS2U_equipGuardResult, GS2U_awakenGuard,       GS2U_guardExpirePush};

// This is true for an empty list too, so callers must rule that out where no costs means not
// possible.
bool all(const List<Cost>& costs) { return std::ranges::all_of(costs, &Cost::enough); }
bool isRenewalDue(int64_t id) {
  const auto guard = GetGuardData(id);
  // A time of 0 belongs to a guardian that doesn't run out. isDue alone would call it due, because
  // 0 minus the present time lies far below any threshold.
  return guard && guard->m_time && isDue(id);
}
// Greets the player in the city with what runs out.
void MainCityGuardHint() {
  if (state->owned.empty() && !IsHadEreGuard()) return;
  // All types are checked for a due renewal before any is checked for expiry, and the return ends
  // both loops, so the player hears one hint at most.
  for (const auto& [text, is] : {std::pair{"Shouhu30", &isRenewalDue}, {"Shouhu31", &IsExpirePushByID}})
    for (const auto& [type, id] : types())
      if (is(id)) return say(text, nameOf(id));
}
void RecommendGuard(int64_t) {}  // of a map: the player chooses

}  // namespace

void SendGetGuardList() { send(msg::U2GS_getGuardList{}); }
// Until the reply to this request comes, owned is empty and the guardians count as not listed.
static const Hears login{PlayerInfo::known, SendGetGuardList};

Found<msg::Guard> GetGuardData(int64_t id) {
  // The result is built from a pointer into owned, which the next list clears, so use it at once
  // and don't keep it across messages.
  auto found = state->owned.find(id);
  return found == state->owned.end() ? nullptr : &found->second;
}
int64_t ofType(int64_t type) {
  // Gives 0 for a type without rows. Comparing the result with an id is how the checks below let
  // one guardian speak for its whole type.
  int64_t first = 0, active = 0;
  for (const auto& guard : GuardBaseNewData.rows()) {
    if (guard.Type != type) continue;
    if (!first) first = guard.ID;
    if (HaveActiveGuard(guard.ID)) active = guard.ID;
  }
  return active ? active : first;
}
bool HaveGuardByType(int64_t type) { return HaveActiveGuard(ofType(type)); }
bool IsHadGuard(int64_t id) { return state->had.contains(id); }
bool IsHadEreGuard() { return !state->had.empty(); }
List<int64_t> sortList() {
  List<int64_t> ids;
  for (const auto& [type, id] : types()) ids.push_back(id);
  // Pairs compare the worn guardian first, then the active ones, and the stable sort keeps the
  // order of types among equals. With type 1 inactive, 2 active, 3 worn and 4 active, the order is
  // 3, 2, 4, 1.
  std::ranges::stable_sort(ids, std::greater(), [](int64_t id) {
    return std::pair(id == PlayerInfo::me().guardID, HaveActiveGuard(id));
  });
  return ids;
}

// ---- costs ----

Choice ActiveItem(int64_t id) {
  // The activation items are alternatives, and the first one held in full is enough. The result
  // has at most one cost: held, or the one to show when none is, or nothing at all. Callers rely
  // on this when they read costs[0] after checking isHeld or emptiness.
  const auto& guard = row(id).orEmpty();
  for (const Cost& cost : allCosts(guard.ActivationItem))
    if (cost.enough()) return {{cost}, 0, true};
  if (guard.ActivationItem.empty()) return {};  // it isn't called with items
  return {firstCost(guard.ActivationShow)};
}
Choice RenewData(int64_t id) {
  const auto& guard = row(id).orEmpty();
  // The costs of one group are needed together, the groups are alternatives. The lowest group held
  // in full wins. Failing that, the lowest group in almost is shown, and then the one named by
  // CoinShow. If group 1 lacks its main cost and group 2 has its main cost but lacks the other,
  // group 2 is returned with isHeld unset.
  std::map<int64_t, Choice> groups;
  std::set<int64_t> almost;  // all of the first kind is there
  for (const auto& entry : guard.CoinCost) {
    // An entry holds the group, the kind of cost and then the cost itself from index 2 on, so a
    // shorter one can't be read.
    if (entry.size() < 4) continue;
    const Cost cost = flatCost(entry, 2);
    Choice& group = groups[entry[0]];
    group.group = entry[0];
    group.costs.push_back(cost);
    constexpr int64_t main = 1;
    if (entry[1] == main && cost.enough()) almost.insert(entry[0]);
    else if (entry[1] == main) almost.erase(entry[0]);
  }
  for (auto& [number, group] : groups)
    if (all(group.costs)) {
      group.isHeld = true;
      return group;
    }
  // Indexing creates an empty choice if the group doesn't exist, and callers take its empty costs
  // as no renewal.
  return groups[almost.empty() ? guard.CoinShow : *almost.begin()];
}
List<Cost> advanceCost(int64_t id) { return allCosts(row(id).orEmpty().AdvancedItem); }
// True from the moment the time left is down to the threshold, and also after the end: with a
// threshold of 100, a guardian ending 80 from now is due. A time of 0 counts as due as well, so a
// test for not due also shuts out guardians without an end.
bool isDue(int64_t id) {
  const auto guard = GetGuardData(id);
  return guard &&
         double(guard->m_time) - timer::time() <= double(ScriptCallHost::GetGlobalSetupParam("Guard2"));
}

// ---- what the player does ----

void SendEquipGuard(int64_t id) { send(msg::U2GS_equipGuard{id}, awaiting<msg::GS2U_equipGuardResult>); }
// Changes to the first active guardian of another type. If there is none, the dialog names the
// first inactive one of another type and leads to its page. With nothing worn the loop skips every
// type, so the general text is used.
void SwichGuard() {
  const int64_t worn = PlayerInfo::me().guardID;
  int64_t other = worn;
  for (const auto& [type, id] : types()) {
    if (!worn || type == typeOf(worn)) continue;
    if (HaveActiveGuard(id)) return SendEquipGuard(id);
    if (other == worn) other = id;
  }
  const auto text =
      worn ? String("shouhu_piaozi2", CW::WPZ(GuardBaseNewData.Get(other).orEmpty().Character, nameOf(other)))
           : String("shouhu_piaozi1");
  CommonNotice::Confirm(
      {.m_title = String("AstrolabeText59"),
       .m_content = text,
       .m_btns = {
           {String("CANCEL"), {}, "Atlas00/H00_btn_da02"},
           {String("Shouhu29"), [type = typeOf(other)](bool) { JumpPage({}, type); }}}});
}

// Two of them also come with recharging, which is offered first. True: it was.
static bool offersRecharge(int64_t id, const WayBack& around, std::string_view button) {
  // When neither recharge applies, or its feature reports that it isn't on offer, text stays null
  // and the caller goes on to the usual purchase. On true the caller must stop, as the dialog
  // already offers the way on.
  const WayBack way = leavingAll(around);
  auto open = [&](const char* function) { return callFeature(function).truth(); };
  const char* text = nullptr;
  Callback<> go;
  if (id == totalRecharge && open("TotalRechargeManager.ShowTotalRechargeBtn") &&
      !callFeature("TotalRechargeManager.GetLevelReward", {1}).truth()) {
    text = "AutoExport1948";
    go = [way] { callFeature("TotalRechargeManager.OpenTotalRechargePanel", {asValue(way.back)}); };
  } else if (id == dailyRecharge && open("FirstOrDayRechargeManager.CheckContinuousChargeBtnHide")) {
    text = "AutoExport1950";
    go = [way] { callFeature("FirstOrDayRechargeManager.OpenPanel", {3, asValue(way.back)}); };
  }
  if (!text) return false;
  CommonNotice::Confirm(
      {.m_title = String("AutoExport1947"),
       .m_content = String(text),
       .m_itemId = id,
       .m_btns = {
           {String("CANCEL"), {}, "Atlas00/H00_btn_da02"},
           {String("Yingqin_text102"),
            [=](bool) {
              // The present screens are left before the recharge panel opens, and way.back goes
              // along to that panel for the return.
              way.leave();
              go();
            },
            std::string(button)}}});
  return true;
}

static void buy(const List<Cost>& costs, const Callback<>& bought, const WayBack& way) {
  List<ItemCellData> needs;
  for (const Cost& cost : costs) needs.push_back({.m_itemId = cost.item, .m_itemNum = cost.count});
  CommonNotice::ShowBuyWithItem(needs, bought, way.leave, way.back);
}

static const Screen<CommonNotice::BuyWithItemShowInfo> GuardBuyWithItem{
    .path = CommonNotice::BuyWithItem.path,
    .name = "GuardBuyWithItem",
    .chain = 1000,
    .layer = 3,
    .later = true};

// Where two shops sell what is missing, both offers stand side by side, and the first says how much it saves.
static void buyInEither(
    const Cost& cost, const ItemShortcutShopRow& shops, const Callback<>& bought, const WayBack& way) {
  if (cost.enough()) return bought();
  // Only the shortfall is priced and bought: needing 10 and holding 4 asks the shops for 6. The
  // check above keeps this number positive.
  const ShopManager::Counts missing{{cost.item, cost.count - cost.held()}};
  // The prices come later, so everything is captured by value. The parameters are references that
  // may be gone by then.
  auto offer = [=](const ShopManager::Offers& offers) {
    const auto first = offers.find({shops.ShopId, cost.item}),
               second = offers.find({shops.ShopIdTwo, cost.item});
    // This lambda runs at once and may use references, but the buy callback inside it outlives the
    // dialog's setup and needs copies.
    auto button = [&](const auto& offer, std::string_view textKey, std::string image) {
      const auto& [shopAndItem, price] = offer;
      const Cost sum{CurrencyType::asItem(price.cType), price.allCost};
      auto buy = [=, shop = shopAndItem.first](bool) {
        auto paid = [=] { ShopManager::OpenQuickBuyMoreNShopId(missing, bought, way.leave, way.back, shop); };
        pay(sum, "道具不足", paid, way.leave, way.back);
      };
      return ConfirmShowInfo::Button{
          str(String(textKey), " ", ScriptCallHost::GetItemName(sum.item), " ",
              CommonNotice::GetColorText(str(sum.count), !sum.enough())),
          buy, std::move(image)};
    };
    List<ConfirmShowInfo::Button> buttons;
    if (first != offers.end()) buttons.push_back(button(*first, "SHGM_text1", "Atlas00/H00_btn_da02"));
    if (first != offers.end() && second != offers.end()) {
      // The rate is given in tenths of the second price, with one decimal: 30 against 40 gives
      // 0.75, rounded to 75 hundredths, shown as 7.5. The first shop's button is buttons[0],
      // because it was pushed just before.
      const auto cost1 = double(first->second.allCost), cost2 = double(second->second.allCost);
      if (cost1 < cost2)
        buttons[0].m_text += str(" ", String("SHGM_text3", std::round(cost1 / cost2 * 100) / 10));
    }
    if (second != offers.end()) buttons.push_back(button(*second, "SHGM_text2", "Atlas00/H00_btn_da03"));
    GuardBuyWithItem.Open(
        {.m_title = String("AutoExport1279"),
         .m_content = String("AutoExport1280"),
         .m_alignment = 7,
         .m_btns = buttons,
         .m_isShowQuite = true,
         .m_itemList = {{.m_itemId = cost.item, .m_itemNum = cost.count}}});
  };
  ShopManager::GetShopGoodsAllMsgByNoShopId(
      missing, offer, [=] { GetItemWayManger::show(cost.item, way.leave, way.back); });
}

// Until the list tells what has become of a guardian, nobody pays for it once more.
template <class Reply>
constexpr Awaited itsList = awaiting<Reply, msg::GS2U_sendGuardList>;

void SendActiveGuard(int64_t id, Callback<> leave, Callback<> back) {
  // The choice is made once and its item is captured, so the request names the same item that the
  // dialog asked for.
  const Choice choice = ActiveItem(id);
  const WayBack way{std::move(leave), std::move(back)};
  if (choice.costs.empty() || (!choice.isHeld && offersRecharge(id, way, "Atlas00/H00_btn_da03"))) return;
  Callback<> ask = [id, item = choice.costs[0].item] {
    sendOnce(msg::U2GS_activeGuard{id, item}, itsList<msg::GS2U_activeGuardResult>);
  };
  const auto shops = ItemShortcutShopData.Get(id);
  // Passing a single cost loses nothing, since ActiveItem never returns more than one.
  if (shops && shops->ShopIdTwo) buyInEither(choice.costs[0], *shops, ask, way);
  else buy(choice.costs, ask, way);
}
void SendRenewGuardMsg(int64_t id, Callback<> leave, Callback<> back) {
  const Choice choice = RenewData(id);
  const WayBack way{std::move(leave), std::move(back)};
  if (choice.costs.empty() || (!choice.isHeld && offersRecharge(id, way, "Atlas00/H00_btn_da01"))) return;
  buy(
      choice.costs,
      [id, group = choice.group] {
        sendOnce(msg::U2GS_renewGuard{id, group}, itsList<msg::GS2U_renewGuard>);
      },
      way);
}
void Advance(int64_t id, Callback<> leave, Callback<> back) {
  const auto costs = advanceCost(id);
  // Advancing is sent as an activation of the target guardian, paid with the advance item, and so
  // is answered by GS2U_activeGuardResult.
  const int64_t target = row(id).orEmpty().AdvancedTarget;
  if (!target || costs.empty()) return;
  buy(costs,
      [target, item = costs[0].item] {
        sendOnce(msg::U2GS_activeGuard{target, item}, itsList<msg::GS2U_activeGuardResult>);
      },
      {std::move(leave), std::move(back)});
}

List<Cost> foreverCost(int64_t id) {
  const auto guard = GetGuardData(id);
  const auto unlocked = GuardUnlockData.Get(typeOf(id));
  // Nothing is offered for a guardian that isn't owned, that already has no end, or whose type has
  // no price for it.
  if (!guard || !guard->m_time || !unlocked || unlocked->ForeverCost.empty()) return {};
  return allCosts({unlocked->ForeverCost});
}
void KeepForGood(int64_t id, Callback<> leave, Callback<> back) {
  constexpr int64_t forGood = 0;  // in place of a group of costs
  const auto costs = foreverCost(id);
  if (costs.empty()) return;
  pay(
      costs[0], "Shouhu13",
      [id] {
        sendOnce(msg::U2GS_renewGuard{id, forGood}, itsList<msg::GS2U_renewGuard>);
      },
      std::move(leave), std::move(back));
}

Raise nextAwakening(int64_t id) {
  if (GuideManager::IsLock(awakenFunction)) return {};
  const auto guard = GetGuardData(id);
  // A guardian that isn't owned reads its level from an empty record. The highest level comes from
  // the rows of its type, and the costs from the row one above the present level: at level 2 of 5,
  // that is row 3. At the top, or without such a row, the costs stay empty and allowed isn't set.
  Raise next{.level = guard.orEmpty().m_awaken_level};
  for (const auto& row : GuardAwakenData.rows())
    if (row.Type == typeOf(id)) next.most = std::max(next.most, row.AwLevel);
  const auto row = GuardAwakenData.Get(key(typeOf(id), next.level + 1));
  if (next.isFull() || !row) return next;
  next.costs = allCosts(row->AwakenConsume);
  next.allowed = guard && !next.costs.empty();
  return next;
}
void awaken(int64_t id) { sendOnce(msg::U2GS_awakenGuard{id}, awaiting<msg::GS2U_awakenGuard>); }
PropertyList awakened(int64_t id, int64_t level) {
  PropertyList all;
  all.addRows(GuardAwakenData.Get(key(typeOf(id), level)).orEmpty().AttriAwaken);
  return all;
}

// ---- what can be done ----

int64_t IsActivePush(int64_t itemOrGuard) {
  // Accepts either an item or a guardian and returns the guardian to activate, or 0. If one item
  // fits several types, the last type wins.
  int64_t found = 0;
  for (const auto& [type, id] : types()) {
    if (HaveActiveGuard(id)) continue;
    const Choice choice = ActiveItem(id);
    if (choice.isHeld && (choice.costs[0].item == itemOrGuard || id == itemOrGuard)) found = id;
  }
  return found;
}
bool IsExpirePushByID(int64_t id) {
  const auto guard = row(id);
  // A guardian that could be called again at once isn't reported as expired. The comparison with
  // ofType also drops one whose type is now served by another active guardian.
  return IsHadGuard(id) && guard && !guard->ActivationItem.empty() && !HaveActiveGuard(id) &&
         !ActiveItem(id).isHeld && ofType(typeOf(id)) == id;
}
static bool canAdvance(int64_t id) {
  const auto costs = advanceCost(id);
  // Without the check for emptiness, a guardian with no advance costs would pass, as all accepts
  // an empty list.
  return !costs.empty() && !GuideManager::IsLock(advanceFunction) && all(costs);
}
bool IsOperationEvery(int64_t id) {
  if (!isOpen() || !row(id)) return false;
  const auto guard = GetGuardData(id);
  // There is one possible action for each state: activate if not owned, none if it has no end,
  // renew if due, otherwise advance.
  if (!guard) return ActiveItem(id).isHeld;
  if (!guard->m_time) return false;
  return isDue(id) ? RenewData(id).isHeld : canAdvance(id);
}
static std::string advanceMark(int64_t id) { return str("GuardAdvancePanelLoginRed", typeOf(id)); }
bool ActiveOneRed(int64_t id) {
  // Red shows once a day even if the player can't pay, as a reminder. After seenAdvance it stays
  // only while the costs are held.
  return !GuideManager::IsLock(advanceFunction) && HaveActiveGuard(id) && !isDue(id) &&
         !advanceCost(id).empty() && (VariantDataSetInfo::IsOneNewDay(advanceMark(id)) || canAdvance(id));
}
void seenAdvance(int64_t id) {
  VariantDataSetInfo::SetDayVariableAsOld(advanceMark(id));
  iochandler::onmsg(redraws);
}
bool AwakeUpAble(int64_t id) { return nextAwakening(id).can(); }
bool IsRedEvery() {
  if (!isOpen()) return false;
  // Only the guardian that stands for its type counts, so a lower one already replaced can't keep
  // the button red.
  return std::ranges::any_of(GuardBaseNewData.rows(), [](const auto& guard) {
    return (IsOperationEvery(guard.ID) || ActiveOneRed(guard.ID) || AwakeUpAble(guard.ID)) &&
           ofType(guard.Type) == guard.ID;
  });
}

bool GuardGuideRed(int64_t id) { return !HaveActiveGuard(id) && !state->seen.contains(id); }
void SelectGuard(int64_t id) { state->seen.insert(id); }

// ---- the demon square ----

int64_t GetDemonGuardEquipState() {
  constexpr int64_t experience = 1;
  const int64_t id = ofType(experience);
  // 0 means that no guardian of this type is active, or that the active one has no case below.
  if (!HaveActiveGuard(id)) return 0;
  if (id == totalRecharge) return !Gate{advanceFunction, 186}.isOpen() ? 2 : 3;
  return id == 1200001 ? 4 : id == 1200002 ? 5 : 0;
}
double GetGuardExpAddition(int64_t id) {
  // An id of 0 stands for the guardian of type 1. The skill is a pair: which table to look in,
  // then the row there.
  const auto skill = row(id ? id : ofType(1)).orEmpty().Skill;
  if (skill.size() < 2) return 0;
  constexpr int64_t isSkill = 1, experience = 301;
  const auto parameters = skill[0] == isSkill ? SkillBaseData.Get(skill[1]).orEmpty().AttrPara
                                              : SkillCorrData.Get(skill[1]).orEmpty().AttrPara;
  for (const auto& parameter : parameters)
    if (parameter.size() >= 2 && parameter[0] == experience) return double(parameter[1]) / 10000;
  return 0;
}

// ---- screens ----

std::string TransTimeToString(double seconds) {
  // Minutes are rounded up before the unit is chosen, so 3541 seconds already count as 60 minutes
  // and show as 1 hour. Hours run up to 48, then days follow. The second taken off makes 7201
  // seconds show as 2 hours and not 3.
  const int64_t minutes = math::ceil(seconds / 60);
  if (minutes <= 0) return String("Shouhu21");
  if (minutes < 60) return String("Shouhu22", minutes);
  if (minutes < 2880) return String("Shouhu23", math::ceil((seconds - 1) / 3600));
  return String("Shouhu24", math::ceil((seconds - 1) / 86400));
}

Screen<GuardAsked> screenOf(GuardAsked::Kind kind) {
  // Indexed by kind, so the order must follow GuardAsked::Kind.
  constexpr std::string_view names[] = {
      "GuardRenewalPanel", "GuardExpirePanel", "GuardAdvancePanel", "GuardForeverPanel"};
  return {
      .path = "ui/GuardPanel/GuardAskedPanel", .name = names[kind], .chain = 133, .layer = 1, .later = true};
}
void OpenGuardMainPanel(Callback<> back, int64_t id, int64_t page) {
  if (!gate.isOpen()) {
    if (!GuideManager::IsLock(gate.functionId)) say("AutoExport613");
    else CommonNotice::bFunctionOpen(gate.functionId);  // says when it opens
    return back();
  }
  if (!back) back = cameFrom(GuardMainPanel.name);  // from another guardian
  // Callers pass these pages as plain numbers: callGuardian sends 1, and offers sends 1 or 4.
  enum Page : int64_t { next = 1, renewal, nextOfAny, expired };
  // Page 3 without a guardian takes the top of sortList, which is the worn one if there is one.
  if (page == nextOfAny && !id)
    if (const auto all = sortList(); !all.empty()) id = all[0];
  auto ask = [id](GuardAsked::Kind kind, Callback<> back = {}) {
    screenOf(kind).Open({kind, id, std::move(back)});
  };
  // A page whose conditions no longer hold falls through to the main panel. back is moved only on
  // a path that returns, so it is still whole when the main panel takes it.
  if (page == expired && IsHadGuard(id) && !ActiveItem(id).costs.empty())
    return ask(GuardAsked::ranOut, std::move(back));
  if (page == renewal && isRenewalDue(id) && !RenewData(id).costs.empty())
    return ask(GuardAsked::renewal, std::move(back));
  GuardMainPanel.Open({id, std::move(back)});
  // The advance panel opens over the main one and gets no back, which the main panel already
  // holds. Page 1 skips it for a guardian that is due, page 3 doesn't.
  if ((page == nextOfAny || (page == next && !isDue(id))) && HaveActiveGuard(id) &&
      row(id).orEmpty().AdvancedTarget)
    ask(GuardAsked::advance);
}
void JumpPage(Callback<> back, int64_t type, int64_t page) {
  OpenGuardMainPanel(std::move(back), ofType(type), page);
}

// p1 is a guardian type, not an id, and p2 is the page; JumpPage turns the type into the guardian
// that stands for it.
const JumpTarget jumps[]{
    {{gate.functionId}, [](const Jumped& to) { JumpPage(to.back, to.p1, to.p2); }},
    {{awakenFunction}, [](const Jumped& to) { JumpPage(to.back); }},
};

void callGuardian(const UseItemJump::Use& use) {
  const int64_t page = use.place(0);
  // The item's id is looked up directly as a guardian id, and an item that isn't a guardian goes
  // the same way as place 1.
  auto guardian = GuardBaseNewData.Get(use.item.ID);
  if (page == 2) use.jump(159);
  else if (page == 1 || !guardian) use.jump(160);
  else {
    use.leave();
    JumpPage(use.back, guardian->Type, 1);
  }
}
const UseItemJump::UsedHere callings{
    10, 0, [](const UseItemJump::Use& use) { return use.hasPlace(0); }, callGuardian};

const PushedKind offers{
    {.type = PushedKind::PushType::Guard,
     .is = [](const ItemRow& item) { return item.DetailedType == 40 || item.DetailedType == 41; },
     .meant =
         [](int64_t id, int64_t reason) {
           // meant returns the guardian to offer, or 0 to drop the push. The last two reasons
           // check the present state again, so an offer that has become pointless falls away.
           enum : int64_t { firstEver = 1, always, canBeActivated, ranOut };
           constexpr int64_t renewing = 1200100;
           switch (reason) {
             case firstEver: return IsHadEreGuard() ? id : 0;
             case always: return id;
             // This one guardian isn't offered until the player has had the total recharge
             // guardian.
             case canBeActivated: return id == renewing && !IsHadGuard(totalRecharge) ? 0 : IsActivePush(id);
             case ranOut: return IsExpirePushByID(id) ? id : 0;
             default: return int64_t{0};
           }
         },
     .verb = "PushItemPanel_Go",
     .use =
         [](const PushedKind::Push& push) {
           // The page numbers are those of OpenGuardMainPanel, and ranOut here is the PushReason
           // from the top.
           enum Page : int64_t { guardians = 1, expired = 4 };
           OpenGuardMainPanel({}, push.meant, push.reason == ranOut ? expired : guardians);
         },
     .turn = -1}};

}  // namespace GuardManager

MODULE(
    "manager/GuardManager", GuardManager, SendGetGuardList, MainCityGuardHint, RecommendGuard, JumpPage,
    OpenGuardMainPanel, HaveGuardByType, IsHadEreGuard, IsHadGuard, IsActivePush, IsExpirePushByID)
