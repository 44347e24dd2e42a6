#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/List.h"
#include "host/Callback.h"
#include "schema/LimitedGiftsManager.h"
#include "screens/Screen.h"

// Gifts that are sold for a while only.
namespace layer::LimitedGiftsManager {

List<msg::TimeLimitGift> gifts();  // that show now, the one that ends first ahead
double secondsLeft();              // seconds until the first one ends; 0: there is none
void buy(const msg::TimeLimitGift& gift, const WayBack& way);
void openGifts(Callback<> closed = {}, Callback<> notOpened = {});

inline constexpr std::string_view changed = "limit_endTimeChange";
inline const Screen<Callback<>> LimitedGiftsPanel{
    .path = "ui/LimitPanel/LimitPanel", .chain = Chains::limitedGiftScreens};

}  // namespace layer::LimitedGiftsManager
