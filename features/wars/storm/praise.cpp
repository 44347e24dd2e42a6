/*
 * Keeps the statues, their comments and their history for the account, and sends the player's
 * ratings. The ask functions send requests, and the handlers at the end put the replies into the
 * state that the panels read by reference. Counts, comments and history announce themselves with
 * praiseChanged. The player's own rating isn't in this state: it comes from the day's server
 * value, which praiseOf decodes.
 */
#include "features/wars/storm/StormCityManager.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "schema/ServerValueManager.h"
#include "shared/menu/MapSpot.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/ServerValue.h"

// The statues of the storm city, and what the players think of them.
namespace layer::StormCityManager {
namespace {

constexpr ServerValue praises{valueOfToday, 15};

struct State {
  List<Statue> statues;
  msg::GS2U_dragon_city_statue_history_info history;
  std::map<int64_t, List<msg::FlyingText>> texts;  // by manor
};
AccountState<State> state;

}  // namespace

const List<Statue>& allStatues() { return state->statues; }
// With opensPraise the panel opens as the follow-up to the reply, so that it finds the statues
// filled in.
void askStatues(bool opensPraise) {
  After shown;
  if (opensPraise) shown.then = [] { openStatues(); };
  send(msg::U2GS_dragon_city_statue_info{}, shown);
}

// The server's value has two bits for each statue, from bit 1 on: praised, and disapproved.
Praise praiseOf(int64_t manor) {
  const int64_t number = manor - firstManor;
  // Guards the shift below, which would be undefined for a negative count. For the second manor
  // the number is 1 and the shift 3, so a value of 8 reads as praised and 16 as disapproved.
  if (number < 0 || number >= statues) return undecided;
  const int64_t bits = praises() >> (2 * number + 1);
  return bits & 1 ? praised : bits & 2 ? disapproved : undecided;
}
void rateStatue(int64_t manor, bool isPraise, int64_t text) {
  // The wait looks at praises(), since the reply's handler changes only the counts and leaves the
  // player's own choice alone.
  send(msg::U2GS_dragon_city_updown{.m_manor_id = manor, .m_is_up = isPraise, .m_text_id = text}, until([] {
         return praises();
       }));
}

static constexpr std::string_view praiseSeen = "StormDCPraiseRedPoint";
// Lit once a day at most: openStatues marks the day, whichever way the panel was reached. At least
// one statue must have a lord.
bool statuesAreRed() {
  return isOpen() && isPraiseOpen() && ServerValueManager::isNewDayFor(praiseSeen) &&
         std::ranges::any_of(state->statues, &Statue::m_haveInfo);
}

void openHistory() {
  send(msg::U2GS_dragon_city_statue_history_info{}, StormCityHistoryPanel.onceAnswered());
}
const List<msg::GS2U_dragon_city_statue_history_info::History_list>& history() {
  return state->history.m_history_list;
}

const List<msg::FlyingText>& commentsOn(int64_t manor) {
  static const List<msg::FlyingText> none{};
  const auto found = lookUp(state->texts, manor);
  return found ? *found : none;
}
void askComments(int64_t manor) {
  // Stays 0 if nothing is known yet. Otherwise the highest index tells the server where to go on,
  // wherever it stands in the list.
  int64_t last = 0;
  for (const auto& text : commentsOn(manor)) last = std::max(last, text.m_index);
  send(msg::U2GS_dragon_city_text_info{manor, last});
}

void openStatues(int64_t statue, Callback<> back) {
  // Nothing is marked as seen if the praise is closed; control goes straight back to the caller.
  if (!isPraiseOpenOrSays()) return back();
  ServerValueManager::markToday(praiseSeen);
  StormCityPraisePanel.Open({statue, std::move(back)});
}

namespace {

const MapSpot statuesSpot{
    {.kind = 33,
     .press = [] { askStatues(true); },
     .isOpen = [] { return isPraiseOpen(); },
     .stands = [](bool) {}}};

// The server

void GS2U_dragon_city_statue_info(const msg::GS2U_dragon_city_statue_info& reply) {
  // An old list doesn't survive a refusal, because the clearing comes first.
  state->statues.clear();
  if (refused(reply.m_error_code)) return;
  // Fills the gaps: a manor the reply doesn't mention gets an entry with just its id, so the list
  // has its full length for the rotation below.
  for (int64_t manor = firstManor; manor < firstManor + statues; ++manor) {
    Statue statue{{.m_manor_id = manor}};
    for (const auto& known : reply.m_statue_list)
      if (known.m_manor_id == manor) statue = {known, true};
    state->statues.push_back(statue);
  }
  // The last statue goes to position middleStatue, counted from 1, and those from there on move
  // back by one. Find a statue by m_manor_id, not by its index.
  std::ranges::rotate(
      state->statues.begin() + middleStatue - 1, state->statues.end() - 1, state->statues.end());
}

void GS2U_dragon_city_updown(const msg::GS2U_dragon_city_updown& reply) {
  const auto request = asked<msg::U2GS_dragon_city_updown>();
  if (refused(reply.m_error_code)) return;
  for (Statue& statue : state->statues) {
    // Entries without a lord are passed over, so counts can't appear on an empty statue.
    if (!statue.m_haveInfo || statue.m_manor_id != reply.m_manor_id) continue;
    statue.m_up_num = reply.m_up_num;
    statue.m_down_num = reply.m_down_num;
  }
  eventHub::emit(praiseChanged);
  if (request) say(request->m_is_up ? "AutoExport2468" : "AutoExport2469");
}
void GS2U_dragon_city_statue_history_info(const msg::GS2U_dragon_city_statue_history_info& reply) {
  if (refused(reply.m_error_code)) return;
  state->history = reply;
  eventHub::emit(praiseChanged);
}
void GS2U_dragon_city_text_info(const msg::GS2U_dragon_city_text_info& reply) {
  if (refused(reply.m_error_code)) return;
  auto& texts = state->texts[reply.m_manor_id];
  // Starts from the reply and adds the older texts it doesn't repeat, so a partial answer doesn't
  // wipe what is known. Kept 1 and 2 with a reply of 3 give 3, 1, 2.
  auto all = reply.m_text_list;
  for (const auto& text : texts)
    if (!std::ranges::count(reply.m_text_list, text.m_index, &msg::FlyingText::m_index)) all.push_back(text);
  texts = std::move(all);
  eventHub::emit(praiseChanged);
}

const Handlers handlers{
    GS2U_dragon_city_statue_info, GS2U_dragon_city_updown, GS2U_dragon_city_statue_history_info,
    GS2U_dragon_city_text_info};

}  // namespace
}  // namespace layer::StormCityManager
