#pragma once
#include "features/gods/DragonGodPanelManager.h"

// What the parts of the manager share.
namespace layer::DragonGodPanelManager {

enum Gathering { byPieces = 1, byItems, byDungeon };  // how a god is won
bool takesPieces(const DragonBaseNewRow& god);        // equipment never does
int64_t pieceToHandIn(const God& god);  // one that is there, or the first that is missing; 0: none is

int64_t pressExp(const DragonLevelNewRow& row);  // what one press gives; 0: it leads nowhere
int64_t pressesToLevelUp(const God& god);        // at least one
Found<GrowthAwakenRow> awakenRow(const God& god, int64_t level);

// What the host asks by name: scores of the owned gods of each kind, sums of their levels and awakenings.
int64_t GetDragon1Evaluate();
int64_t GetDragon1LevelEvaluate();
int64_t GetDragon1StarEvaluate();
int64_t GetDragon2Evaluate();
int64_t GetDragon2LevelEvaluate();
int64_t GetDragon2StarEvaluate();
int64_t GetDragon3Evaluate();
int64_t GetDragon3AwakenLevelEvaluate();
int64_t GetDragon4Evaluate();
int64_t GetDragon4AwakenLevelEvaluate();
// A share, in 1/10000, of what owned gods add by themselves.
PropertyList BTV_DragonBaseAttrList(int64_t id, int64_t rate);
PropertyList BTV_MultiDragonBaseAttrList(const Value& ids, int64_t rate);  // a list of them
bool MainDragonAllFuncRedCheck();                                          // there is anything to do
bool DragonLevelCanUp(int64_t type, int64_t id);
int64_t GetNextActiveDragonGodId(int64_t type);  // one that can rise
Value GetDragonTransformSkillId(int64_t id);
Value GetDragonTransformId(int64_t id);
Value GetSeverOpenDayCondi(int64_t functionId);  // the day of the server that opens it
void GotoPanel(int64_t feature, int64_t id);     // of anything that grows

}  // namespace layer::DragonGodPanelManager
