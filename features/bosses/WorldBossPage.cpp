#include "features/bosses/HubPage.h"

// The world boss, as a tab of the hub.
std::unique_ptr<TheOmenManager::HubPage> TheOmenManager::worldBossPage(Page&) { return {}; }
