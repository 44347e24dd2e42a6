#pragma once
#include "features/gods/DragonGodManager.h"

// What the parts of the manager share.
namespace layer::DragonGodManager {

enum Gathering { byPieces = 1, byItems, byDungeon };  // how a god is won
bool takesPieces(const DragonBaseNewRow& god);        // equipment never does
int64_t pieceToHandIn(const God& god);  // one that is there, or the first that is missing; 0: none is

int64_t expPerPress(const DragonLevelNewRow& row);  // what one press gives; 0: it leads nowhere
int64_t pressesToLevelUp(const God& god);           // at least one
LookupResult<GrowthAwakenRow> awakenRow(const God& god, int64_t level);

// What the host asks by name: scores of the owned gods of each kind, sums of their levels and awakenings.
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
// A share, in 1/10000, of what owned gods add by themselves.
PropertyList attributeShare(int64_t id, int64_t rate);
PropertyList attributeShares(const Value& ids, int64_t rate);  // a list of them
bool isRed();                                                  // there is anything to do
bool canLevelUp(int64_t type, int64_t id);
int64_t firstToRise(int64_t type);  // one that can rise
Value transformSkillOf(int64_t id);
Value transformOf(int64_t id);
Value openingDayOf(int64_t functionId);          // the day of the server that opens it
void openScreenOf(int64_t feature, int64_t id);  // of anything that grows

}  // namespace layer::DragonGodManager
