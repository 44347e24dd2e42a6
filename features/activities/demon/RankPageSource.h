#pragma once
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "shared/screens/RankPage.h"

// Makes a RankPage of a ranking of the trial: of its players or its guilds, with the line of the player or
// their guild below.
namespace layer::FlameDemonManager {

struct RankPageSource {
  const Ranking& (*of)() = nullptr;
  bool bars = false;
  int64_t most = 100;
  bool strength = false;  // shows the players' battle values beside their damage

  RankPage::Definition hunters() const;
  RankPage::Definition guilds() const;
};

}  // namespace layer::FlameDemonManager
