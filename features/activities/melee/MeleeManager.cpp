/*
 * Holds what the server tells about the melee, and opens its screens. The reply to askState is
 * kept in `state` for the main panel, while the news of the running fight gathers in theFight.
 * Each change to either emits `changed`. Menu button, jump target and map rule lead the player in:
 * the button shows while the window is open and the player is elsewhere, and entering the map
 * opens the fight panel. Results are shown only to a player who is still on the melee map.
 */
#include "features/activities/melee/MeleeManager.h"

#include <optional>

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "features/arenas/BattleEnd.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Activities.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/TimedActivity.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/StageNews.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace MeleeManager {
namespace {

// Empty until the server has answered for the first time, which toldState passes on as a null
// result.
AccountState<std::optional<msg::GS2U_MeleeState>> state;
MapState<Fight> theFight;

// The weekdays aren't fixed here: DragonCityManager works them out from the merged day.
const TimedActivity days{{.functionId = functionId, .weekdays = [](int64_t mergedDay) {
                            return DragonCityManager::weekdaysBeside(functionId, mergedDay);
                          }}};

bool isHere() { return DungeonManager::map().ai == MapAi::melee; }
const OpenWindow window{
    {.functionId = functionId,
     .warnings = "Melee_WarningPre",
     .notice = "Melee_Warning1",
     .noticeKey = "Melee_Warning1",
     .turned = [](bool) {
       // What was told before the window opened or closed no longer holds. It is asked again only
       // if the main panel is there to show it.
       if (MeleeMainPanel.isThere()) askState();
     }}};
const MainMenuEntry entry{
    {.name = "QiLinBtn", .gate = {functionId}, .area = MainMenuEntry::strip, .shows = [] {
       return window.isOpen() && !isHere();
     }}};
const JumpTarget jump{{functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

const MapRule maps{{.ais = {MapAi::melee}, .entered = [](int64_t /*map*/) { MeleeFightPanel.Open(); }}};
const StageNews news{
    MapAi::melee, [] { return ScriptCallHost::phrase("MeleePanel_Score", theFight->score); }};

void tellChange() { eventHub::emit(changed); }

// What the server tells

void GS2U_MeleeState(const msg::GS2U_MeleeState& reply) {
  *state = reply;
  tellChange();
}
void GS2U_MeleeMapTime(const msg::GS2U_MeleeMapTime& times) {
  theFight->times = times;
  tellChange();
}
void GS2U_MeleeRankTopList(const msg::GS2U_MeleeRankTopList& ranking) {
  theFight->ranks = ranking.m_rankList;
  theFight->score = ranking.m_myRankValue;
  theFight->grade = ranking.m_myQuality;
  tellChange();
  // The stage news shows the score that was just stored, and it listens to this event instead of
  // `changed`. It has to come after the assignment.
  eventHub::emit(DungeonManager::stageChanged);
}

void GS2U_UseTeleporter(const msg::GS2U_UseTeleporter& use) {
  // Uses by other players and failed ones end here, so that they neither move this player nor
  // change isInRoom.
  if (use.m_errorCode || use.m_playerID != PlayerInfo::me().id) return;
  const auto way = Dungeon_TeleportData.Get(use.m_dataID);
  // A position needs exactly two numbers, x and y. Otherwise nothing moves, and isInRoom stays as
  // it was.
  if (!way || way->TeleportPosition.size() != 2) return;
  GameSceneManager::Teleport({way->TeleportPosition[0], way->TeleportPosition[1]});
  // Type 1 leads into a room and type 2 out of it. A teleporter of another type moves the player
  // but leaves isInRoom alone.
  enum { intoRoom = 1, outOfRoom };
  if (way->Type == intoRoom) theFight->isInRoom = true;
  if (way->Type == outOfRoom) theFight->isInRoom = false;
  tellChange();
}

void GS2U_MeleeBossResult(const msg::GS2U_MeleeBossResult& reward) {
  // The reward may arrive after the player has left the map, and is then dropped.
  if (isHere()) MeleeBossRewardPanel.Open(reward);
}
void GS2U_MeleeMapResult(const msg::GS2U_MeleeMapResult& end) {
  if (!isHere()) return;
  // Closed first, so that the boss reward doesn't stay open beside the end of the battle.
  MeleeBossRewardPanel.Close();
  showBattleEnd(end);
}

const Handlers handlers{GS2U_MeleeState,    GS2U_MeleeMapTime,    GS2U_MeleeRankTopList,
                        GS2U_UseTeleporter, GS2U_MeleeBossResult, GS2U_MeleeMapResult};

}  // namespace

// The result points into the stored state and not to a copy, so a later reply changes what it
// shows.
LookupResult<msg::GS2U_MeleeState> toldState() { return state->has_value() ? &state->value() : nullptr; }
void askState() { send(msg::U2GS_MeleeState{}); }
void enter() { send(msg::U2GS_MeleeEnter{}); }
const Fight& fight() { return *theFight; }

void openScreen(Callback<> back) { MeleeMainPanel.Open(std::move(back)); }
static void openRankPanel() { MeleeRankPanel.Open(); }

}  // namespace MeleeManager

namespace QiLinManager = MeleeManager;  // its name outside the layer
// Outside the layer openScreen goes by the name openPanel, while openRankPanel is listed under its
// own, so renaming the latter changes what callers see.
MODULE("manager/QiLinManager", QiLinManager, knownAs("openPanel", openScreen), openRankPanel)

}  // namespace layer
