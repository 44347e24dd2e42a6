/*
 * Holds the server's activities, the player's progress in them and the rankings, and answers the
 * questions of the other promotion code from this store. Handlers write each message into the
 * state first and then emit `changed`, so listeners read the new data. Requests go the other way:
 * an action is sent, its reply shows what was gained, and the player's data is asked for again, as
 * the reply itself doesn't update the store. The module at the end ties the handlers to login and
 * logout and gives scripts their names for these functions.
 */
#include "features/promotions/PromotionCenterManager.h"

#include <unordered_map>
#include <unordered_set>

#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/promotions/weekCards.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/say.h"

namespace layer {
namespace PromotionCenterManager {
namespace {

struct State {
  // An id should be in one of the two lists only, which storeActivities() sees to.
  List<Activity> upTo100, above100;  // by their types
  std::unordered_map<int64_t, Player> players;
  List<msg::TopActivity> rankings;
};
AccountState<State> state;

template <class Record>
LookupResult<Record> find(const List<Record>& records, int64_t id) {
  return lookUp(records, id, &Record::m_id);
}

// Takes a list of the server over into `known`. A list of all groups (group 0) replaces it, one of a single
// group adds to it. An activity that the other list had under the same id is replaced, too.
void storeActivities(
    List<Activity>& known, List<Activity>& others, int64_t group, const List<Activity>& received) {
  if (!group) known.clear();
  std::unordered_set<int64_t> ids;
  for (const Activity& activity : received) ids.insert(activity.m_id);
  // Suppose `known` has ids 1 and 2, `others` has 3, and a single group brings 2 and 3. Then 3
  // leaves `others`, 2 is overwritten in place and 3 is appended, so `known` ends with 1, 2 and 3.
  // If 3 stayed in `others`, activity() could find the outdated one.
  erase_if(others, [&](const Activity& activity) { return ids.contains(activity.m_id); });
  for (const Activity& activity : received) {
    // Looked up anew for each activity, so an id that comes twice in one message is stored once,
    // with its last content.
    auto found = lookUp(known, activity.m_id, &Activity::m_id);
    if (!found) known.push_back(activity);
    else *found = activity;
  }
  eventHub::emit(changed);
}

void GS2U_sendActivityBaseList(const msg::GS2U_sendActivityBaseList& list) {
  storeActivities(state->upTo100, state->above100, list.m_teamType, list.m_activity_list);
  countHubAnswer();
}
void GS2U_sendActivityBaseListEx(const msg::GS2U_sendActivityBaseListEx& list) {
  storeActivities(state->above100, state->upTo100, list.m_teamType, list.m_activity_list);
  countHubAnswer();
}
void GS2U_sendActivityPlayerList(const msg::GS2U_sendActivityPlayerList& list) {
  // This list is complete: players' data for activities that it doesn't name is dropped. If an id
  // comes twice, try_emplace keeps the first.
  state->players.clear();
  for (const Player& player : list.m_activityInfo_list) state->players.try_emplace(player.m_id, player);
  eventHub::emit(changed);
}
void GS2U_updatePlayerActivityData(const msg::GS2U_updatePlayerActivityData& player) {
  // Replaces the data of one activity and leaves the others alone. It is stored before both
  // events, whose listeners may read it.
  state->players.insert_or_assign(player.m_id, player);
  eventHub::emit("GS2U_updatePlayerActivityData", Value::object(player));
  eventHub::emit(changed);
}
void GS2U_sendTop_activityInfo(const msg::GS2U_sendTop_activityInfo& list) {
  state->rankings = list.m_info_list;
  eventHub::emit(changed);
  countHubAnswer();
}
void GS2U_getBrobabilityTextRet(const msg::GS2U_getBrobabilityTextRet& reply) {
  eventHub::emit(chancesTold, Value::object(reply));
}

Gains gainsOfEntry(const Activity& activity, int64_t id) {
  const auto& entries = activity.m_activityList;
  const auto entry = lookUp(entries, id, &msg::ActivityEntry::m_id);
  return entry ? cellsOf(*entry) : Gains();
}
Gains gainedBy(const msg::GS2U_activityActionRet& done) {
  const Activity& promotion = activity(done.m_id).orEmpty();
  const ActivityKind::Definition& kind = ActivityKind::of(promotion.m_type);
  // A kind's own rule for claims comes first. Without one, the reply's index is taken as the id of
  // an entry, and an unknown id gives nothing.
  if (done.m_action == claim)
    return kind.gives ? kind.gives(promotion, done) : gainsOfEntry(promotion, done.m_index);
  if (done.m_action == draw) {
    Gains drawn;
    for (const msg::LuckPrize& prize : done.m_drawn) drawn.push_back(cellOf(prize.m_item));
    return drawn;
  }
  // Any other action, or a kind that has no rule for sales, gains nothing to show.
  if ((done.m_action != buy && done.m_action != exchange) || !kind.sells) return {};
  Gains bought = kind.sells(promotion, done);
  // The rule gives the items of a single purchase: 5 items bought 3 times make 15. A count below 1
  // is taken as 1, so the gain doesn't vanish.
  for (ItemCellData& cell : bought)
    cell.m_itemNum = math::product(cell.m_itemNum, std::max<int64_t>(done.m_num, 1));
  return bought;
}
void GS2U_activityActionRet(const msg::GS2U_activityActionRet& reply) {
  if (refused(reply.m_err_code)) return;
  // Only after a success: turns used and rewards taken have changed on the server, and the pages
  // follow once the answer is stored.
  askForPlayer(reply.m_id);
  // Several prizes get the panel of the wheels. A single one goes on to the usual notice of gains.
  if (reply.m_drawn.size() > 1) return LuckWheelPrizesPanel.Open(reply.m_drawn);
  if (const Gains gained = gainedBy(reply); !gained.empty()) CommonNotice::showGained(gained);
}

const Handlers handlers{GS2U_sendActivityBaseList,   GS2U_sendActivityBaseListEx,
                        GS2U_sendActivityPlayerList, GS2U_updatePlayerActivityData,
                        GS2U_sendTop_activityInfo,   GS2U_getBrobabilityTextRet,
                        GS2U_activityActionRet};
void init() { handlers.reg(); }
void unreg() {
  handlers.unreg();
  setShownGroup(0);  // or the lists that come after the next login would open the hub
}

}  // namespace

// The order of the lists carries over to activityIdsOfType(), and so decides which of several
// equal activities its callers pick.
std::array<const List<Activity>*, 2> activities() { return {&state->upTo100, &state->above100}; }

LookupResult<Activity> activity(int64_t id) {
  auto found = find(state->upTo100, id);
  return found ? found : find(state->above100, id);
}

List<int64_t> activityIdsOfType(int64_t type) {
  List<int64_t> ids;
  for (const auto* list : activities())
    for (const Activity& activity : *list)
      if (activity.m_type == type) ids.push_back(activity.m_id);
  return ids;
}

LookupResult<Activity> currentActivity(int64_t type) {
  // The order of the values is the order of preference, since they are compared below: a running
  // activity beats one to come, and that beats one that is over.
  enum Turn { over, toCome, runs };
  const double now = timer::time();
  auto turnOf = [=](const Activity& activity) {
    return double(activity.m_endTime) < now ? over : now < double(activity.m_startTime) ? toCome : runs;
  };
  LookupResult<Activity> best;
  // With >=, the later of two equal candidates wins. If activity 7 is still to come and 8 is over,
  // 7 stays.
  for (const int64_t id : activityIdsOfType(type))
    if (auto candidate = activity(id); !best || turnOf(*candidate) >= turnOf(*best)) best = candidate;
  return best;
}

LookupResult<Player> playerIn(int64_t id) { return storedPlayer(id); }
// Points into the map, so a change made through it is seen by all who read this player data. The
// pointer is good only until the next full list clears the map.
Player* storedPlayer(int64_t id) { return lookUp(state->players, id); }

const Player& player(int64_t id) {
  // Static, because the function returns a reference that must outlive the call.
  static const Player nothing;
  auto found = playerIn(id);
  return found ? *found : nothing;
}

int64_t timesClaimed(const Player& player, int64_t entryId) {
  for (const auto& reached : player.m_reached_list)
    if (reached.m_id == entryId) return reached.m_getRewardTimes;
  return 0;
}

const List<msg::TopActivity>& rankings() { return state->rankings; }
LookupResult<msg::TopActivity> ranking(int64_t id) { return find(state->rankings, id); }

void askForActivities(int64_t group) {
  // Both lists of activities and the rankings are counted by countHubAnswer() as they arrive. The
  // player's data, asked for here, is not.
  send(msg::U2GS_getActivityPlayerInfo{});
  send(msg::U2GS_getTop_activityInfo{});
  send(msg::U2GS_requestActivityBaseinfo{.m_teamType = group});
  send(msg::U2GS_requestActivityBaseinfoEx{.m_teamType = group}, quietly);
}

// Tells an update that answers askForPlayer() from one that came unasked, by looking for a request
// under way with the same id.
static bool wasAskedFor(const msg::GS2U_updatePlayerActivityData& news) {
  return isUnderWay(msg::U2GS_getPlayerActivityData{news.m_id});
}
void askForPlayer(int64_t id, Awaited here) {
  send(msg::U2GS_getPlayerActivityData{id}, here.when<wasAskedFor>());
}

void askForChances(int64_t id) { send(msg::U2GS_getBrobabilityText{.m_id = id}); }

bool requestAction(int64_t id, Action action, int64_t index, int64_t count, int64_t list) {
  const auto promotion = activity(id);
  // An end of 0 means that the activity has no end. An id that isn't stored counts as not running.
  const bool runs = promotion && (!promotion->m_endTime || timer::time() < double(promotion->m_endTime));
  // Claims pass even after the end, so that rewards already earned can still be collected.
  if (action != claim && !runs) {  // a window for buying may still be open from before the end
    say("PromotionPage_Over");
    return false;
  }
  return send(msg::U2GS_activityAction{
      {.m_id = id, .m_action = action, .m_index = index, .m_num = count, .m_list = list}});
}

// Gives scripts a shorter form of openHub(), with the first argument fixed at 0.
static void openActivity(int64_t id, Callback<> closed) { openHub(0, id, std::move(closed)); }

}  // namespace PromotionCenterManager

MODULE(
    "manager/PromotionCenterManager", PromotionCenterManager, init, knownAs("UnInit", unreg),
    knownAs("AutoPopActive", openNextWeekCard), knownAs("RequestOpenMainPanel", openHub),
    knownAs("OpenPromotionCenterPanel", openActivity), knownAs("OpenWeekCardPanel", openWeekCard),
    knownAs("RequestAllActiveInfo", askForActivities))

}  // namespace layer
