#pragma once
#include "features/raffles/Raffle.h"

// The first of the two raffles. Raffle.h has the rules of both.
namespace layer::PrizeDrawManager {

extern Raffle prizeRaffle;

inline const Screen<Callback<>> PrizeDrawPanel{
    .path = "ui/CloudPurchasePanel/CloudPurchasePanel", .chain = 110, .layer = 1};
inline const Screen<Raffle*> PrizeDrawStorePanel{
    .path = "ui/CloudPurchasePanel/CloudTreasureWarehousePanel", .chain = 111, .layer = 2};
inline const Screen<Raffle*> PrizeDrawWinnersPanel{
    .path = "ui/CloudPurchasePanel/CloudWinAwardPanel", .chain = 111, .layer = 2};
inline const Screen<> PrizeDrawBuyersPanel{
    .path = "ui/CloudPurchasePanel/CloudHistroyBuyPanel", .chain = 111, .layer = 2};

}  // namespace layer::PrizeDrawManager
