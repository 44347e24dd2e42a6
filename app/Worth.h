#pragma once
#include <cstdint>

class StandIn;

// What the battle value of whoever plays is made of: what each screen says of its own. Whatever has none that says so adds
// as much for each of its levels, and so does a feat.
int64_t worth(StandIn& servers, int64_t feats);
