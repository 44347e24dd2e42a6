/*
 * Passes an update of the fixed player's variant 13 on to CloudManager, then to CloudNewManager.
 */
#include "features/cloud/CloudManager.h"
#include "features/cloud/CloudNewManager.h"
#include "features/player/HearsVariants.h"

static const HearsVariants recharged{
    Variant_Type_FixedPlayer, 13,
    [] {
      CloudManager::ShowEntranceAfterRecharge();
      CloudNewManager::ShowEntranceAfterRecharge();
    },
    HearsVariants::updates};
