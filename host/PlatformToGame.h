#pragma once
#include <cstdint>
#include <string>

// What the publisher's platform does for the running game.
namespace layer::PlatformToGame {

std::string getVersionName();  // the version of the installed app
void SoundToString(bool on);   // whether speech in the chat is turned into text

enum Push { energyIsFull = 1 };
// After `seconds` the device tells the player, if the game is closed then.
void setPushTime(Push reason, int64_t seconds);

}  // namespace layer::PlatformToGame
