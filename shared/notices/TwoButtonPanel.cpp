/*
 * Asks the player a question with one or two lines and buttons, and brings back questions that
 * another one displaced. Show() puts a displaced question into waitingRedBoxes, answerWith()
 * closes the screen and runs the callbacks, and destroy() has showNext() open the next waiting one
 * half a second later. The controls read their texts from box_, which holds the question on show.
 */
#include <tuple>

#include "core/timer.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace {

void showNext() {
  using namespace CommonNotice;
  // Nothing is taken from the queue while a question is up; its own destroy() sets the timer for
  // this again.
  if (asksInRed()) return;
  auto next = waitingRedBoxes.take();
  if (!next) return;
  next->asked = {};  // now, not when it began to wait: the player reads it only now
  TwoButtonPanel.Open(*next);
}

// Only the texts count, not the callbacks, images or event: to the player, two boxes with the same
// words are one question.
bool asksTheSame(const CommonNotice::RedBox& one, const CommonNotice::RedBox& other) {
  return std::tie(one.title, one.lines, one.leftText, one.rightText) ==
         std::tie(other.title, other.lines, other.leftText, other.rightText);
}

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", says([this] { return box_.title.empty() ? ScriptCallHost::phrase("提示") : box_.title; })},
        {"OneLine", says([this] { return line(0); }), showsWhile([this] { return !hasTwoLines(); })},
        {"TwoLines", showsWhile(&Panel::hasTwoLines)},
        {"TwoLines/Upper", says([this] { return line(0); })},
        {"TwoLines/Lower", says([this] { return line(1); })},
        {"Toggle", showsWhile([this] { return bool(box_.toggled); })},
        {"Btn_Left", press([this] { answerWith(box_.left); }), showsWhile(&Panel::hasTwoButtons)},
        {"Btn_Left/Text", says([this] { return box_.leftText; })},
        {"Btn_Right", press([this] { answerWith(box_.right); }), showsWhile(&Panel::hasTwoButtons)},
        {"Btn_Right/Text", says([this] { return box_.rightText; })},
        {"Btn_Centre", press([this] { answerWith(box_.left ? box_.left : box_.right); }),
         showsWhile([this] { return box_.leftText.empty() != box_.rightText.empty(); })},
        {"Btn_Centre/Text", says([this] { return box_.leftText + box_.rightText; })},
    };
  }

  bool hasTwoLines() const { return box_.lines.size() > 1; }
  bool hasTwoButtons() const { return !box_.leftText.empty() && !box_.rightText.empty(); }
  std::string line(int64_t index) const { return index < box_.lines.size() ? box_.lines[index] : ""; }

  bool onEscKeyDown() override {  // as the left one does, which declines
    // A box with one button and no left callback runs the right one, its only answer. With two
    // buttons the left is taken even if it is empty, so Escape doesn't run the right one in the
    // player's place.
    answerWith(box_.left || hasTwoButtons() ? box_.left : box_.right);
    return true;
  }
  void answerWith(Callback<> answer) {
    // What is needed from the box and the toggle is read before Close(), which may end the panel.
    // The Agreeing object stays in scope until both callbacks have run.
    auto toggled = box_.toggled;
    bool isOn = child("Toggle").isOn();
    const message::Agreeing agreeing(box_.asked);
    Close();
    toggled(isOn);
    answer();
  }

  void destroy() override {  // the next one comes a little later: the player may tap twice
    constexpr std::string_view tag = "RedConfirmUI_Next";
    // The shared tag keeps at most one showNext() pending. Waiting copies of the question that
    // just closed are dropped below, or it would be asked again.
    timer::cancelDelay(tag);
    CommonNotice::waitingRedBoxes.drop([this](const auto& waiting) { return asksTheSame(waiting, box_); });
    if (!CommonNotice::waitingRedBoxes.empty()) timer::delay(0.5, showNext, tag);
  }

  CommonNotice::RedBox box_;

 public:
  void Show(const CommonNotice::RedBox& box) {
    // The question that showed before is asked again later, unless an event settles it.
    const bool isUrgent = !box_.lines.empty() && box_.until.empty();
    if (isUrgent && !asksTheSame(box_, box)) CommonNotice::waitingRedBoxes.push(box_);
    box_ = box;
    child("Toggle").setOn(true);
    if (!box.leftImage.empty()) child("Btn_Left").setSprite(box.leftImage);
    if (!box.rightImage.empty()) child("Btn_Right").setSprite(box.rightImage);
    if (!box.until.empty())
      on(box.until, [this, until = box.until] {
        if (box_.until == until) Close();  // else another question has taken its place
      });
  }
};

}  // namespace

bool CommonNotice::asksInRed() {
  const UIScene question = ScriptCallHost::FindUISceneByName(TwoButtonPanel.name);
  return question && (question.isActive() || isCovered(question));
}

SCREEN(CommonNotice::TwoButtonPanel, Panel)

}  // namespace layer
