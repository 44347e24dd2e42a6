#pragma once
#include <map>

#include "features/astrolabes/AstrolabeManager.h"
#include "shared/player/ServerValue.h"

// What only the sources of the astrolabes share.
namespace layer::AstrolabeManager {

inline constexpr ServerValue placesToHelp{valueOfPlayer, 123};

const std::map<int64_t, msg::Astrolabe>& astrolabes();
const msg::Astrolabe& knownAstrolabe(int64_t id);
int64_t uidAt(const msg::Astrolabe& astrolabe, int64_t place);  // of the piece that is worn there; 0: none
void emitChanged();
std::string seenKey();  // keeps the day of the month on which the player last looked at the better pieces

WayBack around();

}  // namespace layer::AstrolabeManager
