/*
 * Records speech between press and release: begin() notes the channel and the second of the start,
 * end() takes the channel back and reports the message as sent only if the recording finished and
 * lasted long enough.
 */
#include "features/chat/TalkButton.h"

#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "host/Holding.h"
#include "host/VoIPManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

void TalkButton::awake() {
  onHold(root(), whileHere([this](bool down) {
           if (down) begin();
           else end();
         }));
}

void TalkButton::begin() {
  const int64_t channel = channel_();
  if (!ChatManager::mayWriteOrSays(channel) ||
      (DungeonManager::isInWeddingHall() && ChatManager::isSilencedAndSays()) ||
      ChatManager::mustWaitAndSays(channel))
    return;
  VoIPManager::StartRecord(speaksIn_ = channel);
  since_ = math::floor(timer::time());
}

void TalkButton::end() {
  constexpr int64_t shortest = 2;  // seconds; the channel doesn't rest after shorter speech
  // The exchange clears the channel, so a second end(), as when disable() follows a release, does
  // nothing.
  const int64_t channel = std::exchange(speaksIn_, 0);
  if (channel && VoIPManager::FinishRecord() && math::floor(timer::time()) - since_ >= shortest)
    ChatManager::markSent(channel);
}

}  // namespace layer
