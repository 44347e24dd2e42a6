#pragma once
#include <string_view>

#include "host/Node.h"

// The host's sound player.
namespace layer::SFXManager {

void Play2DSound(std::string_view path);          // as loud wherever the player stands
void Loop2DSound(std::string_view path);          // repeats it until it is stopped
void PlayShowSound(Node model);                   // the sound that belongs to a 3D model when it is shown
void StopSound(std::string_view nameOrPath);      // a name is the last part of a path
void StopSoundsFrom(std::string_view nameStart);  // all whose names begin like that
bool IsPlayingSound(std::string_view name);

}  // namespace layer::SFXManager
