/*
 * Handles the timed battle, activity type 6: its menu button, entries, rewards and the way back
 * from its rooms. What it knows comes from the server's answer GS2U_DungeonLoveRet, kept in
 * `state` with the activity for which it was asked. A wish noted before asking decides whether the
 * answer opens the screen, leaves the battle or just updates what is shown. The answer is asked
 * for again when it may be outdated, such as after a claim, after a fight or when another battle
 * begins to count.
 */
#include "features/promotions/FestivalBattle.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/rooms/RoomManager.h"
#include "schema/DungeonManager.h"
#include "schema/RoomManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace PromotionCenterManager {
namespace festivalBattle {
namespace {

constexpr int64_t activityType = 6;
const ActivityKind notInHub{{.type = activityType, .isElsewhere = true}};

struct State {
  msg::GS2U_DungeonLoveRet standing;  // the server's last answer, even if it was a refusal
  int64_t toldOf = 0;                 // the activity for which that answer holds
  int64_t dungeon = 0;
  bool isFighting = false;  // the player is on its map
};
AccountState<State> state;
enum Wish { none, screen, leaves };
MapState<Wish> wished;  // what happens once the server has answered
enum Way { elsewhere, toRooms, inRoom };
MapState<Way> way;                          // where the player has gone from the battle's screen
ModuleState<std::set<std::string>> spoken;  // pictures of the festivals whose invitation was played

// The end itself still belongs to the battle, which is why scheduleNext() looks at the moment one
// second later.
bool isOver(const Activity& activity) { return double(activity.m_endTime) < timer::time(); }

List<OpenWindow::Hours> todaysHours() {
  List<OpenWindow::Hours> all;
  for (const auto& hours : currentFestival().orEmpty().m_interval_list)
    all.push_back({hours.m_startSec, hours.m_endSec});
  return all;
}
std::string hoursText(const OpenWindow::Hours& hours) {
  return str(durationText("HH:mm", double(hours.start)), "-", durationText("HH:mm", double(hours.end)));
}

bool isRed() {
  if (std::ranges::any_of(milestones(), [](const Milestone& milestone) {
        return milestone.isReached() && !milestone.isTaken();
      }))
    return true;
  // With no reward to claim, the button is red only within opening hours and while entries are
  // left.
  const auto turn = turnAt(timer::timeOfDay(), todaysHours());
  return turn && turn->open() && standing().m_enterCount > 0;
}

const MainMenuEntry entry{
    {.name = "TimeBattleBtn",
     .gate = {100, 31},
     .area = MainMenuEntry::strip,
     .shows = [] { return bool(currentFestival()); },
     .red = isRed,
     .press = openFestivalBattle,
     .textKey = "TimedBattle_Name",
     .says = [] { return openingHours(false); }}};

void leave() {
  send(msg::U2GS_RequestEnterMap{});
  send(msg::U2GS_QuitRoom{});
}
void askForBattle(Wish wish) {
  *wished = wish;
  // Leaving doesn't depend on an answer: the fallback leaves too. Taking the wish out there keeps
  // a later answer from acting on it again.
  send(msg::U2GS_GetDungeonLoveInfo{festivalBattleId()}, {.otherwise = [] {
         if (std::exchange(*wished, none) == leaves) leave();
       }});
}
void askAgain() { send(msg::U2GS_GetDungeonLoveInfo{festivalBattleId()}, quietly); }
const EventHandler nextDay{ServerValueManager::settled, [] {
                             if (FestivalBattlePanel.isThere()) askAgain();
                           }};

// Another battle counts once it begins, or once the one before it is over: the server is asked again at that
// moment. That of tomorrow needs no timer, as the server tells of all activities anew on each day.
void scheduleNext() {
  constexpr std::string_view nextCounts = "TimedBattle_NextCounts";
  const double now = timer::time();
  std::optional<int64_t> next;
  for (const int64_t id : activityIdsOfType(activityType)) {
    const Activity& battle = activity(id).orEmpty();
    // Finds the earliest moment after now. While there is none yet, value_or(moment + 1) lets the
    // first one pass. At 100, battles from 50 to 200 and from 150 to 300 offer 201, 150 and 301,
    // so next becomes 150.
    for (const int64_t moment : {battle.m_startTime, battle.m_endTime + 1})
      if (double(moment) > now && moment < next.value_or(moment + 1)) next = moment;
  }
  // Cancelled even if no moment follows, so that no timer of an earlier list stays behind.
  timer::cancelCallAt(nextCounts);
  // The timer below takes a time of day, which fits only a moment of the same date.
  if (!next || !timer::isSameDate(double(*next), now)) return;
  auto follow = [] {
    // If the same battle still counts, the stored answer holds, and just the next timer is set.
    if (currentFestival() && festivalBattleId() != state->toldOf) askAgain();
    scheduleNext();
  };
  timer::callAt(timer::timeOfDay(double(*next)), follow, nextCounts);
}

void GS2U_sendActivityBaseList(const msg::GS2U_sendActivityBaseList& list) {
  const auto isBattle = [](const Activity& battle) {
    return battle.m_type == activityType && !isOver(battle);
  };
  // Only a list with a battle that hasn't ended gives a reason to ask.
  if (std::ranges::none_of(list.m_activity_list, isBattle)) return;
  ScriptCallHost::PostCallScriptFunction([] {  // by then PromotionCenterManager has stored the list
    askAgain();
    scheduleNext();
  });
}

void GS2U_DungeonLoveRet(const msg::GS2U_DungeonLoveRet& reply) {
  // The activity is taken from the request, because another battle may have begun to count since
  // it was sent.
  const auto request = asked<msg::U2GS_GetDungeonLoveInfo>();
  state->toldOf = request ? request->m_activeID : festivalBattleId();
  state->standing = reply;
  // Taken out at once, so that each wish is carried out a single time.
  const Wish wish = std::exchange(*wished, none);
  // Comes before the check of the result, so that a refusal doesn't hold back a player who wants
  // to leave.
  if (wish == leaves) return leave();
  if (reply.m_result) {
    // Only a player who asked for the screen is told of a refusal. The dungeon keeps its former
    // value then, and `changed` isn't emitted.
    if (wish == screen) refused(reply.m_result);
    return;
  }
  // Set before the screen opens and before `changed`, as milestones() finds its rows by this id.
  state->dungeon = reply.m_dungeonID;
  if (wish == screen) FestivalBattlePanel.Open();
  eventHub::emit(changed);
}

void GS2U_GainConqAwardResult(const msg::GS2U_GainConqAwardResult& reply) {
  // While no dungeon is known its id is 0, which must not match a reply that has 0 as well.
  if (reply.m_result || !state->dungeon || reply.m_dungeonID != state->dungeon) return;
  for (const Milestone& milestone : milestones())
    if (milestone.number == reply.m_index) CommonNotice::showGained(milestone.items);
  // The stored answer is from before the claim; the new one emits `changed` when it arrives.
  send(msg::U2GS_GetDungeonLoveInfo{festivalBattleId()});
}

// When the player comes back from a fight, it has taken an entry, and counts for the rewards.
void GS2U_EnterMapResult(const msg::GS2U_EnterMapResult&) {
  // The exchange stores whether the player is on the battle's map now and returns whether they
  // were before. Entering from elsewhere gives false; the next map after the battle gives true,
  // and the server is asked.
  if (std::exchange(state->isFighting, DungeonManager::isInFestivalBattle())) askAgain();
}

const Handlers handlers{
    GS2U_sendActivityBaseList, GS2U_DungeonLoveRet, GS2U_GainConqAwardResult, GS2U_EnterMapResult};

// The way goes from toRooms to inRoom only in a room of this battle, and the screen opens again
// only from inRoom. An event without a room that comes while the player is still on the way there
// therefore changes nothing.
const EventHandler rooms{RoomManager::changed, [] {
                           const auto room = RoomManager::room();
                           if (room && room->m_mapAI == MapAi::festivalBattle && *way == toRooms)
                             *way = inRoom;
                           if (!room && *way == inRoom) {
                             *way = elsewhere;
                             FestivalBattlePanel.Open();
                             askAgain();
                           }
                         }};

}  // namespace

LookupResult<Activity> currentFestival() {
  const auto battle = currentActivity(activityType);
  return battle && !isOver(*battle) ? battle : nullptr;
}
// An empty answer stands in while the stored one belongs to another battle than the current one.
// Without a current battle the stored one is returned as it is.
const msg::GS2U_DungeonLoveRet& standing() {
  static const msg::GS2U_DungeonLoveRet untold;
  return currentFestival() && festivalBattleId() != state->toldOf ? untold : state->standing;
}

std::string openingHours(bool all) {
  const auto windows = todaysHours();
  if (all) {
    std::string texts;
    for (const auto& window : windows) texts += (texts.empty() ? "" : "    ") + hoursText(window);
    return texts;
  }
  if (windows.size() == 1) return hoursText(windows[0]);
  // Relies on the windows being in order of time. With 12:00-13:00 and 20:00-21:00, 10:00 gives
  // the first and 12:30 the second. 20:30 gives an empty text, as the last window is still open,
  // and 22:00 gives the first again.
  const int64_t now = timer::timeOfDay();
  for (const auto& window : windows)
    if (window.start > now) return hoursText(window);
  return windows.empty() || now <= windows.back().end ? "" : hoursText(windows[0]);  // tomorrow's
}

// The row of the dungeon lists them as (number, fights, item, count).
List<Milestone> milestones() {
  List<Milestone> all;
  if (!currentFestival()) return all;
  for (const auto& row : DungeonBaseNewData.Get(state->dungeon).orEmpty().ConqItem) {
    if (row.size() < 4) continue;
    // Rows with the same number form one milestone: the second finds the one that the first has
    // made, adds its goods, and its number of fights isn't read.
    auto milestone = std::ranges::find(all, row[0], &Milestone::number);
    if (milestone == all.end()) milestone = &all.emplace_back(Milestone{row[0], row[1]});
    addGoods(milestone->items, {row});
  }
  return all;
}

void claim(int64_t milestone) { DungeonManager::takeConquestReward(state->dungeon, milestone); }
// The way is noted before sending, because the handler of room changes needs it once the player is
// in the room. The fallback takes it back.
void goToRooms() {
  *way = toRooms;
  send(msg::U2GS_EnterDungeonLoveRoom{festivalBattleId(), state->dungeon}, {.otherwise = [] {
         *way = elsewhere;
       }});
}

void speak() {
  if (!currentFestival()) return;
  const auto& pictures = currentFestival().orEmpty().m_pic_list;
  // insert() tells whether the name is new, so the speech plays once for each. Festivals with
  // fewer than two pictures share the empty name.
  if (spoken->insert(pictures.size() < 2 ? "" : pictures[1]).second)
    SpeechManager::playSpeech("Sounds/speech/YD_XSFB_Push");
}

}  // namespace festivalBattle

void openFestivalBattle() { festivalBattle::askForBattle(festivalBattle::screen); }
// Asks for the battle's state first; leave() runs when the answer comes, or in the fallback.
void leaveFestivalBattle() { festivalBattle::askForBattle(festivalBattle::leaves); }
int64_t festivalBattleId() { return festivalBattle::currentFestival().orEmpty().m_id; }
int64_t festivalBattleEntriesLeft() { return festivalBattle::standing().m_enterCount; }

}  // namespace PromotionCenterManager

MODULE(
    "manager/TimedBattle", PromotionCenterManager, knownAs("OpenTimeBattlePanel", openFestivalBattle),
    knownAs("RequestInBattle", leaveFestivalBattle))

}  // namespace layer
