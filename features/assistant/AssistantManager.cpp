#include "features/assistant/AssistantManager.h"

#include "config/MapAi.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/AssistantHost.h"
#include "features/assistant/pages.h"
#include "features/couples/wedding/MarryManager.h"
#include "host/GameSceneManager.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/activities/BenefitManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/HearsVariants.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/screens/gates.h"

namespace layer {

using VariantDataSetInfo::isNewDayFor, VariantDataSetInfo::markToday;

namespace AssistantManager {
namespace {

constexpr Gate gate{.functionId = 311, .switchId = 255};
constexpr std::string_view previewMark = "AiFridayPreview_Show", offerMark = "AiFridayMgr.InactiveRedPoint",
                           sweepMark = "Ai_DaySweepRedPoint";

void askForDots() { iochandler::emit(dotsChanged); }

// Weddings and some battles leave no place for it.
bool mayPlayHere() {
  const int64_t ai = ScriptCallHost::GetCurrentSceneMapAI();
  constexpr int64_t ofResources = 12;  // a kind of the sanctuary's maps
  if (ai == MapAi::sanctuaryChief &&
      MapsettingData.Get(DungeonManager::map().id).orEmpty().MapAi1_Type == ofResources)
    return false;
  return ai != MapAi::divinePowerBattlefield && ai != MapAi::wedding && ai != MapAi::becomeGodFight &&
         !MarryManager::isSelfLovers();
}

const HearsVariants boughtTime{Variant_Type_FixedPlayer, 181, [](int64_t) { askForDots(); }};
const Hears arrival{MainMenuManager::shown, openIcon};  // also from where it has no place
const Hears switches{BenefitManager::changed, [] {
                       if (!isUnlocked()) AiFridayIcon.Close();
                       else if (GameSceneManager::mapId()) openIcon();
                     }};

// What the host asks for: its questions are answered by 1 or 0.

int64_t isHostedInt() { return isHosted(); }
int64_t revivalMayCost() { return AssistantHost::mayRevive(); }  // reviving may cost diamonds
void hearUnlocked(int64_t functionId) {
  if (functionId == gate.functionId) openIcon();
}
// The player would leave something on one of the host's screens. Once they agree the screen does what it is
// for.
void confirmLeaving(std::string_view screen, Callback<> leave) {
  if (DungeonManager::map().ai == MapAi::divinePowerBattlefield && screen == "BattleBasePanel")
    return void(send(msg::U2GS_ExitDungeonGod{}));
  confirm(leave);
}

}  // namespace

bool isUnlocked() { return gate.isOpen(); }
bool timeRuns() { return secondsLeft() > 0; }
int64_t secondsLeft() {
  return std::max<int64_t>(0, VariantDataSetInfo::info().AiFridayTime - static_cast<int64_t>(timer::time()));
}

void openIcon() {
  if (isUnlocked() && mayPlayHere() && !AiFridayIcon.isThere()) AiFridayIcon.Open();
}
void openScreen(int64_t page, Callback<> closed) { window.Open(page, std::move(closed)); }
void openPreview() {
  if (!timeRuns() && isNewDayFor(previewMark)) AiFridayPreview.Open();
}
void hidePreviewToday() { markToday(previewMark); }

bool rewardIsRed() { return timeRuns() && !rewardTaken(); }
bool offerIsRed() { return !timeRuns() && isNewDayFor(offerMark); }
bool daySweepIsRed() { return timeRuns() && isNewDayFor(sweepMark); }
void markOfferSeen() {
  markToday(offerMark);
  askForDots();
}
void markDaySweepSeen() {
  markToday(sweepMark);
  askForDots();
}

void startHost(List<Hosted> jobs) {
  say("AssistantPlay_Text092");
  plays().hosts = true;
  AssistantHost::start(jobs);
}
void stopHost() {
  say("AutoExport2482");
  plays().hosts = false;
  AssistantHost::stop();
  LocalPlayer::Stop();
}

}  // namespace AssistantManager

namespace AiFridayMgr = AssistantManager;  // as others call it
MODULE(
    "ui/AiFriday/AiFridayMgr", AiFridayMgr, isHosted, isHostedInt, knownAs("CostZSHost", revivalMayCost),
    stopHost, confirm, knownAs("ConfirmHost", confirmLeaving), openIcon, knownAs("OpenMainPanel", openScreen),
    knownAs("UnLock", hearUnlocked), knownAs("InactiveRedPoint", offerIsRed))

}  // namespace layer
