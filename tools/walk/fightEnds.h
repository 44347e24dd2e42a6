#pragma once
#include <string>
#include <vector>

namespace layer::walk {

// The end of a fight, "end": a lost connection has its map loaded anew. Then each screen that leads out of the map is
// there again as it was, and still leads out.
void loseConnectionAtFightEnds(const std::vector<std::string>& plays);

}  // namespace layer::walk
