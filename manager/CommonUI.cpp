/*
 * Registers the listed functions of the CommonUI namespace, from buying to loading screens, as one
 * module.
 */
#include "core/Module.h"
#include "manager/CommonUI/Buying.h"
#include "manager/CommonUI/Screens.h"

MODULE("manager/CommonUI", CommonUI, BackMainCity, CloseExpCountDown, ShowTudiLoading, CloseTudiLoading,
       CloseOtherUI, OpenAutoRecToggle, OpenStageAwardPanel, OpenUI, BuyEnergy, BuyStamina)
