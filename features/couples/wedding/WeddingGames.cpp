/*
 * Passes on three server messages: the player's own recognised speech goes out as an event, while
 * a new envelope, its outcome and the counts go to the panel or to the board.
 */
#include "features/couples/wedding/WeddingGames.h"

#include "core/eventHub.h"
#include "core/message.h"
#include "schema/ChatManager.h"
#include "shared/player/Me.h"

namespace layer::WeddingGames {
namespace {

// Speech from other senders is dropped, so the event stands for this player's voice alone.
void hearOwnSpeech(const msg::GS2U_VoiceTextInfo& speech) {
  if (speech.m_senderID == PlayerInfo::me().id) eventHub::emit(said, speech.m_voiceText);
}
void GS2U_WeddingRedEnvelopeNotify(const msg::GS2U_WeddingRedEnvelopeNotify& news) {
  enum { shows = 1, won, lost };
  if (news.m_state == shows) WeddingGameBoardPanel.Open(news);
  if (news.m_state == won || news.m_state == lost)
    board.tell<msg::WeddingChallenge>(&Board::endChallenge, news);
}
void GS2U_WeddingRedEnvelopeNum(const msg::GS2U_WeddingRedEnvelopeNum& news) {
  board.tell(&Board::showCounts, news);
}

const Handlers handlers{hearOwnSpeech, GS2U_WeddingRedEnvelopeNotify, GS2U_WeddingRedEnvelopeNum};

}  // namespace
}  // namespace layer::WeddingGames
