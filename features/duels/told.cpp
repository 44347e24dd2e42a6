/*
 * Registers a check together with its text, which is looked up when asked for.
 */
#include "features/duels/CrossServerManager.h"
#include "features/items/GetItemWayManger.h"
#include "host/Texts.h"

static const GetItemWayManger::KeepsHere rooms{
    CrossServerManager::isOpenFinghtOrTriplePanel, [] { return ScriptCallHost::String("KF_Text26"); }};
