#pragma once
#include <cstdint>

// Time in the headless host: it passes only by these functions.
namespace layer::headless {

void startLayer();  // starts the layer anew; all screens close

void runFrame(double dt);
void passSeconds(double seconds);  // runs frames of 1/16 second, at least one
double elapsed();                  // seconds of all frames since the layer started
int64_t frameNumber();             // the latest frame, counted from 1

}  // namespace layer::headless
