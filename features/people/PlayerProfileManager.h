#pragma once
#include "schema/PlayerProfileManager.h"
#include "screens/Screen.h"

// Two screens that show another player. They can't ask the server for one, as that request is switched off:
// they open only for the player whose record it has sent last.
namespace layer::PlayerProfileManager {

void openSummary(int64_t playerId, const WayBack& way = {});
// `showsHeld`: opens at once if the last record is of this player. Otherwise it opens when one comes.
void openProfile(int64_t playerId, Callback<> back = {}, bool showsHeld = false);

const msg::GS2U_PlayerBattleInfo& shownProfile();

struct SummaryVisit {
  // Whoever leads on from the summary closes the caller's screen with `leave`; `back` opens it again.
  Callback<> leave = {}, back = {};
};
inline const Screen<Callback<>> PlayerProfilePanel{
    .path = "ui/CheckTeamPanel/CheckTeamPanel", .chain = 1190, .layer = 1};
inline const Screen<SummaryVisit> PlayerSummaryPanel{
    .path = "ui/RemotePlayerPanel/RemotePlayerInfoPanel", .chain = 1190, .layer = 1};

}  // namespace layer::PlayerProfileManager
