#pragma once
#include <string_view>

#include "host/Node.h"

// The host's sound player.
namespace layer::SFXManager {

void Play2DSound(std::string_view path);          // heard alike wherever the player stands
void Loop2DSound(std::string_view path);          // again and again, until it is stopped
void PlayShowSound(Node model);                   // what a 3D model says when it is shown
void StopSound(std::string_view nameOrPath);      // a name is the last part of a path
void StopSoundsFrom(std::string_view nameStart);  // all whose names start so
bool IsPlayingSound(std::string_view name);

}  // namespace layer::SFXManager
