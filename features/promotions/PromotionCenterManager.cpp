#include "features/promotions/PromotionCenterManager.h"

#include "core/Module.h"
#include "core/message.h"

namespace PromotionCenterManager {
namespace {

struct State {
  List<Activity> old, others;  // kinds up to 100, and those above
  List<Player> players;
};
AccountState<State> state;

template <class Record>
Found<Record> find(const List<Record>& records, int64_t id) {
  auto found = std::ranges::find(records, id, &Record::m_id);
  return found == records.end() ? nullptr : found;
}
template <class Record>
void put(List<Record>& records, const Record& record) {
  auto found = std::ranges::find(records, record.m_id, &Record::m_id);
  if (found == records.end()) records.push_back(record);
  else *found = record;
}

// A whole list replaces its kinds; that of one group adds to them.
void know(List<Activity>& known, int64_t group, const List<Activity>& told) {
  if (!group) known.clear();
  for (const Activity& activity : told) put(known, activity);
  iochandler::onmsg(changed);
}

void GS2U_sendActivityBaseList(const msg::GS2U_sendActivityBaseList& list) {
  know(state->old, list.m_teamType, list.m_activity_list);
}
void GS2U_sendActivityBaseListEx(const msg::GS2U_sendActivityBaseListEx& list) {
  know(state->others, list.m_teamType, list.m_activity_list);
}
void GS2U_sendActivityPlayerList(const msg::GS2U_sendActivityPlayerList& list) {
  state->players = list.m_activityInfo_list;
  iochandler::onmsg(changed);
}
void GS2U_updatePlayerActivityData(const msg::GS2U_updatePlayerActivityData& player) {
  put<Player>(state->players, player);
  iochandler::onmsg("GS2U_updatePlayerActivityData", Value::object(player));
  iochandler::onmsg(changed);
}

const Handlers handlers{
    GS2U_sendActivityBaseList, GS2U_sendActivityBaseListEx, GS2U_sendActivityPlayerList,
    GS2U_updatePlayerActivityData};
void Init() { handlers.reg(); }
void UnInit() { handlers.unreg(); }

}  // namespace

Found<Activity> activity(int64_t id) {
  auto found = find(state->old, id);
  return found ? found : find(state->others, id);
}

List<int64_t> ofKind(int64_t type) {
  List<int64_t> ids;
  for (const auto* list : {&state->old, &state->others})
    for (const Activity& activity : *list)
      if (activity.m_type == type) ids.push_back(activity.m_id);
  return ids;
}

Found<Player> GetActivePlayerInfoByID(int64_t id) { return find(state->players, id); }

const Player& player(int64_t id) {
  static const Player nothing;
  auto found = GetActivePlayerInfoByID(id);
  return found ? *found : nothing;
}

int64_t GetRewardTimes(const Player& player, int64_t entryId) {
  for (const auto& reached : player.m_reached_list)
    if (reached.m_id == entryId) return reached.m_getRewardTimes;
  return 0;
}

void RequestAllActiveInfo(int64_t group) {
  send(msg::U2GS_getActivityPlayerInfo{});
  send(msg::U2GS_requestActivityBaseinfo{.m_teamType = group});
  send(msg::U2GS_requestActivityBaseinfoEx{.m_teamType = group});
}

bool act(int64_t id, Action action, int64_t index, int64_t count) {
  return sendOnce(
      msg::U2GS_activityAction{{.m_id = id, .m_action = action, .m_index = index, .m_num = count}},
      awaiting<msg::GS2U_activityActionRet>);
}

}  // namespace PromotionCenterManager

MODULE("manager/PromotionCenterManager", PromotionCenterManager, Init, UnInit, OpenTimeBattlePanel)
