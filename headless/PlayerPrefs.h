#pragma once
#include <string>

namespace headless {

void forgetPrefs();  // as on a new device

// Keeps what is saved in that file, and takes from it what isn't set yet. Without it the store lives in
// memory.
void keepPrefsIn(std::string file);

}  // namespace headless
