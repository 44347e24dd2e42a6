/*
 * Has the groom or the bride say an envelope's phrase within the time. Show starts the clock and
 * tells the server; holding the button records into the scene's channel, and the text heard comes
 * back through WeddingGames::said to answer, which claims the envelope with it. The server's reply
 * decides whether the panel closes or the player may try again. Quitting or running out of time
 * sends a closing message instead.
 */
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/WeddingGames.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/Holding.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/VoIPManager.h"
#include "screens/PanelScript.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using namespace ChatManager;

namespace {

// The player is the groom or the bride: they hold a button and have half a minute to say the phrase.
class SpeakPanel final : public PanelScript {
  // The values go to the server as the reason for closing, so their numbers must stay.
  enum Why { gaveUp = 1, tooLate };

  Controls controls() override {
    return {
        {"Title",
         says([this] { return ScriptCallHost::phrase("{0}的红包", safe(envelope_.m_sender_name)); })},
        {"Phrase", says([this] { return safe(envelope_.m_title); })},
        {"Text", label("naodongfang_text9")},
        {"Left", says([this] { return math::floor(left_); })},
        {"Btn_Talk", label("Chat_HoldToTalk")},
        {"Btn_Quit", quits([this] { giveUp(gaveUp); })},
    };
  }
  void awake() override {
    onHold(child("Btn_Talk"), whileHere([this](bool down) {
             if (down) begin();
             else end();
           }));
    on(&SpeakPanel::GS2U_Red_Envelope_TakeRet);
  }
  void enable() override { on(WeddingGames::said, &SpeakPanel::answer); }
  // A recording still running when the panel goes is dropped, not sent. The flag limits this to
  // one that was begun here.
  void disable() override {
    if (std::exchange(speaks_, false)) VoIPManager::Cancel();
  }
  // Redraws only when the whole second changes: from 29.02 to 28.99, but not from 29.98 to 29.95.
  // The clamp makes the test for 0 exact, and the return at the top lets the time run out only
  // once.
  void update(double seconds) override {
    if (left_ <= 0) return;
    const int64_t shown = math::floor(left_);
    left_ = std::max(left_ - seconds, 0.0);
    if (math::floor(left_) != shown) redraw();
    if (left_ == 0) giveUp(tooLate);
  }

  // speaks_ is set only after the checks, so the release after a refused press finishes nothing.
  void begin() {
    const int64_t level = ScriptCallHost::GetGlobalSetupParam("TalkLevel");
    if (PlayerInfo::myLevel() < level) return say("{0}级才能发送聊天信息。", level);
    if (secondsToWait(Channel_Scene) > 0) return;
    VoIPManager::StartRecord(Channel_Scene);
    speaks_ = true;
  }
  void end() {
    if (!speaks_ || !VoIPManager::isRecording() || secondsToWait(Channel_Scene) > 0) return;
    // Cleared before finishing, so that disable won't cancel a recording already handed over.
    speaks_ = false;
    VoIPManager::FinishRecord();  // the channel doesn't rest: misheard, the player tries again at once
  }
  // When nothing was understood, nothing is sent and the player can hold the button again.
  void answer(const Value& text) {
    if (!text.text().empty()) RedEnvelopes::takeRedEnvelope(envelope_.m_id, text.text());
  }
  void GS2U_Red_Envelope_TakeRet(const msg::GS2U_Red_Envelope_TakeRet& reply) {
    // This tooLate is the server's error code and hides the one in Why, which is 2.
    constexpr int64_t tooLate = 126204, notForYou = 126206;  // after other errors the player can try again
    if (!RedEnvelopes::isAnswered(envelope_)) return;
    if (reply.m_errorCode == notForYou) refused(notForYou);
    if (!reply.m_errorCode || reply.m_errorCode == tooLate || reply.m_errorCode == notForYou) Close();
  }
  // Only for leaving without the envelope: 1 if the player quit, 2 if the time ran out. A reply
  // that ends the try closes the panel without this message.
  void giveUp(Why why) {
    send(msg::U2GS_Red_Envelope_close{.m_close_reason = why, .m_id = envelope_.m_id});
    Close();
  }

  msg::RedEnvelope envelope_;
  // Seconds left to speak; at 0 the clock stands still.
  double left_ = 0;
  bool speaks_ = false;

 public:
  // The board gives a challenge the same 30 seconds in its challengeTime.
  void Show(const msg::RedEnvelope& envelope) {
    constexpr double time = 30;
    left_ = time;
    envelope_ = envelope;
    send(msg::U2GS_WeddingRedEnvelopeSate{.m_playerid = PlayerInfo::me().id, .m_id = envelope.m_id});
  }
};

}  // namespace

SCREEN(WeddingGames::WeddingGameSpeakPanel, SpeakPanel)

}  // namespace layer
