#pragma once
#include <string>

namespace headless {

void forgetPrefs();  // as on a new device

// Keeps what is saved in that file, and takes over what it holds. Without it the store lives in memory.
void keepPrefsIn(std::string file);

}  // namespace headless
