/*
 * The screens for the red envelopes that RedEnvelopes keeps. The popup and the list both hand an
 * envelope to openEnvelope(), which starts a wedding's game or asks the server about the rest. If
 * the server agrees, OpenPanel opens, and its button sends the request to take the envelope. The
 * reply closes that panel, and on success RedEnvelopes starts the effect. The popup and the list
 * keep no envelopes themselves but read them with countHere() and envelopeHere().
 */
#include "core/timeText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/WeddingGames.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace RedEnvelopes;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

std::string senderText(const msg::RedEnvelope& envelope) {
  return phrase("RedPackage_From", safe(envelope.m_sender_name));
}

// An envelope of a wedding opens a game, and is gone whatever the player does there.
// Others stay until they are taken.
void openEnvelope(msg::RedEnvelope envelope) {
  // Nothing is removed on this way: the handlers of the server's replies decide whether the
  // envelope goes or stays.
  if (envelope.m_type != ofWedding) return askToOpen(envelope);
  // The parameter is a copy, so it can still be handed to the game after the stored envelope has
  // been erased here.
  removeEnvelope(envelope.m_id);
  WeddingGames::WeddingGameSpeakPanel.Open(envelope);
}

// Offers the envelopes one after the other.
class PopupPanel : public PanelScript {
  Controls controls() override {
    return {
        {"From", says([] { return senderText(envelopeHere().orEmpty()); })},
        {"Words", says([] { return safe(envelopeHere().orEmpty().m_title); })},
        {"Count", says(countHere), showsWhile([] { return countHere() > 1; })},
        {"Btn_Open", label("RedPackage_Look"), press([] {
           // Looks again at the moment of the press, as the queue may have changed since the last
           // redraw.
           if (auto next = envelopeHere()) openEnvelope(*next);
         })},
        {"Btn_Later", label("RedPackage_Later"), press(&PopupPanel::Close)},
    };
  }
  void awake() override { on(envelopesChanged, &PopupPanel::refresh); }
  // Runs after each change of the queue: the next envelope takes the place of one that has gone,
  // and the popup closes after the last.
  void refresh() {
    if (envelopeHere()) redraw();
    else Close();
  }
};
// Behaves the same on the second screen, which showWaiting() opens when the player isn't in a
// city.
class BattlePopupPanel final : public PopupPanel {};

class OpenPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&OpenPanel::Close)},
        {"From", says([this] { return senderText(envelope_); })},
        {"Words", says([this] { return safe(envelope_.m_title); })},
        {"Btn_Open", label("RedPackage_Open"),
         press([this] { RedEnvelopes::takeRedEnvelope(envelope_.m_id); })},
    };
  }
  void awake() override { on(&OpenPanel::GS2U_Red_Envelope_TakeRet); }
  // Closes on a refusal as well as on success, but stays open if the reply is about another
  // envelope.
  void GS2U_Red_Envelope_TakeRet(const msg::GS2U_Red_Envelope_TakeRet&) {
    if (isAnswered(envelope_)) Close();
  }

  // A copy, because the handler in RedEnvelopes.cpp may erase the stored envelope on the same
  // reply.
  msg::RedEnvelope envelope_;

 public:
  void Show(const msg::RedEnvelope& envelope) { envelope_ = envelope; }
};

class EffectPanel final : public PanelScript {
  void disable() override {
    // Empties effect_ before destroying the node, so that a second call finds nothing left to
    // destroy.
    if (effect_) std::exchange(effect_, {}).destroy();
  }

  Node effect_;

 public:
  void Show(const EnvelopeEffect& effect) {
    disable();
    effect_ = VFXManager::Load(effect.path, root());
    // Show() can come again while an effect still plays. Without this the earlier timer would
    // close the new one too soon: a 1 second effect followed after 0.5 seconds by one of 2.7 would
    // end the second after half a second.
    cancel("Close");
    after(effect.seconds, &EffectPanel::Close, "Close");
  }
};

// Lists the envelopes that wait for the player, and leads to the record of earlier ones.
class ListPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ListPanel::Close)},
        {"Title", label("RedPackage_Title")},
        {"None", label("GuildRed_None"), showsWhile([] { return countHere() == 0; })},
        {"Envelopes", rows(
                          countHere,
                          [](Node row, int64_t index) {
                            // index counts only the envelopes that can be opened here. countHere()
                            // and envelopeHere() use the same filter, so each row finds its
                            // envelope; if the filters differed, this could be null.
                            const auto& envelope = *envelopeHere(index);
                            row.child("From").setText(senderText(envelope));
                            row.child("Words").setText(safe(envelope.m_title));
                            // Keeps a copy, since the reference into the queue may no longer hold
                            // when the player presses.
                            row.onPress([envelope] { openEnvelope(envelope); });
                          })},
        {"Btn_Record", label("GuildRedRecord_Title"), press(askForRecord)},
    };
  }
  void enable() override { redrawsOn(envelopesChanged); }
};

class RecordPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RecordPanel::Back)},
        {"Title", label("GuildRedRecord_Title")},
        {"Records", rows(
                        [] { return envelopeRecord().m_record_list.size(); },
                        [](Node row, int64_t index) {
                          const auto& record = envelopeRecord().m_record_list[index];
                          row.setText(phrase(
                              "GuildRedRecord_Line", timer::shortDateAndTime(double(record.m_time)),
                              safe(record.m_sender_name), record.m_gold));
                        })},
    };
  }
  void enable() override {
    // The list was closed before the record opened, so going back has to open it again.
    comesBackTo([] { RedEnvelopeListPanel.Open(); });
  }
};

}  // namespace

SCREEN(RedEnvelopes::RedEnvelopePopupPanel, PopupPanel)
SCREEN(RedEnvelopes::RedEnvelopeBattlePopupPanel, BattlePopupPanel)
SCREEN(RedEnvelopes::RedEnvelopeOpenPanel, OpenPanel)
SCREEN(RedEnvelopes::RedEnvelopeEffectPanel, EffectPanel)
SCREEN(RedEnvelopes::RedEnvelopeListPanel, ListPanel)
SCREEN(RedEnvelopes::RedEnvelopeRecordPanel, RecordPanel)

}  // namespace layer
