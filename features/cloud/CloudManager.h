/*
 * Declares the shop object and its screens. The main screen opens with a callback for the way
 * back, the store and the winners' screen with a pointer to the shop they are to show.
 */
#pragma once
#include "features/cloud/Cloud.h"

// The first of the two shops that sell draws.
namespace layer::CloudManager {

extern Cloud cloud;

inline const Screen<Callback<>> CloudPurchasePanel{
    .path = "ui/CloudPurchasePanel/CloudPurchasePanel", .chain = 110, .layer = 1};
inline const Screen<Cloud*> CloudTreasureWarehousePanel{
    .path = "ui/CloudPurchasePanel/CloudTreasureWarehousePanel", .chain = 111, .layer = 2};
inline const Screen<Cloud*> CloudWinAwardPanel{
    .path = "ui/CloudPurchasePanel/CloudWinAwardPanel", .chain = 111, .layer = 2};
inline const Screen<> CloudHistroyBuyPanel{
    .path = "ui/CloudPurchasePanel/CloudHistroyBuyPanel", .chain = 111, .layer = 2};

}  // namespace layer::CloudManager
