#pragma once
#include "core/message.h"

// What the fire's own source needs of the envelopes.
namespace GuildBonfire {

void ClearRed();        // all that wait
void RefreshRedShow();  // offers them anew, also on any map that the player enters

extern const Handlers envelopeNews;

}  // namespace GuildBonfire
