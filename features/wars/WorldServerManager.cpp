/*
 * Decides what the world server's button and jump targets open, and whether a tab may be opened. A
 * press first tries the screen of the chief on the current map; otherwise the server's state picks
 * a tab and a news page, and tellGroups may add news of regrouping. openScreen is the checked way
 * in: it asks mayOpenOrSays and runs the callback at once on refusal. What was already shown is
 * kept in PlayerPrefs and in marks of the day.
 */
#include "features/wars/WorldServerManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace WorldServerManager {
namespace {

constexpr ServerValue resetTime{valueOfWorld, 9};
constexpr ServerValue groupNumber{valueOfWorld, 6};

// The function that has to be open for a tab; 0: none, the tab's own feature checks.
int64_t functionOf(int64_t tab) {
  if (tab == bosses) return gate.functionId;
  return tab == ruins || tab == islands ? islandsGate.functionId : 0;
}

// The button on the main menu. On the map of one of these chiefs it opens that chief's screen.

constexpr struct {
  int64_t mapAi, mapKind;  // -1: any
  std::string_view mayEnter, open;
} chiefs[] = {
    {MapAi::darkFlameChief, -1, "DarkPhlogisticManager.CheckIsCanEnter",
     "DarkPhlogisticManager.OpenDarkPhlogisticPanel"},
    {MapAi::dragonFireChief, -1, "LongYanChiefManager.CheckIsCanEnter",
     "LongYanChiefManager.OpenLongYanChiefPanel"},
    {MapAi::sanctuaryChief, 0, "AbysmalSeaChiefManager.CheckIsCanEnter",
     "AbysmalSeaChiefManager.OpenAbysmalSeaChiefPanel"},
    {MapAi::sanctuaryChief, 11, "RelicChiefManager.CheckIsCanEnter", "RelicChiefManager.OpenRelicChiefPanel"},
};
bool openChief() {
  const auto map = MapsettingData.Get(DungeonManager::map().id);
  // Sanctuary maps share one AI and are told apart by MapAi1_Type, 0 or 11. A row also needs its
  // open function to be found and its entry check to agree; otherwise the press goes on to the
  // world server.
  for (const auto& chief : chiefs)
    if (DungeonManager::map().ai == chief.mapAi &&
        (chief.mapKind < 0 || (map && map->MapAi1_Type == chief.mapKind)) && findFunction(chief.open) &&
        callFeature(chief.mayEnter).truth()) {
      callFeature(chief.open);
      return true;
    }
  return false;
}

// Now and then servers are grouped anew. The player reads of it some days ahead, and again afterwards.
void tellGroups() {
  constexpr int64_t day = 86400;
  const int64_t resetsAt = resetTime();
  // ServerLinkRule4 is in days: with 3, the notice begins 3 * 86400 = 259200 seconds before the
  // reset. A reset time of 0 skips this branch.
  if (resetsAt && double(resetsAt) - timer::time() <
                      double(day * ScriptCallHost::GetGlobalSetupParam("ServerLinkRule4"))) {
    if (ServerValueManager::isNewDayFor(resetSeen) && !WorldServerNewsPanel.isOpen())
      WorldServerNewsPanel.Open(reset);
    // Without this return, news of a new group could follow in the same press while a reset is
    // still ahead.
    return;
  }
  const std::string key = str("WorldClusterNum", PlayerInfo::me().id);
  const int64_t group = groupNumber();
  const int64_t known = PlayerPrefs::GetInt(key);
  // Nothing is stored while another page is open, so the news can come at a later press. With 4
  // known and 5 now, the page opens and 5 is stored; with nothing known, 5 is stored silently.
  if (known && (group <= known || WorldServerNewsPanel.isOpen())) return;
  if (known) WorldServerNewsPanel.Open(regrouped);
  PlayerPrefs::SetInt(key, group);
}

int64_t tabIfOpen(int64_t tab) {
  const FeatureTab* feature = panel.tab(tab);
  return feature && feature->isOpen() ? tab : 0;
}

// Opens the tab or the news of the stage that the world server has reached; some only at the first press.
void openWhatIsNew() {
  // On a chief's map the rest is skipped, so this press neither marks the button as looked at nor
  // counts as a first visit.
  if (openChief()) return;
  RedPoint::markLookedAt(RedPoint::worldServer);
  // The state is part of the key, so the first press counts anew for each state and player id.
  const std::string visited = str("WorldServerForeshowPanelState", state(), PlayerInfo::me().id);
  const bool isFirst = !PlayerPrefs::GetInt(visited);
  int64_t news = 0;
  bool groupsWait = false;
  switch (state()) {
    case 1: news = announced; break;
    case 2:
      openScreen(stage);
      if (ServerValueManager::isNewDayFor(openedSeen)) news = opened;
      break;
    case 3:
      openScreen(bosses);
      if (isFirst) news = steppe;
      break;
    case 5:
    case 6:
      openScreen(isFirst ? tabIfOpen(dragonCities) : 0);
      groupsWait = isFirst && state() == 6;
      break;
    case 7:
    case 8:
    case 9: openScreen(isFirst ? tabIfOpen(stormCity) : 0); break;
    default: openScreen();
  }
  if (news) WorldServerNewsPanel.Open(news);
  if (isFirst) PlayerPrefs::SetInt(visited, 1);
  // Regrouping news doesn't follow a page such as opened or steppe, nor the first press in state
  // 6; it waits for a later press.
  if (news <= announced && !groupsWait) tellGroups();
}

const MainMenuEntry entry{
    {.name = "WorldServerBtn",
     .gate = gate,
     .shows = [] { return state() > 0; },
     .red = [] { return panel.hasRedPoint() || RedPoint::waits(RedPoint::worldServer); },
     .press = openWhatIsNew}};

const JumpTarget jumps[]{
    {{gate.functionId},
     [](const JumpRequest& to) { jumpTo(to.p1 == bosses ? bosses : stage, huntsAcross(), to.back); }},
    {{293}, [](const JumpRequest& to) { jumpTo(bosses, huntsAcross(), to.back); }},
    {{islandsGate.functionId}, [](const JumpRequest& to) { jumpTo(islands, huntsAcross(), to.back); }}};

const EventHandler grows{changed, [] { GameSceneManager::SetServerState(state()); }};

}  // namespace

bool isOnSharedMap() { return isOpenWorldServer() && MainMenuManager::mapRules().orEmpty().HUDshow == 1; }

std::string serverNumber(std::string_view serverName) {
  // Without an underscore find gives npos, and the whole name comes back.
  return std::string(serverName.substr(0, serverName.find('_')));
}

bool mayOpenOrSays(int64_t tab, int64_t mapId) {
  const int64_t function = functionOf(tab);
  if (!function) return true;
  const int64_t level = MapsettingData.Get(mapId).orEmpty().Level_min;
  if (!huntsAcross()) say("AutoExport2423");
  else if (GuideManager::isLocked(function)) say("AutoExport2424");
  else if (level > PlayerInfo::me().level) say("Fam_Rule20", level);
  else return true;
  return false;
}

void openScreen(int64_t tab, int64_t mapId, int64_t bossId, Callback<> closed) {
  const bool isIsland = MapsettingData.Get(mapId).orEmpty().MapAi == MapAi::sharedPantheonIsland;
  // Ruins and islands share one gate, so this changes the tab that opens but not the function that
  // is checked.
  if (tab == ruins && isIsland) tab = islands;
  if (mayOpenOrSays(tab, mapId)) panel.Open(tab, std::move(closed), mapId, bossId);
  else closed();
}
void jumpTo(int64_t tab, bool isOpen, const Callback<>& back) {
  if (isOpen) return openScreen(tab, 0, 0, back);
  say("AutoExport1866");
  back();
}
// The collectable's id travels in the argument that otherwise holds a boss id, and mayOpenOrSays
// isn't asked here.
void openCollectable(int64_t mapId, int64_t collectId) { panel.Open(ruins, {}, mapId, collectId); }

}  // namespace WorldServerManager

MODULE(
    "manager/WorldServerManager", WorldServerManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenStarrySkyRuins_Collect", openCollectable), state, isOpenWorldServer,
    knownAs("isOpenWorldServerByMapAI", isSharedMap), knownAs("GetServerIDByName", serverTag))

}  // namespace layer
