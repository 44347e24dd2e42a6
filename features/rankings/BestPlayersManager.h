#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Screen.h"
#include "shared/screens/RankPage.h"

// The rankings of the server's best players.
namespace layer::BestPlayersManager {

// The server's numbers of its rankings. Only that of the havoc dungeon has a request of its own.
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

void openBestPlayers(Callback<> back = {});  // asks for the lists, and opens once they have come
inline const Screen<Callback<>> BestPlayersPanel{
    .path = "ui/GameRankingPanel/GameRankingPanel", .chain = Chains::bestPlayerScreens};

// The players whom the others admire most. A second screen above shows the first of them.
void openAdmired(Callback<> back = {});
inline const Screen<Callback<>> AdmiredPlayersPanel{
    .path = "ui/GameRankingPanel/WorshipPlayerPanel", .chain = Chains::admiredPlayerScreens};
inline const Screen<> MostAdmiredPlayerPanel{
    .path = "ui/GameRankingPanel/WorshipTopPlayerPanel", .chain = Chains::admiredPlayerScreens};

void askForPlaces(int64_t type, bool waits);  // `waits`: the player has to wait for the answer
void askForRanking(int64_t type);             // for the places, and for the player's own value

List<Ranker> rankedPlayers(int64_t type);
Ranker myself(int64_t type);

}  // namespace layer::BestPlayersManager
