#pragma once
#include <cstdint>
#include <string>

// What the publisher's platform does for the running game.
namespace layer::PlatformToGame {

std::string getVersionName();  // of the installed app
void SoundToString(bool on);   // whether speech in the chat is turned into text

enum Push { energyIsFull = 1 };
void setPushTime(Push reason, int64_t seconds);  // tells the player who is away by then

}  // namespace layer::PlatformToGame
