#pragma once

// What the publisher's platform does for the running game.
namespace PlatformToGame {

void SoundToString(bool on);  // whether speech in the chat is turned into text

}  // namespace PlatformToGame
