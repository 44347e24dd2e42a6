#pragma once

// Seconds that the player has had for looking: however long a frame stands still, it shows them one picture.
namespace layer::reading {

double now();
bool hasBeenSince(double moment, double seconds = 0.4);  // what shows since then can have been read
void noteUncovered();                                    // a screen has closed
bool hasBeenUncovered();                                 // long enough for looking
void addFrame(double seconds);                           // each frame

}  // namespace layer::reading
