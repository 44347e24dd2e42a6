#pragma once

// The headless host's run of time.
namespace headless {

void startLayer();  // afresh, with all screens closed

void frame(double dt);
void pass(double seconds);  // in frames of a sixteenth of a second, at least one
double elapsed();           // seconds of all frames since the layer started

}  // namespace headless
