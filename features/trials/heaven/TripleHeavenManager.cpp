/*
 * Leads the player into the triple heaven trial and keeps its room and its screen in step.
 * openScreen() leaves the way back in the room and asks the server; the answer, or the room
 * itself, calls show(), which takes that way and opens the panel. When the window opens, a player
 * who waits on the panel without a room asks again. The state holds the red point of the tasks and
 * the subscription that brings a hidden panel back, which has to be dropped wherever the room
 * ends.
 */
#include "features/trials/heaven/TripleHeavenManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/people/SocialManager.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "schema/GuideManager.h"
#include "schema/TripleHeavenManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace TripleHeavenManager {
namespace {

// The menu entry, the window and the check of the server's age in hoursToday() all use this one
// id.
constexpr Gate gate{.functionId = 111};
const MainMenuEntry entry{
    {.name = "TripleHeavenBtn",
     .gate = gate,
     .area = MainMenuEntry::activities,
     .red = tasksAreRed,
     .press = [] { openScreen(); }}};

struct State {
  bool taskRed = false;
  Subscription returns;  // shows the room again after hideForTalk()
};
AccountState<State> state;

// Gives one span at most, taken from the first group of each setting. It is empty if a setting is
// missing, if today isn't among the days, or if the server hasn't been open for enough days.
List<OpenWindow::Hours> hoursToday() {
  const auto& days = ScriptCallHost::GetGlobalSetupTextParam2("HeavenOpenDay");
  const auto& time = ScriptCallHost::GetGlobalSetupTextParam2("HeavenOpenTime");
  if (days.empty() || time.empty() || !contains(days[0], ScriptHostManager::DayOfWeek()) ||
      ServerValueManager::info().serverDaysOpen < OpenactionData.Get(gate.functionId).orEmpty().Day)
    return {};
  return {{time[0][0], time[0][1]}};
}

void show() {
  // The panel is about to be seen, so closing the list of friends has nothing left to bring back.
  state->returns = {};
  // The way back is taken only when the panel really opens. If it is open already, the way stays
  // with the room.
  if (!TripleHeavenPanel.isOpen()) TripleHeavenPanel.Open(room.takeWayBack());
}

}  // namespace

const OpenWindow window{
    {.functionId = gate.functionId,
     .today = hoursToday,
     .warnings = "HeavenOpenWarn",
     .notice = "HeavenOpenWarn",
     .noticeKey = "天宫试炼活动将在{0}分钟后开启，请各位做好准备",
     .turned = [](bool isOpen) {  // whoever has waited on its screen may have a room now
       if (isOpen && TripleHeavenPanel.isOpen() && !room.info())
         send(msg::U2GS_GetThreeHeavenInfo{}, quietly);
     }}};

void openScreen(Callback<> back) {
  // Must come before the request, because both show() and the failure below take the way from the
  // room.
  room.setWayBack(std::move(back));
  send(msg::U2GS_GetThreeHeavenInfo{}, {.otherwise = [] {
         if (!TripleHeavenPanel.isOpen()) room.takeWayBack()();
       }});
}

const FightRoom room{
    {.mapAi = MapAi::tripleHeaven,
     .place = 2,
     .changed = "TripleHeavenRoom",
     .invitationText = "邀请你一起参加天宫试炼",
     .opens = show,
     .closes =
         [] {
           // Without this, closing the list of friends later could still run the handler for a
           // room that has closed.
           state->returns = {};
           TripleHeavenPanel.Close();
         },
     .unfinished = "Heaven_Desc29",
     .canWait = "Heaven_Desc32"}};

void hideForTalk() {
  TripleHeavenPanel.Hide();
  // Works once: the handler drops its own subscription first. It then shows the panel only if
  // there is still a room, as that may have closed during the talk.
  state->returns = eventHub::subscribe(SocialManager::friendsClosed, [] {
    state->returns = {};
    if (room.info()) ScriptCallHost::TryShowUIScene(TripleHeavenPanel.name);
  });
}
void leaveRoom() {
  room.leave();
  state->returns = {};
}

// Tasks, and the way back into a fight

bool tasksAreRed() { return state->taskRed; }
void openTasks() {
  state->taskRed = false;
  TripleHeavenTaskPanel.Open();
}
void openReturnToFight() { ReturnToFightPanel.Open(MapAi::tripleHeaven); }

namespace {

void GS2U_GetThreeHeavenInfoRet(const msg::GS2U_GetThreeHeavenInfoRet&) {
  // Only an answer to this client's own request may open the screen.
  if (!asked<msg::U2GS_GetThreeHeavenInfo>()) return;
  if (message::isElsewhere()) return room.expectRoom();
  show();  // doesn't wait for news of a room: there may be none
}
void GS2U_ThreeHeavenInviteInfo(const msg::GS2U_ThreeHeavenInviteInfo& news) {
  room.invitation().setNews(news);
}
void GS2U_ThreeHeavenAchievementRed(const msg::GS2U_ThreeHeavenAchievementRed&) {
  state->taskRed = true;
  // The panel redraws on the room's event, so this makes the red point appear while it is open.
  eventHub::emit(room.definition.changed);
}

const Handlers handlers{
    GS2U_GetThreeHeavenInfoRet, GS2U_ThreeHeavenInviteInfo, GS2U_ThreeHeavenAchievementRed};

}  // namespace
}  // namespace TripleHeavenManager

MODULE(
    "manager/TripleHeavenManager", TripleHeavenManager, knownAs("openPanel", openScreen),
    knownAs("openReEnterPanel", openReturnToFight))

}  // namespace layer
