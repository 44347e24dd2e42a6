/*
 * Keeps the calls for help and the thanks that the player knows of, and carries them from request
 * to screen. To help, askForCalls() fetches the calls, goToHelp() answers one and remembers it in
 * answeredCall, and once the server agrees travel() leads the player there. Thanks go two ways: a
 * box from the bag passes through giveThanks() to SOSThanksPanel, while ids of thanks received
 * wait in state->thanks until their award is taken. Handlers write the shared state before they
 * emit, so listeners read the new values.
 */
#include "features/guild/help/SOSManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "features/guild/GuildManager.h"
#include "features/guild/help/helpKinds.h"
#include "features/wars/relics/HolyWarRelicsManager.h"
#include "host/Screens.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "shared/bag/ItemUse.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/ways/FindWayManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace SOSManager {
namespace {

enum HelpState : int64_t { none, helping, helped };

struct State {
  int64_t helpState = none;
  // Without a value until the server answers, and again after forgetCalls() or after leaving the
  // guild. An answer without calls is an empty list instead.
  std::optional<List<msg::SOSData>> calls;
  bool isCalled = false;           // somebody has called since the player last saw the list
  List<int64_t> fighters, thanks;  // ids of players at the boss; of thanks that the player hasn't taken
  int64_t boxUid = 0;              // the box of thanks that the player is opening
};
AccountState<State> state;

struct Fight {
  int64_t ownDamage = 0;
};
MapState<Fight> fight;
MapState<std::optional<msg::SOSData>> answeredCall;  // the call to which the player wants to go from this map

const MainMenuEntry callEntry{
    {.name = "SOSBtn",
     .gate = {gate.functionId},
     .area = MainMenuEntry::strip,
     .shows = [] { return state->isCalled && isOpen() && PlayerInfo::isInGuild(); },
     .press = [] { askForCalls(true); }}};
const MainMenuEntry thanksEntry{
    {.name = "SOSThxBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->thanks.empty(); },
     .press =
         [] {
           if (!state->thanks.empty()) send(msg::U2GS_getHelpBoxMsg{state->thanks.front()});
         },
     .textKey = "SOS_Thanks"}};

void GS2U_requestHelpRet(const msg::GS2U_requestHelpRet& reply) {
  if (succeeded(reply.m_err)) say("ZhanMengSOS_Text17");
}
void GS2U_getHelpRequstRet(const msg::GS2U_getHelpRequstRet& reply) {
  // A refusal is stored as an empty list, so openCalls() reports it as an answer rather than as
  // one still awaited.
  state->calls = succeeded(reply.m_err) ? reply.m_list : List<msg::SOSData>{};
  eventHub::emit(callListCame);
}
void GS2U_receiveNewHelpReq(const msg::GS2U_receiveNewHelpReq&) {
  if (SOSListPanel.isOpen()) return;
  state->isCalled = true;
  eventHub::emit(memberCalled);
}

// Leads the player to whoever called, at once or as soon as the map has loaded.
void travel(const msg::SOSData& call) {
  // Holds its own copy of the coordinates, because it may run after the map has changed, when the
  // call passed in is gone.
  const auto walk = [place = LocalPlayer::Place{call.m_x, call.m_y}] { LocalPlayer::MoveTo(place); };
  const int64_t mapId = call.m_map_data_id;
  if (DungeonManager::map().id == mapId) return walk();
  const HelpKind* kind = kindOf(mapId);
  if (!kind) return;  // nobody is led there
  // The walk is registered before enter(), so that it is in place when the player arrives. For the
  // function of HolyWarRelicsManager none is registered, and enter() alone deals with the call.
  if (kind->functionId != HolyWarRelicsManager::gate.functionId)
    FindWayManager::continueOnArrival({.mapId = mapId, .arrived = walk});
  kind->enter(call);
}
void GS2U_respondHelpRet(const msg::GS2U_respondHelpRet& reply) {
  // Emptied whatever the answer is, so a later reply can't lead the player to an old call. A
  // refusal fetches the list anew without opening the panel.
  const auto call = std::exchange(*answeredCall, {});
  if (refused(reply.m_err)) return askForCalls();
  SOSListPanel.Close();
  if (call) travel(*call);
}
void GS2U_cancelHelpRet(const msg::GS2U_cancelHelpRet& reply) {
  if (succeeded(reply.m_err)) eventHub::emit("msgGS2U_cancelHelpRet");
}

void GS2U_helpState(const msg::GS2U_helpState& news) {
  // The state before decides the message: going from helping to none says Text14, from helped to
  // none Text15, and a repeated none says neither.
  const int64_t before = std::exchange(state->helpState, news.m_state);
  // Cleared before helpChanged is emitted, so that a panel which redraws on that event doesn't
  // show damage from help that has ended.
  if (!isAwayToHelp()) fight->ownDamage = 0;
  eventHub::emit(helpChanged, isAwayToHelp());
  if (news.m_state == none && before == helping) say("ZhanMengSOS_Text14");
  if (news.m_state == none && before == helped) say("ZhanMengSOS_Text15");
  // The limit on rewards doesn't hold for helpers, so a change of this state can change what
  // fights give here, and the host has to be told again.
  if (!isHelpMap(DungeonManager::map().id)) return;
  tellRewardState(DungeonManager::map().id);
}
void GS2U_playerStartHelpU(const msg::GS2U_playerStartHelpU& news) {
  say("ZhanMengSOS_Text16", Markup::safe(news.m_playerName));
}
void GS2U_helpSuccess(const msg::GS2U_helpSuccess& news) {
  if (news.m_err) return;
  SOSSuccessPanel.Open(news);
}

void GS2U_damagePlayerList(const msg::GS2U_damagePlayerList& news) {
  state->fighters = news.m_id_list;
  eventHub::emit(fightersChanged);
}
void GS2U_myHelpDamage(const msg::GS2U_myHelpDamage& news) {
  fight->ownDamage = news.m_damage;
  eventHub::emit(ownDamageChanged, news.m_damage);
}

void GS2U_receiveTksMsg(const msg::GS2U_receiveTksMsg& news) { state->thanks = news.m_id_list; }
void GS2U_getHelpBoxContentRet(const msg::GS2U_getHelpBoxContentRet& content) {
  // The request for the content carries no uid, so the box is the one that giveThanks() stored
  // last.
  SOSThanksPanel.Open({state->boxUid, content});
}
void GS2U_getHelpBoxMsgRet(const msg::GS2U_getHelpBoxMsgRet& thanks) {
  if (succeeded(thanks.m_err)) return SOSThankedPanel.Open(thanks);
  auto& all = state->thanks;  // a message that the server refuses goes behind the others
  const int64_t id = asked<msg::U2GS_getHelpBoxMsg>().value_or(msg::U2GS_getHelpBoxMsg()).m_id;
  // If thanks holds 7, 8, 9 and 7 is refused, the list becomes 8, 9, 7. As SOSThxBtn asks for the
  // front, the next press tries 8, and one refused message doesn't block the rest. An id that
  // isn't in the list changes nothing.
  if (auto refused = std::ranges::find(all, id); refused != all.end())
    std::rotate(refused, refused + 1, all.end());
}
void GS2U_getHelpBoxAwardRet(const msg::GS2U_getHelpBoxAwardRet& reply) {
  const auto taken = asked<msg::U2GS_getHelpBoxAward>();
  // The id is taken from the request that this answers; if that isn't known, the list stays as it
  // is.
  if (!refused(reply.m_err) && taken) erase_if(state->thanks, [&](int64_t id) { return id == taken->m_id; });
}

const Handlers handlers{GS2U_requestHelpRet,     GS2U_getHelpRequstRet,    GS2U_receiveNewHelpReq,
                        GS2U_respondHelpRet,     GS2U_cancelHelpRet,       GS2U_helpState,
                        GS2U_playerStartHelpU,   GS2U_helpSuccess,         GS2U_myHelpDamage,
                        GS2U_damagePlayerList,   GS2U_receiveTksMsg,       GS2U_getHelpBoxMsgRet,
                        GS2U_getHelpBoxAwardRet, GS2U_getHelpBoxContentRet};

}  // namespace

void openFighters() {
  // Drops the ids of an earlier fight, so that the panel doesn't open with their count; the next
  // GS2U_damagePlayerList fills the list again.
  state->fighters.clear();
  SOSFightPanel.Open();
}

bool isAwayToHelp() { return state->helpState == helping; }

static const EventHandler onLeavingGuild{GuildManager::hasLeft, [] {
                                           SOSListPanel.Close();
                                           state->calls.reset();
                                           state->isCalled = false;
                                         }};

// If the server doesn't let the player onto the caller's map, they no longer count as helping.
const EventHandler entryRefused{DungeonManager::enterRefused, [](const Value& reply) {
                                  const int64_t map = reply.as<msg::GS2U_RequestEnterMapResult>().m_mapDataID;
                                  const int64_t ai = MapsettingData.Get(map).orEmpty().MapAi;
                                  // The refused map's MapAi is checked first, so being turned away
                                  // from some other kind of map doesn't end the help.
                                  if (contains(helpMapAis, ai) && isAwayToHelp()) cancelHelp();
                                }};

LookupResult<List<msg::SOSData>> openCalls() { return state->calls ? &*state->calls : nullptr; }
void forgetCalls() { state->calls.reset(); }
int64_t ownDamage() { return fight->ownDamage; }
int64_t fighterCount() { return std::ssize(state->fighters); }

void askForCalls(bool opensPanel, Callback<> back) {
  After after;
  // Without opensPanel the request goes out with an empty After, and the answer merely refreshes
  // the list. Otherwise the guild is checked when the callback runs, as membership may have
  // changed since the request; a player without one gets a notice and back() instead of the panel.
  if (opensPanel)
    after = {
        [back, opens = SOSListPanel.onceAnswered(back).then] {
          state->isCalled = false;
          if (PlayerInfo::isInGuild()) return opens();
          say("AutoExport1239");
          back();
        },
        back};
  send(msg::U2GS_getHelpRequst{}, after);
}
void goToHelp(const msg::SOSData& call) {
  // Remembered just when send() reports success, so that answeredCall doesn't hold a call for
  // which no request went out.
  if (send(msg::U2GS_respondHelp{call.m_help_id})) *answeredCall = call;
}
void cancelHelp(int64_t type) { send(msg::U2GS_cancelHelp{type}); }
void callForHelp(int64_t bossId, int64_t mapId) {
  send(msg::U2GS_requestHelp{mapId ? mapId : DungeonManager::map().id, bossId});
}
void giveThanks(int64_t itemUid) {
  // Has to be set before the content arrives, as the handler of the reply reads it to tell
  // SOSThanksPanel which box to use.
  state->boxUid = itemUid;
  send(msg::U2GS_getHelpBoxContent{});
}
const ItemUse boxes{{.useTypes = {68}, .use = [](const ItemUse::Used& box) { giveThanks(box.stack.m_id); }}};

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { askForCalls(true, to.back); }};

}  // namespace SOSManager

MODULE(
    "manager/SOSManager", SOSManager, knownAs("ReqSOSList", askForCalls),
    knownAs("OpenSOSPlayerBattlePanel", openFighters))

}  // namespace layer
