#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/CouplingManager.h"
#include "screens/Screen.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/gates.h"

// Where couples meet, marry and live. What the player's own couple is stands in PlayerInfo.
namespace layer::CouplingManager {

inline constexpr Gate gate{.functionId = 118};

// Events
inline constexpr std::string_view redPoints = "Mian_RefreshCoupleRed";  // whoever shows them asks again
inline constexpr std::string_view mainPanelLeaves = "CouplingMainPanel_Leave";
inline constexpr std::string_view myWeddingLeaves = "MyWedding_Leave";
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
enum Event : int64_t { Dating = 1, ProposeAMarriage, LoveTree, LoveLock, OrderFuture, Wedding, Matchmaker };
void goToPalace(Event event);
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
struct CouplePage {
  int64_t index = 1;
  Callback<> back = {};
};
inline const Screen<Callback<>> CouplingMainPanel{.path = "Couple/CouplingMainPanel", .chain = 1000};
inline const Screen<Callback<>> WeddingDocument{.path = "Couple/WeddingDocument", .chain = 1002, .layer = 1};
inline const Screen<Callback<>> MyRecInvitation{.path = "Couple/MyRecInvitation", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> CPRank{.path = "CoupleRank/CPRank", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> MarryRecoderListPanel{
    .path = "ui/MarryPanel/MarryRecoderListPanel", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> MyWedding{.path = "Couple/MyWedding", .chain = 1002, .layer = 1};
inline const Screen<CouplePage> LoveTaskPanel{.path = "Couple/LoveTaskPanel", .chain = 1002, .layer = 1};

// From the first date to life as a couple. They hold nothing but how to get there.
inline const Screen<> guides[] = {
    {.path = "Couple/CouplesProcedural_1QMD", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_2CJWQ", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_3QDSS", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_4HZSX", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_5BTCQ", .chain = 1001, .layer = 1},
    {.path = "Couple/CouplesProcedural_6XLQY", .chain = 1001, .layer = 1},
};

void openPanel(Callback<> back = {});
void leaveScreens();   // that one, and their wedding's
Callback<> wayHome();  // opens it again as it was opened last, for who goes elsewhere from there
void openWeddings(int64_t index = 1, Callback<> back = {});
void openRanks(int64_t index = 1, Callback<> back = {});      // asks for the player's own rank first
void openMyWedding(int64_t index = 1, Callback<> back = {});  // its red dot goes
void openLoveTasks(int64_t index = 1, Callback<> back = {});
void openWeddingDocument(Callback<> back = {});
void openGuide(int64_t step);  // 1 to 6, once all of it is open

}  // namespace layer::CouplingManager
