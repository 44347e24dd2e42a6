#include "manager/CommonUI.h"

#include "core/Module.h"

MODULE("manager/CommonUI", CommonUI, BackMainCity, CloseExpCountDown, CloseTudiLoading, CloseOtherUI,
       OpenAutoRecToggle, OpenStageAwardPanel, OpenUI, BuyEnergy, BuyStamina)
