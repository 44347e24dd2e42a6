#pragma once
#include "features/deepholies/DeepHolyManager.h"

// A holy rises grade by grade. After the last grade it reaches the next rank, and begins with its first
// grade. Each of these steps is a stage.
namespace layer::DeepHolyManager {

struct Stage {
  enum Next { none, grade, rank };
  enum Lack { nothing, score, piece, stars };  // the first condition that isn't met
  Next next = none;
  Lack lack = nothing;
  bool hasConditions = false;
  int64_t holy = 0, held = 0, needed = 0;  // this holy's score, and how high it has to be
  int64_t place = 0, least = 0;            // the piece in this place needs `least` stars
};
Stage stageOf(const Holy& holy);
Holy afterStage(const Holy& holy);  // the same holy one stage up
const DeepHolyAdvanceRow& stageRow(const Holy& holy);
std::string stageName(const Holy& holy);

}  // namespace layer::DeepHolyManager
