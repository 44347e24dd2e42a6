#pragma once
#include <cstdint>
#include <string>

#include "schema/CareerTitleManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"

// Each career has titles that follow one another. Whoever is strong enough can pay items for the next one.
namespace layer::CareerTitleManager {

inline constexpr std::string_view changed = "TitleManager_Changed";  // event: a title or the player's career

int64_t ownLevel();  // of the player's title; 0 also before the server has told it
std::string pictureOf(int64_t career, int64_t level);
std::string ownPicture();

LookupResult<TitlePromotionRow> currentTitle();  // nothing before the server has told it
LookupResult<TitlePromotionRow> nextTitle();
Raise nextPromotion();

void openScreen(Callback<> back = {});
inline const Screen<Callback<>> CareerTitlePanel{.path = "ui/TitlePanel/TitlePanel", .chain = 113};

}  // namespace layer::CareerTitleManager
