#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "host/Callback.h"
#include "screens/Screen.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/screens/gates.h"

// The VIP screen: what each level gives, and where the player recharges.
namespace layer::VipScreenManager {

inline constexpr Gate gate{.functionId = 64, .switchId = 50};

// The pages of the VIP screen.
namespace VipPage {
inline constexpr int64_t VipWelfare = 1, Subscribe = 2, MonthCard = 2, Recharge = 3, LifeCard = 4,
                         BigLifeCard = 5;
}
inline constinit TabbedScreen panel{.name = "VipMainPanel", .chain = Chains::vipScreens};

// On that page, or where the player recharges while it is locked. Back runs once the player quits.
void openVipPage(int64_t page = 0, Callback<> back = {}, int64_t first = 0);
void openRecharge(Callback<> back);
void openRechargeFrom(const WayBack& way = {});  // how to reach the next level

// What a level needs in experience, all levels before it included.
int64_t expOfLevel(int64_t level);

void openLevelReached(int64_t level);  // celebrates it
inline const Screen<ModelPresentation> VipLevelReachedPanel{
    .path = ModelPresentation::screen, .name = "VipUpShowPanel", .chain = Chains::vipScreens, .layer = 1};

// The subscription. Its owner may take more gold from envelopes in a day, and be given more pieces for a
// wish, by the rarity of the card from 1 on.
bool isSubscribed();
void openSubscribed();
double furtherExperience();  // the share it adds to experience while away: 0.1 is ten percent
int64_t furtherEnvelopes();
int64_t furtherWishes(int64_t rarity);
inline const Screen<ModelPresentation> SubscribeSuccessPanel{
    .path = ModelPresentation::screen,
    .name = "SubscribeSuccessPanel",
    .chain = Chains::vipScreens,
    .layer = 1};

}  // namespace layer::VipScreenManager
