#pragma once

// Counts the seconds that the player has had for looking at the screen. A frame counts 0.1 s at most: however
// long it stands still, it shows only one picture.
namespace layer::reading {

double now();  // counted until now
// Whether the player can have read what has shown since that moment.
bool hasBeenSince(double moment, double seconds = 0.4);
void noteUncovered();           // a screen has closed, and another may show beneath it
bool hasBeenUncovered();        // that is long enough ago for reading
void addFrame(double seconds);  // each frame

}  // namespace layer::reading
