/*
 * Holds what the client knows about booked weddings and open invitations, judges the red dots of
 * the couple button, and opens the couple screens. The handlers store the server's answers, while
 * the couple itself lives in PlayerInfo and is read through couple(). The functions that use up a
 * mark for today also emit redPoints, so that the dots can be judged again. goToPalace() may need
 * two rounds: it keeps the target in wanted while the map is entered, and OnEnterYueLaoGong()
 * calls it once more.
 */
#include "features/couples/CouplingManager.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/couples/wedding/MarryManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "schema/MarryManager.h"
#include "screens/VisitState.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/UITriggerManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/ways/FindWayManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam;

namespace CouplingManager {
namespace {

constexpr std::string_view weddingSeen = "woyaojiehunla", proposalSeen = "p2WillTiQing";  // today

struct State {
  bool lacksInvitation = false;
  double checked = -std::numeric_limits<double>::infinity();
  List<msg::BookedWedding> booked;
};
AccountState<State> state;
VisitState<Callback<>> backFromHome{CouplingMainPanel.name};
WayState<std::optional<Event>> wanted;  // in the palace

bool hasInvitations() { return ItemBagBaseClass::GetItemCount(invitationItem) > 0; }

const MainMenuEntry entry{
    {.name = "CoupleBtn",
     .gate = gate,
     .red =
         [] {
           // Runs before TotalRed() so that a bag without invitations can clear the flag in time;
           // a server answer comes too late for this round and shows the next time the dot is
           // judged.
           CheckInvitationRed();
           return TotalRed();
         },
     .press = [] { OpenPanel(); }}};

void GS2U_WeddingInfo(const msg::GS2U_WeddingInfo& record) {
  // Read before SetWeddingInfo() replaces the record; afterwards the old partner's ID would be
  // gone, and a parting couldn't be told from the new record alone.
  const int64_t partner = couple().m_state ? couple().m_otherPlayerID : 0;
  PlayerInfo::SetWeddingInfo(
      {record.m_state, record.m_otherPlayerID, record.m_otherPlayerName, record.m_ceremonyType,
       record.m_ceremonyBeginTime, record.m_ceremonyEndTime});
  if (partner && !(couple().m_state && PlayerInfo::isPartner(partner))) {
    state->lacksInvitation = false;
    iochandler::emit(parted);
  }
  if (FBManager::map().ai == MapAi::wedding) send(msg::U2GS_getWeddingMarryMapInfo{});
}
void GS2U_sendWeddingTaskInfo(const msg::GS2U_sendWeddingTaskInfo&) { iochandler::emit(redPoints); }
void GS2U_sendReservationRecord(const msg::GS2U_sendReservationRecord& record) {
  state->booked = record.m_res_list;
}
void GS2U_WeddingInviteList(const msg::GS2U_WeddingInviteList& lists) {
  state->lacksInvitation = false;
  if (couple().m_state == married && couple().m_ceremonyType >= royal &&  // quiet ones have no guests
      double(couple().m_ceremonyEndTime) > timer::time()) {
    // Without an invitation item the flag stays false, whoever is still uninvited, as the player
    // couldn't invite anyone.
    if (!hasInvitations()) return;
    for (const auto* guests : {&lists.m_friendsInviteList, &lists.m_guildInviteList, &lists.m_askInviteList})
      state->lacksInvitation |= !std::ranges::all_of(*guests, &msg::Guest::m_isInvited);
  }
}

const Handlers handlers{
    GS2U_WeddingInfo, GS2U_sendWeddingTaskInfo, GS2U_sendReservationRecord, GS2U_WeddingInviteList};

}  // namespace

void OnEnterYueLaoGong() {
  // wanted is emptied before goToPalace() runs, because that call fills it again if the player
  // isn't in the palace after all.
  if (auto event = std::exchange(*wanted, {})) goToPalace(*event);
}

int64_t openingDay() { return GetGlobalSetupParam("Open_jiehun", 5); }
bool IsOpen() {
  constexpr double day = 24 * 3600;
  const double age = timer::time() - double(VariantDataSetInfo::info().Service_State_Time);
  // With an opening day of 3 the server must be 2 * 86400 = 172800 seconds old; an opening day of
  // 1 needs an age of 0.
  return age >= double(openingDay() - 1) * day;
}

int64_t palaceMap() { return GetGlobalSetupParam("Jiehun_04"); }
void enterPalace() {
  send(msg::U2GS_RequestEnterMap{.m_mapDataID = palaceMap()}, {.otherwise = FindWayManager::ClearHere});
}
int64_t WeddingPartyMap() { return GetGlobalSetupParam("Jiehun_05"); }
// A current map id of 0 doesn't count as the palace, even if the setup value is 0 too.
bool isInPalace() { return FBManager::map().id && FBManager::map().id == palaceMap(); }
bool IsInWeddingScene() { return FBManager::map().id && FBManager::map().id == WeddingPartyMap(); }

void goToPalace(Event event) {
  if (!isInPalace()) {
    *wanted = event;
    enterPalace();
    return;
  }
  iochandler::emit(mainPanelCloses);
  if (event < ProposeAMarriage || event > Matchmaker) return;
  constexpr int64_t firstPlace = 26;
  // ProposeAMarriage gives 26, and an event whose value is one higher gives 27. If MoveToTrigger()
  // returns false, the place is shown in the main menu instead.
  const int64_t place = firstPlace + event - ProposeAMarriage;
  if (!LocalPlayer::MoveToTrigger(place)) UITriggerManager::showInMainMenu(place);
}

const List<msg::BookedWedding>& RecordList() { return state->booked; }
void RequestMarryRecord() { send(msg::U2GS_getReservationRecord{}); }
std::string GetNextMarryTimeString() {
  if (MarryManager::GetCurWeddingState() > MarryManager::none)
    return ScriptCallHost::phrase("AutoExport1371");
  // Past weddings are skipped and the loop stops at the first one ahead, so naming the next
  // wedding relies on booked being in order of time.
  for (const auto& wedding : state->booked)
    if (const double left = double(wedding.m_orTime) - timer::time(); left > 0)
      return timer::GetCDTimeStr(left);
  return {};
}

bool proposalWaits() {
  return !couple().m_state && RedPoint::waits(RedPoint::courtship) &&
         VariantDataSetInfo::IsOneNewDay(proposalSeen);
}
bool InvitationRed() { return state->lacksInvitation; }
bool MyWeddingRecordRedpoint() {
  return couple().m_ceremonyType && couple().m_state == married &&
         double(couple().m_ceremonyEndTime) >= timer::time() && VariantDataSetInfo::IsOneNewDay(weddingSeen);
}
bool TotalRed() {
  // A closed gate outranks the dots below. Keepsakes need a partner, engaged or married, whereas
  // proposalWaits() needs none, so these two don't light together.
  if (!gate.isOpen()) return false;
  return proposalWaits() || InvitationRed() || (couple().m_state && RedPoint::KeepSakePoint()) ||
         MyWeddingRecordRedpoint();
}

void CheckInvitationRed() {
  constexpr double pause = 60;
  if (timer::time() - state->checked <= pause) return;
  state->checked = timer::time();
  // With the invite panel open nothing is asked, yet the pause has begun anew; the next attempt
  // has to wait for more than 60 seconds.
  if (!hasInvitations()) state->lacksInvitation = false;
  else if (!MarryManager::SendInvitePanel.isOpen()) send(msg::U2GS_WeddingInviteList{});
}

int64_t GetTitle(std::string_view titleKey, int64_t sex, int64_t rank) {
  constexpr int64_t ranks = 3;
  // Ranks beyond the third have no title, so no key is built for them: rank 3 reads titleKey
  // followed by 3, rank 4 gives 0.
  if (rank > ranks) return 0;
  for (const auto& [its, title] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2(str(titleKey, rank))))
    if (its == sex) return title;
  return 0;
}

void OpenPanel(Callback<> back) {
  *backFromHome = back;
  CouplingMainPanel.Open(std::move(back));
}
void leaveScreens() {
  iochandler::emit(mainPanelLeaves);
  iochandler::emit(myWeddingLeaves);
}
Callback<> wayHome() {
  // The stored way back is copied into the callback, so opening the main panel from elsewhere in
  // the meantime doesn't redirect it.
  return [back = *backFromHome] { OpenPanel(back); };
}
static CouplePage page(int64_t index, Callback<>& back) {  // whoever calls by name may tell none
  // An index of 0 becomes page 1; back is moved out of the caller's variable, so callers mustn't
  // use it again.
  return {std::max<int64_t>(index, 1), std::move(back)};
}
void OpenCPRecoder(int64_t index, Callback<> back) { MarryRecoderListPanel.Open(page(index, back)); }
void OpenCPRank(int64_t index, Callback<> back) {
  send(msg::U2GS_RequestMyRankInfo{});
  CPRank.Open(page(index, back));
}
void OpenMyWedding(int64_t index, Callback<> back) {
  VariantDataSetInfo::SetDayVariableAsOld(weddingSeen);
  iochandler::emit(redPoints);
  MyWedding.Open(page(index, back));
}
void OpenLoveTaskPanel(int64_t index, Callback<> back) { LoveTaskPanel.Open(page(index, back)); }
void OpenWeddingDocument(Callback<> back) { WeddingDocument.Open(std::move(back)); }
void openGuide(int64_t step) {
  constexpr int64_t proposal = 2, firstText = 5;
  if (step < 1 || step > std::ssize(guides)) return;
  if (!IsOpen()) return say(str("Jiehun_no", firstText + step - 1));
  guides[step - 1].Open();
  // Without a waiting courtship point the mark stays unset, so a point raised later today can
  // still light the dot.
  if (step != proposal || !RedPoint::waits(RedPoint::courtship)) return;
  VariantDataSetInfo::SetDayVariableAsOld(proposalSeen);
  iochandler::emit(redPoints);
}

const JumpTarget jump{{gate.functionId}, [](const Jumped& to) {
                        OpenPanel(to.back);
                        if (to.p1 == 1) OpenCPRecoder(1);
                      }};

}  // namespace CouplingManager

// These functions are listed under their own names, so renaming one changes what callers by name
// have to use.
MODULE(
    "manager/CouplingManager", CouplingManager, OnEnterYueLaoGong, OpenPanel, OpenCPRecoder, OpenCPRank,
    OpenLoveTaskPanel, OpenWeddingDocument, OpenMyWedding, IsOpen)

}  // namespace layer
