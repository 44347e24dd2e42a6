#pragma once
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/MailManager.h"
#include "screens/Screen.h"

// The player's mails, which may bring items.
namespace layer::MailManager {

enum State : int64_t { unread, seen, taken };
enum MailAction : int64_t { readIt, take, drop };

const List<msg::MailHead>& mails();  // the newest first
LookupResult<msg::MailHead> chosen();
void choose(int64_t mailId);        // shows the mail, and tells the server that it was read
void actOnMail(MailAction action);  // on the chosen mail
void actOnAllMails(MailAction action);

bool hasNewMail();
void openMails(Callback<> back = {});

inline const Screen<Callback<>> MailMainPanel{
    .path = "ui/EmailMainPanel/EmailMainPanel", .chain = 150, .layer = 1, .later = true};

// Events
inline constexpr std::string_view changed = "Social_NewEmailInfo";
inline constexpr std::string_view mailCame = "Social_GiftsReceivedInfo";

}  // namespace layer::MailManager
