/*
 * Follows the activity in which a boss appears on the fields: its rewards, whether the boss is
 * there, and when and where it comes next. The activity itself is looked up anew in
 * PromotionCenterManager each time, while rewards and the boss's state are kept here and reached
 * through state(), which drops them when another activity begins. The menu entries read both.
 * Opening the screen first asks the server for the rewards, and claiming one changes the list only
 * once the server has agreed.
 */
#include "features/bosses/field/FieldBossManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/promotions/ActivityKind.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace FieldBossManager {
namespace {

constexpr Gate gate{.functionId = 123, .switchId = 42};
constexpr int64_t day = 24 * 60 * 60;
constexpr int64_t fieldBossActivity = 7;
// The boss has a screen of its own, so the activities' screen doesn't list it.
const ActivityKind notInHub{{.type = fieldBossActivity, .isElsewhere = true}};

struct State {
  int64_t activity = 0;  // the id of the activity that all this belongs to
  List<msg::FieldBossAward> rewards;
  // Lets the menu show its red mark before the list of rewards has been fetched.
  bool hasReward = false;  // the server has announced one since it last sent the rewards
  int64_t bossState = bossIsGone;
};
AccountState<State> latest;

LookupResult<PromotionCenterManager::Activity> activity() {
  return PromotionCenterManager::currentActivity(fieldBossActivity);
}
State& state() {  // begins anew with each activity, as it has rewards and a boss of its own
  if (const auto now = activity(); now && latest->activity != now->m_id) {
    // Wipes only what belonged to another activity. Going from id 5 to 6 clears everything; with
    // id 0, news that came before the activity was known is kept and now counts as its own. While
    // no activity is found, the old state stays.
    if (latest->activity) *latest = {};
    latest->activity = now->m_id;
  }
  return *latest;
}
LookupResult<msg::BornBoss> boss() {
  const auto& bosses = activity().orEmpty().m_bossList;
  return bosses.empty() ? nullptr : &bosses[0];
}
void askRewards(After after = {}) {
  send(msg::U2GS_BossActivityInfo{activity().orEmpty().m_id, boss().orEmpty().m_id}, std::move(after));
}

// What the server tells

void GS2U_BossActivityInfo(const msg::GS2U_BossActivityInfo& reply) {
  if (refused(reply.m_errorCode)) return;
  state().rewards = reply.m_awardList;
  // The list is fresh now, so from here on its claimable rewards alone decide about the red mark.
  state().hasReward = false;
  eventHub::emit(changed);
}
void GS2U_BossActivityAwardReceive(const msg::GS2U_BossActivityAwardReceive& reply) {
  if (refused(reply.m_errorCode)) return;
  // Found by the reward's own index, not its place in the list, and changed in place, so that
  // hasReward() stops counting it.
  auto reward = lookUp(state().rewards, reply.m_index, &msg::FieldBossAward::m_index);
  if (!reward) return;
  reward->m_state = claimed;
  CommonNotice::showGained(gains(*reward));
  eventHub::emit(changed);
}
void GS2U_BossActivityAwardNotify(const msg::GS2U_BossActivityAwardNotify&) {
  // The news doesn't say which reward it is. The flag is enough for the menu, and the list is
  // asked for only if the screen is there to show it.
  state().hasReward = true;
  if (FieldBossPanel.isThere()) askRewards();
}
void GS2U_BossActivityBossNotify(const msg::GS2U_BossActivityBossNotify& news) {
  setBossState(news.m_bossState);
}
const Handlers handlers{
    GS2U_BossActivityInfo, GS2U_BossActivityAwardReceive, GS2U_BossActivityAwardNotify,
    GS2U_BossActivityBossNotify};

// In the main menu

bool hasReward() {
  return state().hasReward || lookUp(state().rewards, claimable, &msg::FieldBossAward::m_state);
}
bool isBossThere() { return state().bossState == 1 || state().bossState == 2; }
const MainMenuEntry entry{
    {.name = "WildBossActivityBtn",
     .gate = gate,
     .area = MainMenuEntry::activities,
     .shows = isRunning,
     .red = hasReward}};
// Unlike the entry above, this one also needs the boss to be there, not just a running activity.
const MainMenuEntry bossEntry{
    {.name = "WildBossBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return isRunning() && isBossThere(); },
     .red = hasReward,
     .textKey = "WildBossBtn_Name"}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openOnceTold(to.back); }, isRunning};

}  // namespace

// Goes through state(), so that a change of activity clears the old state before the new value is
// written and not after it.
void setBossState(int64_t bossState) { state().bossState = bossState; }

bool isRunning() {
  const auto known = activity();
  const double now = timer::time();
  // The start belongs to the activity, the end no longer does.
  return gate.isOpen() && known && double(known->m_startTime) <= now && now < double(known->m_endTime);
}
double endsIn() { return double(activity().orEmpty().m_endTime) - timer::time(); }

// Opens the screen once the rewards have been answered. If there is no boss or the activity isn't
// running, it says why, provided an activity is known, and calls back at once.
void openOnceTold(Callback<> back) {
  const auto fieldBoss = boss();
  if (fieldBoss && isRunning()) return askRewards(FieldBossPanel.onceAnswered(std::move(back)));
  if (activity()) say(fieldBoss ? "该活动已结束!" : "错误活动!");
  back();
}

// No boss comes once the activity is over.
static bool isWithin(int64_t seconds) { return double(seconds) < endsIn(); }

// Seconds until the next birth, or nothing if no birth is listed or the activity ends first. A
// birth at this very second gives 0.
std::optional<int64_t> untilBirth() {
  const auto& births = boss().orEmpty().m_timeList;
  if (births.empty()) return {};
  const int64_t now = timer::timeOfDay();
  const auto next = lookUpIf(births, [=](const auto& birth) { return now <= birth.m_startSec; });
  // After the last birth of today the first one of tomorrow counts. At 72000 seconds into the day,
  // with births at 43200 and 68400, that is 86400 - 72000 + 43200 = 57600. This relies on the
  // times being in rising order.
  const int64_t left = next ? next->m_startSec - now : day - now + births[0].m_startSec;
  return isWithin(left) ? std::optional(left) : std::nullopt;
}
std::optional<OpenWindow::Turn> hours() {
  const auto& listed = activity().orEmpty().m_interval_list;
  List<OpenWindow::Hours> all;
  for (const auto& hours : listed) {
    if (!hours.m_endSec) break;  // the hours from here on aren't known yet
    all.push_back({hours.m_startSec, hours.m_endSec});
  }
  auto turn = turnAt(timer::timeOfDay(), all);
  // If some hours were left out, one of them may still come today, so a turn tomorrow can't be
  // called the next.
  if (turn && turn->tomorrow && all.size() < listed.size()) turn.reset();
  // Hours that would begin only after the activity's end are dropped; those already open are kept.
  if (turn && !turn->open() && !isWithin(turn->toStart)) turn.reset();
  return turn;
}
// Births are numbered from 1. A birth without a boss id of its own takes the first boss, but a
// missing map stays 0: with bosses {7} and maps {10, 20}, number 2 gives boss 7 on map 20.
BossBirth bornIn(int64_t number) {
  const msg::BornBoss& fieldBoss = boss().orEmpty();
  auto at = [place = number - 1](const List<int64_t>& list) {
    return 0 <= place && place < list.size() ? list[place] : 0;
  };
  const int64_t bossId = at(fieldBoss.m_bossIDList);
  const int64_t first = fieldBoss.m_bossIDList.empty() ? 0 : fieldBoss.m_bossIDList[0];
  return {bossId ? bossId : first, at(fieldBoss.m_bornMapList)};
}

const List<msg::FieldBossAward>& rewards() { return state().rewards; }
// Only sends the request. The reward is marked as claimed and shown when
// GS2U_BossActivityAwardReceive brings the answer.
void claim(int64_t index) {
  if (activity() && boss())
    send(msg::U2GS_BossActivityAwardReceive{
        .m_activityID = activity()->m_id, .m_bossActivityID = boss()->m_id, .m_index = index});
}

}  // namespace FieldBossManager

namespace WildBossActivityManager = FieldBossManager;  // its name outside the layer
MODULE(
    "manager/WildBossActivityManager", WildBossActivityManager, knownAs("sendWildBossOpenMsg", openOnceTold))

}  // namespace layer
