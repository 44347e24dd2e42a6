/*
 * Keeps a sorted list of functions that are still to open for the player and offers the first of
 * them as a button on the strip. Each row of the functions' table is turned into a notice, or into
 * none if it is open already, lacks its data or fails its limits. The list is rebuilt when the
 * player's level has changed or a caller insists, and checkFunction renews a single function in
 * between. The menu only reads the head of the list, so each change must end with sorting.
 */
#include "shared/menu/NextFunctionManager.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "schema/CareerStageManager.h"
#include "schema/GuideManager.h"
#include "schema/NextFunctionManager.h"
#include "schema/TaskManager.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using PlayerInfo::me;

namespace NextFunctionManager {
namespace {

struct State {
  List<Notice> notices;  // the next one first
  // Starts at 0, so the first call of updateNotices at a real level looks through all.
  int64_t level = 0;     // of the player when all were looked through
};
AccountState<State> state;

const MainMenuEntry entry{
    {.name = "FunOpenAdvanceNotice",
     .area = MainMenuEntry::strip,
     .press = [] { openScreen(); },
     .buttons =
         [] {
           List<MainMenuEntry::Button> buttons;
           // With no notice the id is 0, which has no function to announce, and the list stays
           // empty.
           if (auto next = OpenactionData.Get(nextNotice().functionId))
             buttons.push_back(
                 {.text = ScriptCallHost::phrase("MainMenu_Next", next->Name),
                  .icon = next->photo,
                  .press = [] { openScreen(); }});
           return buttons;
         }}};

// Whether a function opens so soon that it is announced ahead of others. `distance`: how many levels, or
// minutes, are missing; `from`: the present level or day.
bool isClose(double distance, int64_t from, int64_t FunForeStandardRow::* most) {
  // Both ends are excluded. If the row for level 50 allows 5, a function of level 53 is close (3 <
  // 5), but one of level 55 isn't, nor is one of level 50, which is reached already.
  auto near = FunForeStandardData.Get(from);
  return near && 0 < distance && distance < double((*near).*most);
}

bool isMet(const List<int64_t>& limit) {
  // The group plays no part here; anyGroupIsMet reads it from the first column.
  const auto [group, kind, number, order] = columns<4>(limit);
  constexpr int64_t serverDay = 1, astrolabe = 12, pink = 5, gold = 6;
  if (kind == serverDay) return timer::daysSinceOpening() >= number;
  if (kind == astrolabe) return callFeature("AstrolabeManager.IsActiveByCfgId", {number}).truth();
  // All other kinds: the player wears that many pieces of that order. Even kinds count pink pieces, odd
  // ones golden.
  const int64_t quality = kind % 2 == 0 ? pink : gold;
  switch (kind) {
    case 2:
    case 3: return EquipManager::countWorn(quality, order) >= number;
    case 4:
    case 5: return callFeature("OrnamentManager.GetEquipedDragonNum", {quality, order}).whole() >= number;
    case 6:
    case 7: return gearOf(WhatGrows::Mount).countWorn(quality, order) >= number;
    case 8:
    case 9: return gearOf(WhatGrows::Pet).countWorn(quality, order) >= number;
    case 10:
    case 11: return gearOf(WhatGrows::Wing).countWorn(quality, order) >= number;
    // A kind that isn't listed counts as met, so it doesn't hold the function back.
    default: return true;
  }
}
// Limits of the same group must all be met, but one complete group is enough. With group 1 met and
// unmet and group 2 met, the result is true. Without limits there is no group and the result is
// false, so the caller has to test for an empty list first.
bool anyGroupIsMet(const FunctionOpenRow& function) {
  std::map<int64_t, bool> groups;
  for (const auto& limit : function.Limit) {
    bool& met = groups.try_emplace(limit[0], true).first->second;
    // Once a limit of the group has failed, the others of that group aren't asked any more.
    met = met && isMet(limit);
  }
  return std::ranges::any_of(groups, [](const auto& group) { return group.second; });
}

// For functions tied to a career stage, the level comes from the task that the stage requires.
// There is a notice only while the player is at exactly that stage and below the task's level.
Notice careerNotice(const FunctionOpenRow& function) {
  auto stage = ChangeRoleData.Get(key(me().career, function.ChangeRole));
  auto task = stage ? TaskData.Get(stage->Precondition) : nullptr;
  if (!task || me().level >= task->lv_min || CareerStageManager::currentStage() != function.ChangeRole)
    return {};
  bool close = isClose(double(task->lv_min - me().level), me().level, &FunForeStandardRow::LevelStandard);
  return {function.ID, close ? levelIsClose : level, task->lv_min, function.First, level};
}

Notice noticeOf(int64_t functionId) {
  auto function = FunctionOpenData.Get(functionId);
  if (!function) return {};
  // -1 means that no career stage is involved.
  if (function->ChangeRole != -1) return careerNotice(*function);

  auto opens = OpenactionData.Get(functionId);
  if (!opens || !GuideManager::isLocked(functionId)) return {};
  const int64_t worldLevelNow = ServerValueManager::info().worldLevel;
  // Minutes until the function's day, counted from the opening of the server. For Day 3 after
  // 255600 seconds it is (259200 - 255600) / 60 = 60. Once the time has passed it is 0 or
  // negative, which isClose rejects.
  const double minutes = (double(opens->Day) * 86400 - timer::secondsSinceOpening()) / 60;
  Notice notice{.functionId = functionId, .first = function->First};
  auto is = [&](Kind kind, Kind awaits, int64_t needed) {
    notice.kind = kind;
    notice.awaits = awaits;
    notice.needed = needed;
  };
  // All close reasons are tried before the distant ones. A function that lacks many levels but
  // whose day is only minutes away is therefore announced for its day. If nothing is missing,
  // there is no notice.
  if (isClose(double(opens->level - me().level), me().level, &FunForeStandardRow::LevelStandard))
    is(levelIsClose, level, opens->level);
  else if (isClose(
               double(opens->WorldLevel - worldLevelNow), worldLevelNow,
               &FunForeStandardRow::WorldLevelStandard))
    is(worldLevelIsClose, worldLevel, opens->WorldLevel);
  else if (isClose(minutes, timer::daysSinceOpening(), &FunForeStandardRow::TimeStandard))
    is(dayIsClose, day, opens->Day);
  else if (opens->level > me().level) is(level, level, opens->level);
  else if (opens->WorldLevel > worldLevelNow) is(worldLevel, worldLevel, opens->WorldLevel);
  else if (opens->Day > timer::daysSinceOpening()) is(day, day, opens->Day);
  else return {};

  if (function->Limit.empty()) return notice;
  if (!anyGroupIsMet(*function)) return {};
  // Only the rank changes; `needed` and `awaits` still tell what is missing. The rank is 4 even
  // for a function whose level is close, so it stands behind close ones without limits (1 to 3)
  // and before distant ones (5 to 7).
  notice.kind = limitIsMet;
  return notice;
}

void addNotice(int64_t functionId) {
  guarded([&] {
    if (Notice notice = noticeOf(functionId); notice.functionId) state->notices.push_back(notice);
  });
}
// The kind decides before the number: a close level 60 stands before a distant level 55. Notices
// equal in all three values keep the order in which they were added.
void sortNotices() {
  std::ranges::stable_sort(state->notices, {}, [](const Notice& notice) {
    return std::tuple(notice.kind, notice.needed, notice.first);
  });
}

}  // namespace

void checkFunction(int64_t functionId) {
  // The old notice goes first, so the function can't be listed twice, and it stays away if the
  // function is open now.
  erase_if(state->notices, [=](const Notice& notice) { return notice.functionId == functionId; });
  addNotice(functionId);
  sortNotices();
}

void updateNotices(bool refresh) {
  // Only the level is compared. Changes of the day, the world level or worn equipment need
  // `refresh` to be noticed here.
  if (!refresh && state->level == me().level) return;
  state->level = me().level;
  state->notices.clear();
  for (const auto& row : FunctionOpenData.rows()) addNotice(row.ID);
  sortNotices();
}

Notice nextNotice() { return state->notices.empty() ? Notice{} : state->notices[0]; }

std::string timeLeftText(double seconds) {
  using ScriptCallHost::phrase;
  constexpr double day = 86400, hour = 3600, minute = 60;
  if (seconds <= 0) return "";
  // Rounded up, so 90000 seconds are 25 hours, shown as 1 day and 1 hour. Exactly 86400 seconds
  // aren't above a day and give 24 hours; exactly 3600 give 60 minutes.
  const int64_t hours = math::ceil(seconds / hour);
  if (seconds > day) return phrase("AutoExport851", hours / 24) + phrase("AutoExport852", hours % 24);
  if (seconds > hour) return phrase("AutoExport852", hours);
  return phrase("AutoExport1291", math::ceil(seconds / minute));
}

// The first condition of the merging kind decides. A function without a row or without such a
// condition gives 0.
int64_t neededMergeStage(int64_t functionId) {
  constexpr int64_t mergedStage = 25;
  for (const auto& condition : OpenactionData.Get(functionId).orEmpty().Type1)
    if (const auto [kind, stage] = columns<2>(condition); kind == mergedStage) return stage;
  return 0;
}

// The request's way back is passed on as the callback for the closing of the screen.
const JumpTarget jump{{93}, [](const JumpRequest& to) { openScreen(to.back); }};

}  // namespace NextFunctionManager

namespace FunOpenAdvanceNoticeManager = NextFunctionManager;  // its name outside the layer
MODULE(
    "manager/FunOpenAdvanceNoticeManager", FunOpenAdvanceNoticeManager,
    knownAs("CheckWillOpenFun", updateNotices), knownAs("OpenMainPanel", openScreen))

}  // namespace layer
