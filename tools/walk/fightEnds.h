#pragma once
#include <string>
#include <vector>

namespace layer::walk {

// Loses the connection at the end of each fight, after which the map loads anew. Each screen that leads out
// of the map has to be there again as it was, and still lead out, or another one has to lead out in its
// place. Otherwise the finding is "end".
void loseConnectionAtFightEnds(const std::vector<std::string>& plays);

}  // namespace layer::walk
