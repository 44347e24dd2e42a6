/*
 * Lists ready lines that go into the chat at a tap, and lets the player edit one phrase in a small
 * panel. The edit button passes the slot and toAll to that panel, which stores the text and emits
 * phraseEdited; the list hears it and reads all phrases anew. toAll chooses between two sets of
 * lines in both panels.
 */
#include "features/chat/ChatQuickInputPages.h"
#include "features/chat/Composer.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"

namespace layer {

using namespace ChatManager;
using ScriptCallHost::phrase;

namespace {

struct Phrase {
  int64_t slot = 1;
  bool toAll = false;
};
const Screen<Phrase> ChatPhrasePanel{
    .path = "ui/Communication/Chat_EditQuickChatPanen", .chain = 520, .layer = 2};
constexpr std::string_view phraseEdited = "Chat_EditQuickChatPanen_Submit";

class PhrasePanel final : public PanelScript {
  static constexpr int64_t most = 20;

  Controls controls() override {
    return {
        {"Title", label("AutoExport953")},
        {"Input", typed([this] { redraw(); })},
        {"Placeholder", label("AutoExport630"), showsWhile([this] { return letters() == 0; })},
        {"Count", says([this] {
           // Typing beyond the limit is possible: the count turns red, and only confirm refuses.
           // 20 letters pass, 21 don't.
           const std::string count = str(letters());
           return phrase("AutoExport285", letters() > most ? Markup::inRed(count) : count, most);
         })},
        {"Btn_Sure", press(&PhrasePanel::confirm)},
        {"Btn_Sure/Text", label("SURE")},
        {"Btn_Quit", press(&PhrasePanel::Close)},
    };
  }
  std::string written() const {  // keeps a blank at the end, behind which the player may write on
    const Node input = child("Input");
    return input.text().empty() ? "" : input.textAsTyped();
  }
  int64_t letters() const { return Composer::lettersOf(written()); }
  void confirm() {
    if (letters() > most) return say("AutoExport287");
    // Stored before the event goes out, because the list reads the phrase again when it hears it.
    setQuickPhrase(phrase_.slot, written(), phrase_.toAll);
    Close();
    eventHub::emit(phraseEdited, phrase_.slot);
  }

  Phrase phrase_;

 public:
  void Show(const Phrase& phrase) {
    phrase_ = phrase;
    child("Input").setText(quickPhrase(phrase.slot, phrase.toAll));
  }
};

// The player's last lines, then their phrases.
class PhrasesPanel final : public QuickInputPage {
  struct Line {
    std::string text;
    int64_t slot = 0;  // the phrase's number; 0: a line that the player wrote before
    std::string_view title = {};
  };

  Controls controls() override {
    return {{"List", copies("Phrase", &PhrasesPanel::lines, &PhrasesPanel::drawLine)}};
  }
  void enable() override { redrawsOn(phraseEdited); }

  List<Line> lines() const {
    List<Line> all;
    for (auto [i, title] : {std::pair(1, "AutoExport658"), {2, "ZhuanPan_MHSJ4"}})
      if (std::string text = writtenBefore(i, input_.toAll); !text.empty()) all.push_back({text, 0, title});
    // Empty slots are skipped, so a row's place doesn't give its slot: with slot 2 empty, slot 3
    // comes right after slot 1. Hence each Line carries its number. The qualified name is needed
    // because plain phrases means the page number inherited from QuickInputPage.
    for (int64_t slot = 1; slot <= ChatManager::phrases; ++slot)
      if (std::string text = quickPhrase(slot, input_.toAll); !text.empty()) all.push_back({text, slot});
    return all;
  }
  void drawLine(Node row, const Line& line) {
    // Only the display goes through safe(); a tap hands over the text as it was stored.
    row.child("Text").setText(safe(line.text));
    row.child("Title").setText(line.title.empty() ? "" : phrase(line.title));
    row.child("Btn_Edit").setActive(line.slot > 0);
    row.child("Btn_Edit/Text").setText(phrase("AutoExport953"));
    row.child("Btn_Edit").onPress([phrase = Phrase{line.slot, input_.toAll}] {
      ChatPhrasePanel.Open(phrase);
    });
    // Here phrases is the page number 3, which pick remembers as the page used last.
    row.onPress(whileHere([this, text = line.text] { pick({phrases}, input_.phrase, text); }));
  }
};

}  // namespace

SCREEN(ChatPhrasesPanel, PhrasesPanel)
SCREEN(ChatPhrasePanel, PhrasePanel)

}  // namespace layer
