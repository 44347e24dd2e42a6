#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/CoupleManager.h"
#include "screens/Screen.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/gates.h"

// The screens of couples, from the first date to life after the wedding, and the palace of the matchmaker,
// where players meet and marry. PlayerInfo keeps whom the player is engaged or married to.
namespace layer::CoupleManager {

inline constexpr Gate gate{.functionId = 118};

// Events
inline constexpr std::string_view redDotsChanged =
    "Mian_RefreshCoupleRed";  // a red dot of couples may differ now
// These ask CoupleMainPanel to close and to go back, and OwnWeddingPanel to close.
inline constexpr std::string_view closeMainPanel = "CouplingMainPanel_Leave",
                                  leaveMainPanel = "close_CouplingMainPanel",
                                  closeOwnWedding = "MyWedding_Leave";
inline constexpr std::string_view parted = "CoupleHasParted";  // the player has lost their partner

// The player's own couple. Its m_state is a Bond, and its m_ceremonyType tells what kind of wedding they have
// booked.
enum Bond : int64_t { single, engaged, married };
enum Ceremony : int64_t { noCeremony, quiet, royal };
inline const PlayerInfo::WeddingInfo& couple() { return PlayerInfo::record().weddingInfo; }

// Players can get engaged and marry from this day of the server on; its first day is 1.
int64_t openingDay();
bool isOpen();

int64_t palaceMap();  // where the matchmaker lives
void enterPalace();
int64_t weddingMap();  // the hall in which ceremonies are held
bool isInPalace();
bool isOnWeddingMap();

// Leads the player to a place in the palace, from any map. For a date they only enter the palace.
enum PalacePlace : int64_t {
  Dating = 1,
  ProposeAMarriage,
  LoveFountain,
  RoseGarden,
  IslandOfLove,
  Wedding,
  Matchmaker
};
void goToPalace(PalacePlace place);
void goOnInPalace();  // the player has arrived in the palace, and walks on to the place that they set out for

inline constexpr int64_t invitationItem = 102001075;  // each guest whom the player invites costs one

const List<msg::BookedWedding>& bookedWeddings();
void askWeddings();
std::string nextWeddingText();  // the time until the next wedding, or that it is now; "": none is booked

bool isRed();              // the button on the main menu
bool proposalWaits();      // the server points a single player to proposals; until they open its guide today
bool invitationsAreRed();  // the player can still invite somebody to their wedding
bool ownWeddingIsRed();    // a wedding is booked, and the player hasn't looked at it today
void askInvitations();     // asks the server who isn't invited yet, once a minute at most

// The title of one of a ranking's first three couples, by sex; 0: none. The setup has a row of titles for
// each of the three ranks: its key is titleKey with the rank at the end.
int64_t rankingTitle(std::string_view titleKey, int64_t sex, int64_t rank);

struct CoupleVisit {  // index: the page on which the screen opens, from 1
  int64_t index = 1;
  Callback<> back = {};
};
inline const Screen<Callback<>> CoupleMainPanel{.path = "Couple/CouplingMainPanel", .chain = 1000};
inline const Screen<Callback<>> WayToMarriagePanel{
    .path = "Couple/WeddingDocument", .chain = 1002, .layer = 1};
inline const Screen<Callback<>> ReceivedInvitationsPanel{
    .path = "Couple/MyRecInvitation", .chain = 1002, .layer = 1};
inline const Screen<CoupleVisit> CoupleRankPanel{.path = "CoupleRank/CPRank", .chain = 1002, .layer = 1};
inline const Screen<CoupleVisit> WeddingListPanel{
    .path = "ui/MarryPanel/MarryRecoderListPanel", .chain = 1002, .layer = 1};
inline const Screen<CoupleVisit> OwnWeddingPanel{.path = "Couple/MyWedding", .chain = 1002, .layer = 1};
inline const Screen<CoupleVisit> CoupleTaskPanel{.path = "Couple/LoveTaskPanel", .chain = 1002, .layer = 1};

// The guides to the six steps from the first date to life as a couple,
// in this order. Each says what to do, and leads there.
inline const Screen<> guides[] = {
    {.path = "Couple/CouplesProcedural_1QMD", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_2CJWQ", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_3QDSS", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_4HZSX", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_5BTCQ", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_6XLQY", .chain = 1001, .layer = 1},
};

void openScreen(Callback<> back = {});  // CoupleMainPanel
void leaveScreens();                    // closes CoupleMainPanel and OwnWeddingPanel
Callback<> wayHome();  // opens CoupleMainPanel again, for whoever has gone elsewhere from there
void openWeddings(int64_t index = 1, Callback<> back = {});
void openRanks(int64_t index = 1, Callback<> back = {});       // asks for the player's own rank first
void openOwnWedding(int64_t index = 1, Callback<> back = {});  // its red dot is gone until tomorrow
void openCoupleTasks(int64_t index = 1, Callback<> back = {});
void openWayToMarriage(Callback<> back = {});
void openGuide(int64_t step);  // 1 to 6. Before openingDay() the player only reads that it is still to come

}  // namespace layer::CoupleManager
