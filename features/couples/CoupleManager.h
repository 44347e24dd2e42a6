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

// Where couples meet, marry and live. What the player's own couple is stands in PlayerInfo.
namespace layer::CoupleManager {

inline constexpr Gate gate{.functionId = 118};

// Events
inline constexpr std::string_view redPoints = "Mian_RefreshCoupleRed";  // whoever shows them asks again
inline constexpr std::string_view mainPanelLeaves = "CouplingMainPanel_Leave";
inline constexpr std::string_view ownWeddingLeaves = "MyWedding_Leave";
inline constexpr std::string_view mainPanelCloses = "close_CouplingMainPanel";
inline constexpr std::string_view parted = "CoupleHasParted";  // the player's partner is none any more

// The player's own couple: how it stands, whose side is whose, and the wedding that they booked.
enum Bond : int64_t { single, engaged, married };
enum Side : int64_t { man, woman };
enum Ceremony : int64_t { noCeremony, quiet, royal };
inline const PlayerInfo::WeddingInfo& couple() { return PlayerInfo::record().weddingInfo; }

// All of it opens some days after the server did.
int64_t openingDay();
bool isOpen();

int64_t palaceMap();  // of the matchmaker
void enterPalace();
int64_t weddingMap();
bool isInPalace();
bool isOnWeddingMap();

// Walks to its place on that map, from wherever the player is.
enum PalacePlace : int64_t {
  Dating = 1,
  ProposeAMarriage,
  LoveFountain,
  RoseGarden,
  IslandOfLove,
  Wedding,
  Matchmaker
};
void goToPalace(PalacePlace event);
void goOnInPalace();  // goes on there

inline constexpr int64_t invitationItem = 102001075;  // one for each guest

const List<msg::BookedWedding>& bookedWeddings();
void askWeddings();
std::string nextWeddingText();  // "" when none is booked

bool isRed();
bool proposalWaits();
bool invitationsAreRed();  // somebody isn't invited yet to the player's wedding
bool ownWeddingIsRed();
void askInvitations();  // once a minute at most

// Of the first three couples of a ranking, whose key that is; 0: none.
int64_t rankingTitle(std::string_view titleKey, int64_t sex, int64_t rank);

// The screens. Most open on one of their pages.
struct CoupleVisit {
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

// From the first date to life as a couple. They hold nothing but how to get there.
inline const Screen<> guides[] = {
    {.path = "Couple/CouplesProcedural_1QMD", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_2CJWQ", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_3QDSS", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_4HZSX", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_5BTCQ", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_6XLQY", .chain = 1001, .layer = 1},
};

void openScreen(Callback<> back = {});
void leaveScreens();   // that one, and their wedding's
Callback<> wayHome();  // opens it again as it was opened last, for who goes elsewhere from there
void openWeddings(int64_t index = 1, Callback<> back = {});
void openRanks(int64_t index = 1, Callback<> back = {});       // asks for the player's own rank first
void openOwnWedding(int64_t index = 1, Callback<> back = {});  // its red dot goes
void openCoupleTasks(int64_t index = 1, Callback<> back = {});
void openWayToMarriage(Callback<> back = {});
void openGuide(int64_t step);  // 1 to 6, once all of it is open

}  // namespace layer::CoupleManager
