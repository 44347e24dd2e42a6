/*
 * Shows the envelopes that belong to GuildManager, as a page with the whole list and as a popup
 * that offers one at a time. Both read membership() anew at each redraw and act through
 * takeEnvelope() and askForContents(). What comes of that reaches them through the events
 * envelopesChanged and redPoints.
 */
#include "features/guild/GuildPages.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildManager {
namespace {

class Envelopes final : public Page {
 public:
  explicit Envelopes(Page& owner) : Page(owner, "Envelopes") {}

 private:
  Controls controls() override {
    return {
        {"Gold", says([] {
           return phrase("Guild_EnvelopeGold", GuildManager::envelopeGoldToday(), envelopeGoldLimit());
         })},
        {"None", label("Guild_NoEnvelopes"), showsWhile([] { return membership().envelopes.empty(); })},
        {"Envelope", hidden()},
        {"List", copies(
                     "Envelope", [] { return membership().envelopes; }, &Envelopes::draw)},
    };
  }
  void enable() override { redrawsOn(redPoints, envelopesChanged); }
  // An envelope shows just one of the two buttons: Take while m_is_get is 0, Look afterwards.
  void draw(Node row, const msg::GuildEnvelope& envelope) {
    row.child("Kind").setText(envelopeKind(envelope));
    row.child("Btn_Take").setActive(!envelope.m_is_get);
    row.child("Btn_Take/Text").setText(phrase("Guild_Open"));
    // The press keeps the id and not the envelope, because the next news from the server replaces
    // the whole list.
    row.child("Btn_Take").onPress([id = envelope.m_en_id] { takeEnvelope(id); });
    row.child("Btn_Look").setActive(envelope.m_is_get != 0);
    row.child("Btn_Look/Text").setText(phrase("Guild_Look"));
    row.child("Btn_Look").onPress([id = envelope.m_en_id] { askForContents(id); });
  }
};

// Offers the newest envelope on the main menu.
class PoppedUp final : public PanelScript {
  Controls controls() override {
    return {
        {"Kind", says([] { return envelopeKind(popup().orEmpty()); })},
        {"Count", says([] { return membership().popups.size(); })},
        {"Btn_Take", press([] { takeEnvelope(popup().orEmpty().m_en_id); })},
        {"Btn_Take/Text", label("Guild_Open")},
        {"Btn_Quit", quits(closeEnvelopePopups)},
    };
  }
  void enable() override {
    for (auto event : {envelopesChanged, redPoints})  // the player may have reached the day's limit
      on(event, [this] {
        // After one is taken this shows the next. popup() is also null when the day's limit is
        // reached, even if envelopes are still queued.
        if (popup()) redraw();
        else Close();
      });
  }
};

}  // namespace

std::unique_ptr<Page> makeEnvelopes(Page& owner) { return std::make_unique<Envelopes>(owner); }

}  // namespace GuildManager

using GuildManager::PoppedUp;
SCREEN(GuildManager::GuildEnvelopePopupPanel, PoppedUp)

}  // namespace layer
