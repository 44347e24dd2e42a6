#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Screen.h"
#include "shared/screens/RankPage.h"

// The lists of the best players, as the server tells them.
namespace layer::BestPlayersManager {

// By the server's numbers, but for the havoc dungeon's, which has a request of its own.
enum RankingType : int64_t {
  havoc = 5,
  contestLocal,
  contestGlobal,
  level = 9,
  battleValues,
  admired,
  arena,
  charm = 27,
  guard
};
inline constexpr std::string_view changed = "RefreshRankingPanelDataInfoList";

void openBestPlayers(Callback<> back = {});  // once all lists have come
inline const Screen<Callback<>> BestPlayersPanel{
    .path = "ui/GameRankingPanel/GameRankingPanel", .chain = Chains::bestPlayerScreens};

// Whom the world admires, and above them the first of these.
void openAdmired(Callback<> back = {});
inline const Screen<Callback<>> AdmiredPlayersPanel{
    .path = "ui/GameRankingPanel/WorshipPlayerPanel", .chain = Chains::admiredPlayerScreens};
inline const Screen<> MostAdmiredPlayerPanel{
    .path = "ui/GameRankingPanel/WorshipTopPlayerPanel", .chain = Chains::admiredPlayerScreens};

void askForPlaces(int64_t type, bool waits);
void askForRanking(int64_t type);  // for all that the player reads of it

List<Ranker> rankedPlayers(int64_t type);
Ranker myself(int64_t type);

}  // namespace layer::BestPlayersManager
