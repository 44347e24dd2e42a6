/*
 * Keeps the gifts that are sold for a limited time, and decides which of them show, when the menu
 * button appears and when the screen may open. The server's messages fill `state->all`, and
 * `changed` tells the screens. Whether a gift shows is worked out from the clock at each call, so
 * `all` also holds gifts whose time hasn't come or is over. Opening the screen marks the offers as
 * seen, which hides the button until a new one comes.
 */
#include "features/recharge/LimitedGiftsManager.h"

#include <set>

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace LimitedGiftsManager {
namespace {

constexpr Gate gate{.functionId = 243, .switchId = 32};

struct State {
  List<msg::TimeLimitGift> all;  // also those that don't show yet; without those that were bought
  // Offers that the player has seen, as (gift, time of the offer). The button shows again for a new offer.
  std::set<std::pair<int64_t, int64_t>> looked;
};
AccountState<State> state;

// The time is part of the key, so the same gift offered again later counts as new.
std::pair<int64_t, int64_t> offerOf(const msg::TimeLimitGift& gift) {
  return {gift.m_giftID, gift.m_triTime};
}

void redraw() { eventHub::emit(changed); }

// A gift that the server tells again replaces the known one.
void addGifts(const List<msg::TimeLimitGift>& gifts) {
  for (const auto& gift : gifts) {
    auto known = lookUp(state->all, gift.m_giftID, &msg::TimeLimitGift::m_giftID);
    if (!known) state->all.push_back(gift);
    else *known = gift;
  }
  redraw();
}

void GS2U_AllTimeLimitGiftRet(const msg::GS2U_AllTimeLimitGiftRet& all) {
  if (all.m_infoList.empty()) return;  // the known gifts stay
  // The full list replaces the old one, so gifts that it lacks are dropped; an update only adds or
  // overwrites.
  state->all.clear();
  addGifts(all.m_infoList);
}
void GS2U_TimeLimitGiftUpdate(const msg::GS2U_TimeLimitGiftUpdate& news) { addGifts(news.m_infoList); }
void GS2U_BuyTimeLimitGiftRet(const msg::GS2U_BuyTimeLimitGiftRet& reply) {
  if (refused(reply.m_result)) return;
  erase_if(state->all, [&](const auto& gift) { return gift.m_giftID == reply.m_giftID; });
  redraw();
}
const Handlers handlers{GS2U_AllTimeLimitGiftRet, GS2U_TimeLimitGiftUpdate, GS2U_BuyTimeLimitGiftRet};

void askForGifts() {
  if (gate.isOpen()) send(msg::U2GS_GetAllTimeLimitGift{});
}
// The gifts are asked for at three moments: when the server's values have settled after login,
// when this function opens, and when the switches change while no gift is known. `askForGifts`
// sends nothing while the gate is closed.
const EventHandler login{ServerValueManager::settled, askForGifts};
const EventHandler opened{GuideManager::opened, [](const Value& function) {
                            if (function == Value(gate.functionId)) askForGifts();
                          }};
const EventHandler switches{ServerSwitchManager::changed, [] {
                              if (state->all.empty()) askForGifts();
                            }};

// Both ends count. An offer made at 1000 with a delay of 60 and an end of 5000 shows from 1060 to
// 5000. A gift without a table row is treated as having no delay.
bool isShown(const msg::TimeLimitGift& gift) {
  const int64_t delay = TimeLimitGiftData.Get(gift.m_giftID).orEmpty().Delay;
  return double(gift.m_triTime) + double(delay) <= timer::time() && timer::time() <= double(gift.m_endTime);
}
bool isNew(const msg::TimeLimitGift& gift) { return isShown(gift) && !state->looked.contains(offerOf(gift)); }

const MainMenuEntry entry{
    {.name = "LimitGiftBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return std::ranges::any_of(state->all, isNew) && secondsLeft() > 0; },
     .red = [] { return state->looked.empty(); },
     .says = [] { return durationText("HH:mm:ss", secondsLeft()); }}};
const JumpTarget jump{
    {gate.functionId},
    [](const JumpRequest& to) { openGifts(to.back, to.back); },
    [] { return gate.isOpen() && !gifts().empty(); }};

}  // namespace

List<msg::TimeLimitGift> gifts() {
  List<msg::TimeLimitGift> shown;
  std::ranges::copy_if(state->all, std::back_inserter(shown), isShown);
  // The sort is stable, so gifts with the same end keep their order in `all` and don't change
  // places between two draws.
  std::ranges::stable_sort(shown, {}, &msg::TimeLimitGift::m_endTime);
  return shown;
}
double secondsLeft() {
  std::optional<int64_t> end;
  // The first shown gift sets `end`, later ones can only lower it: ends at 500 and 300, read at
  // time 100, give 200.
  for (const auto& gift : state->all)
    if (isShown(gift)) end = std::min(end.value_or(gift.m_endTime), gift.m_endTime);
  return end ? double(*end) - timer::time() : 0;
}

void buy(const msg::TimeLimitGift& gift, const WayBack& way) {
  pay({gift.m_coinType, gift.m_price}, "LimitPanel_Short",
      unlessChanged(
          [gift] { return contains(gifts(), gift); },
          [id = gift.m_giftID] { send(msg::U2GS_BuyTimeLimitGift{id}); }),
      way);
}

void openGifts(Callback<> closed, Callback<> notOpened) {
  if (!gate.isOpen() || gifts().empty()) return notOpened();
  // Marked before the screen opens, and just for gifts that show now; one that is still delayed
  // can bring the button back later.
  for (const auto& gift : gifts()) state->looked.insert(offerOf(gift));
  LimitedGiftsPanel.Open(std::move(closed));
}

}  // namespace LimitedGiftsManager

namespace LimitManager = LimitedGiftsManager;  // its name outside the layer
MODULE("manager/LimitManager", LimitManager, knownAs("TryOpenTimeLimitGiftPanel", openGifts))

}  // namespace layer
