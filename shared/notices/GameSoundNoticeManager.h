#pragma once

// Voices that announce what has appeared.
namespace layer::GameSoundNoticeManager {

void announceBoss();
void announceBuff();

}  // namespace layer::GameSoundNoticeManager
