#include "config/ItemCodes.h"
#include "features/bag/FedBy.h"

// What holy weapons, their veins and deep-holy pieces grow with.
static const FedBy food[]{
    FedBy{
        {.materials = {78, 79, 80, 191},
         .itemTypes = {ItemType::holyFragment},
         .events = {{"HolyCheckRedPoint"}}}},
    FedBy{{.materials = {216, 223}, .events = {{"RefreshHolyVeinsBtnRedPoint"}}}},
    FedBy{{.materials = {234, 235}, .events = {{"CheckHolyAreaRedPoint", 562}}}},
};
