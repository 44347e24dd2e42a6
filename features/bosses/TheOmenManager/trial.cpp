/*
 * Takes the messages of the element trial and answers the hub's questions about it. The handlers
 * have empty bodies, so no message changes what CheckReadPoint returns.
 */
#include "core/message.h"
#include "features/bosses/TheOmenManager/mine.h"

// The element trial.
namespace TheOmenManager {
namespace {

void GS2U_GetElementTrialUIRet(const msg::GS2U_GetElementTrialUIRet&) {}
void GS2U_ElementTrialCurseSync(const msg::GS2U_ElementTrialCurseSync&) {}
void GS2U_ElementTrialBuyCurseRet(const msg::GS2U_ElementTrialBuyCurseRet&) {}
void GS2U_ElementTrialSettle(const msg::GS2U_ElementTrialSettle&) {}
void GS2U_ElementTrialAreaSync(const msg::GS2U_ElementTrialAreaSync&) {}
void GS2U_ElementTrialScoreDrop(const msg::GS2U_ElementTrialScoreDrop&) {}
// The handlers are local to this file, so this list is what makes them reachable.
const Handlers handlers{GS2U_GetElementTrialUIRet, GS2U_ElementTrialCurseSync, GS2U_ElementTrialBuyCurseRet,
                        GS2U_ElementTrialSettle,   GS2U_ElementTrialAreaSync,  GS2U_ElementTrialScoreDrop};

}  // namespace

void OpenElementTrialBattlePanel() {}
// With false, the trial's tab gets no red mark from here.
bool CheckReadPoint() { return false; }

}  // namespace TheOmenManager
