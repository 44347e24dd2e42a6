#pragma once
#include <cstdint>
#include <string>

#include "schema/DateManager.h"
#include "screens/Screen.h"
#include "shared/notices/NpcDialoguePanel.h"

namespace layer::DateManager {

// What one player asks another. Each feature shows its own questions, and answers them.
enum Invitation : int64_t { date = 1, proposal, parting, loveTask };

// Dates of two friends, on a map for that kind of date.
inline constexpr int64_t usualDate = 1;
int64_t datesADay(int64_t kind = usualDate);
int64_t datesLeft(int64_t kind = usualDate);  // today
std::string mapName(int64_t kind);
std::string placeName(int64_t kind);  // of the map that its dungeon stands on

void openDateInvite(Callback<> back = {});                         // to choose whom to ask
const msg::GS2U_RequestFriendsCanTrystTimesRet& datesOfFriends();  // that they have had today
inline constexpr std::string_view inviteOver = "yuehuiyaoqingchaoshi";
int64_t valueIn(const msg::GS2U_GenInviteNotice& invitation, int64_t key);
inline constexpr int64_t intimacyKey = 1, kindKey = 3;
void answerDate(const msg::GS2U_GenInviteNotice& invitation, bool accepts);

void leaveForDate();     // that both have agreed to, if the player hasn't yet
int64_t targetPlayer();  // whom the player is dating
enum IntimacySource : int64_t { total, fireworkLit, deedBegun, deedDone };
void doOnDate(IntimacySource act, int64_t action);
void playTogether(int64_t action, int64_t initiatorId);  // the initiator tells the server of its end

inline const Screen<NpcSpeech> DateDialoguePanel{
    .path = "ui/Common/NpcDialoguePanel", .name = "DatingDialoguePanel", .chain = 1000, .later = true};
inline const Screen<Callback<>> DateInvitePanel{
    .path = "Couple/CoupleDateInvite", .chain = 1000, .later = true};
inline const Screen<> DateWaitPanel{.path = "Couple/DateOneWait", .chain = 2000, .layer = 1};
inline const Screen<msg::GS2U_GenInviteNotice> DateAnswerPanel{
    .path = "Couple/DateTwoComfirm", .chain = 2000, .layer = 1};
struct DateAgreed {
  std::string text = {};
  int64_t kind = 0;
};
inline const Screen<DateAgreed> DateAgreedPanel{.path = "Couple/DateOderSuccess", .chain = 2000, .layer = 1};
inline const Screen<> DatingPanel{.path = "Couple/DatingPanel", .chain = 100};
inline const Screen<> DateHelpPanel{.path = "Couple/DatingHelp", .chain = 1000, .layer = 2, .later = true};

}  // namespace layer::DateManager
