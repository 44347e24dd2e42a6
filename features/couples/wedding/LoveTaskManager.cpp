/*
 * Leads a couple through the love tasks, which are done in order between the engagement and the
 * wedding. state->finished holds the last finished step; the server's messages and changes of the
 * wedding state set it, and the checks of what may come next derive from it. A spot on the map or
 * an accepted call from the partner leads to openLoveTaskStep. When the server reports a step as
 * finished in the palace, celebrate plays a film, endCelebration follows it with an effect, and
 * offerNextStep shows the reward and the way onward.
 */
#include "features/couples/wedding/LoveTaskManager.h"

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/message.h"
#include "core/print.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DateManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/people/SocialManager.h"
#include "host/GameSceneManager.h"
#include "host/PlayerPrefs.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "screens/PendingOffers.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MapSpot.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using CommonNotice::showRedBox;
using CoupleManager::goToPalace;
using ScriptCallHost::phrase;

namespace LoveTaskManager {
namespace {

// The name is a key for phrase, and place is where goToPalace leads. The last step needs neither
// effect nor sound, because endCelebration opens the wedding's screen for it instead.
struct Step {
  std::string_view name;
  CoupleManager::PalacePlace place;
  std::string_view cinematic, effect = {}, sound = {};
};
// Steps count from 1 and the array from 0, so step 2 is allSteps[1].
constexpr Step allSteps[steps] = {
    {"许愿池", CoupleManager::LoveFountain, "penquan", "Prefabs/VFX/UI/Fx_UI_wedding_xuyuanjinsheng",
     "Sounds/UI/ui_qianhongxian"},
    {"玫瑰园", CoupleManager::RoseGarden, "huayuan", "Prefabs/VFX/UI/Fx_UI_wedding_qinghuayongkai",
     "Sounds/UI/ui_suotongxin"},
    {"爱神岛", CoupleManager::IslandOfLove, "qiubite"},
};
// Has to hold before allSteps is indexed: step 0 would read in front of the array.
bool isStep(int64_t step) { return 1 <= step && step <= steps; }

struct Look {  // the wedding clothes that a figure wears during the film: a buff that only this device shows
  int64_t playerId, buffId;
};
struct State {
  int64_t finished = 0;
  int64_t submitted = -1;  // the m_type of the server's last answer to the player's part of a step; -1: none
  PendingOffers<msg::GS2U_GenInviteNotice> calls;
};
AccountState<State> state;
struct Film {  // celebrates a finished step
  bool plays = false;
  Subscription looks;  // its end takes off the clothes
};
// Belongs to the map, so leaving it resets plays; that is how endCelebration knows that its film
// no longer counts.
MapState<Film> film;
WayState<bool> isCalled;  // the player is on the way to the next step: its screen opens on arrival

// With nothing finished this is 1, and with all finished it stays at the last step instead of
// going one beyond.
int64_t nextStep() { return std::min(state->finished + 1, steps); }

const MainMenuEntry entry{
    {.name = "WeddingCallBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->calls.empty(); },
     .press = [] { LoveTaskCallPanel.Open(); },
     .textKey = "MainMenu_WeddingCall"}};

constexpr std::string_view later = "我再想想";

// Whether the player can take on this step; 0: any step. If not, they read why,
// and are offered the way to what they have to do first, or next.
bool canTakeStepOrSays(int64_t step) {
  // Returns false after showing the box, so that each check below can explain itself and refuse in
  // one return.
  auto ask = [](std::string_view title, std::string text, std::string goes, Callback<> go) {
    showRedBox(phrase(title), {std::move(text)}, phrase(later), std::move(goes), {}, std::move(go));
    return false;
  };
  auto lead = [&](std::string_view title, std::string text, int64_t to) {
    return ask(title, std::move(text), phrase("Yingqin_text19", placeOf(to)), [to] { walkToTask(to); });
  };
  // The order of the checks matters: the general ones for the engagement and for a finished series
  // come first, and the later ones rely on them.
  if (!PlayerInfo::record().weddingInfo.m_state)
    return ask("提示", phrase("Yingqin_text11"), phrase("前往订婚"), [] {
      goToPalace(CoupleManager::ProposeAMarriage);
    });
  if (isStepDone(steps))
    return ask(
        "提示", str(phrase("Yingqin_text14"), ",", phrase("Yingqin_text15")), phrase("Yingqin_text13"),
        [] { goToPalace(CoupleManager::Wedding); });
  // step + 1 exists here, because a finished last step was caught above. With finished at 1,
  // asking for step 1 leads to step 2.
  if (step && isStepDone(step))
    return lead("提醒", phrase("Yingqin_text18", placeOf(step), placeOf(step + 1)), step + 1);
  // With nothing finished, step 2 leads back to step 1. Step 1 has none before it, and 0 means no
  // particular step.
  if (step > 1 && !isStepDone(step - 1))
    return lead("提示", phrase("Yingqin_text17", placeOf(step), placeOf(step - 1)), step - 1);
  return true;
}

// Only shows the items; it doesn't give them. The setup text has rows of four values, the first of
// which is the step, and a currency's id is turned into an item's for the cell.
void showTaskReward(int64_t step) {
  List<ItemCellData> items;
  for (const auto& [rewardStep, kind, id, count] :
       rowsOf<4>(ScriptCallHost::GetGlobalSetupTextParam2("LoveTaskAward")))
    if (rewardStep == step) items.push_back({.m_itemId = CurrencyType::asItem(id), .m_itemNum = count});
  CommonNotice::showGained(items);
}

// ---- a finished step is celebrated: a film, an effect, and then the way to the next step ----

Subscription wear(const List<Look>& looks) {
  for (const Look& look : looks) GameSceneManager::AddClientBuff(look.playerId, look.buffId);
  // The list is copied into the subscription, so its end takes off exactly what was put on, even
  // if the partner has left the map by then.
  return Subscription([looks] {
    for (const Look& look : looks) GameSceneManager::RemoveClientBuff(look.playerId, look.buffId);
  });
}
// Reached only for steps before the last, so step + 1 has a place to name. Both buttons close the
// step's screen and show the reward; they differ only in whether the player sets off.
void offerNextStep(int64_t step) {
  auto end = [step](bool goes) {
    return [=] {
      LoveTaskStepPanel.Close();
      if (goes) walkToTask(step + 1);
      showTaskReward(step);
    };
  };
  showRedBox(
      phrase("提醒"), {phrase("Yingqin_text18", placeOf(step), placeOf(step + 1))}, phrase(later),
      phrase("Yingqin_text19", placeOf(step + 1)), end(false), end(true));
}
void endCelebration(int64_t step) {
  // The exchange also makes a second call for the same film do nothing.
  if (!std::exchange(film->plays, false)) return;  // the player has left the map while the film played
  film->looks.end();
  if (step == steps) {
    LoveTaskStepPanel.Close();
    return WeddingManager::WeddingCompletePanel.Open(std::nullopt);
  }
  constexpr int64_t frames = 200;
  // The celebration's panel runs the callback after these frames or when Esc is pressed, so the
  // next step is offered either way.
  LoveTaskCelebrationPanel.Open({allSteps[step - 1].effect, frames, [step] { offerNextStep(step); }});
  SFXManager::Play2DSound(allSteps[step - 1].sound);
}
void celebrate(int64_t step) {
  // The old clothes go before the new ones are put on. Ended later, the old subscription could
  // remove the very buffs that wear has just added.
  film->looks.end();
  const auto& me = PlayerInfo::me();
  List<Look> looks{{me.id, ModelManager::weddingBuff(me.career, me.sex)}};
  const int64_t partner = PlayerInfo::partnerId();
  // FindPlayer gives 0 if the partner isn't on this map, and then only the player is dressed.
  if (const int64_t career = GameSceneManager::FindPlayer(partner))
    looks.push_back({partner, ModelManager::weddingBuff(career, SocialManager::partnersSex())});
  film->looks = wear(looks);
  // Set before the film starts, because endCelebration does nothing without it.
  film->plays = true;
  ScriptCallHost::PlayCinematic(allSteps[step - 1].cinematic, [step] { endCelebration(step); });
}

// ---- news ----

void GS2U_SyncLoveTaskStep(const msg::GS2U_SyncLoveTaskStep& news) { state->finished = news.m_step; }
void GS2U_WeddingLoveTaskPanelOpenRet(const msg::GS2U_WeddingLoveTaskPanelOpenRet& reply) {
  refused(reply.m_errCode);
}

}  // namespace

void GS2U_SubmitLoveTaskRet(const msg::GS2U_SubmitLoveTaskRet& reply) {
  constexpr int64_t alone = 164007, kept = 0, finished = 2;
  if (refused(reply.m_errorCode)) {
    if (!LoveTaskStepPanel.isThere()) return;
    // This hint needs both: the server kept the player's part before, and now refuses with the
    // code for being alone.
    if (reply.m_errorCode == alone && state->submitted == kept) say("AutoExport1079");
    // Forgotten after a refusal, so the hint doesn't come again until the server has kept a part
    // anew.
    state->submitted = -1;
    return;
  }
  state->submitted = reply.m_type;
  if (reply.m_type != finished) return;
  // Checked before the step is stored or used, since celebrate indexes allSteps with it.
  if (!isStep(reply.m_step)) return printError(str("no love task ", reply.m_step));
  state->finished = reply.m_step;
  if (CoupleManager::isInPalace()) celebrate(reply.m_step);
  else showTaskReward(reply.m_step);  // the partner has finished the step while the player is elsewhere
}

namespace {

void GS2U_WeddingLoveTaskGatherRet(const msg::GS2U_WeddingLoveTaskGatherRet& reply) {
  succeeded(reply.m_state, "成功发起召唤!");
}
// asked returns the player's own answer to which this reply belongs. Only an accepted call to the
// love task goes on: in the palace the step opens at once, elsewhere isCalled remembers it for
// openCalledTask.
void GS2U_GenInviteNoticeReplyRet(const msg::GS2U_GenInviteNoticeReplyRet& reply) {
  const auto answer = asked<msg::U2GS_GenInviteNoticeReply>();
  if (reply.m_errorCode || reply.m_type != DateManager::loveTask || !answer || !answer->m_reply) return;
  if (CoupleManager::isInPalace()) openLoveTaskStep(nextStep());
  else *isCalled = true;
}

const Handlers handlers{
    GS2U_SyncLoveTaskStep, GS2U_SubmitLoveTaskRet, GS2U_WeddingLoveTaskPanelOpenRet,
    GS2U_WeddingLoveTaskGatherRet, GS2U_GenInviteNoticeReplyRet};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace

void openCalledTask() {
  // The exchange uses up the call, so a later arrival doesn't open the step again.
  if (std::exchange(*isCalled, false)) openLoveTaskStep(nextStep());
}

std::string placeOf(int64_t step) { return isStep(step) ? phrase(allSteps[step - 1].name) : ""; }
int64_t loveTaskStep() { return state->finished; }
void setLoveTaskStep(int64_t step) { state->finished = step; }
// For a married couple each step counts as done, whatever the number says. Otherwise finished at 2
// means that steps 1 and 2 are done and 3 isn't.
bool isStepDone(int64_t step) {
  return CoupleManager::couple().m_state == CoupleManager::married || step <= state->finished;
}
// Brings the number in line with the wedding state: all steps for the married, none for the
// single. In other states it stays as the server told it.
static const EventHandler wedding{PlayerInfo::weddingChanged, [] {
                                    using namespace CoupleManager;
                                    if (couple().m_state == married) setLoveTaskStep(steps);
                                    if (couple().m_state == single) setLoveTaskStep(0);
                                  }};
// The waiting calls and the accepted one came from the former partner, so neither may open a step
// any more.
static const EventHandler parted{CoupleManager::parted, [] {
                                   state->calls.clear();
                                   *isCalled = false;
                                 }};
bool isCelebrating() { return film->plays; }
bool isLoveTaskShown() {
  return LoveTaskStepsPanel.isOpen() || LoveTaskStepPanel.isOpen() || CommonNotice::TwoButtonPanel.isOpen();
}

void openLoveTaskSteps() {
  // With 0 only the general checks count: the couple is engaged, and steps remain.
  if (canTakeStepOrSays(0)) LoveTaskStepsPanel.Open();
}
void openLoveTaskStep(int64_t step) {
  // canTakeStepOrSays shows a box when it refuses, so it comes after the silent checks: an unknown
  // step or an open dialogue brings up no box.
  if (!isStep(step) || NpcDialoguePanel.isOpen() || !canTakeStepOrSays(step) || LoveTaskStepPanel.isOpen())
    return;
  LoveTaskStepPanel.Open(step);
}
void walkToTask(int64_t step) {
  if (isStep(step)) goToPalace(allSteps[step - 1].place);
}

// The key contains the player's id, so characters on the same device keep separate times.
static std::string lastCallKey() { return str("TaskBeCalledStartTime", PlayerInfo::me().id); }
int64_t lastCallAt() { return PlayerPrefs::GetInt(lastCallKey()); }
void receiveWeddingCall(const msg::GS2U_GenInviteNotice& call) {
  PlayerPrefs::SetInt(lastCallKey(), int64_t(timer::time()));
  // A time-out of 0 means that the call doesn't expire. The callback closes the panel only when no
  // other call is left.
  state->calls.add(call, call.m_time_out ? double(call.m_time_out) : PendingOffers<int>::forever, [] {
    if (state->calls.empty()) LoveTaskCallPanel.Close();
  });
}
void answerCall(bool comes) {
  // The calls may have run out while the panel was open, and then there is nothing to answer. The
  // first one supplies the sender for the single reply.
  const auto call = state->calls.first();
  if (!call) return;
  state->calls.answer(  // one answer for all calls: the partner may have called several times
      [](const auto&) { return true; },
      msg::U2GS_GenInviteNoticeReply{
          .m_fromid = call->m_fromid, .m_type = DateManager::loveTask, .m_reply = comes},
      comes);
}

namespace {

bool isCelebrationShown() {  // a finished step is being celebrated
  return isCelebrating() || ScriptCallHost::UIIsOpenByName("ProposeAllLifeVFXPanel") ||
         ScriptCallHost::UIIsOpenByName("MarryComplete");
}
// The step is a template argument because a spot's press is given a function without arguments:
// openStep<2> is one.
template <int64_t step>
void openStep() {
  // A press on a spot is ignored during a celebration, so the step's screen doesn't open in the
  // middle of it.
  if (!isCelebrationShown()) openLoveTaskStep(step);
}
const MapSpot places[]{
    MapSpot{{.kind = 27, .press = openStep<1>, .isOpen = CoupleManager::isOpen}},
    MapSpot{{.kind = 28, .press = openStep<2>, .isOpen = CoupleManager::isOpen}},
    MapSpot{{.kind = 29, .press = openStep<3>, .isOpen = CoupleManager::isOpen}},
};

}  // namespace

}  // namespace LoveTaskManager

namespace ProposeAllLifeManager = LoveTaskManager;  // its name outside the layer
// The strings in knownAs are the names that callers outside the layer use. A function can be
// renamed here as long as its string stays.
MODULE(
    "manager/ProposeAllLifeManager", ProposeAllLifeManager, reg, unreg,
    knownAs("openProposeAllLifeTaskPanel", openLoveTaskStep), knownAs("PlayCinematicIng", isCelebrating),
    openCalledTask, GS2U_SubmitLoveTaskRet, knownAs("hadPanelOpened", isLoveTaskShown),
    knownAs("openProposeAllLifePanel", openLoveTaskSteps), knownAs("getLifeTaskCallStartTime", lastCallAt))

}  // namespace layer
