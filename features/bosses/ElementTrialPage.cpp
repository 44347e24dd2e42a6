#include "features/bosses/HubPage.h"

// The element trial, as a tab of the hub.
std::unique_ptr<TheOmenManager::HubPage> TheOmenManager::elementTrialPage(Page&) { return {}; }
