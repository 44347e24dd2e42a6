#pragma once
#include <string>

// What the publisher's platform does for the running game.
namespace PlatformToGame {

std::string getVersionName();  // of the installed app
void SoundToString(bool on);   // whether speech in the chat is turned into text

}  // namespace PlatformToGame
