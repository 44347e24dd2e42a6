/*
 * Registers functions for opening screens and buying, declared in the included headers, under one
 * module name.
 */
#include "core/Module.h"
#include "shared/buying/Buying.h"
#include "shared/screens/CommonUI/Screens.h"

MODULE(
    "manager/CommonUI", CommonUI, BackMainCity, CloseExpCountDown, ShowTudiLoading, CloseTudiLoading,
    CloseOtherUI, OpenAutoRecToggle, OpenStageAwardPanel, OpenUI, BuyEnergy, BuyStamina, BuyBoxKey)
