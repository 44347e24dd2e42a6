#pragma once
#include <cstdint>
#include <string>

#include "schema/DateManager.h"
#include "screens/Screen.h"
#include "shared/notices/NpcDialoguePanel.h"

// Dates: the player invites a friend, and both meet on a map of their own, where they grow closer. The
// invitations of other features of couples arrive here too, and are passed on.
namespace layer::DateManager {

// What one player asks another, as GS2U_GenInviteNotice numbers it. Each feature shows its own invitations,
// and answers them.
enum Invitation : int64_t { date = 1, proposal, parting, loveTask };

// A kind of date is the id of a row in LoveEnga. Each kind has a map of its own.
inline constexpr int64_t usualDate = 1;
int64_t datesADay(int64_t kind = usualDate);
int64_t datesLeft(int64_t kind = usualDate);  // today
std::string mapName(int64_t kind);            // the name of the date's dungeon
std::string placeName(int64_t kind);          // the name of the map that this dungeon uses

void openDateInvite(Callback<> back = {});                         // the player chooses whom to invite
const msg::GS2U_RequestFriendsCanTrystTimesRet& datesOfFriends();  // how many each friend has had today
// Event: the player's invitation was refused, or its time is over.
inline constexpr std::string_view inviteOver = "yuehuiyaoqingchaoshi";
// The value that the invitation's m_info has for one of these keys; 0: none.
int64_t valueIn(const msg::GS2U_GenInviteNotice& invitation, int64_t key);
inline constexpr int64_t intimacyKey = 1, kindKey = 3;
void answerDate(const msg::GS2U_GenInviteNotice& invitation, bool accepts);

void leaveForDate();    // if an agreed date still waits for the player, they leave for it now
int64_t datePartner();  // whom the player is dating
// What has brought the two closer, as the server numbers it; total: it only tells the sum of the date so far.
enum IntimacySource : int64_t { total, fireworkLit, deedBegun, deedDone };
void doOnDate(IntimacySource act, int64_t action);  // action: the place in the lists of LoveEnga, from 1
// Both figures act. Once that is over, only the client of the one who began it tells the server.
void playTogether(int64_t action, int64_t initiatorId);

inline const Screen<NpcSpeech> DateDialoguePanel{
    .path = "ui/Common/NpcDialoguePanel", .name = "DatingDialoguePanel", .chain = 1000, .later = true};
inline const Screen<Callback<>> DateInvitePanel{
    .path = "Couple/CoupleDateInvite", .chain = 1000, .later = true};
inline const Screen<> DateWaitPanel{.path = "Couple/DateOneWait", .chain = 2000, .layer = 1};
inline const Screen<msg::GS2U_GenInviteNotice> DateAnswerPanel{
    .path = "Couple/DateTwoComfirm", .chain = 2000, .layer = 1};
struct DateAgreed {
  std::string text = {};  // who has accepted whose invitation
  int64_t kind = 0;
};
inline const Screen<DateAgreed> DateAgreedPanel{.path = "Couple/DateOderSuccess", .chain = 2000, .layer = 1};
inline const Screen<> DatingPanel{.path = "Couple/DatingPanel", .chain = 100};
inline const Screen<> DateHelpPanel{.path = "Couple/DatingHelp", .chain = 1000, .layer = 2, .later = true};

}  // namespace layer::DateManager
