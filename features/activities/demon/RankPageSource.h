#pragma once
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "shared/screens/RankPage.h"

// What a ranking of the trial tells a RankPage: the players, or their guilds, each with the own line.
namespace layer::FlameDemonManager {

struct RankPageSource {
  const Ranking& (*of)() = nullptr;
  bool bars = false;
  int64_t most = 100;
  bool strength = false;  // the players' battle value stands beside their damage

  RankPage::Definition hunters() const;
  RankPage::Definition guilds() const;
};

}  // namespace layer::FlameDemonManager
