#pragma once

// Voices that announce what has appeared.
namespace GameSoundNoticeManager {

void PlayBossRenovateNoticeSound();
void PlayBuffRenovateNoticeSound();

}  // namespace GameSoundNoticeManager
