#include "config/ItemCodes.h"
#include "features/bag/FedBy.h"
#include "features/deepholies/DeepHolyMrg.h"

// What holy weapons, their veins and deep-holy pieces grow with.
static const FedBy food[]{
    FedBy{{.materials = {234, 235}, .events = {{DeepHolyMrg::foodChanged, 562}}}},
};
