#include "features/assistant/AssistantManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/AssistantWindow.h"
#include "features/assistant/JobRunner.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/GameSceneManager.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/gates.h"

namespace layer {

using ServerValueManager::isNewDayFor, ServerValueManager::markToday;

namespace AssistantManager {
namespace {

constexpr Gate gate{.functionId = 311, .switchId = 255};
constexpr std::string_view previewMark = "AiFridayPreview_Show", offerMark = "AiFridayMgr.InactiveRedPoint",
                           sweepMark = "Ai_DaySweepRedPoint";

void redrawDots() { eventHub::emit(dotsChanged); }

// The assistant's icon doesn't show at weddings and in some battles.
bool mayPlayHere() {
  const int64_t ai = ScriptCallHost::GetCurrentSceneMapAI();
  constexpr int64_t ofResources = 12;  // the sanctuary's maps with resources (MapAi1_Type)
  if (ai == MapAi::sanctuaryChief &&
      MapsettingData.Get(DungeonManager::map().id).orEmpty().MapAi1_Type == ofResources)
    return false;
  return ai != MapAi::godBattlefield && ai != MapAi::wedding && ai != MapAi::godTournament &&
         !WeddingManager::isOwnWedding();
}

const HearsServerValue boughtTime{valueOfPlayer, 181, [](int64_t) { redrawDots(); }};
const EventHandler arrival{MainMenuManager::shown, openIcon};  // the player may come from a map without it
const EventHandler switches{ServerSwitchManager::changed, [] {
                              if (!isUnlocked()) AssistantIconPanel.Close();
                              else if (GameSceneManager::mapId()) openIcon();
                            }};

// What the host calls. It expects 1 or 0 as an answer.

int64_t isHostedInt() { return assistantIsPlaying(); }
int64_t revivalMayCost() { return JobRunner::mayRevive(); }  // in diamonds
void hearUnlocked(int64_t functionId) {
  if (functionId == gate.functionId) openIcon();
}
// The player presses "leave" on one of the host's screens. While the assistant plays, `leave` doesn't run:
// the player is asked whether to stop the assistant, and can press again after that.
void confirmLeaving(std::string_view screen, Callback<> leave) {
  if (DungeonManager::map().ai == MapAi::godBattlefield && screen == "BattleBasePanel")
    return void(send(msg::U2GS_ExitDungeonGod{}));
  askToStopFor(leave);
}

}  // namespace

bool isUnlocked() { return gate.isOpen(); }
bool timeRuns() { return secondsLeft() > 0; }
int64_t secondsLeft() {
  return std::max<int64_t>(
      0, ServerValueManager::info().assistantUntil - static_cast<int64_t>(timer::time()));
}

void openIcon() {
  if (isUnlocked() && mayPlayHere() && !AssistantIconPanel.isThere()) AssistantIconPanel.Open();
}
void openScreen(int64_t page, Callback<> closed) { window.Open(page, std::move(closed)); }
void openPreview() {
  if (!timeRuns() && isNewDayFor(previewMark)) AssistantPreviewPanel.Open();
}
void hidePreviewToday() { markToday(previewMark); }

bool rewardIsRed() { return timeRuns() && !rewardTaken(); }
bool offerIsRed() { return !timeRuns() && isNewDayFor(offerMark); }
bool daySweepIsRed() { return timeRuns() && isNewDayFor(sweepMark); }
void markOfferSeen() {
  markToday(offerMark);
  redrawDots();
}
void markDaySweepSeen() {
  markToday(sweepMark);
  redrawDots();
}

void startJobs(List<JobSwitch> jobs) {
  say("AssistantPlay_Text092");
  assistantActivity().playsNow = true;
  JobRunner::start(jobs);
}
void stopJobs() {
  say("AutoExport2482");
  assistantActivity().playsNow = false;
  JobRunner::stop();
  LocalPlayer::Stop();
}

}  // namespace AssistantManager

namespace AiFridayMgr = AssistantManager;  // its name outside the layer
MODULE(
    "ui/AiFriday/AiFridayMgr", AiFridayMgr, knownAs("isHosted", assistantIsPlaying), isHostedInt,
    knownAs("CostZSHost", revivalMayCost), knownAs("stopHost", stopJobs), knownAs("confirm", askToStopFor),
    knownAs("ConfirmHost", confirmLeaving), openIcon, knownAs("OpenMainPanel", openScreen),
    knownAs("UnLock", hearUnlocked), knownAs("InactiveRedPoint", offerIsRed))

}  // namespace layer
