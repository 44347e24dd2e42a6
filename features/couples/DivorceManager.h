#pragma once
#include <optional>

#include "schema/DateManager.h"
#include "schema/DivorceManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"

// Partners end their engagement or marriage. If they part in peace, the other one has to agree.
namespace layer::DivorceManager {

enum Way : int64_t { inPeace = 1, alone, byForce, beforeTheWedding };
// What GS2U_DivorceNotify tells. From `refused` on the two stay together: the partner said no, didn't answer
// in time, or the one who asked has taken it back.
enum Notice : int64_t { parted = 2, partedAlone, engagementOver, refused = 10, outOfTime, takenBack };
std::optional<Cost> price(Way way);  // nothing: the setup has no price for it, so players can't choose it
void requestDivorce(Way way);        // pays for it too
int64_t neededDaysAway();            // so long the partner has to be offline before the player can part alone
bool canPartAlone();

// The partner asks to part in peace. All such requests that wait get the same answer.
void receiveRequest(const msg::GS2U_GenInviteNotice& request);
void answerRequests(bool agrees);

void openDivorce();

inline const Screen<> DivorcePanel{.path = "Couple/DivorcePanel", .chain = 3001, .layer = 1};
inline const Screen<> DivorceRequestPanel{.path = "Couple/DivorceRequestPanel", .chain = 3001, .layer = 1};
inline const Screen<msg::GS2U_DivorceNotify> DivorceResultPanel{
    .path = "Couple/DivorceResultPanel", .chain = 3001, .layer = 1};
inline const Screen<msg::GS2U_DivorceNotify> DivorceCertificatePanel{
    .path = "Couple/DivorceCertificatePanel", .chain = 3001, .layer = 1};

}  // namespace layer::DivorceManager
