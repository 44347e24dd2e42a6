/*
 * Connects a battlefield of waves with the rest of the client: static objects add its tab, menu
 * button, jumps, map rules and ranking. On the map, wave events update the current run and are
 * passed on to listeners, until the server's settlement ends the run and opens the result. The
 * best run comes from the server in a separate message. The search for rewards and new levels
 * compares against it, so it must still be the old one when a result is worked out.
 */
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "features/gods/DragonGodManager.h"
#include "features/godweapons/GodWeaponManager.h"
#include "features/holies/HolyManager.h"
#include "features/rankings/RankingManager.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManagerPrivate.h"
#include "features/tournament/GodTournamentManager/GodTournamentManager.h"
#include "host/Texts.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GodBattlefieldManager {
namespace {

constexpr Gate gate{.functionId = 357, .switchId = 456};

AccountState<msg::GS2U_DungeonGodInfo> bestRun;  // the best one before the current run

struct Run {
  int64_t wave = 0;
  // Once set, wave events are ignored, so the wave stays where the run ended.
  bool isOver = false;
};
MapState<Run> theRun;

// Something that the player collects. Each of its stars makes them stronger on the battlefield.
struct Collection {
  std::string_view nameKey;
  int64_t (*stars)(int64_t rarity);  // from 1 to 4, or 0 where all count alike
  // With 0 for both, the loop in bonusOf runs once, with rarity 0.
  int64_t firstRarity = 1, lastRarity = 4;
};
template <WhatGrows kind>
int64_t starsOf(int64_t rarity) {
  // Rarities 1 to 4 become 0 to 3 for countStars.
  return growthOf(kind).countStars(rarity - 1);
}
// The order is part of the data: bonusOf takes the position as a key, so a row put in between
// would shift those after it.
const Collection collections[] = {
    {"Mount_text11", starsOf<WhatGrows::Mount>},
    {"goods_pet", starsOf<WhatGrows::Pet>},
    {"Xunbao_text53", starsOf<WhatGrows::Wing>},
    {"ChengJiuMenu2_9", HolyManager::starsOf},
    {"TradeLabelName_49", [](int64_t /*rarity*/) { return DragonGodManager::mainGodStars(); }, 0, 0},
    {"StrongPush_Desc43", [](int64_t /*rarity*/) { return DragonGodManager::secondGodStars(); }, 0, 0},
    {"Sb_text1", [](int64_t /*rarity*/) { return GodWeaponManager::activeWeaponStages(); }, 0, 0},
};
std::string bonusOf(const Collection& collection) {
  // Works from the address, so the collection must be the array's own element, not a copy; the
  // third gives 3.
  const int64_t number = &collection - collections + 1;  // as in the column Type of GodBattleAttr
  int64_t attribute = 0, value = 0, type = 0;
  for (int64_t rarity = collection.firstRarity; rarity <= collection.lastRarity; ++rarity) {
    const auto row = GodBattleAttrData.Get(key(number, rarity));
    if (!row || row->BattleAttr.empty() || row->BattleAttr[0].size() < 3) continue;
    const auto [raised, ofEachStar, kind] = columns<3>(row->BattleAttr[0]);
    // The last row found sets attribute and type, while value sums up over the rarities, so a
    // collection's rows have to agree on both. With 3 stars at 50 and 2 at 80 the value is 310.
    attribute = raised;
    value += collection.stars(rarity) * ofEachStar;
    type = kind;
  }
  // Other types hold hundredths of a percent: 1250 shows as 12%, and the rest is dropped.
  constexpr int64_t asAttribute = 1;
  return phrase(
      "{0}:{1}+{2}", phrase(collection.nameKey), phrase(str("BuffAttributeName", attribute)),
      type == asAttribute ? Prefabs::attributeValueText(attribute, value) : str(value / 100, "%"));
}

// The tab, the button in the main menu, the jumps and the map

const FeatureTab tab{
    panel,
    battlefield,
    {.name = "SLTZ_Text2",
     .show = [](int64_t, int64_t) { GodBattlefieldMainPanel.Open(); },
     .hide = [] { GodBattlefieldMainPanel.Close(); },
     .shows = [] { return gate.isOpen(); },
     .redPoint = hasEntries}};
const MainMenuEntry menu{
    {.name = "DivinePowerBattlefieldBtn", .gate = gate, .area = MainMenuEntry::dungeons, .red = hasEntries}};
// Both jumps pass through openScreen, which asks this battlefield's gate for either tab.
const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { openScreen(battlefield, to.back); }},
    {{GodTournamentManager::gate.functionId},
     [](const JumpRequest& to) { openScreen(tournament, to.back); }}};
const MapRule maps{
    {.ais = {MapAi::godBattlefield},
     .entered = [](int64_t /*map*/) { GodBattlefieldFightPanel.Open(); },
     .waveOver =
         [](int64_t wave) {
           if (theRun->isOver) return;
           theRun->wave = wave;
           // The wave is stored first, so a listener that calls wave() gets the new one.
           eventHub::emit(waveChanged);
         },
     .nextWave =
         [](int64_t cleared) {
           if (!theRun->isOver && cleared > 0) eventHub::emit(waveCleared);
         }}};

// The server tells the player's best score, but nobody's place.
const RankingManager::OwnList ranking{
    {.page = RankingManager::contests,
     .list = RankingManager::ofGodBattlefield,
     .ask =
         [] {
           if (gate.isOpen()) send(msg::U2GS_DungeonGodInfo{}, quietly);
         },
     .mine =
         [] {
           // Without a score the value stays empty instead of showing 0.
           const int64_t score = bestRun->m_max_score;
           return Ranker{
               .name = PlayerInfo::me().name,
               .values = {score > 0 ? ScriptCallHost::GetNumberString(score) : ""}};
         }}};

// What the server tells

void GS2U_DungeonGodInfo(const msg::GS2U_DungeonGodInfo& reply) { *bestRun = reply; }
void GS2U_DungeonGodSettleAccounts(const msg::GS2U_DungeonGodSettleAccounts& end) {
  // A settlement that arrives on another map neither ends the run nor opens the result.
  if (DungeonManager::map().ai != MapAi::godBattlefield) return;
  theRun->isOver = true;
  GodBattlefieldResultPanel.Open(end);
}
const Handlers handlers{GS2U_DungeonGodInfo, GS2U_DungeonGodSettleAccounts};

}  // namespace

// What others ask

void openScreen(int64_t tab, Callback<> back) {
  if (gate.isOpen()) return panel.Open(tab, std::move(back));
  // With the gate closed the player reads the reason, if there is one, and back runs at once.
  const std::string why = CommonNotice::unlockText(gate.functionId, true);
  if (!why.empty()) CommonNotice::floatText(why);
  back();
}

const DungeonBaseNewRow& dungeonRow() { return DungeonBaseNewData.Get(dungeon).orEmpty(); }
const GodBattleBaseRow& battlefieldRow() { return GodBattleBaseData.Get(dungeon).orEmpty(); }
bool hasEntries() { return entriesToday() < dungeonRow().MaxTime; }
int64_t levelNeeded() { return entryLevel(dungeonRow()); }
void enterMap() { send(msg::U2GS_EnterDungeonGod{.m_dungeon_id = dungeon}); }

List<std::string> bonuses() {
  List<std::string> lines;
  for (const Collection& collection : collections) lines.push_back(bonusOf(collection));
  return lines;
}

int64_t wave() { return theRun->wave; }
// Waves of 0 or less are not looked up, as wave() is 0 before the first one.
int64_t levelOf(int64_t wave) { return wave > 0 ? GodBattleFightData.Get(wave).orEmpty().GodLevel : 0; }
std::string nameOfLevel(int64_t level) { return phrase(str("SWMC_Text", level)); }

RewardedWaves nextRewardedWaves() {
  RewardedWaves next;
  const int64_t now = levelOf(wave() - 1), reached = levelOf(bestRun->m_max_wave);
  // Starts past the best run and not before the current wave: with a best of 12, fighting wave 5
  // starts at 13 and fighting wave 15 starts at 15. Rows must follow without gaps, since the first
  // missing one ends the search.
  for (int64_t i = std::max({bestRun->m_max_wave + 1, wave(), int64_t{1}}); !next.reward || !next.level;
       ++i) {
    const auto row = GodBattleFightData.Get(i);
    if (!row) break;
    if (!next.reward && !row->FirstAward.empty()) next.reward = i;
    // Skips waves that repeat the level of the best run or of the wave before the current one.
    if (!next.level && row->GodLevel > 0 && row->GodLevel != reached && row->GodLevel != now) next.level = i;
  }
  return next;
}
int64_t newLevel(int64_t lastWave) {
  int64_t level = 0;
  // The last differing level wins: if the best wave 10 gave level 2 and wave 14 gives 3, a run to
  // 14 returns 3. A run no longer than the best returns 0.
  for (int64_t i = std::max<int64_t>(bestRun->m_max_wave, 0) + 1; i <= lastWave && GodBattleFightData.Get(i);
       ++i)
    if (levelOf(i) > 0 && levelOf(i) != levelOf(bestRun->m_max_wave)) level = levelOf(i);
  return level;
}

}  // namespace GodBattlefieldManager

namespace DivinePowerBattlefieldManager = GodBattlefieldManager;  // its name outside the layer
// Outside code calls openScreen as OpenMainPanel, so that string has to stay.
MODULE(
    "manager/DivinePowerBattlefieldManager", DivinePowerBattlefieldManager,
    knownAs("OpenMainPanel", openScreen))

}  // namespace layer
