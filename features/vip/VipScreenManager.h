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

// Opens the VIP screen on that page; 0: the first one. If the page is locked, the player gets to the one
// where they can recharge. `back` runs once they quit. `first` is handed to the page.
void openVipPage(int64_t page = 0, Callback<> back = {}, int64_t first = 0);
void openRecharge(Callback<> back);
void openRechargeFrom(const WayBack& way = {});  // the same for a caller whose screen is still open

void openLevelReached(int64_t level);  // congratulates the player
inline const Screen<ModelPresentation> VipLevelReachedPanel{
    .path = ModelPresentation::screen, .name = "VipUpShowPanel", .chain = Chains::vipScreens, .layer = 1};

// The subscription, and what it gives.
bool isSubscribed();
void openSubscribed();                  // thanks the player for it
double furtherExperience();             // more experience while the player is away: 0.1 is ten percent
int64_t subscriberEnvelopeLimit();      // bound diamonds that subscribers may take from envelopes in a day
int64_t furtherWishes(int64_t rarity);  // how many more of a wished card there are; rarities start at 1
inline const Screen<ModelPresentation> SubscribeSuccessPanel{
    .path = ModelPresentation::screen,
    .name = "SubscribeSuccessPanel",
    .chain = Chains::vipScreens,
    .layer = 1};

}  // namespace layer::VipScreenManager
