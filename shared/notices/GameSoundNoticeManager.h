#pragma once

// Voices that announce what has appeared.
namespace GameSoundNoticeManager {

void announceBoss();
void announceBuff();

}  // namespace GameSoundNoticeManager
