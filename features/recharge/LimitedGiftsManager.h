#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/List.h"
#include "host/Callback.h"
#include "schema/LimitedGiftsManager.h"
#include "screens/Screen.h"

// Gifts that are sold only for a while.
namespace layer::LimitedGiftsManager {

List<msg::TimeLimitGift> gifts();  // those that show now, beginning with the one that ends first
double secondsLeft();              // seconds until the first one ends; 0: there is none
void buy(const msg::TimeLimitGift& gift, const WayBack& way);
void openGifts(Callback<> closed = {}, Callback<> notOpened = {});  // the latter if no gifts can show

inline constexpr std::string_view changed = "limit_endTimeChange";
inline const Screen<Callback<>> LimitedGiftsPanel{
    .path = "ui/LimitPanel/LimitPanel", .chain = Chains::limitedGiftScreens, .later = true};

}  // namespace layer::LimitedGiftsManager
