#include "states/BattleSceneState.h"

#include "config/Chains.h"
#include "config/MapAi.h"
#include "core/HandlerList.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/guarded.h"
#include "core/print.h"
#include "features/assistant/AssistantManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/guild/GuildManager.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "features/guild/help/SOSManager.h"
#include "features/idle/IdleManager.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "schema/Host.h"
#include "screens/VisitListener.h"
#include "shared/dungeons/MapLessonPanel.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/dungeons/group/InspireManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/FindWayManager.h"

namespace layer {

// The game state of every map but the main city. Once a map has loaded, the feature that owns it takes over.
namespace BattleSceneState {
namespace {

using namespace MapAi;
using namespace Chains;

struct Map {
  int64_t id = 0, ai = 0, kind = 0;
};

// Maps of features that others bring along, with the function that is called on arrival. All features of this
// tree have a MapRule instead.
struct Owner {
  int64_t ai, kind;
  std::string_view entered;
};
constexpr int64_t anyKind = -1;
constexpr Owner owners[] = {
    {darkFlameChief, anyKind, "DarkPhlogisticManager.OpenDarkPhlogisticRankPanel"},
    {dragonFireChief, anyKind, "LongYanChiefManager.OpenLongYanRankPanel"},
    {sanctuaryChief, 0, "AbysmalSeaChiefManager.OpenAbysmalSeaChiefBattlePanel"},
    {sanctuaryChief, 11, "RelicChiefManager.OpenRelicChiefBattlePanel"},
    {sanctuaryChief, 12, "ResourceTreasureManager.OpenResourceFieldBattlePanel"},
};

constexpr int64_t withStageRewards[] = {flameDemon,    melee,        ashura,
                                        guildHegemony, guildDefence, dragonCityWar};

struct State {
  bool taught = false;  // since the player was in a city they have been on a map that has a lesson
};
AccountState<State> state;

// Of the maps after a city only the first that has a lesson explains itself, if that is for the player's
// level.
void teach(const Map& map) {
  if (isGuildCamp(map.ai)) forgetTeaching();
  auto row = FunctionGuideData.Get(map.ai);
  if (!row || state->taught) return;
  state->taught = true;
  int64_t level = PlayerInfo::me().level;
  Callback<bool> guide;
  if (!row->GuideLV.empty() && row->GuideLV[0][0] <= level && level <= row->GuideLV[0][1])
    guide = [id = row->GuideNum](bool atOnce) { GuideManager::execOnSkills(id, atOnce); };
  if (level <= row->Level) MapLessonPanel.Open({.mapAi = map.ai, .guide = guide});
  else guide(false);
}

void handOver(const Map& map) {
  const int64_t code = GameSceneManager::IsDemonSquareGuid() ? demonSquare : map.ai;
  if (auto entered = MapRule::of(code, map.kind).entered) return guarded([&] { entered(map.id); });
  for (const Owner& owner : owners)
    if (owner.ai == map.ai && (owner.kind == anyKind || owner.kind == map.kind)) callFeature(owner.entered);
}

// These run once the player is on any map but the main city.
constexpr void (*arrivals[])() = {
    LoveTaskManager::openCalledTask,  ChatManager::shortenTalks,      WeddingManager::arrangeMainScreens,
    PushItemManager::lookThroughBags, PushItemManager::applyMapRules, RedEnvelopes::offerAgain,
    ChatManager::applyMapRules,       IdleManager::resumeInCity,      AssistantManager::openIcon};

int64_t init_script() {
  Map map{.id = GameSceneManager::mapId()};
  auto row = MapsettingData.Get(map.id);
  if (row) map = {map.id, row->MapAi, row->MapAi1_Type};
  else printError("no setting of map " + std::to_string(map.id));

  MainMenuManager::showPanel();
  if (PlayerInfo::isInGuild() && !GuildManager::guildRecord())
    GuildManager::askForAll();  // if the player comes straight from the login
  guarded([&] { GuildCampManager::arriveOn(map.id); });
  GuidedInspireManager::reset();
  if (row) guarded(InspireManager::startAutoInspire);
  handOver(map);
  if (contains(withStageRewards, map.ai)) CommonUI::openStageRewards();
  if (contains(SOSManager::helpMapAis, map.ai) && PlayerInfo::isInGuild()) guarded(SOSManager::openFighters);
  callFeature("MCBanner.EnterMap");
  guarded([&] { teach(map); });
  for (auto arrive : arrivals) guarded(arrive);
  if (map.ai != starrySkyRuins) guarded(FindWayManager::resumeWay);
  return 1;
}

void release() {
  Visits::endWithMap();
  ScriptCallHost::TryCloseUIScene("GameBattlePanel");
}

}  // namespace

void forgetTeaching() { state->taught = false; }

}  // namespace BattleSceneState

MODULE("gamestate/BattleSceneState", BattleSceneState, init_script, release)

}  // namespace layer
