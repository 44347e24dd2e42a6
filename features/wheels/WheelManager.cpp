/*
 * Keeps what the server tells about the wheels of fortune and turns it into buttons, hub entries,
 * red dots, screens, prizes and shop offers. A list names the running wheels; the details of one
 * come in two messages, first the wheel and then the player's standing, joined through `toldLast`.
 * To open a wheel with a screen of its own, the visit is stored in `wanted`, the details are
 * requested, and the screen shows when both have arrived. Replies to draws and purchases ask for
 * the wheel again, so that the new standing comes by the same path.
 */
#include "features/wheels/WheelManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/promotions/ActivityConditions.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/PromotionHub.h"
#include "features/raffles/Raffle.h"
#include "features/wheels/TurnPrice.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Setup.h"
#include "screens/detours.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/gains/GotItems.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/DayMarks.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace WheelManager {
namespace {

// Slot machines have a function id of their own but share the switch of the other wheels.
constexpr Gate slotGate{.functionId = 109, .switchId = gate.switchId};

// A new list replaces only `running`, so `known` can still hold wheels that have ended. Whether a
// wheel runs has to be asked of `running`.
struct State {
  List<Wheel> running;
  struct Known {
    Wheel wheel;
    Standing standing;
  };
  std::map<int64_t, Known> known;
  int64_t toldLast = 0;  // the wheel told last: the next message about the player belongs to it
};
AccountState<State> state;
MapState<WheelVisit> wanted;  // the wheel for whose screen the player waits

// Types 5 to 7, lottery, pointsWheel and matrix: this relies on the order of the enum.
bool standsInHub(const Wheel& wheel) { return lottery <= wheel.m_type && wheel.m_type <= matrix; }
const Gate& gateOf(const Wheel& wheel) { return wheel.m_type == slotMachine ? slotGate : gate; }
// An end time of 0 means that the wheel has no end. At the end time itself it already counts as
// over.
bool isOver(const Wheel& wheel) { return wheel.m_endTime && double(wheel.m_endTime) <= timer::time(); }

template <class Is>
const Wheel* firstRunning(Is is) {
  // The pointer leads into `running` and is good only until the next list replaces that.
  for (const Wheel& wheel : state->running)
    if (!isOver(wheel) && is(wheel)) return &wheel;
  return nullptr;
}

void open(const Wheel& wheel, Callback<> back) {
  if (standsInHub(wheel))
    return PromotionCenterManager::openHub(wheel.m_teamType, wheel.m_id, std::move(back));
  if (wheel.m_type == fireworks)  // it turns on the page of an activity
    return PromotionCenterManager::openHub(wheel.m_teamType, 0, std::move(back));
  *wanted = {wheel.m_id, std::move(back)};
  // The visit is stored before this goes out, because the handlers of the answer look for it. If
  // the request fails, `wanted` is emptied before the way back is called, so that callback can
  // already start another visit.
  send(msg::U2GS_getRouletteInfo{wheel.m_id}, {.otherwise = [] { std::exchange(*wanted, {}).back(); }});
}
void show(const WheelVisit& visit) {
  // The type is read from the wheel's details, so these must have been stored before.
  if (wheel(visit.id).m_type == slotMachine) return SlotMachinePanel.Open(visit);
  WheelPanel.named(screenOf(visit.id)).Open(visit);
}

// Whether a prize is a share of the treasure bowl. Shares have no kind of their own: they are all prizes that
// are no item, equipment or currency.
bool isShare(const msg::RouletteReward& prize) {
  return prize.m_tp < PrizeKind::equipment || prize.m_tp > PrizeKind::currency;
}

// Red dots: once a day, until the player has looked, and while prizes wait in its store.

std::string openedMark(int64_t id) { return str(id, "openRotaryTime"); }
std::string hubMark(int64_t id) { return str("PCNew_Lottrey", id); }

bool isRed(const Wheel& wheel) {
  const bool hasStore = wheel.m_type != lottery && wheel.m_type != slotMachine;
  // The store is asked first, so waiting prizes keep the dot even if the player has looked today.
  // The marks below must be the same ones that markLookedAt() sets.
  if (hasStore && standing(wheel.m_id).m_itemCount > 0) return true;
  if (standsInHub(wheel)) return ServerValueManager::isNewDayFor(hubMark(wheel.m_id));
  return wheel.m_isRed || ServerValueManager::isNewDayOfMonth(openedMark(wheel.m_id));
}

// Ways to them

template <class Is>
List<MainMenuEntry::Button> buttons(Is is) {
  List<MainMenuEntry::Button> all;
  for (const Wheel& wheel : state->running)
    if (!isOver(wheel) && is(wheel))
      all.push_back(
          {.text = wheel.m_title,
           .icon = hubButtonIcon(wheel.m_pic_list),
           .red = isRed(wheel),
           .press =
               [id = wheel.m_id] {
                 // The button keeps only the id, as the list may have been replaced since it was
                 // made. The wheel is looked up again, and nothing happens if it has ended or its
                 // gate has closed.
                 if (auto wheel = runningWheel(id)) open(*wheel, {});
               },
           .effect = double(unseenWealthEnd(wheel.m_id)) > timer::time()});
  return all;
}
const MainMenuEntry wheelEntry{
    {.name = "RotaryBtn", .gate = gate, .area = MainMenuEntry::activities, .buttons = [] {
       return buttons([](const Wheel& wheel) {
         return !standsInHub(wheel) && wheel.m_type != slotMachine && wheel.m_type != fireworks;
       });
     }}};
const MainMenuEntry slotEntry{
    {.name = "SlotMachineBtn", .gate = slotGate, .area = MainMenuEntry::activities, .buttons = [] {
       return buttons([](const Wheel& wheel) { return wheel.m_type == slotMachine; });
     }}};

// Uses the same standsInHub() by which wheelEntry leaves wheels out, so none of them appears in
// both places.
List<PromotionHubEntry> hubEntries() {
  List<PromotionHubEntry> entries;
  if (!gate.isOpen()) return entries;
  for (const Wheel& wheel : state->running)
    if (standsInHub(wheel) && !isOver(wheel))
      entries.push_back(
          {.id = wheel.m_id,
           .group = wheel.m_teamType,
           .title = wheel.m_title,
           .groupName = wheel.m_title,
           .icon = wheel.m_pic_list.empty() ? "" : wheel.m_pic_list[0],
           .red = isRed(wheel),
           .page = &pageOf(wheel.m_type)});
  return entries;
}
const PromotionHubGuests guests{hubEntries};

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        constexpr int64_t withIcon = 1;
                        // p2 is the type that is wanted. With p1 = 1 a wheel without pictures is
                        // passed over; with another p1 the first running one of the type will do.
                        const Wheel* found = firstRunning([&](const Wheel& wheel) {
                          return wheel.m_type == to.p2 && (to.p1 != withIcon || !wheel.m_pic_list.empty());
                        });
                        if (found) return open(*found, to.back);
                        say("Jump_YYHD");
                        to.back();
                      }};

// Some entries of promotions ask players to turn a wheel, and lead them there.
template <Type type>
void leadTo(const WayBack& around) {
  // Asked before around.leave(), so that players aren't taken from their screen for a wheel that
  // doesn't run.
  if (!firstOfType(type)) return say("Jump_YYHD");
  leadOn(
      [&] {
        around.leave();
        WheelManager::open(type);
      },
      around.back);
}
const ConditionDestination turns[]{{47, leadTo<lottery>}, {48, leadTo<pointsWheel>}};

// The server

void GS2U_sendLookRoulette(const msg::GS2U_sendLookRoulette& list) {
  // The old list is needed for its red flags: for a wheel that was listed before, the old flag
  // replaces the new one, so a dot that markLookedAt() took away doesn't return with each list. A
  // wheel that is new to the list keeps the flag it came with.
  const List<Wheel> before = std::exchange(state->running, list.m_roulette_list);
  for (Wheel& wheel : state->running) {
    const auto known = lookUp(before, wheel.m_id, &Wheel::m_id);
    if (known) wheel.m_isRed = known->m_isRed;
    if (wheel.m_type == pointsWheel)  // its red dot needs to know what is left in its store
      send(msg::U2GS_getRouletteInfo{wheel.m_id}, quietly);
  }
  eventHub::emit(changed);
}

void GS2U_sendRouletteInfo(const msg::GS2U_sendRouletteInfo& info) {
  if (info.m_roulette_list.empty()) {  // it has ended meanwhile
    // An empty answer names no wheel, so the request tells which one was meant. Only if the player
    // waits for that very wheel are they told and sent back; answers to other requests are dropped
    // silently.
    const auto request = asked<msg::U2GS_getRouletteInfo>();
    if (!request || !wanted->id || wanted->id != request->m_id) return;
    say("RotaryNewText2");
    return std::exchange(*wanted, {}).back();
  }
  const Wheel& wheel = info.m_roulette_list[0];
  // Nothing is announced or opened yet, since the standing is still that of the previous answer,
  // or empty.
  state->known[wheel.m_id].wheel = wheel;
  state->toldLast = wheel.m_id;
}
// Completes the wheel that `toldLast` names, so this message has to follow the one with the wheel.
// Without a standing in it, or without such a wheel, nothing changes and `wanted` stays.
void GS2U_sendRouletteSaveInfo(const msg::GS2U_sendRouletteSaveInfo& info) {
  const auto known = state->known.find(state->toldLast);
  if (info.m_info_list.empty() || known == state->known.end()) return;
  auto& [id, entry] = *known;
  entry.standing = info.m_info_list[0];
  eventHub::emit(changed);
  // Wheel and standing are both stored now, so the screen can read them. `wanted` is emptied
  // first, so later answers for this wheel, such as the one after a turn, don't open the screen
  // again.
  if (wanted->id == id) show(std::exchange(*wanted, {}));
}

// False for the wheels of other features, and for one of ours that has ended.
bool isOurs(int64_t id) {
  return std::ranges::find(state->running, id, &Wheel::m_id) != state->running.end();
}
void GS2U_rouletteDrawResult(const msg::GS2U_rouletteDrawResult& reply) {
  const auto request = asked<msg::U2GS_rouletteDraw>();
  // The wheel's id comes from the request. Since refused() stands last, it isn't called for draws
  // that belong to other features.
  if (!request || !isOurs(request->m_id) || refused(reply.m_result)) return;
  const Wheel& turned = wheel(request->m_id);
  std::map<int64_t, int64_t> tenThousandths;  // of the prizes that are shares, by index
  for (const auto* prizes : {&turned.m_itemSp_list, &turned.m_itemCom_list})
    for (const msg::RouletteReward& prize : *prizes)
      if (isShare(prize)) tenThousandths.emplace(prize.m_index, prize.m_p2);
  List<BowlShare> shares;
  // The reply gives only indices, so the size of a share comes from the wheel. If prize 3 is a
  // share of 250 and is drawn with 0 times, {250, 1} is added: a drawn share counts at least once.
  for (const auto* drawn : {&reply.m_itemSp_list, &reply.m_itemCom_list})
    for (const msg::DrawnReward& reward : *drawn)
      if (auto won = lookUp(tenThousandths, reward.m_index))
        shares.push_back({*won, std::max<int64_t>(reward.m_times, 1)});
  if (!shares.empty()) showSharesAfterTurn(std::move(shares));
  // Nothing in the state has changed so far; the standing after the turn comes with this answer.
  askForWheel(request->m_id);
}

void GS2U_rouletteTakeRet(const msg::GS2U_rouletteTakeRet& reply) {
  if (refused(reply.m_err_code)) return;
  const auto all = exchanges(reply.m_id);
  // Finds nothing for a share of the bowl, as exchanges() leaves those out; then no gain is shown.
  const auto bought = lookUp(all, reply.m_index, &Exchange::index);
  if (reply.m_kind == store) {
    say("RotaryPanel_Taken", reply.m_num);
  } else if (bought) {
    ItemCellData item = bought->item;
    // An offer of 5 pieces taken 3 times shows 15. One with a number of 0 counts as a single piece
    // and shows 3.
    item.m_itemNum = math::product(std::max<int64_t>(item.m_itemNum, 1), reply.m_num);
    CommonNotice::showGained({std::move(item)});
  }
  askForWheel(reply.m_id);
}

const Handlers handlers{
    GS2U_sendLookRoulette, GS2U_sendRouletteInfo, GS2U_sendRouletteSaveInfo, GS2U_rouletteDrawResult,
    GS2U_rouletteTakeRet};

// For calls by name. Without an id it opens the first slot machine or lottery if `isSlot` is true, else the
// first wheel of another type.
void openFirst(int64_t id, bool isSlot, Callback<> back) {
  const Wheel* found = firstRunning([=](const Wheel& wheel) {
    // An id decides alone, whatever `isSlot` says. Without one, pointsWheel, matrix and fireworks
    // are the other types, so open() may lead to the hub.
    return id ? wheel.m_id == id : (wheel.m_type == slotMachine || wheel.m_type == lottery) == isSlot;
  });
  if (found) return open(*found, std::move(back));
  say("RotaryNewText2");
  back();
}
void openPanel(int64_t id, Callback<> back) { openFirst(id, false, std::move(back)); }
void openSlotPanel(int64_t id, Callback<> back) { openFirst(id, true, std::move(back)); }

}  // namespace

void askWheels() { send(msg::U2GS_getLookRoulette{}); }
void askForWheel(int64_t id) { send(msg::U2GS_getRouletteInfo{id}); }

LookupResult<Wheel> runningWheel(int64_t id) {
  // Unlike firstOfType(), this also wants the wheel's gate to be open.
  return firstRunning([=](const Wheel& wheel) { return wheel.m_id == id && gateOf(wheel).isOpen(); });
}
LookupResult<Wheel> firstOfType(int64_t type) {
  return firstRunning([=](const Wheel& wheel) { return wheel.m_type == type; });
}
// An unknown id gives a shared empty wheel, so callers need no check before they read its fields
// or walk its lists.
const Wheel& wheel(int64_t id) {
  static const Wheel nothing;
  auto known = lookUp(state->known, id);
  return known ? known->wheel : nothing;
}
const Standing& standing(int64_t id) {
  static const Standing nothing;
  auto known = lookUp(state->known, id);
  return known ? known->standing : nothing;
}
std::string screenOf(int64_t id) {
  const Wheel& found = wheel(id);
  if (found.m_type == slotMachine) return str(SlotMachinePanel.name);
  if (standsInHub(found)) return str(pageOf(found.m_type).name);
  const auto listed = lookUp(state->running, id, &Wheel::m_id);
  // The type came from the details, but the look comes from the list: the third entry of the
  // pictures, if there is one, ends the name. With "3" there it is rotaryPanel_3, with fewer than
  // three entries rotaryPanel_1.
  return str("rotaryPanel_", listed && listed->m_pic_list.size() > 2 ? listed->m_pic_list[2] : "1");
}
void markLookedAt(int64_t id) {
  const auto wheel = lookUp(state->running, id, &Wheel::m_id);
  if (!wheel) return;
  // Both the flag and the day's mark have to go, since outside the hub isRed() shows the dot for
  // either.
  wheel->m_isRed = 0;
  if (standsInHub(*wheel)) ServerValueManager::markToday(hubMark(id));
  else ServerValueManager::markDayOfMonth(openedMark(id));
}

void open(int64_t type, Callback<> back) {
  if (const auto wheel = firstOfType(type)) return open(*wheel, std::move(back));
  say("RotaryNewText2");
  back();
}
int64_t leftInStore(int64_t type) {
  const auto wheel = firstOfType(type);
  // Also 0 while the details of a running wheel haven't been told.
  return wheel ? standing(wheel->m_id).m_itemCount : 0;
}

// Prizes and prices

ItemCellData cellOf(const msg::RouletteReward& prize) {
  if (!isShare(prize))
    return prizeCell(prize.m_tp, prize.m_p1, prize.m_p2, prize.m_bind, prize.m_chara, prize.m_star);
  // The larger the share, the fuller the picture of the bowl.
  constexpr int64_t step = 500;
  const auto& pictures = ScriptCallHost::GetGlobalSetupTextParam2("ZhuanPan_JuBaoPen_ItemID");
  // Shares of 1 to 500 get the first picture, 501 to 1000 the second. Past the last picture the
  // item id becomes 0, and prizesOf() drops such a prize.
  const int64_t place = (prize.m_p2 - 1) / step;
  return {.m_itemId = !pictures.empty() && 0 <= place && place < pictures[0].size() ? pictures[0][place] : 0};
}

List<Prize> prizesOf(const Wheel& wheel) {
  List<Prize> prizes;
  // The places set the order, and each index is looked for in both prize lists. As prizes without
  // an item id are left out, the result can be shorter than the list of places; a drawn prize has
  // to be found by its `index`, not by its position.
  for (int64_t index : wheel.m_sit_list)
    for (const auto* rewards : {&wheel.m_itemSp_list, &wheel.m_itemCom_list})
      for (const msg::RouletteReward& reward : *rewards)
        if (reward.m_index == index)
          if (ItemCellData cell = cellOf(reward); cell.m_itemId)
            prizes.push_back({std::move(cell), reward.m_show_vfx == 1, index});
  return prizes;
}

std::string colouredPrice(int64_t itemId, int64_t count) {
  const bool enough = ItemBags::countOf(itemId) >= count;
  return str("<color=", enough ? "#00F000" : "#F00000", ">", count, "</color>");
}

// Turns

void spin(int64_t id, int64_t turns, const WayBack& around) {
  if (!runningWheel(id)) return say("YYHD_kfkh26");  // it has ended meanwhile
  // Reads the wheel anew at each call. unlessChanged() is given this function, not a price worked
  // out beforehand.
  auto price = [id] { return TurnPrice::of(wheel(id)); };
  auto turn = [id, turns] { send(msg::U2GS_rouletteDraw{id, turns}); };
  const Cost each = price().money.value_or(Cost());
  // The mark's name holds the wheel and its money price, so a player who wanted no more questions
  // is asked again when that price changes.
  price().pay(
      turns, {str("RotaryTickets", key(id, each.item, each.count))}, unlessChanged(price, turn), around);
}

// Its shop and its store

List<Exchange> exchanges(int64_t id) {
  List<Exchange> all;
  for (const auto& offer : wheel(id).m_changeInfo_list) {
    const auto& taken = standing(id).m_change_list;
    const auto mine =
        std::ranges::find_if(taken, [&](const auto& entry) { return entry.m_index == offer.m_index; });
    if (isShare(offer.m_item)) continue;
    // The discount is rounded to one decimal: 8500 gives 85 / 10 = 8.5 tenths, and 8546 gives the
    // same. A player who has no entry for the offer has taken 0.
    all.push_back(
        {.index = offer.m_index,
         .price = offer.m_integral,
         .item = cellOf(offer.m_item),
         .discount = std::round(double(offer.m_discount) / 100) / 10,
         .most = offer.m_changeTimes,
         .taken = mine == taken.end() ? 0 : mine->m_times,
         .isShared = offer.m_isServer == 1});
  }
  // Those that are left come first, and of these the shared ones. Those that
  // are gone follow in the opposite order.
  std::ranges::stable_sort(all, std::greater(), [](const Exchange& row) {
    // Index 3 ranks 997, or 10997 if shared; once gone, -997 or -10997. Sorted from high to low,
    // index 5 with -995 then stands before index 3 among the gone ones. This needs indices below
    // 1000, or the rank of an offer that is left would no longer be positive.
    const double rank = 1000 - double(row.index) + (row.isShared ? 10000 : 0);
    return row.isGone() ? -rank : rank;
  });
  return all;
}

bool takeFrom(int64_t id, Shelf shelf, int64_t index, int64_t count) {
  // With the gate closed nothing is sent. True means only that the request went out; what was
  // taken is shown when GS2U_rouletteTakeRet arrives.
  return gateOf(wheel(id)).isOpenOrSays() && send(msg::U2GS_rouletteTake{{id, shelf, index, count}});
}

}  // namespace WheelManager

namespace RotaryManager = WheelManager;  // its name outside the layer
// Callers outside use these names, so a function that is called otherwise here is listed with
// knownAs() under its outside name.
MODULE(
    "manager/RotaryManager", RotaryManager, knownAs("RequestLookRoulette", askWheels), openPanel,
    openSlotPanel, knownAs("AddCaiShenTime", bringGodOfWealth), knownAs("OpenGetRedBagPanel", openEnvelope))

}  // namespace layer
