#pragma once
#include <cstdint>
#include <string>

#include "schema/CareerTitleManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"

// The titles that careers are promoted to, one after the other.
namespace layer::CareerTitleManager {

inline constexpr std::string_view changed = "TitleManager_Changed";

int64_t ownLevel();  // of the player
std::string pictureOf(int64_t career, int64_t level);
std::string ownPicture();

LookupResult<TitlePromotionRow> currentTitle();  // nothing before the server has told
LookupResult<TitlePromotionRow> nextTitle();
Raise nextPromotion();

void openScreen(Callback<> back = {});
inline const Screen<Callback<>> CareerTitlePanel{.path = "ui/TitlePanel/TitlePanel", .chain = 113};

}  // namespace layer::CareerTitleManager
