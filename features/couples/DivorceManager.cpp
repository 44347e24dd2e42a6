/*
 * Handles the end of an engagement or marriage between the server and the screens. Messages from
 * the server fill three queues in state, and while a queue holds something, its button shows on
 * the main menu. The player's own request is paid for before it is sent, and so is a yes to the
 * partner's request. Once the two have parted, the requests that still wait are dropped and their
 * screen closes.
 */
#include "features/couples/DivorceManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DateManager.h"
#include "features/people/SocialManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PendingOffers.h"
#include "shared/cells/Safe.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using CommonNotice::floatText;
using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace DivorceManager {
namespace {

struct State {
  std::string partner;  // the partner's name, also once PlayerInfo has forgotten it
  PendingOffers<msg::GS2U_GenInviteNotice> requests;
  PendingOffers<msg::GS2U_DivorceNotify> results, certificates;
};
AccountState<State> state;

const MainMenuEntry request{
    {.name = "DivorceRequestBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->requests.empty(); },
     .press = [] { DivorceRequestPanel.Open(); },
     .textKey = "MainMenu_DivorceRequest"}};

// Opens the oldest of these notices. Until then a button on the main menu shows that one waits.
void show(PendingOffers<msg::GS2U_DivorceNotify>& news, const Screen<msg::GS2U_DivorceNotify>& screen) {
  const auto notice = news.take();
  if (notice) screen.Open(*notice);
}
const MainMenuEntry result{
    {.name = "DivorceResultBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->results.empty(); },
     .press = [] { show(state->results, DivorceResultPanel); },
     .textKey = "MainMenu_DivorceResult"}};
const MainMenuEntry certificate{
    {.name = "DivorceCertificateBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->certificates.empty(); },
     .press = [] { show(state->certificates, DivorceCertificatePanel); },
     .textKey = "MainMenu_DivorceCertificate"}};

void closeUnasked() {  // the screen has nothing left to ask
  if (state->requests.empty()) DivorceRequestPanel.Close();
}
void forgetRequests() {
  state->requests.clear();
  closeUnasked();
}
const EventHandler partnerLost{CoupleManager::parted, forgetRequests};

void pay(const Cost& cost, const Callback<>& send, const WayBack& around = {}) {
  layer::pay(cost, "GoldDeficiency", send, around);
}

void GS2U_DivorceAgreementRet(const msg::GS2U_DivorceAgreementRet& reply) {
  enum : int64_t { divorced = 1, waits, disengaged };
  // Without its namespace, `refused` would mean the value of Notice here.
  if (layer::refused(reply.m_errorCode)) return;
  const std::string partner = Markup::safe(state->partner);
  if (reply.m_state == waits && layer::asked<msg::U2GS_DivorceAgreement>())
    CommonNotice::showRedBox(
        phrase("LiHunText17"), {phrase("LiHunText18", partner, GetGlobalSetupParam("LiHunAnswerTime"))}, "",
        phrase("确定"));
  // A request that waits for the partner's answer changes nothing yet, so the couple's screens
  // stay open.
  if (reply.m_state != divorced && reply.m_state != disengaged) return;
  say(reply.m_state == divorced ? "你已经和{0}离婚" : "LiHunText23", partner);
  CoupleManager::leaveScreens();
}
void GS2U_DivorceNotify(const msg::GS2U_DivorceNotify& notice) {
  state->partner = notice.m_name;
  // Types 2 to 4 go to the certificates and 10 to 12 to the results. A parting, or a request taken
  // back, first drops the requests that wait, as there is nothing left to answer. Any other type
  // is not queued, but the event still goes out.
  switch (notice.m_type) {
    case parted:
    case partedAlone: forgetRequests(); [[fallthrough]];
    case engagementOver: state->certificates.add(notice); break;
    case takenBack: forgetRequests(); [[fallthrough]];
    case refused:
    case outOfTime: state->results.add(notice);
  }
  eventHub::emit("LoversDivorce");
}

const Handlers handlers{GS2U_DivorceAgreementRet, GS2U_DivorceNotify};

}  // namespace

// Ways count from 1 and rows from 0, so inPeace reads row 0 and beforeTheWedding row 3. A row
// holds the item and then the count; one that is missing or too short means that there is no
// price.
std::optional<Cost> price(Way way) {
  const auto& prices = ScriptCallHost::GetGlobalSetupTextParam2("DivorceCorr");
  if (way > prices.size() || prices[way - 1].size() < 2) return {};
  return Cost{prices[way - 1][0], prices[way - 1][1]};
}
void requestDivorce(Way way) {
  // Does nothing for a way without a price.
  if (const auto cost = price(way))
    pay(*cost,
        [way] {
          if (!send(msg::U2GS_DivorceAgreement{way})) return;
          // Kept now, while the wedding record still has the name; the reply and its messages read
          // it from state.
          state->partner = PlayerInfo::record().weddingInfo.m_otherPlayerName;
          say("Send_Msg_Sucess");
        },
        {CoupleManager::leaveScreens, openDivorce});
}
int64_t neededDaysAway() { return GetGlobalSetupParam("LiHunUnilateralDay"); }
bool canPartAlone() {
  constexpr double day = 24 * 3600;
  const auto partner = SocialManager::findFriend(PlayerInfo::partnerId());
  // A partner who isn't among the friends has no known offline time, and doesn't stand in the way.
  if (!partner) return true;
  // An offline time of 0 rules it out. With 3 days needed, the partner must have been offline for
  // more than 259200 seconds; exactly 3 days are not enough.
  return partner->m_offlineTime &&
         timer::time() - double(partner->m_offlineTime) > double(neededDaysAway()) * day;
}

void receiveRequest(const msg::GS2U_GenInviteNotice& notice) {
  state->partner = notice.m_fromName;
  // A notice without a time limit waits until it is answered or dropped.
  state->requests.add(
      notice, notice.m_time_out ? double(notice.m_time_out) : PendingOffers<int>::forever, closeUnasked);
}
void answerRequests(bool agrees) {
  auto reply = [agrees] {
    state->requests.answer(
        [](const auto&) { return true; },
        msg::U2GS_GenInviteNoticeReply{
            .m_fromid = PlayerInfo::partnerId(), .m_type = DateManager::parting, .m_reply = agrees},
        agrees);
    closeUnasked();
    if (agrees) say("Send_Msg_Sucess");
  };
  // Only a yes costs something; a no, or a yes without a price, is sent at once. The requests can
  // run out or be taken back while the player decides on the payment, so unlessChanged() ties the
  // reply to their still being there.
  const auto cost = price(inPeace);
  if (agrees && cost) pay(*cost, unlessChanged([] { return state->requests.empty(); }, reply));
  else reply();
}

void openDivorce() {
  if (PlayerInfo::record().weddingInfo.m_state) DivorcePanel.Open();
  else say("你还没结婚");
}

}  // namespace DivorceManager

MODULE("manager/DivorceManager", DivorceManager, knownAs("OpenDivorcePanel", openDivorce))

}  // namespace layer
