#pragma once
#include <cstdint>

// The headless host's run of time.
namespace layer::headless {

void startLayer();  // afresh, with all screens closed

void runFrame(double dt);
void passSeconds(double seconds);  // in frames of a sixteenth of a second, at least one
double elapsed();                  // seconds of all frames since the layer started
int64_t frameNumber();             // from 1; between two frames still that of the first

}  // namespace layer::headless
