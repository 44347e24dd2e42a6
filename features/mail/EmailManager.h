#pragma once
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/EmailManager.h"
#include "screens/Screen.h"

// The player's mails.
namespace layer::EmailManager {

enum State : int64_t { unread, seen, taken };
enum Op : int64_t { readIt, take, drop };

const List<msg::MailHead>& mails();  // the newest first
Found<msg::MailHead> chosen();
void choose(int64_t mailId);  // the server hears that it was read
void ask(Op op);              // for the chosen one
void askForAll(Op op);

bool hasNewMail();
void openMails(Callback<> back = {});

inline const Screen<Callback<>> EmailMainPanel{
    .path = "ui/EmailMainPanel/EmailMainPanel", .chain = 150, .layer = 1, .later = true};

// Events
inline constexpr std::string_view changed = "Social_NewEmailInfo";
inline constexpr std::string_view mailCame = "Social_GiftsReceivedInfo";

}  // namespace layer::EmailManager
