#include "manager/CommonUI.h"

#include "core/Module.h"

MODULE("manager/CommonUI", CommonUI, BackMainCity, CloseExpCountDown, ShowTudiLoading, CloseTudiLoading,
       CloseOtherUI, OpenAutoRecToggle, OpenStageAwardPanel, OpenUI, BuyEnergy, BuyStamina)
