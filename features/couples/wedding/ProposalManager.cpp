/*
 * Runs engagements from both sides: it sends the player's own proposal and tells what came of it,
 * and it queues the proposals of others to ask about them one after another. Both kinds of news go
 * through show(), which opens ProposalResultPanel once the player is on a map. What the panel
 * shows is kept in the state, so that a new proposal doesn't replace one that still waits for an
 * answer. Answering a proposal or closing the panel leads to showNextProposal().
 */
#include "features/couples/wedding/ProposalManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DateManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/WeddingBookingManager.h"
#include "host/PlayerPrefs.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "schema/ProposalManager.h"
#include "schema/SocialManager.h"
#include "screens/PendingOffers.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MapSpot.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/onceOnMap.h"

namespace layer {

using CommonNotice::showRedBox;
using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace ProposalManager {
namespace {

struct State {
  PendingOffers<msg::GS2U_GenInviteNotice> proposals;
  Proposal::Stage shown = Proposal::waits;  // what ProposalResultPanel tells, or has told last
};
AccountState<State> state;

// Codes with a message of their own. The rest go to refused().
enum Code : int64_t { refusedByRules = 164009, unfit = 164004, offline = 164010 };

void showNotice(std::string text) { showRedBox(phrase("提示"), {std::move(text)}, phrase("确定")); }
// The text comes from the table of error messages. A code without a row there still brings up the
// box, with no text in it.
void showError(int64_t code) {
  auto row = ErrorMessageData.Get(code);
  showNotice(row ? row->ErrorString : "");
}

// Proposals to the player show one after another. News of the player's own proposal may take the place of
// one: it shows again afterwards.
bool canAsk(const Proposal& proposal) {
  // The stage stays stored after the panel has closed, so it counts only together with isThere().
  const bool isAsked = state->shown == Proposal::chance && ProposalResultPanel.isThere();
  // An end of 0 is no limit. Otherwise the proposal is over at that very second: an end of 1000 is
  // over at time 1000.
  const bool isOver = proposal.end && double(proposal.end) <= timer::time();
  return !isAsked && !isOver && !state->proposals.awaitsAnswer();
}
void show(std::string_view kind, const Proposal& proposal) {
  onceOnMap(kind, [proposal] {
    // Checked here and not before onceOnMap, as the proposal may run out, or another may open,
    // while this one waits for a map.
    if (proposal.stage == Proposal::chance && !canAsk(proposal)) return;
    LocalPlayer::Stop();
    // The player has made their proposal, so the list of friends has done its work. The other
    // stages leave it open.
    if (proposal.stage == Proposal::waits) ProposalPanel.Close();
    // canAsk() reads this, so it has to match what the panel shows.
    state->shown = proposal.stage;
    ProposalResultPanel.Open(proposal);
    constexpr std::string_view voice = "Sounds/speech/yd_64";
    // Several proposals in a row don't start the voice over itself.
    if (proposal.stage == Proposal::chance && !SFXManager::IsPlayingSound("yd_64"))
      SFXManager::Play2DSound(voice);
  });
}
void showProposal(const msg::GS2U_GenInviteNotice& proposal) {
  show(
      "showPMResultChancePanel", {.stage = Proposal::chance,
                                  .name = proposal.m_fromName,
                                  .from = proposal.m_fromid,
                                  .message = proposal.m_message,
                                  .end = proposal.m_time_out});
}
void showAccepted() {
  // The queue has to be empty before the panel closes: its gone() calls showNextProposal(), which
  // would otherwise bring up a proposal to somebody who is now engaged.
  state->proposals.clear();
  ProposalResultPanel.Close();
  show("showPMResultSuccessPanel", {.stage = Proposal::accepted});
}

// The key holds the player's id, so characters on one device each have their own waiting time.
std::string timeKey() { return str("ProposeMarryTag", PlayerInfo::me().id); }

// Tells only whether the proposal went out. What the other player decides comes later, in
// GS2U_WeddingEngageNotify.
void GS2U_RequestEngageRet(const msg::GS2U_RequestEngageRet& reply) {
  if (!reply.m_errorCode) show("showPMResultWaitPanel", {.name = reply.m_playerName});
  else if (reply.m_errorCode == refusedByRules) showError(reply.m_errorCode);
  else if (reply.m_errorCode == unfit) say("Tiqin_text40");
  else if (reply.m_errorCode == offline) say("对方已离线,无法发起订婚!");
  else refused(reply.m_errorCode);
}
void GS2U_WeddingEngageNotify(const msg::GS2U_WeddingEngageNotify& news) {
  enum : int64_t { engaged = 1, declined };
  if (news.m_errorCode) {
    if (news.m_errorCode == refusedByRules) showError(news.m_errorCode);
    else refused(news.m_errorCode);
    ProposalResultPanel.Close();
    // The closing panel asks for the next proposal by itself, but if it wasn't open, nothing else
    // would.
    return showNextProposal();
  }
  // A state other than these two counts as time run out.
  if (news.m_state == engaged) showAccepted();
  else if (news.m_state == declined) show("showPMResultRejectPanel", {.stage = Proposal::refused});
  else show("showPMResultOutTimePanel", {.stage = Proposal::outOfTime});
}
void GS2U_EngageInfo(const msg::GS2U_EngageInfo& info) {
  show("showPMResultWaitPanel", {.name = info.m_playerName});
}

const Handlers handlers{GS2U_RequestEngageRet, GS2U_WeddingEngageNotify, GS2U_EngageInfo};

// The second matchmaker in the palace, who is there for engaged couples: love tasks, and the booking and
// start of a wedding.
void openWeddingMatchmaker() {
  using namespace WeddingBookingManager;
  // The last choice has an empty action: it leaves the dialogue without doing anything.
  CommonUI::openNpcDialogue(
      GetGlobalSetupParam("Jiehun_03"), phrase("Yingqin_text1"),
      {{phrase("Yingqin_text2"), [] { LoveTaskManager::openLoveTaskSteps(); }},
       {phrase("Yingqin_text3"), [] { openWeddingKinds(); }},
       {phrase("Yingqin_text87"), [] { openWeddingTimes(change); }},
       {phrase("Yingqin_text4"), offerStart},
       {phrase("Tiqin_text3"), {}, "yellow"}});
  SFXManager::Play2DSound("Sounds/speech/n_yuelao_talk_1");
}

}  // namespace

void openMatchmaker() {
  CommonUI::openNpcDialogue(
      GetGlobalSetupParam("Jiehun_02"), phrase("Tiqin_text1"),
      {{phrase("Tiqin_text2"), [] { openProposals(); }}, {phrase("Tiqin_text3"), {}, "yellow"}});
  SFXManager::Play2DSound("Sounds/speech/n_zhandou3_talk_1");
}
void openProposals(int64_t, Callback<> back) {
  if (PlayerInfo::record().weddingInfo.m_state) return showNotice(phrase("你已定过亲, 请勿重复订婚哦!"));
  // Rounds up to whole minutes: 61 seconds give 2, and 1 second gives 1, so the text never says 0
  // while the player still has to wait.
  if (const int64_t seconds = secondsToWait()) return showNotice(phrase("Tiqin_text57", (seconds + 59) / 60));
  ProposalPanel.Open(std::move(back));
}
void receiveProposal(const msg::GS2U_GenInviteNotice& proposal) {
  // A time of 0 means no limit and is turned into forever, or the queue would take it for a moment
  // long past.
  state->proposals.add(
      proposal, proposal.m_time_out ? double(proposal.m_time_out) : PendingOffers<int>::forever);
  // If another proposal is being asked, canAsk() turns this one down. It stays in the queue and
  // comes up through showNextProposal().
  showProposal(proposal);
}
void showNextProposal() {
  const message::Anywhere opensAnywhere;  // also if the player has gone elsewhere meanwhile
  if (const auto next = state->proposals.first()) showProposal(*next);
}
// Finds the proposal by the id of its sender. The same kind of invitation also carries calls to a
// love task, so the reply names its type. Afterwards the next proposal gets its turn.
void answerProposal(int64_t playerId, bool accepts) {
  state->proposals.answer(
      [playerId](const auto& proposal) { return proposal.m_fromid == playerId; },
      msg::U2GS_GenInviteNoticeReply{
          .m_fromid = playerId, .m_type = DateManager::proposal, .m_reply = accepts},
      accepts, {}, showNextProposal);
}

void propose(int64_t playerId) {
  // The time is stored only if the request went out, so a failed send costs the player no waiting.
  if (send(msg::U2GS_RequestEngage{playerId})) PlayerPrefs::SetInt(timeKey(), int64_t(timer::time()));
}
int64_t secondsToWait() {
  // 120 seconds if the setup has no value.
  const int64_t pause = GetGlobalSetupParam("DQ_waiting2", 120);
  const int64_t since = int64_t(timer::time()) - PlayerPrefs::GetInt(timeKey());
  // With a pause of 120, a proposal 30 seconds ago leaves 90, and one 130 seconds ago leaves 0.
  // Without a stored time the difference is huge, which gives 0 as well.
  return since < 0 ? 0 : std::max<int64_t>(pause - since, 0);  // < 0: the clock was wrong back then
}

static const MapSpot places[]{
    MapSpot{{.kind = 26, .press = openMatchmaker, .isOpen = CoupleManager::isOpen}},
    MapSpot{{.kind = 30, .press = openWeddingMatchmaker, .isOpen = CoupleManager::isOpen}}};

}  // namespace ProposalManager

namespace ProposeMarryManager = ProposalManager;  // its name outside the layer
MODULE(
    "manager/ProposeMarryManager", ProposeMarryManager, knownAs("openPMPannelFromNpc", openMatchmaker),
    knownAs("openProposeMarryPannel", openProposals),
    knownAs("openCelebrationPannelFromNpc", openWeddingMatchmaker))

}  // namespace layer
