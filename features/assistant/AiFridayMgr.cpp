/*
 * Decides when the assistant's icon, preview and red dots appear, and starts and stops hosted
 * play. Most answers rest on two things: whether the gate is open and whether RemainTime() is
 * above 0. The menu, the switches and an unlocked function lead to OpenIcon, which checks for
 * itself whether the icon may show. Marks for the day keep the preview and two of the dots from
 * returning once they are set as old.
 */
#include "features/assistant/AiFridayMgr.h"

#include "config/MapAi.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/AiFridayHost.h"
#include "features/assistant/pages.h"
#include "features/couples/wedding/MarryManager.h"
#include "host/GameSceneManager.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/activities/BenefitManager.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/HearsVariants.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/screens/gates.h"

namespace layer {

using VariantDataSetInfo::IsOneNewDay, VariantDataSetInfo::SetDayVariableAsOld;

namespace AiFridayMgr {
namespace {

constexpr Gate gate{.functionId = 311, .switchId = 255};
// Keys of the daily marks. IsOneNewDay reads them here, and the matching hide or clear function
// sets them as old.
constexpr std::string_view previewMark = "AiFridayPreview_Show", offerMark = "AiFridayMgr.InactiveRedPoint",
                           sweepMark = "Ai_DaySweepRedPoint";

// Has the dots asked for again, needed whenever a mark or the remaining time changes.
void askForDots() { iochandler::emit(dotsChanged); }

// Weddings and some battles leave no place for it.
bool mayPlayHere() {
  const int64_t ai = ScriptCallHost::GetCurrentSceneMapAI();
  constexpr int64_t ofResources = 12;  // a kind of the sanctuary's maps
  // Only the sanctuary chief's maps of this kind are shut out; the others go on to the checks
  // below.
  if (ai == MapAi::sanctuaryChief &&
      MapsettingData.Get(FBManager::map().id).orEmpty().MapAi1_Type == ofResources)
    return false;
  return ai != MapAi::divinePowerBattlefield && ai != MapAi::wedding && ai != MapAi::becomeGodFight &&
         !MarryManager::isSelfLovers();
}

// Bought time can switch the assistant between active and inactive, and all three dots depend on
// that.
const HearsVariants boughtTime{Variant_Type_FixedPlayer, 181, [](int64_t) { askForDots(); }};
const Hears arrival{MainMenuManager::shown, OpenIcon};  // also from where it has no place
// A closed gate takes the icon away at once. An open one brings it back only when there is a map,
// that is, when its id is not 0.
const Hears switches{BenefitManager::changed, [] {
                       if (!FunctionIsOpen()) AiFridayIcon.Close();
                       else if (GameSceneManager::mapId()) OpenIcon();
                     }};

// What the host asks for: its questions are answered by 1 or 0.

int64_t IsHostedInt() { return IsHosted(); }
int64_t CostZSHost() { return AiFridayHost::mayRevive(); }  // reviving may cost diamonds
void UnLock(int64_t functionId) {
  if (functionId == gate.functionId) OpenIcon();
}
// The player would leave something on one of the host's screens. Once they agree the screen does what it is
// for.
void ConfirmHost(std::string_view screen, Callback<> leave) {
  // Here the exit goes straight to the server: the player is not asked, and leave is not called.
  if (FBManager::map().ai == MapAi::divinePowerBattlefield && screen == "BattleBasePanel")
    return void(send(msg::U2GS_ExitDungeonGod{}));
  Confirm(leave);
}

}  // namespace

bool FunctionIsOpen() { return gate.isOpen(); }
bool IsActive() { return RemainTime() > 0; }
// Seconds until AiFridayTime, at least 0. With an end at 1000 and a clock of 900.7 the clock is
// cut to 900 and 100 remain; from 1000 on the result is 0 and IsActive() is false.
int64_t RemainTime() {
  return std::max<int64_t>(0, VariantDataSetInfo::info().AiFridayTime - static_cast<int64_t>(timer::time()));
}

// Can be called repeatedly: an icon that is already there is not opened again.
void OpenIcon() {
  if (FunctionIsOpen() && mayPlayHere() && !AiFridayIcon.isThere()) AiFridayIcon.Open();
}
void OpenMainPanel(int64_t page, Callback<> closed) { window.Open(page, std::move(closed)); }
// For players without time left. Opening does not set the mark, so the preview can come again the
// same day until hidePreviewToday() is called.
void OpenPreview() {
  if (!IsActive() && IsOneNewDay(previewMark)) AiFridayPreview.Open();
}
void hidePreviewToday() { SetDayVariableAsOld(previewMark); }

bool RewardRedPoint() { return IsActive() && !rewardTaken(); }
// Needs the opposite of what the other two dots need, so it does not show together with them.
bool InactiveRedPoint() { return !IsActive() && IsOneNewDay(offerMark); }
bool DaySweepRedPoint() { return IsActive() && IsOneNewDay(sweepMark); }
// Sets the mark before the event goes out, since listeners that ask again at once must find it
// old.
void ClearInactiveRedPoint() {
  SetDayVariableAsOld(offerMark);
  askForDots();
}
void ClearDaySweepRedPoint() {
  SetDayVariableAsOld(sweepMark);
  askForDots();
}

// The hosts flag is set before the jobs start, so code that runs during the start already sees it.
void StartHost(List<Hosted> jobs) {
  say("AssistantPlay_Text092");
  plays().hosts = true;
  AiFridayHost::start(jobs);
}
// Clears the flag, then ends the host's work, and last halts the character, which may still be
// moving.
void StopHost() {
  say("AutoExport2482");
  plays().hosts = false;
  AiFridayHost::stop();
  LocalPlayer::Stop();
}

}  // namespace AiFridayMgr

MODULE(
    "ui/AiFriday/AiFridayMgr", AiFridayMgr, IsHosted, IsHostedInt, CostZSHost, StopHost, Confirm, ConfirmHost,
    OpenIcon, OpenMainPanel, UnLock, InactiveRedPoint)

}  // namespace layer
