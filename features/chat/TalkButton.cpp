#include "features/chat/TalkButton.h"

#include "core/timer.h"
#include "features/chat/NewChatManager.h"
#include "features/dungeons/FBManager.h"
#include "host/Holding.h"
#include "host/VoIPManager.h"

void TalkButton::awake() {
  onHold(root(), whileHere([this](bool down) { down ? begin() : end(); }));
}

void TalkButton::begin() {
  constexpr int64_t weddingHall = 109;
  const int64_t channel = channel_();
  if (!NewChatManager::CheckVoiceLimit(channel) ||
      (FBManager::map().ai == weddingHall && NewChatManager::OnWeddingSay()) ||
      NewChatManager::CheckChatCD(channel))
    return;
  VoIPManager::StartRecord(speaksIn_ = channel);
  since_ = timer::time();
}

void TalkButton::end() {
  constexpr double shortest = 1.5;
  const int64_t channel = std::exchange(speaksIn_, 0);
  if (channel && VoIPManager::FinishRecord() && timer::time() - since_ >= shortest)
    NewChatManager::MarkLastSendTime(channel);
}
