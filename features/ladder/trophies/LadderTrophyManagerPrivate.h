#pragma once
#include "features/ladder/trophies/LadderTrophyManager.h"

// Shared by the sources of the trophies.
namespace layer::LadderTrophyManager {

const LMatch1v1CupGradeUpRow& gradeRow(int64_t cup, int64_t grade);
msg::CupRecord* record(int64_t cup);  // for answers that change it; nothing for one that the player lacks

// The server has told of a trophy.
void celebrate(const Trophy& now);  // by its card, if it is new or an item has lifted it
void showNewGrade();                // that feeding has led to

}  // namespace layer::LadderTrophyManager
