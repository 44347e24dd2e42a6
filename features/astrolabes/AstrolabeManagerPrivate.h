#pragma once
#include <map>

#include "features/astrolabes/AstrolabeManager.h"
#include "shared/player/ServerValue.h"

// What only the sources of the astrolabes share.
namespace layer::AstrolabeManager {

inline constexpr ServerValue placesToHelp{valueOfPlayer, 123};

const std::map<int64_t, msg::Astrolabe>& astrolabes();
const msg::Astrolabe& knownAstrolabe(int64_t id);
int64_t uidAt(const msg::Astrolabe& astrolabe, int64_t place);  // what is worn there, or 0
void emitChanged();                                             // whatever has changed
std::string seenKey();  // keeps the day of the month on which the player last looked at the better pieces

WayBack around();

}  // namespace layer::AstrolabeManager
