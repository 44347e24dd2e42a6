#pragma once
#include "features/ladder/trophies/LadderTrophyManager.h"

// Shared by the sources of the trophies.
namespace layer::LadderTrophyManager {

const LMatch1v1CupGradeUpRow& gradeRow(int64_t cup, int64_t grade);
msg::CupRecord* record(int64_t cup);  // owned(), for handlers that change it

// Called when the server has told of a trophy.
void celebrate(const Trophy& now);  // shows its card if it is new, or if an item has raised it
void showNewGrade();                // shows the new grade if feeding has led to one

}  // namespace layer::LadderTrophyManager
