#pragma once
#include "app/Character.h"
#include "schema/MailManager.h"

namespace layer {

// It comes now, from whoever its title names if it doesn't say.
void post(Character& who, msg::MailHead mail);
void post(Character& who, msg::MailHead mail, const List<Cost>& goods);  // only if there are any

}  // namespace layer
