#pragma once
#include "features/deepholies/DeepHolyManager.h"

// Holies rise by grades, and from the last grade to the next rank.
namespace layer::DeepHolyManager {

struct Stage {
  enum Next { none, grade, rank };
  enum Lack { nothing, score, piece, stars };  // the first condition that doesn't hold
  Next next = none;
  Lack lack = nothing;
  bool hasConditions = false;
  int64_t holy = 0, held = 0, needed = 0;  // whose score
  int64_t place = 0, least = 0;            // stars of the piece there
};
Stage stageOf(const Holy& holy);
Holy afterStage(const Holy& holy);  // the same holy one stage up
const DeepHolyAdvanceRow& stageRow(const Holy& holy);
std::string stageName(const Holy& holy);

}  // namespace layer::DeepHolyManager
