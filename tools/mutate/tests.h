#pragma once
#include <string>

namespace mutate {

// Each test of that name in a process of its own. What it gives the game comes changed, twice, late or never, and
// at some moment a player goes on from where it has led. False: one of them ended badly.
bool runTests(const char* name);

}  // namespace mutate
