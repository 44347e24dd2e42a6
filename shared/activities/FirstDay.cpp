/*
 * Keeps what the server tells about functions on a player's first day with them, and answers from
 * it whether a function's hours count now. The message handlers fill the account's state, and the
 * two queries read it together with the function's first row in FunctionFore.
 */
#include "shared/activities/FirstDay.h"

#include <map>
#include <set>

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "schema/FunctionFore.h"
#include "schema/Schedule.h"
#include "shared/activities/Schedule.h"

namespace layer::DailyTaskManager {
namespace {

struct State {
  std::map<int64_t, double> opened;  // when each function first opened for the player
  std::set<int64_t> free;            // functions that the server keeps open all day
};
AccountState<State> state;

// Adds to the times already known, whereas the free list below is replaced as a whole.
void GS2U_sendFuncOpenTime(const msg::GS2U_sendFuncOpenTime& news) {
  for (const auto& function : news.m_open_list) state->opened[function.m_id] = double(function.m_time);
}
void GS2U_FuncFreeSync(const msg::GS2U_FuncFreeSync& all) {
  state->free = {all.m_func_id_list.begin(), all.m_func_id_list.end()};
}
const Handlers handlers{GS2U_sendFuncOpenTime, GS2U_FuncFreeSync};

bool openedToday(int64_t functionId) {
  auto opened = lookUp(state->opened, functionId);
  return opened && timer::isSameDate(*opened, timer::time());
}

}  // namespace

bool isOpenOnFirstDay(int64_t functionId) {
  auto row = FunctionForeData.Get(key(functionId, 1));
  return !row || (row->FirstTime && openedToday(functionId));
}
bool isInOpenHours(int64_t functionId) {
  auto row = FunctionForeData.Get(key(functionId, 1));
  // Without FirstTime neither the free list nor the first day counts, and the schedule alone
  // decides.
  if (!row || (row->FirstTime && (state->free.contains(functionId) || openedToday(functionId)))) return true;
  return CommonUI::isOpenNow(functionId);
}

}  // namespace layer::DailyTaskManager
