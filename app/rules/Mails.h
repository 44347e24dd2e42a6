#pragma once
#include "app/Character.h"
#include "schema/MailManager.h"

namespace layer {

// Sends a mail now. One without a sender's name shows its title as the sender.
void post(Character& who, msg::MailHead mail);
// Sends nothing when there are no goods.
void post(Character& who, msg::MailHead mail, const List<Cost>& goods);

}  // namespace layer
