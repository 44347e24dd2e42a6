#pragma once
#include <optional>

#include "schema/DateManager.h"
#include "schema/DivorceManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"

// The end of an engagement or a marriage.
namespace layer::DivorceManager {

enum Way : int64_t { inPeace = 1, alone, byForce, beforeTheWedding };
// What a notice tells: that the two have parted, or that they stay together.
enum Notice : int64_t { parted = 2, partedAlone, engagementOver, refused = 10, outOfTime, takenBack };
std::optional<Cost> price(Way way);  // nothing: there is no such way
void requestDivorce(Way way);        // once the player can pay for it
int64_t neededDaysAway();            // of the partner, before the player can part alone
bool canPartAlone();

// The partner wants to part in peace.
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
