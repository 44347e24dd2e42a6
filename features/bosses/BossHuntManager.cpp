/*
 * Decides which kinds of boss hunt the player may open, and leads to the right screen from the
 * main menu, from jumps and from other features. A table gives kinds their gates, which isOpen and
 * the open functions check. openAt finds the kind of a map, runs its checks, and then opens either
 * the hub or the world server's screen. Two messages fill the account's state: one brings the red
 * dots, the other the latest boss that is back, which makes a news button appear until it is
 * pressed.
 */
#include "features/bosses/BossHuntManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/relics/HolyWarRelicsManager.h"
#include "features/wars/ruins/StarrySkyRuinsManager.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "shared/buying/MoreRuns.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

// The hub of the boss hunts: which kinds are open, what leads to them, and their buttons on the main menu.
namespace BossHuntManager {
namespace {

constexpr int64_t bossHuntFunction = 125;
// The chiefs have no row, so gateOf locks them; roadOf goes by whether their feature's function
// exists instead. The demon maps and the nest share one gate and so open together.
constexpr struct {
  int64_t kind;
  Gate gate;
} kinds[] = {
    {DemonMaps, {bossHuntFunction, 45}},
    {DemonMapsAcross, {126, 46}},
    {DemonNest, {bossHuntFunction, 45}},
    {CursedLand, {133}},
    {PersonalBossMaps, {132}},
    {PantheonIslands, {160}},
    {WorldBoss, worldBossGate},
    {PantheonIslandsAcross, {WorldServerManager::islandsGate.functionId}},
    {HolyWarRelics, {HolyWarRelicsManager::gate.functionId}},
    {StarryRuins, {StarrySkyRuinsManager::gate.functionId}},
    {ElementTrial, trialGate},
};
Gate gateOf(int64_t kind) {
  for (const auto& [ofKind, gate] : kinds)
    if (ofKind == kind) return gate;
  return {.functionId = -1};  // an unknown kind is locked
}

struct State {
  std::map<int64_t, bool> red;                       // by kind
  std::optional<msg::GS2U_DemonRefreshNotice> back;  // the latest one, until the player goes there
};
AccountState<State> state;

// What the server tells

void GS2U_sendDemonsRedPoint(const msg::GS2U_sendDemonsRedPoint& all) {
  // Each message replaces the whole map. A kind that it leaves out has no entry afterwards, and
  // isRed then falls back to the day mark.
  state->red.clear();
  for (const auto& kind : all.m_red_list) state->red.emplace(kind.m_type, kind.m_isRed == 1);
  eventHub::emit(changed);
}
void GS2U_DemonRefreshNotice(const msg::GS2U_DemonRefreshNotice& news) {
  // News of relic bosses is passed on and not stored, so it leaves an earlier notice and its
  // button alone. Other news overwrites the notice before it.
  if (news.m_type != HolyWarRelics) state->back = news;
  else HolyWarRelicsManager::showWatchedBoss(news);
}

const Handlers handlers{GS2U_sendDemonsRedPoint, GS2U_DemonRefreshNotice};

// What is new in the main menu

const MainMenuEntry entry{
    {.name = "TheOmenBtn",
     .gate = {bossHuntFunction},
     .shows = [] { return std::ranges::any_of(hubKinds, isOpen); },
     .red =
         [] {
           // The nest's dot shows on its tab in the hub but doesn't light the menu button. Nor
           // does rage left in the element trial, which the hub adds through isTrialRed.
           return std::ranges::any_of(
               hubKinds, [](int64_t kind) { return kind != DemonNest && isRed(kind); });
         },
     .press = [] { BossHuntMainPanel.Open({}); }}};

bool isWorldBoss(const msg::GS2U_DemonRefreshNotice& news) {
  // 11 is the gap that BossHuntKind leaves between StarryRuins (10) and ElementTrial (12), so it
  // clashes with no other kind.
  constexpr int64_t inNews = 11;  // another number for world bosses, which only this message uses
  return news.m_type == inNews || news.m_type == WorldBoss;
}
// Opens the screen for the boss that is back. Empty for a chief whose feature isn't there.
Callback<> roadOf(const msg::GS2U_DemonRefreshNotice& news) {
  using namespace WorldServerManager;
  // m_type2 matters for the ruins alone; a value other than these two gives an empty road.
  constexpr int64_t ofBoss = 1, ofCollectable = 2;
  const int64_t kind = news.m_type, map = news.m_mapDataID, boss = news.m_bossID;
  auto toTab = [=](int64_t tab) { return [=] { openScreen(tab, map, boss); }; };
  // The function is looked up before the callback is made, so that an empty result tells the news
  // button to stay hidden. The callback keeps only a view of the name, which must therefore
  // outlive it, as literals do.
  auto toOthers = [](std::string_view function, const List<Value>& arguments) {
    return findFunction(function) ? Callback<>([=] { callFeature(function, arguments); }) : Callback<>();
  };
  // This stands ahead of the switch because 11 is no case there: it would reach the default, and
  // the hub, having no such tab, would show its first one.
  if (isWorldBoss(news)) return [=] { openWorldBosses(map); };
  switch (kind) {
    case DemonMapsAcross: return toTab(bosses);
    case PantheonIslandsAcross: return toTab(ruins);  // openScreen turns to the islands' tab for their maps
    case StarryRuins:
      if (news.m_type2 == ofBoss) return toTab(ruins);
      if (news.m_type2 == ofCollectable) return [=] { openCollectable(map, boss); };
      return {};
    case DarkFlameChief: return toOthers("DarkPhlogisticManager.OpenDarkPhlogisticPanel", {});
    case DragonFireChief: return toOthers("LongYanChiefManager.OpenLongYanChiefPanel", {{}, map});
    case AbysmalSeaChief: return toOthers("AbysmalSeaChiefManager.OpenAbysmalSeaChiefPanel", {{}, map});
    case RelicChief: return toOthers("RelicChiefManager.OpenRelicChiefPanel", {{}, map});
    default: return [=] { BossHuntMainPanel.Open({kind, map, boss}); };
  }
}
void goToBoss() {
  // The notice leaves the state before its road runs, so one press uses it up and the button's
  // condition is false until other news comes.
  const auto news = std::exchange(state->back, {});
  const Callback<> road = news ? roadOf(*news) : Callback<>();
  road();
}
const MainMenuEntry newsEntry{
    {.name = "TheOmenNewsBtn",
     .area = MainMenuEntry::strip,
     .shows =
         [] {
           // World bosses always get a road from roadOf, so their gate decides here. For the
           // others an empty road hides the button.
           if (!state->back) return false;
           return isWorldBoss(*state->back) ? isOpen(WorldBoss) : bool(roadOf(*state->back));
         },
     .press = goToBoss,
     .textKey = "MainMenu_BossIsBack"}};

// The first function serves two kinds: p1 = 3 opens the nest, and any other p1, 0 included, the
// demon maps.
const JumpTarget jumps[]{
    {{bossHuntFunction},
     [](const JumpRequest& to) { openKind(to.p1 == DemonNest ? DemonNest : DemonMaps, to.back); }},
    {{gateOf(PersonalBossMaps).functionId},
     [](const JumpRequest& to) { openKind(PersonalBossMaps, to.back); }},
    {{gateOf(CursedLand).functionId}, [](const JumpRequest& to) { openKind(CursedLand, to.back); }},
    {{gateOf(PantheonIslands).functionId}, [](const JumpRequest& to) { openKind(PantheonIslands, to.back); }},
    {{trialGate.functionId}, [](const JumpRequest& to) { openKind(ElementTrial, to.back); }},
    {{worldBossGate.functionId}, [](const JumpRequest& to) { openWorldBosses(to.extra1, to.back); }},
};

using MoreRuns::Kind, MoreRuns::Purchase;
// For personal bosses the first number is the dungeon. The cursed land's rewards belong to no
// single dungeon, so it is dropped there.
const Purchase purchases[]{
    {Kind::bossMapTimes, "one_number", [](int64_t, int64_t count) { buyCursedLandRewards(count); }},
    {Kind::personalBossTimes, "one_number", buyPersonalFights},
};

// Checks the player's level, for these three kinds only. False: it is too low, and the player has read so.
bool levelSufficesOrSays(const BossMap& map) {
  if (map.kind != DemonMaps && map.kind != CursedLand && map.kind != PantheonIslands) return true;
  const int64_t level = entryLevel(map.row.orEmpty());
  if (level <= PlayerInfo::me().level) return true;
  say("Fam_Rule20", level);
  return false;
}

// The maps across servers stand on the world server's screen.
bool openAcross(int64_t kind, int64_t mapId, int64_t bossId, const Callback<>& back) {
  // The caller lets in only the two kinds across servers, so whatever isn't DemonMapsAcross is the
  // islands.
  const int64_t tab = kind == DemonMapsAcross ? WorldServerManager::bosses : WorldServerManager::islands;
  if (!WorldServerManager::mayOpenOrSays(tab, mapId)) return false;
  WorldServerManager::openScreen(tab, mapId, bossId, back);
  return true;
}

// A map of the cursed land or the islands that their tables don't have.
bool isUnknown(int64_t mapId) {
  const int64_t ai = MapsettingData.Get(mapId).orEmpty().MapAi;
  return !bossMap(mapId).kind && (ai == MapAi::cursedLands || ai == MapAi::ownPantheonIsland);
}
bool openIfAllowed(int64_t mapId, int64_t bossId, const Callback<>& back) {
  const BossMap map = bossMap(mapId);
  // A map of kind 0 that isUnknown doesn't refuse is treated as a demon map from here on, for the
  // gate and the hub's tab. The level check gets `map` itself, still with kind 0, and lets it
  // pass.
  const int64_t kind = map.kind ? map.kind : DemonMaps;
  if (isUnknown(mapId)) say("AutoExport613");
  // The order decides what the player reads, since the first obstacle ends the checks: whoever is
  // too low for a map reads about the level, even if the gate is shut as well.
  if (isUnknown(mapId) || !levelSufficesOrSays(map) || GuideManager::showWhyLocked(gateOf(kind).functionId) ||
      !gateOf(kind).isOpenOrSays())
    return false;
  if (kind == DemonMapsAcross || kind == PantheonIslandsAcross) return openAcross(kind, mapId, bossId, back);
  BossHuntMainPanel.Open({kind, mapId, bossId, back});
  return true;
}

}  // namespace

// What others ask

bool isOpen(int64_t kind) { return gateOf(kind).isOpen(); }

// These two kinds have a red dot each day until the player opens their tab. The mark remembers that they did.
static std::string_view dayMark(int64_t kind) {
  return kind == PersonalBossMaps ? "isShowPersonRedPoint"
         : kind == CursedLand     ? "isShowExorcismRedPoint"
                                  : "";
}
bool isRed(int64_t kind) {
  if (!isOpen(kind)) return false;
  // An entry from the server wins, even a false one: with {5: false} the personal bosses have no
  // dot, though the day mark may be unset.
  if (auto dot = lookUp(state->red, kind)) return *dot;
  return !dayMark(kind).empty() && ServerValueManager::isNewDayFor(dayMark(kind));
}
void markSeen(int64_t kind) {
  // The entry becomes false rather than being erased, as isRed would ask the day mark without it.
  // The mark is set even where an entry exists, because the next message may drop that entry.
  if (auto dot = lookUp(state->red, kind)) *dot = false;
  if (!dayMark(kind).empty()) ServerValueManager::markToday(dayMark(kind));
}

bool openAt(int64_t mapId, int64_t bossId, Callback<> back) {
  // When a screen opens, `back` travels on with it; on a refusal it runs here instead.
  if (openIfAllowed(mapId, bossId, back)) return true;
  back();
  return false;
}
void openKind(int64_t kind, Callback<> back) {
  // Kind 0 skips the gate, and the hub's Show turns it into the demon maps.
  if (!kind || gateOf(kind).isOpenOrSays()) BossHuntMainPanel.Open({.kind = kind, .back = back});
  else back();
}
void openWorldBosses(int64_t mapId, Callback<> back) {
  if (gateOf(WorldBoss).isOpenOrSays()) BossHuntMainPanel.Open({WorldBoss, mapId, 0, back});
  else back();
}

}  // namespace BossHuntManager

namespace TheOmenManager = BossHuntManager;  // its name outside the layer
// The strings are the names by which callers outside the layer find these functions, so they must
// stay even if a C++ function is renamed.
MODULE(
    "manager/TheOmenManager", TheOmenManager, knownAs("OpenTheOmenPanel", openAt),
    knownAs("OpenTheOmenMainPanelWithType", openKind),
    knownAs("OpenWorldBossPanelWithMapID", openWorldBosses), knownAs("GetBossLevel", levelOfBoss),
    knownAs("OpenPersonSettlePanel", openPersonalResult), knownAs("GetFatigueByType", rewardsTaken))

}  // namespace layer
