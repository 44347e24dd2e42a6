#include "features/bosses/TheOmenManager/mine.h"

// The element trial.
namespace TheOmenManager {

void OpenElementTrialBattlePanel() {}
bool CheckReadPoint() { return false; }

void GS2U_GetElementTrialUIRet(const msg::GS2U_GetElementTrialUIRet&) {}
void GS2U_ElementTrialCurseSync(const msg::GS2U_ElementTrialCurseSync&) {}
void GS2U_ElementTrialBuyCurseRet(const msg::GS2U_ElementTrialBuyCurseRet&) {}
void GS2U_ElementTrialSettle(const msg::GS2U_ElementTrialSettle&) {}
void GS2U_ElementTrialAreaSync(const msg::GS2U_ElementTrialAreaSync&) {}
void GS2U_ElementTrialScoreDrop(const msg::GS2U_ElementTrialScoreDrop&) {}

}  // namespace TheOmenManager
