#pragma once
#include "features/gods/DragonGodManager.h"
#include "shared/models/Models.h"

// What only the sources of DragonGodManager share.
namespace layer::DragonGodManager {

enum Gathering { byPieces = 1, byItems, byDungeon };  // how the player wins a god
bool takesPieces(const DragonBaseNewRow& god);        // it is won by its pieces; equipment never is
// The first piece that can be handed in, or else the first that is missing; 0: all were handed in.
int64_t pieceToHandIn(const God& god);

const CommonUI::ModelShower& showerOf(int64_t id);  // shows its model: scrolls and equipment are no dragons

int64_t expPerPress(const DragonLevelNewRow& row);  // 0: this level can't be finished by pressing
int64_t pressesToLevelUp(const God& god);           // at least one
LookupResult<GrowthAwakenRow> awakenRow(const God& god, int64_t level);

// The engine asks for these by name: over all gods of a kind that the player has, the sum of their scores,
// levels, stars' scores or awakenings.
int64_t mainGodScore();
int64_t mainGodLevels();
int64_t mainGodStarScore();
int64_t secondGodScore();
int64_t secondGodLevels();
int64_t secondGodStarScore();
int64_t scrollScore();
int64_t equipmentAwakenScore();
int64_t equipmentScore();
int64_t equipmentAwakenings();
// A share, in 1/10000, of the attributes that a god adds by itself. Nothing, if the player doesn't have it.
PropertyList attributeShare(int64_t id, int64_t rate);
PropertyList attributeShares(const List<int64_t>& ids, int64_t rate);  // of several gods
bool isRed();  // some god has a red dot, or can be reborn
bool canLevelUp(int64_t type, int64_t id);
int64_t firstToRise(int64_t type);               // the first that can finish its level or be reborn; 0: none
Value transformSkillOf(int64_t id);              // the skill with which the player turns into the god
Value transformOf(int64_t id);                   // the id of what the player then turns into
Value openingDayOf(int64_t functionId);          // the day of the server that opens the function
void openScreenOf(int64_t feature, int64_t id);  // feature: gods, pets, wings, mounts...

}  // namespace layer::DragonGodManager
