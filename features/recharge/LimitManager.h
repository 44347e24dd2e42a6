#pragma once
#include <cstdint>

#include "config/UISceneChainDef.h"
#include "core/List.h"
#include "host/Callback.h"
#include "schema/LimitManager.h"
#include "screens/Screen.h"

// Gifts that are sold for a while only.
namespace layer::LimitManager {

List<msg::TimeLimitGift> gifts();  // that show now, the one that ends first ahead
double secondsLeft();              // seconds until the first one ends; 0: there is none
void buy(const msg::TimeLimitGift& gift, const WayBack& way);
void openGifts(Callback<> closed = {}, Callback<> notOpened = {});

inline constexpr std::string_view changed = "limit_endTimeChange";
inline const Screen<Callback<>> LimitPanel{
    .path = "ui/LimitPanel/LimitPanel", .chain = UISceneChainDef::ChatPanelChain};

}  // namespace layer::LimitManager
