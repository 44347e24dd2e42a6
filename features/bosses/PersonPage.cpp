#include "features/bosses/HubPage.h"

// Personal bosses, as a tab of the hub.
std::unique_ptr<TheOmenManager::HubPage> TheOmenManager::personPage(Page&) { return {}; }
