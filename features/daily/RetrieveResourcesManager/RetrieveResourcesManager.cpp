/*
 * Keeps the account's list of missed rewards and carries out plans, one request at a time. Each
 * list from the server replaces the old one and emits changed, on which the screens redraw. A plan
 * moves on when both the answer to its last request and a new list have arrived, in either order.
 * A refusal or a failed send drops it silently, while reaching its end emits carriedOut.
 */
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/daily/DailyScreenManager.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManagerPrivate.h"
#include "host/Texts.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/TimeManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace RetrieveResourcesManager {
namespace {

struct State {
  bool isNew = true;  // the player hasn't opened the tab yet
  Plan plan;
  int64_t next = 0;  // the place in plan.requests of the one that goes out next
  // The next request waits for both: the answer to the last one, and the new list of what is left.
  bool isAnswered = false, isListed = false;
};
AccountState<State> state;
AccountState<std::map<int64_t, msg::Retrievable>> missed;  // by id

void emitChanged() { eventHub::emit(changed); }

void endPlan() {
  // Read before stopPlan, which empties the plan.
  const int64_t missing = state->plan.missing;
  stopPlan();
  eventHub::emit(carriedOut, missing);
}
void requestNext() {
  // Cleared before sending, so that the answer and the list for the previous request don't count
  // for this one.
  state->isAnswered = state->isListed = false;
  while (state->next < state->plan.requests.size()) {
    const auto request = state->plan.requests[state->next++];
    if (!find(request.m_resID)) continue;  // nothing of it is left by now
    if (!send(request)) stopPlan();
    return;
  }
  // Also reached at once by an empty plan, or by one whose resources have all gone.
  endPlan();
}
void goOnOnceBothAreThere() {
  if (state->isAnswered && state->isListed) requestNext();
}

void GS2U_ResourseFindBackData(const msg::GS2U_ResourseFindBackData& all) {
  // The message replaces the whole list, so what it doesn't name is gone.
  missed->clear();
  for (auto resource : all.m_resList) {
    // Negative counts become 0, so that the sums and comparisons elsewhere can rely on 0 or more.
    resource.m_count_nor = std::max<int64_t>(0, resource.m_count_nor);
    resource.m_count_ex = std::max<int64_t>(0, resource.m_count_ex);
    if (!RecoveryData.Get(resource.m_resID)) printError(str("RecoveryData的ID错误", resource.m_resID));
    else if (!isKnown(resource)) printError(str("找不到奖励数据", resource.m_resID));
    else missed->insert_or_assign(resource.m_resID, resource);
  }
  state->isListed = true;
  emitChanged();
  goOnOnceBothAreThere();
}
void GS2U_ResourseFindBackResult(const msg::GS2U_ResourseFindBackResult& reply) {
  const auto request = asked<msg::U2GS_ResourseFindBack>();
  // The request that is out stands just before next. While no plan runs next is 0, and checking it
  // first keeps the index from becoming -1.
  const bool isOfPlan = request && state->next && *request == state->plan.requests[state->next - 1];
  if (refused(reply.m_result)) {
    if (isOfPlan) stopPlan();
  } else if (isOfPlan) {
    state->isAnswered = true;
    goOnOnceBothAreThere();
  }
}
const Handlers handlers{GS2U_ResourseFindBackData, GS2U_ResourseFindBackResult};
const EventHandler newDay{TimeManager::serverDayBegins, [] {  // the server sends another list then
                            missed->clear();
                            state->isNew = true;
                            emitChanged();
                          }};

// Rewards depend on the player's level and on the world's.
const EventHandler level{PlayerInfo::levelled, [] { eventHub::emit(changed); }};
const EventHandler worldLevel{ServerValueManager::worldLevelChanged, [] { eventHub::emit(changed); }};

}  // namespace

List<msg::Retrievable> allMissed() {
  List<msg::Retrievable> all;
  for (const auto& [id, resource] : *missed) all.push_back(resource);
  return all;
}
List<msg::Retrievable> forSale(RetrievalCurrency kind) {
  List<msg::Retrievable> mine;
  for (const auto& [id, resource] : *missed)
    if (retrievableCount(resource, kind) > 0) mine.push_back(resource);
  return mine;
}
// Returns a copy, which stays usable when a new list clears the map.
std::optional<msg::Retrievable> find(int64_t id) {
  auto found = lookUp(*missed, id);
  return found ? std::optional(*found) : std::nullopt;
}
std::string name(const msg::Retrievable& resource) {
  return RecoveryData.Get(resource.m_resID).orEmpty().Name;
}
// With 2 normal and 1 extra retrievals, coins can buy 2 and diamonds 3.
int64_t retrievableCount(const msg::Retrievable& resource, RetrievalCurrency kind) {
  return kind == coins ? resource.m_count_nor : math::sum(resource.m_count_nor, resource.m_count_ex);
}

// Asking for diamonds is enough, as the normal retrievals that coins can buy count there as well.
bool isRed() { return state->isNew && !forSale(diamonds).empty(); }
void markSeen() { state->isNew = false; }
void openTab() { RetrieveResourcesPanel.Open(); }
void closeTab() { RetrieveResourcesPanel.Hide(); }

// Replaces a plan that may still be running. The event comes last, so that the screens redraw with
// the first request already out.
void carryOut(Plan plan) {
  state->plan = std::move(plan);
  state->next = 0;
  requestNext();
  eventHub::emit(changed);
}
// A request already sent isn't called back; its answer then belongs to no plan, and no carriedOut
// follows.
void stopPlan() {
  state->plan = {};
  state->next = 0;
}
// The second half covers the gap after an answer, when no request is under way but the plan still
// waits for the new list.
bool isBusy() { return underWay<msg::U2GS_ResourseFindBack>() || (state->next && state->isAnswered); }

std::string countText(
    std::string_view key, const msg::Retrievable& resource, RetrievalCurrency kind, std::string_view end) {
  // `end` is added only along with the split: 2 normal and 1 extra give the total 3, then 2, 1 and
  // `end`.
  std::string text = phrase(key, retrievableCount(resource, kind));
  if (kind == diamonds && resource.m_count_ex)
    text += str(
        phrase("AutoExport1338", resource.m_count_nor), phrase("AutoExport1339", resource.m_count_ex), end);
  return text;
}
std::string priceText(const Price& price, std::string_view ahead) {
  std::string text;
  for (const auto& [item, amount] : price)
    text += str(
        text.empty() ? "" : " <size=25>+</size> ", "<Item size=30 style=1 cfgid=", item, ">", ahead, amount);
  return text;
}

static void openScreen(Callback<> back) {
  DailyScreenManager::openScreen(std::move(back), DailyScreenManager::RetrieveResources);
}

}  // namespace RetrieveResourcesManager

MODULE("manager/RetrieveResourcesManager", RetrieveResourcesManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
