/*
 * Keeps the client's view of the player's couple and opens the couple screens. Server messages
 * reach the handlers, which write the wedding record into PlayerInfo and the rest into the state
 * kept here; the red dot checks read both. Looking at the own wedding or the proposal guide can
 * set a mark for today, and redDotsChanged then tells listeners to judge the dots anew. A walk to
 * a palace place may take two steps: goToPalace() stores the wish and asks for the map, and
 * goOnInPalace() takes it up on arrival.
 */
#include "features/couples/CoupleManager.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "schema/WeddingManager.h"
#include "screens/VisitState.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/SpotButtonManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/FindWayManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam;

namespace CoupleManager {
namespace {

// Marks for today: the player has looked at their own wedding, or at the guide to proposals.
constexpr std::string_view weddingSeen = "woyaojiehunla", proposalSeen = "p2WillTiQing";

struct State {
  bool lacksInvitation = false;  // the player could invite a guest who isn't invited yet
  // Minus infinity makes the first difference infinite, so the first call passes the pause without
  // a special case.
  double checked = -std::numeric_limits<double>::infinity();  // when askInvitations() last did so
  List<msg::BookedWedding> booked;
};
AccountState<State> state;
VisitState<Callback<>> backFromHome{CoupleMainPanel.name};
WayState<std::optional<PalacePlace>> wantedPlace;  // where the player wants to go once they are in the palace

bool hasInvitations() { return ItemBags::countOf(invitationItem) > 0; }

const MainMenuEntry entry{
    {.name = "CoupleBtn",
     .gate = gate,
     .red =
         [] {
           // Asking comes first because it can clear the flag at once when the player has no
           // invitation items. A request to the server is answered later, so isRed() still judges
           // by the previous answer then.
           askInvitations();
           return isRed();
         },
     .press = [] { openScreen(); }}};

void GS2U_WeddingInfo(const msg::GS2U_WeddingInfo& record) {
  // The old partner has to be read before setWedding() overwrites the record that couple()
  // returns. 0 stands for nobody, so a first engagement doesn't count as a parting.
  const int64_t partner = couple().m_state ? couple().m_otherPlayerID : 0;
  PlayerInfo::setWedding(
      {record.m_state, record.m_otherPlayerID, record.m_otherPlayerName, record.m_ceremonyType,
       record.m_ceremonyBeginTime, record.m_ceremonyEndTime});
  if (partner && !(couple().m_state && PlayerInfo::isPartner(partner))) {
    state->lacksInvitation = false;
    eventHub::emit(parted);
  }
  if (DungeonManager::map().ai == MapAi::wedding) send(msg::U2GS_getWeddingMarryMapInfo{});
}
void GS2U_sendWeddingTaskInfo(const msg::GS2U_sendWeddingTaskInfo&) { eventHub::emit(redDotsChanged); }
void GS2U_sendReservationRecord(const msg::GS2U_sendReservationRecord& record) {
  state->booked = record.m_res_list;
}
void GS2U_WeddingInviteList(const msg::GS2U_WeddingInviteList& lists) {
  // Starting from false leaves the dot off on the early return below and after the wedding has
  // ended. An empty list adds nothing, since all_of is true for it; one uninvited guest in one of
  // the three lists sets the flag.
  state->lacksInvitation = false;
  if (couple().m_state == married && couple().m_ceremonyType >= royal &&  // quiet weddings have no guests
      double(couple().m_ceremonyEndTime) > timer::time()) {
    if (!hasInvitations()) return;
    for (const auto* guests : {&lists.m_friendsInviteList, &lists.m_guildInviteList, &lists.m_askInviteList})
      state->lacksInvitation |= !std::ranges::all_of(*guests, &msg::Guest::m_isInvited);
  }
}

const Handlers handlers{
    GS2U_WeddingInfo, GS2U_sendWeddingTaskInfo, GS2U_sendReservationRecord, GS2U_WeddingInviteList};

}  // namespace

void goOnInPalace() {
  // The exchange empties the wish before acting on it, so a later arrival doesn't send the player
  // there again.
  if (auto place = std::exchange(*wantedPlace, {})) goToPalace(*place);
}

int64_t openingDay() { return GetGlobalSetupParam("Open_jiehun", 5); }
bool isOpen() {
  constexpr double day = 24 * 3600;
  const double age = timer::time() - double(ServerValueManager::info().serverOpenedAt);
  // The first day is 1, so an opening day of 5 asks for an age of 4 * 86400 = 345600 seconds,
  // counted from serverOpenedAt.
  return age >= double(openingDay() - 1) * day;
}

int64_t palaceMap() { return GetGlobalSetupParam("Jiehun_04"); }
void enterPalace() {
  send(msg::U2GS_RequestEnterMap{.m_mapDataID = palaceMap()}, {.otherwise = FindWayManager::clearHere});
}
int64_t weddingMap() { return GetGlobalSetupParam("Jiehun_05"); }
bool isInPalace() { return DungeonManager::map().id && DungeonManager::map().id == palaceMap(); }
bool isOnWeddingMap() { return DungeonManager::map().id && DungeonManager::map().id == weddingMap(); }

void goToPalace(PalacePlace place) {
  if (!isInPalace()) {
    *wantedPlace = place;
    enterPalace();
    return;
  }
  eventHub::emit(leaveMainPanel);
  if (place < ProposeAMarriage || place > Matchmaker) return;
  constexpr int64_t firstSpot = 26;  // the kind of ProposeAMarriage's spot; the others follow in this order
  // ProposeAMarriage (2) gives 26 and Matchmaker (7) gives 31, so reordering PalacePlace would
  // lead players to the wrong spots.
  const int64_t spot = firstSpot + place - ProposeAMarriage;
  if (!LocalPlayer::MoveToTrigger(spot)) SpotButtonManager::showInMainMenu(spot);
}

const List<msg::BookedWedding>& bookedWeddings() { return state->booked; }
void askWeddings() { send(msg::U2GS_getReservationRecord{}); }
std::string nextWeddingText() {
  if (WeddingManager::weddingState() > WeddingManager::none) return ScriptCallHost::phrase("AutoExport1371");
  // Takes the first wedding in list order that is still ahead, without looking for the nearest, so
  // the text depends on the order in which the server sends them.
  for (const auto& wedding : state->booked)
    if (const double left = double(wedding.m_orTime) - timer::time(); left > 0)
      return timer::countdownText(left);
  return {};
}

bool proposalWaits() {
  return !couple().m_state && RedPoint::waits(RedPoint::courtship) &&
         ServerValueManager::isNewDayFor(proposalSeen);
}
bool invitationsAreRed() { return state->lacksInvitation; }
// Quiet ceremonies count here too, while the invitation flag needs at least a royal one. The
// wedding still counts at the very second it ends.
bool ownWeddingIsRed() {
  return couple().m_ceremonyType && couple().m_state == married &&
         double(couple().m_ceremonyEndTime) >= timer::time() && ServerValueManager::isNewDayFor(weddingSeen);
}
bool isRed() {
  if (!gate.isOpen()) return false;
  return proposalWaits() || invitationsAreRed() || (couple().m_state && RedPoint::keepsakesAreRed()) ||
         ownWeddingIsRed();
}

void askInvitations() {
  constexpr double pause = 60;
  if (timer::time() - state->checked <= pause) return;
  // The time is noted even when nothing is sent, so the bag too is looked at once a minute at
  // most. Exactly 60 seconds after the last check is still too early.
  state->checked = timer::time();
  if (!hasInvitations()) state->lacksInvitation = false;
  else if (!WeddingManager::WeddingGuestsPanel.isOpen()) send(msg::U2GS_WeddingInviteList{});
}

int64_t rankingTitle(std::string_view titleKey, int64_t sex, int64_t rank) {
  constexpr int64_t ranks = 3;
  if (rank > ranks) return 0;
  // Each row pairs a sex with a title, and for rank 2 the key is titleKey followed by 2. A sex
  // without a row falls through to 0.
  for (const auto& [titleSex, title] :
       rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2(str(titleKey, rank))))
    if (titleSex == sex) return title;
  return 0;
}

void openScreen(Callback<> back) {
  *backFromHome = back;
  CoupleMainPanel.Open(std::move(back));
}
void leaveScreens() {
  eventHub::emit(closeMainPanel);
  eventHub::emit(closeOwnWedding);
}
Callback<> wayHome() {
  // The way back is captured now, not when the callback runs, so a later openScreen() with another
  // one doesn't change this return trip.
  return [back = *backFromHome] { openScreen(back); };
}
// Whoever calls these functions by name may leave the index out: it is 0 then.
static CoupleVisit pageVisit(int64_t index, Callback<>& back) {
  return {std::max<int64_t>(index, 1), std::move(back)};
}
void openWeddings(int64_t index, Callback<> back) { WeddingListPanel.Open(pageVisit(index, back)); }
void openRanks(int64_t index, Callback<> back) {
  send(msg::U2GS_RequestMyRankInfo{});
  CoupleRankPanel.Open(pageVisit(index, back));
}
void openOwnWedding(int64_t index, Callback<> back) {
  // The mark is set before the event, so that listeners who ask ownWeddingIsRed() again find it
  // already false.
  ServerValueManager::markToday(weddingSeen);
  eventHub::emit(redDotsChanged);
  OwnWeddingPanel.Open(pageVisit(index, back));
}
void openCoupleTasks(int64_t index, Callback<> back) { CoupleTaskPanel.Open(pageVisit(index, back)); }
void openWayToMarriage(Callback<> back) { WayToMarriagePanel.Open(std::move(back)); }
void openGuide(int64_t step) {
  constexpr int64_t proposal = 2, firstText = 5;
  if (step < 1 || step > std::ssize(guides)) return;
  // Step 1 reads Jiehun_no5 and step 6 reads Jiehun_no10.
  if (!isOpen()) return say(str("Jiehun_no", firstText + step - 1));
  guides[step - 1].Open();
  // The mark is spent only while the courtship point is raised; reading the guide earlier in the
  // day leaves the dot free to appear.
  if (step != proposal || !RedPoint::waits(RedPoint::courtship)) return;
  ServerValueManager::markToday(proposalSeen);
  eventHub::emit(redDotsChanged);
}

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        openScreen(to.back);
                        if (to.p1 == 1) openWeddings(1);
                      }};

}  // namespace CoupleManager

namespace CouplingManager = CoupleManager;  // its name outside the layer
// The strings are the names that callers outside the layer use, so they have to stay when a
// function here is renamed.
MODULE(
    "manager/CouplingManager", CouplingManager, knownAs("OnEnterYueLaoGong", goOnInPalace),
    knownAs("openPanel", openScreen), knownAs("OpenCPRecoder", openWeddings),
    knownAs("OpenCPRank", openRanks), knownAs("OpenLoveTaskPanel", openCoupleTasks),
    knownAs("openWeddingDocument", openWayToMarriage), knownAs("openMyWedding", openOwnWedding), isOpen)

}  // namespace layer
