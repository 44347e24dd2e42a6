#pragma once
#include "shared/growth/Growth/Seals.h"

// Runes.
namespace RuneManager {

extern const Seals runes;

bool CheckMainMenuRedPoint();

bool CheckIsHaveAndNotStrengthenByUid(int64_t uid);  // in store, as it came

void OpenMainPanel(int64_t page = 1, Callback<> back = {});

}  // namespace RuneManager
