#pragma once
#include "app/Character.h"
#include "schema/EmailManager.h"

// It comes now, from whoever its title names if it doesn't say.
void post(Character& who, msg::MailHead mail);
