#pragma once
#include "core/message.h"

// What the fire's own source needs of the envelopes.
namespace GuildBonfire {

void ClearRed();  // all that wait

extern const Handlers envelopeNews;

}  // namespace GuildBonfire
