/*
 * Gives names to the codes of the column MapAi, so that features can compare a map's activity
 * without bare numbers. The values come from the table, so a code can't be renumbered here alone.
 */
#pragma once
#include <cstdint>

// Which activity a map belongs to: the column MapAi of the table Mapsetting. The feature that owns a map is
// found by it.
namespace layer::MapAi {

// The codes have gaps, for instance none between 39 and 101, so don't use them as positions in a
// list.
inline constexpr int64_t storyMap = 1, borderTreasure = 2, elementTrial = 3, darkFlameChief = 4,
                         ladderPreparation = 5, starrySkyRuins = 6, dragonFireChief = 7, guildCampOld = 10,
                         guildDungeon = 11, duel1v1 = 12, crossServerRing = 13, flameDemon = 14,
                         eliteDungeon = 15, festivalBattle = 16, godTournament = 17, ladderFight = 18,
                         coupleTrial = 19, coupleDate = 20, resourceDungeon = 21, coupleFight = 22,
                         personalBoss = 23, dragonTower = 24, demonSquare = 25, dwarfDungeon = 26,
                         boneYardTrial = 27, elfDungeon = 28, secretDungeon = 29, sanctuaryChief = 31,
                         guildDefence = 32, guildHegemony = 33, quiz = 34, personalBossUnrated = 36,
                         seaOfAbyss = 37, godBattlefield = 39, worldBoss = 101, dragonCityWar = 102,
                         battlefield = 103, guildCamp = 104, melee = 106, ashura = 107, tripleHeaven = 108,
                         wedding = 109, demonBoss = 110, sharedDemonBoss = 111, cursedLands = 112,
                         ownPantheonIsland = 113, sharedPantheonIsland = 114, seaOfDemons = 115,
                         coldWindForest = 116, holyWarRelics = 117, borderInvasion = 998, mainCity = 999;

// Maps of the guild camp carry 104 or 10. Comparing with guildCamp alone would miss those with
// code 10.
constexpr bool isGuildCamp(int64_t code) { return code == guildCamp || code == guildCampOld; }

}  // namespace layer::MapAi
