#pragma once
#include "features/growth/Growth/Seals.h"

// Runes.
namespace RuneManager {

extern const Seals runes;

bool CheckMainMenuRedPoint();

const List<msg::Seal>& ReturnAllRuneData();          // in store
const List<msg::Seal>& ReturnAllEquipRuneData();     // worn
bool CheckIsHaveAndNotStrengthenByUid(int64_t uid);  // in store, as it came

void OpenMainPanel(int64_t page = 1, Callback<> back = {});

}  // namespace RuneManager
