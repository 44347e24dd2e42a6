#pragma once
#include "shared/growth/Growth/Seals.h"

// Souls.
namespace GatherSoulManager {

extern const Seals souls;

bool CheckMainMenuRedPoint();

bool CheckIsHaveAndNotStrengthenByUid(int64_t uid);  // in store, as it came

void AutoResolve_EmailGet();  // makes room for what a mail brings

void OpenMainPanel(int64_t page = 1, Callback<> back = {});

}  // namespace GatherSoulManager
