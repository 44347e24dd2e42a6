/*
 * Keeps what an account knows of its dates, and connects the server's messages with the screens.
 * An invitation is stored and shown from the menu; answerDate replies, and GS2U_RequestTrystRet
 * then tells both players how it ended. An agreed date opens its screen in the main city, and
 * elsewhere waits in the state until leaveForDate takes it. During the date, datedPlayer and
 * initiator decide whose action a message is about and who reports its end.
 */
#include "features/couples/DateManager.h"

#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DivorceManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/ProposalManager.h"
#include "features/people/SocialManager.h"
#include "host/Dates.h"
#include "host/Equipment.h"
#include "host/GameSceneManager.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/ActiveCareers.h"
#include "schema/DungeonManager.h"
#include "screens/PendingOffers.h"
#include "shared/cells/Safe.h"
#include "shared/cells/TablesByName.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MapSpot.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"

namespace layer {

using Markup::safe;
using ScriptCallHost::phrase;

namespace DateManager {
namespace {

constexpr ServerValue datesToday{valueOfToday, 65};

struct State {
  PendingOffers<msg::GS2U_GenInviteNotice> invitations;
  msg::GS2U_RequestFriendsCanTrystTimesRet datesOfFriends;
  // Written by answerDate, read when the server's reply comes, and emptied once an invitation of
  // the player's own starts to wait.
  struct {
    int64_t id = 0;
    std::string name;
  } accepted;                        // the player whose invitation was accepted; nobody if the player invited
  int64_t datedPlayer = 0;           // whom the player is dating
  int64_t initiator = 0;             // who of the two has begun what they now do
  PendingOffers<DateAgreed> agreed;  // the date for which the player hasn't left yet
};
AccountState<State> state;

// The button stays as long as an invitation waits. It opens the first in the order that
// receiveInvitation keeps, and the next one once that is answered.
const MainMenuEntry entry{
    {.name = "DateInviteBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->invitations.empty(); },
     .press =
         [] {
           if (auto invitation = state->invitations.first()) DateAnswerPanel.Open(*invitation);
         },
     .textKey = "MainMenu_DateInvite"}};

// Pairs compare the partner first and intimacy second, with the greater in front: a partner with
// intimacy 10 stands before a friend with 500.
void receiveInvitation(const msg::GS2U_GenInviteNotice& invitation) {
  state->invitations.add(invitation, double(invitation.m_time_out));
  state->invitations.sort([](const auto& a, const auto& b) {
    auto rank = [](const auto& offer) {
      return std::pair(PlayerInfo::isPartner(offer.m_fromid), valueIn(offer, intimacyKey));
    };
    return rank(a) > rank(b);
  });
}

// Invitations of all four kinds come as this one message, and only dates are kept here. A number
// without a case is dropped, so a new kind needs its own.
void GS2U_GenInviteNotice(const msg::GS2U_GenInviteNotice& notice) {
  switch (notice.m_type) {
    case date: return receiveInvitation(notice);
    case proposal: return ProposalManager::receiveProposal(notice);
    case parting: return DivorceManager::receiveRequest(notice);
    case loveTask: return LoveTaskManager::receiveWeddingCall(notice);
  }
}
void GS2U_GenInviteNoticeReplyRet(const msg::GS2U_GenInviteNoticeReplyRet& reply) {
  refused(reply.m_errorCode);
  // Sent whether or not the reply was an error.
  eventHub::emit("PM_GS2U_GenInviteNotice");
}

void GS2U_RequestFriendsCanTrystTimesRet(const msg::GS2U_RequestFriendsCanTrystTimesRet& reply) {
  state->datesOfFriends = reply;
}
// In the main city the player goes to the date at once. Elsewhere they are asked first. As long as they don't
// answer, the date waits until they are back in the city, or its time is over.
void offerDate(const DateAgreed& agreed) {
  if (DungeonManager::isMainCity()) return DateAgreedPanel.Open(agreed);
  // The same moment limits the stored date and goes along with the question. With the setting at
  // 60, a date agreed at 1000 waits until 1060.
  const double until = timer::time() + double(ScriptCallHost::GetGlobalSetupParam("yuehui_chaoshi", 60));
  // At most one agreed date waits: a newer one replaces it.
  state->agreed.clear();
  state->agreed.add(agreed, until);
  // Yes takes the date out of the state and opens its screen. No clears it, so that leaveForDate
  // later finds nothing.
  CommonNotice::confirm(
      {.content = str(agreed.text, "\n", phrase("Date_LeaveNow")),
       .buttons = noOrYes("CANCEL", "SURE", leaveForDate, [] { state->agreed.clear(); }),
       .news = {{"date", until}}});
}
// The inviting player gets this twice: first waits, once the invitation is on its way, then the
// outcome. The invited player gets only an outcome.
void GS2U_RequestTrystRet(const msg::GS2U_RequestTrystRet& reply) {
  enum : int64_t { agreed, waits, refusedByOther = 164006 };
  const std::string name = safe(SocialManager::nameOfFriend(reply.m_fromid));
  if (reply.m_errorCode == waits) {
    // The player is the one who invites now. An acceptance left from before could otherwise match
    // the friend's id and give the wrong text below.
    state->accepted = {};
    return DateWaitPanel.Open();
  }
  DateWaitPanel.Close();
  if (reply.m_errorCode == agreed) {
    // Must be set before the date begins: isMine and playTogether rely on it.
    state->datedPlayer = reply.m_fromid;
    // Both sides get the same message, and accepted tells them apart. If the player accepted the
    // invitation of 7 and the reply names 7, the text says that they accepted; with id 0 it says
    // that the other did.
    return offerDate(
        {state->accepted.id == reply.m_fromid ? phrase("你接受了{0}的邀请", safe(state->accepted.name))
                                              : phrase("{0}接受了你的邀请", name),
         reply.m_trystType});
  }
  if (reply.m_errorCode == refusedByOther) say("Yuehui_text43", name);
  else refused(reply.m_errorCode);
  // Reached only when no date came about, as the other two outcomes have returned.
  eventHub::emit(inviteOver);
}

// Changes the figure in the scene to the player's new career.
void GS2U_CareerSwitch(const msg::GS2U_CareerSwitch& reply) {
  // On an error the figure stays as it is. Otherwise PlayerInfo must already hold the new career
  // in me() and the former one in oldCareer.
  if (refused(reply.m_errorCode)) return;
  enum Slot : int64_t { weapon = 1, body };
  // Fashions and equipment number their places differently: a weapon is 1 in both, but the body is
  // slot 2 for fashions and place 5 for equipment.
  constexpr int64_t bodyPlace = 5;
  const auto& me = PlayerInfo::me();
  auto fashion = [](Slot slot, std::optional<int64_t> career = {}) {
    return OlderFashions::fashionWornAt(slot, career).orEmpty().m_cfgID;
  };
  auto equipment = [](int64_t place) { return OlderPieces::pieceWornAt(place).orEmpty().m_cfgID; };
  // The fashions of the old career are dealt with before the new look is set below. An id of 0
  // means that the slot was empty, and is passed over.
  for (Slot slot : {weapon, body})
    if (const int64_t worn = fashion(slot, PlayerInfo::record().oldCareer))
      LocalPlayer::EquipWithFashion(worn, false);
  LocalPlayer::UpdatePlayerProps(
      {.career = me.career,
       .fateExp = PlayerInfo::record().fateExp,
       .fateLevel = PlayerInfo::record().fateLevel,
       .weapon = equipment(weapon),
       .body = equipment(bodyPlace),
       .weaponFashion = fashion(weapon),
       .bodyFashion = fashion(body)});
}

const Handlers handlers{
    GS2U_GenInviteNotice, GS2U_GenInviteNoticeReplyRet, GS2U_RequestFriendsCanTrystTimesRet,
    GS2U_RequestTrystRet, GS2U_CareerSwitch};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

// A figure in the palace explains dates, and offers to invite somebody.
void openDateDialogue() {
  constexpr int64_t npcId = 1007;
  const int64_t level = TablesByName::openingLevel(CoupleManager::gate.functionId);
  if (PlayerInfo::me().level < level) return say("Yuehui_text2", level);
  // Another press while the figure speaks changes nothing, and doesn't start the speech again.
  if (DateDialoguePanel.isOpen()) return;
  DateDialoguePanel.Open(
      {.npcId = npcId,
       .text = phrase("Yuehui_text1"),
       .buttons = {{phrase("Yuehui_text42"), [] { openDateInvite(); }}, {phrase("Tiqin_text3")}},
       .atOnce = true});
  SFXManager::Play2DSound("Sounds/speech/n_jieri_talk_2");
}

void openDate() {
  if (DungeonManager::isMainCity()) DatingPanel.onChain(2000).onLayer(1).Open();
  else DatingPanel.Open();
}
MapState<bool> sawFilm;
const MapRule place{{.ais = {MapAi::coupleDate}, .entered = [](int64_t) {
                       // exchange returns the old value and sets true, so the film plays on the
                       // first entry only, as long as this MapState lasts. The screen of the date
                       // is opened either way.
                       if (!std::exchange(*sawFilm, true)) GameSceneManager::PlayDatingCinematic();
                       ScriptCallHost::PostCallScriptFunction(openDate, 2);
                     }}};
const MapSpot npc{{.kind = 25, .press = openDateDialogue, .isOpen = CoupleManager::isOpen}};
// The action runs on both clients, so without this check its end would be reported twice. If 7
// began it, the client of 7 reports it and the partner's stays silent.
void finishAction(int64_t action) {
  if (state->initiator == PlayerInfo::me().id) doOnDate(deedDone, action);
}

}  // namespace

// A kind that isn't in the table gives an empty row, and so no dates.
int64_t datesADay(int64_t kind) { return LoveEngaData.Get(kind).orEmpty().EverTime; }
// One count for today is taken from the limit of whichever kind is asked: with a limit of 3 and 2
// dates had, 1 is left. It never falls below 0.
int64_t datesLeft(int64_t kind) { return std::max<int64_t>(datesADay(kind) - datesToday(), 0); }
static int64_t mapOf(int64_t kind) { return LoveEngaData.Get(kind).orEmpty().MapID; }
std::string mapName(int64_t kind) { return nameOfMap(mapOf(kind)); }
// Goes one step further than mapName, from the dungeon to the map it uses. Without a row for the
// dungeon, its own name serves.
std::string placeName(int64_t kind) {
  const auto dungeon = DungeonBaseNewData.Get(mapOf(kind));
  return dungeon ? nameOfMap(dungeon->MapID) : mapName(kind);
}

// The screen opens only after the reply, so the numbers of the friends' dates are there when it
// lists them.
void openDateInvite(Callback<> back) {
  send(msg::U2GS_RequestFriendsCanTrystTimes{}, DateInvitePanel.onceAnswered(std::move(back)));
}
const msg::GS2U_RequestFriendsCanTrystTimesRet& datesOfFriends() { return state->datesOfFriends; }
// If a key occurs twice, the last one counts. A stored 0 can't be told from a missing key.
int64_t valueIn(const msg::GS2U_GenInviteNotice& invitation, int64_t key) {
  int64_t value = 0;
  for (const auto& fact : invitation.m_info)
    if (fact.m_key == key) value = fact.m_value;
  return value;
}
void answerDate(const msg::GS2U_GenInviteNotice& invitation, bool accepts) {
  const auto isIt = [from = invitation.m_fromid](const auto& offer) { return offer.m_fromid == from; };
  // Noted before the answer is sent, because the server's reply is worded by it.
  if (accepts) state->accepted = {invitation.m_fromid, invitation.m_fromName};
  // The offer is found by its sender's id, since the caller passes a copy and not the stored offer
  // itself.
  state->invitations.answer(
      isIt,
      msg::U2GS_GenInviteNoticeReply{.m_fromid = invitation.m_fromid, .m_type = date, .m_reply = accepts},
      accepts);
}

void leaveForDate() {
  // take() also removes the date, so calling this again, or after the player said no, does
  // nothing.
  if (const auto agreed = state->agreed.take()) DateAgreedPanel.Open(*agreed);
}
int64_t datePartner() { return state->datedPlayer; }
// GS2U_IntimacyAddByTrystRet also brings what the partner does: that doesn't answer the player's request.
template <IntimacySource act>
static bool isMine(const msg::GS2U_IntimacyAddByTrystRet& reply) {
  // If the player is 7 and the partner 9, a success from 9 is only news, and the request goes on
  // waiting; one from 7 answers it. An error counts as the answer whoever it names.
  return reply.m_addType == act && (reply.m_errorCode || reply.m_sourcePlayerID != state->datedPlayer);
}
void doOnDate(IntimacySource act, int64_t action) {
  // isMine needs its act when compiling, but act is known only at run time; hence a branch for
  // each.
  const msg::U2GS_IntimacyAddByTryst request{act, action};
  if (act == fireworkLit) send(request, when<isMine<fireworkLit>>());
  else if (act == deedBegun) send(request, when<isMine<deedBegun>>());
  else send(request, forFree.when<isMine<deedDone>>());
}
void playTogether(int64_t action, int64_t initiatorId) {
  // Stored before the action starts, because finishAction compares it when the action ends.
  state->initiator = initiatorId;
  GameSceneManager::ActiveDatingAction(usualDate, action, state->datedPlayer);
}

}  // namespace DateManager

namespace CPDateManager = DateManager;  // its name outside the layer
// knownAs gives a function the name by which it is called from outside, where that differs from
// its name here: the end of an action arrives as DatingActionFinish.
MODULE(
    "manager/CPDateManager", CPDateManager, reg, unreg, knownAs("DatingDialoguePanel", openDateDialogue),
    knownAs("DatingActionFinish", finishAction), openDateInvite)

}  // namespace layer
