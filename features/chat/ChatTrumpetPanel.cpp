/*
 * Runs the screen where a loudspeaker line is written, and the small question for how often it
 * goes out. The question emits the chosen number as an event; the writing screen listens for it
 * once enabled, sends a single line at once and hands a longer run to ChatManager. repeatedLine()
 * is the state of that run, read anew at each redraw, so the controls follow it without a copy of
 * their own. Text not yet sent waits in the draft between two openings.
 */
#include "core/eventHub.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/ChatQuickInput.h"
#include "features/chat/Composer.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/SliderPad.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/player/VipManager.h"

namespace layer {

using namespace ChatManager;
using ScriptCallHost::phrase;

namespace {

constexpr int64_t trumpetItem = 1100087;
int64_t trumpetsHeld() { return ItemBags::countOf(trumpetItem); }
// Decides together over the slider, the button for the question and the number that sendTyped()
// takes, so that these agree.
bool mayRepeat() {
  constexpr int64_t vipForMore = 5;
  return VipManager::levelInForce() >= vipForMore;
}

// Asks how many times the loudspeaker line goes out. Takes the highest number that the player may choose.
const Screen<int64_t> ChatTrumpetTimesPanel{
    .path = "ui/Communication/Chat_CheckHornSendTimes", .chain = 2000, .layer = 2};
// Joins the two screens: the question emits it with the slider's value, and TrumpetPanel passes
// that number to speak().
constexpr std::string_view timesChosen = "SetSendHornTimes";

class TrumpetTimesPanel final : public PanelScript, public QuickTapGuard {
  static constexpr int64_t mostAsTold = 30;  // only in the text: the slider ends at what the player holds

  Controls controls() override {
    return {
        {"Title", label("AutoExport690")},
        {"Text", says([] { return phrase("AutoExport691", mostAsTold); })},
        {"Btn_Sure", press([this] { eventHub::emit(timesChosen, count_.value()); })},
        {"Btn_Sure/Text", label("SURE")},
        {"Btn_Cancel", press(&TrumpetTimesPanel::Close)},
        {"Btn_Cancel/Text", label("CANCEL")},
        {"Btn_Quit", press(&TrumpetTimesPanel::Close)},
    };
  }
  SliderPad count_{*this, "Count"};

 public:
  // The upper end is at least 1, so a player who holds none still gets a valid range: Show(0)
  // gives 1 to 1.
  void Show(int64_t most) { count_.setLimits(1, std::max<int64_t>(most, 1)); }
};

AccountState<Composer::Draft> draft;
class TrumpetPanel;
// Filled in awake(). The callbacks for the quick input reach the screen through it.
ViewSlot<TrumpetPanel> trumpet;

// The player writes a loudspeaker line, which goes out once or several times, every half minute.
class TrumpetPanel final : public PanelScript {
  Controls controls() override {
    auto repeats = [] { return repeatedLine().left > 0; };
    return {
        {"Title", says([] { return phrase(trumpetCrossesServers() ? "AutoExport715" : "AutoExport716"); })},
        {"Btn_Quit", quits(&TrumpetPanel::leaveScreen)},
        {"Held", says([] {
           return (trumpetsHeld() > 0 ? Markup::inBrightGreen : Markup::inBrightRed)(
               str(trumpetsHeld(), "/1"));
         })},
        {"Btn_Add", press(&TrumpetPanel::buy)},
        {"Btn_Add/Text", label("AutoExport892")},
        {"Btn_Quick", press(&TrumpetPanel::openQuickInput)},
        {"Btn_Quick/Text", label("AutoExport631")},
        {"Count", showsWhile(mayRepeat)},
        {"Count/Title", label("AutoExport690")},
        {"Btn_Often", press([] { ChatTrumpetTimesPanel.Open(trumpetsHeld()); }), showsWhile(mayRepeat)},
        {"Btn_Often/Text", label("AutoExport690")},
        {"Left", says([this] {
           // Goes below zero when the text is too long: 53 letters of 50 show as -3, in red.
           const int64_t left = Composer::mostLetters - Composer::lettersOf(composer_.shown());
           return phrase("AutoExport727", left < 0 ? Markup::inRed(str(left)) : str(left));
         })},
        {"Btn_Send", press(&TrumpetPanel::sendTyped), restsOnceChanged(repeats)},
        {"Btn_Send/Text", says([=] { return phrase(repeats() ? "CANCEL" : "SEND"); })},
        {"Mask", press([] { say("AutoExport939"); }), showsWhile(repeats)},
        {"Wait", says([] { return phrase("AutoExport728", secondsToRepeat(), repeatedLine().left); }),
         showsWhile(repeats)},
        {"Composer/Input", Trait{.draw = [this](Node input) { makeRoom(input); }}},
    };
  }
  void awake() override { keep(trumpet.take(*this)); }
  void enable() override {
    on(ChatManager::repeatingEnded, &TrumpetPanel::refresh);
    on(ItemBags::itemsChanged, [this] { choose(count_.value()); });  // the slider's end has changed
    on(ChatManager::chatCloses, &TrumpetPanel::Close);
    on(timesChosen, [this](const Value& times) { speak(times.whole()); });
    // A running line goes before the draft. The draft fills only an empty field, so text that is
    // already there stays. Both hold the link as its tag, which write() turns into the name.
    if (repeatedLine().left > 0) composer_.write({repeatedLine().text, repeatedLine().link});
    else if (composer_.shown().empty()) composer_.write(*draft);
    choose(repeatedLine().left > 0 ? repeatedLine().left : count_.value());
  }
  // The draft is taken with the tag in its text, since write() looks for the tag to find the
  // link's place again.
  void disable() override {
    *draft = composer_.draft();
    ChatTrumpetTimesPanel.Close();
  }
  void update(double) override {  // draws anew with each line that goes out, and each second until the next
    const std::pair now{repeatedLine().left, secondsToRepeat()};
    // The pair is compared only while lines are left. The end of a run is therefore not noticed
    // here; repeatingEnded brings that redraw.
    if (now.first > 0 && std::exchange(shown_, now) != now) refresh();
  }
  void makeRoom(Node input) {  // the slider takes a part of its height
    // Measured once, before the first change. Taken anew at each drawing, a field of 100 with a
    // slider of 30 would shrink to 70, then to 40.
    if (!inputSize_) inputSize_ = input.size();
    const double slider = mayRepeat() ? child("Count").size().height : 0;
    input.setSize({inputSize_->width, std::max(inputSize_->height - slider, 0.0)});
  }
  void refresh() { choose(repeatedLine().left); }
  // Sets the slider's end and its value together, then redraws. It has to run again whenever the
  // number of trumpets changes, as the end follows it.
  void choose(int64_t times) {
    count_.setLimits(1, std::max<int64_t>(trumpetsHeld(), 1), times);
    redraw();
  }

  void sendTyped() {
    if (!trumpetsHeld()) return buy();
    // During a run the button reads CANCEL, so this tap stops the run and sends nothing.
    if (repeatedLine().left > 0) {
      stopRepeating();
      say("AutoExport938");
      return refresh();
    }
    // Without the right to repeat the slider is hidden, so its value doesn't count.
    speak(mayRepeat() ? count_.value() : 1);
  }
  // Reached from the send button and from the answered question. One line goes straight to
  // sendLine(); more than one becomes a run, and the screen stays open to show it.
  void speak(int64_t times) {
    if (!composer_.isFitOrSays()) return;
    if (times > 1) {
      // The question for the number stays open. If the player answers it twice, before another line has gone
      // out, the second answer orders nothing new.
      const ChatLink link = composer_.link();
      // For an order of 5, both 5 and 4 lines left count as the same order; at 3 another line has
      // gone out, and the same answer starts a new run.
      const bool isOrdered = repeatedLine().left > 0 && repeatedLine().left >= times - 1 &&
                             repeatedLine().total == times && repeatedLine().text == composer_.source() &&
                             repeatedLine().link.values == link.values &&
                             repeatedLine().link.itemRecord == link.itemRecord;
      if (!isOrdered) startRepeating(times, composer_.source(), composer_.link());
      return refresh();
    }
    // Remembering the line and leaving both wait for the callback; until it runs, the text stays
    // in the field.
    sendLine(Channel_Trumpet, composer_.source(), composer_.link(), 0, whileHere([this] {
               rememberWritten(composer_.shown(), true);
               leaveScreen();
             }));
  }
  // Leaving doesn't stop a run; in this screen only sendTyped() does that.
  void leaveScreen() {
    if (repeatedLine().left > 0) say("AutoExport937");
    Close();
  }
  void buy() {
    const int64_t chain = isInRoom() ? 600 : 0;  // so the shop opens above the room
    ShopManager::openQuickPurchase(
        trumpetItem, {.bought = whileHere([this](int64_t) { refresh(); }), .way = wayBack(), .chain = chain});
  }
  void insertText(std::string text) { composer_.insert(text); }
  void insertLink(ChatLink link) { composer_.insert(link); }
  // Two callbacks serve four kinds of pieces: phrases and emoji go in as text, items and places as
  // links, where a new link replaces the old one.
  void openQuickInput() {
    auto insert = gives(trumpet, &TrumpetPanel::insertText);
    auto insertLink = gives(trumpet, &TrumpetPanel::insertLink);
    ChatQuickInputPanel.Open(
        {.toAll = true, .phrase = insert, .emoji = insert, .item = insertLink, .place = insertLink});
  }

  Composer composer_{*this, "Composer", [this] { redraw(); }};
  SliderPad count_{*this, "Count"};
  // Lines left and seconds to the next one, as update() saw them last.
  std::pair<int64_t, int64_t> shown_;
  std::optional<Size> inputSize_;  // of the field without the slider
};

}  // namespace

SCREEN(ChatTrumpetPanel, TrumpetPanel)
SCREEN(ChatTrumpetTimesPanel, TrumpetTimesPanel)

}  // namespace layer
