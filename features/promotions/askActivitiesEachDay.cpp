/*
 * Calls askForActivities() whenever ServerValueManager::settled is heard, through a handler that
 * registers itself at static construction.
 */
#include "core/EventHandler.h"
#include "features/promotions/PromotionCenterManager.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

static const EventHandler loginOrNewDay{
    ServerValueManager::settled, [] { PromotionCenterManager::askForActivities(); }};

}  // namespace layer
