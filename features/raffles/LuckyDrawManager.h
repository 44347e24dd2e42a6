#pragma once
#include "features/raffles/Raffle.h"

// The second of the two raffles. Its draws may also bring lucky numbers, one of which wins the big prize.
// There are also rewards for certain numbers of draws: the player's own, and those of the whole server.
namespace layer::LuckyDrawManager {

extern Raffle luckyRaffle;

const List<int64_t>& luckyNumbers();  // the player's
void askLuckyNumbers();               // they show once the server has told them

enum StageLine : int64_t { own = 1, ofServer };
struct Stage {
  int64_t number = 0, draws = 0;
  ItemCellData reward = {};
  bool isReached = false, isTaken = false;
};
List<Stage> stages(StageLine line);
bool canClaim(StageLine line);  // rewards for the server's draws are only for players who have drawn enough
bool rewardWaits(StageLine line);
void claim(StageLine line, int64_t stage);

inline const Screen<Callback<>> LuckyDrawPanel{
    .path = "ui/CloudPurchasePanel/CloudPurchaseNewPanel", .chain = 110, .layer = 1};
inline const Screen<Raffle*> LuckyDrawStorePanel{
    .path = "ui/CloudPurchasePanel/CloudTreasureWarehouseNewPanel", .chain = 111, .layer = 2};
inline const Screen<Raffle*> LuckyDrawWinnersPanel{
    .path = "ui/CloudPurchasePanel/CloudWinAwardNewPanel", .chain = 111, .layer = 2};
inline const Screen<> LuckyNumberPanel{
    .path = "ui/CloudPurchasePanel/CloudLuckNumberPanel", .chain = 111, .layer = 2};
inline const Screen<> AllLuckyNumbersPanel{
    .path = "ui/CloudPurchasePanel/CloudLuckAllLookPanel", .chain = 111, .layer = 2};

}  // namespace layer::LuckyDrawManager
