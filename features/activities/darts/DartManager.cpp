/*
 * Holds the dart event as the server tells it, and works out prizes, shop offers, rebates and red
 * dots from it. openScreen() asks for the event and lets the panel open with the answer. The
 * handlers store each message in the account's state and mostly raise `changed`, so that screens
 * read it again. What is derived isn't stored but reckoned anew at each call.
 */
#include "features/activities/darts/DartManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DartManager {
namespace {

struct State {
  bool isThere = false;  // the server has told of an event
  msg::GS2U_sendDartsBaseInfo event;
  msg::GS2U_sendDartsSaveInfo standing;
  int64_t scene = 1;
};
AccountState<State> state;

const MainMenuEntry entry{
    {.name = "DartBtn",
     .area = MainMenuEntry::activities,
     .shows =
         [] {
           // An end time of 0 sets no limit: the entry then shows for as long as the event is
           // there.
           const int64_t end = event().m_showEndTime;
           return state->isThere && (!end || timer::time() < double(end));
         },
     .red = [] { return isRed(); },
     .press = [] { openScreen(); },
     .textKey = "AutoExport1444"}};

void askEvent(After after = {}) { send(msg::U2GS_getDartsInfo{dartEventId}, std::move(after)); }
// Without the panel there is no need to ask, since openScreen() does so before it opens.
const EventHandler nextDay{ServerValueManager::settled, [] {
                             if (DartPanel.isThere()) askEvent();
                           }};

}  // namespace

void openScreen(Callback<> back) { askEvent(DartPanel.onceAnswered(std::move(back))); }

const msg::GS2U_sendDartsBaseInfo& event() { return state->event; }
const msg::GS2U_sendDartsSaveInfo& standing() { return state->standing; }

// Returned by reference, so a caller can also set the scene, and the account's state keeps it.
int64_t& currentScene() { return state->scene; }

// The event's end is tested first, so the last evening counts as over rather than closed for
// today. Before the server has told of an event its end time is 0, which also gives `over` and
// keeps the red dots off.
Phase phase() {
  constexpr int64_t lastThrow = 85800;  // 23:50
  if (timer::time() >= double(event().m_endTime)) return over;
  return timer::timeOfDay() >= lastThrow ? closedToday : flying;
}

// What the event gives

List<DailyPrize> dailyPrizes() {
  // The texts are split by commas into days, and a day by bars into prizes: "a|b,c" gives a and b
  // on day 1, and c on day 2. Past the last day the texts and prizes of that day stay.
  const auto days = split(event().m_des, ",");
  const int64_t day = std::min(days.size(), event().m_curDay);
  const auto texts = day > 0 ? split(days[day - 1], "|") : List<std::string_view>();
  List<DailyPrize> all;
  for (const auto& shown : event().m_show_list) {
    if (shown.m_day != day) continue;
    // Counts only the prizes of this day, as the texts are matched to them by order. A prize
    // without a text gets an empty one.
    const int64_t place = all.size();
    all.push_back({shown.m_itemID, shown.m_flag == 1, place < texts.size() ? str(texts[place]) : ""});
  }
  if (all.size() > texts.size()) print("展示数据配置错误");
  return all;
}
int64_t pointsOfToday() {
  const auto& points = event().m_pointBase;
  // After the last listed day its points go on counting; before day 1 there are none.
  const int64_t day = std::min(points.size(), event().m_curDay);
  return day > 0 ? points[day - 1] : 0;
}

// The shop

int64_t ShopOffer::affordable() const {
  constexpr int64_t any = 999999;
  // The smaller of what the points buy and what the limit leaves: 100 points at a price of 30 buy
  // 3, but with 3 of 5 taken only 2 remain. A price or limit of 0 doesn't restrict.
  return std::min(price > 0 ? standing().m_cur_point / price : any, most ? most - taken : any);
}

List<ShopOffer> shopOffers() {
  List<ShopOffer> all;
  auto add = [&](const List<msg::DartsAward>& rewards, const List<msg::DartsCount>& counts) {
    for (const auto& reward : rewards) {
      constexpr int64_t item = 1;
      // Goods that the server sent no count for were not taken yet, so they get zeros.
      const auto& count = LookupResult(lookUp(counts, reward.m_index, &msg::DartsCount::m_index)).orEmpty();
      // For shared goods m_times counts what all players took and m_selfTimes the player's part.
      // For the others m_times is the player's own count.
      const bool isShared = reward.m_serverChangeTimes != 0;
      all.push_back(
          {.index = reward.m_index,
           .item = reward.m_type == item ? reward.m_param1 : CurrencyType::asItem(reward.m_param1),
           .count = reward.m_param2,
           .price = reward.m_integral,
           .most = reward.m_changeTimes,
           .taken = isShared ? count.m_selfTimes : count.m_times,
           .mostOfAll = reward.m_serverChangeTimes,
           .takenByAll = isShared ? count.m_times : 0});
    }
  };
  add(event().m_award_list, standing().m_self_list);
  add(event().m_cAward_list, standing().m_server_list);
  // Shared goods come first, then the others, each by index. Goods that can't be had any more come last, in
  // the opposite order.
  std::ranges::stable_sort(all, std::greater(), [](const ShopOffer& row) {
    // Shared goods with index 2 rank 10998, others with index 2 rank 998, and once sold out or
    // taken -10998 and -998. Indexes must stay below 1000, or goods still to be had would fall to
    // 0 or less.
    const int64_t rank = 1000 - row.index + (row.isShared() ? 10000 : 0);
    return row.isTaken() || row.isSoldOut() ? -rank : rank;
  });
  return all;
}

int64_t rebate() { return math::floor(math::share(standing().m_last_point, standing().m_day_percent)); }
List<msg::DartsTier> rebateTiers() {
  auto of = [](int64_t day) {
    List<msg::DartsTier> tiers;
    for (const auto& tier : event().m_return_list)
      if (tier.m_day == day) tiers.push_back(tier);
    return tiers;
  };
  const auto today = of(event().m_curDay);
  // Days without tiers of their own use those of the first rebate day.
  return today.empty() ? of(firstRebateDay) : today;
}

// Red dots

bool isRed(int64_t scene) {
  // An invitation is enough for a dot, even with no throws left. Otherwise the scene needs throws
  // and a ring below the last of its ring worths, or below 100 if it has none.
  if (phase() != flying) return false;
  if (invitationTo(scene)) return true;
  const auto played = playedOn(scene);
  if (!played || played->m_times <= 0) return false;
  const auto rings = ringWorths(scene);
  return played->m_ring < (rings.empty() ? 100 : rings.back());
}
bool isScoreRed() { return phase() == flying && standing().m_max_point > standing().m_get_point; }
bool isRebateRed() { return phase() == flying && rebate() > standing().m_dayPoint; }
// The menu entry's dot: it is lit if a scene, the score or the rebate has one.
bool isRed() {
  for (int64_t scene = 1; scene <= scenes; ++scene)
    if (isRed(scene)) return true;
  return isScoreRed() || isRebateRed();
}

// The server

namespace {

void noteTold() {
  state->isThere = true;
  eventHub::emit(changed);
}
void GS2U_sendDartsBaseInfo(const msg::GS2U_sendDartsBaseInfo& event) {
  // Must be read before the event is overwritten: an end time of 0 shows that none was stored.
  const bool isFirst = !state->event.m_endTime;
  state->event = event;
  if (isFirst) noteTold();  // later ones are followed by the player's standing, which does it
}
void GS2U_sendDartsSaveInfo(const msg::GS2U_sendDartsSaveInfo& standing) {
  // Without an event id the stored standing stays as it was, but isThere hides the menu entry.
  if (!standing.m_dartsID) {
    state->isThere = false;
    message::refuse();
    return say("DartPanel_NoEvent");
  }
  state->standing = standing;
  if (standing.m_max_point < 1)  // a new event: the device still keeps rings of an earlier one
    for (int64_t scene = 1; scene <= scenes; ++scene) PlayerPrefs::SetInt(ringKey(scene), 0);
  noteTold();
}
void GS2U_newInvitation(const msg::GS2U_newInvitation& news) {
  // Only the invitations are replaced; the rest of the standing still holds.
  state->standing.m_invite_list = news.m_invite_list;
  noteTold();
}
// Stores nothing of the message but passes it on whole to whoever listens for it.
void GS2U_sendDartsLookInfo(const msg::GS2U_sendDartsLookInfo& news) {
  state->isThere = true;
  eventHub::emit("GS2U_sendDartsLookInfo", Value::object(news));
}

const Handlers handlers{
    GS2U_sendDartsBaseInfo, GS2U_sendDartsSaveInfo, GS2U_newInvitation, GS2U_sendDartsLookInfo};

}  // namespace
}  // namespace DartManager

MODULE("manager/DartManager", DartManager, knownAs("openPanel", openScreen))

}  // namespace layer
