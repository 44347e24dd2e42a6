/*
 * Draws a question from question_ and gives the pressed button's Answer the state of the toggle.
 * Show replaces the whole question, secondUpdate runs the countdown, and both a press and the end
 * of the countdown go through Answer. Six screens share the class, and a subclass may override End
 * to leave the screen in another way.
 */
#include "ui/Common/ConfirmDialog.h"

#include "CommonClass/ItemCells.h"
#include "ui/Common/NoticeScreens.h"
#include "ui/Common/SharedScreens.h"

namespace {

// A lone id becomes a cell with its other fields at their defaults; an unset variant gives no
// cells.
List<ItemCellData> asList(const ConfirmShowInfo::Items& items) {
  if (auto id = std::get_if<int64_t>(&items)) return {{.m_itemId = *id}};
  if (auto item = std::get_if<ItemCellData>(&items)) return {*item};
  if (auto list = std::get_if<List<ItemCellData>>(&items)) return *list;
  return {};
}

using namespace CommonNotice;
const PanelClass dialogs[] = {
    PanelClass::of<ConfirmDialog>(MutiGoodsConfirmPanel),
    PanelClass::of<ConfirmDialog>(ShowConfirmWithTitle),
    PanelClass::of<ConfirmDialog>(ShowConfirmWithItem),
    PanelClass::of<ConfirmDialog>(ShowArtiConfirmWithTitle),
    PanelClass::of<ConfirmDialog>(ShowGoldConfirmWithTitle),
    PanelClass::of<ConfirmDialog>(ShowGoldConfirmWithTitle_New),
};

}  // namespace

Controls ConfirmDialog::controls() {
  return {
      {"Quit", press(&ConfirmDialog::End), showsWhile([this] { return question_.m_showClose; })},
      {"Title", says([this] {
         return question_.m_title.empty() ? ScriptCallHost::String("Yingqin_text100") : question_.m_title;
       })},
      {"Content", saysInLine([this] { return question_.m_content; })},
      {"Tips", saysInLine([this] { return question_.m_gth_tips; }),
       showsWhile([this] { return !question_.m_gth_tips.empty(); })},
      {"Items", itemCells([this] { return asList(question_.m_itemId); })},
      {"Items/Count", says([this] { return question_.m_itemCount; })},
      {"Toggle", toggles([this](bool isOn) { question_.m_toggleFun(isOn); }),
       showsWhile([this] { return question_.m_toggleShow; })},
      {"Toggle/Text", showsWhile([this] { return tipShows_; }), saysInLine([this] {
         return question_.m_tips.empty() ? ScriptCallHost::String("AutoExport394") : question_.m_tips;
       })},
      {"Buttons", rows([this] { return question_.m_btns.size(); }, &ConfirmDialog::drawButton)},
  };
}

void ConfirmDialog::Show(const ConfirmShowInfo& question) {
  question_ = {};  // the toggle moves for the new question, and the old one needn't hear of it
  child("Toggle").setOn(question.m_toggleShow && question.m_toggleIsOn);
  question_ = question;
  secondsLeft_ = question.m_countDown;
  scene().setCanHide(question.m_canHide);
  child("Content").setAlignment(question.m_alignment);

  // The tag lets a new question cancel the reveal that an earlier one still has pending, which
  // would otherwise show the tip too soon.
  constexpr std::string_view tag = "DelayToShowTextTAG";  // inline texts are laid out only where they show
  tipShows_ = false;
  cancel(tag);
  nextFrame(
      [this] {
        tipShows_ = true;
        redraw();
      },
      tag);
}

void ConfirmDialog::disable() {
  ScriptCallHost::TryCloseUIScene("PhotoPanel");  // the host shows photos of items on it
}

void ConfirmDialog::drawButton(Node button, int64_t index) {
  const auto& [text, answer, image] = question_.m_btns[index];
  // Only the first button counts down, as it is the one that presses itself.
  bool counts = index == 0 && secondsLeft_ && question_.m_showCountDownOnBtn;
  button.child("Text").setText(counts ? ScriptCallHost::GetStringWithParams(text, *secondsLeft_) : text);
  if (!image.empty()) button.setSprite(image);
  button.onPress(whileHere([this, index] { Answer(index); }));
}

// The number is drawn before it drops: from 2, the first two calls draw 2 and 1, and the third
// answers. Without buttons there is nothing to press, so the countdown stands still.
void ConfirmDialog::secondUpdate() {
  if (!secondsLeft_ || question_.m_btns.empty()) return;
  if (*secondsLeft_ <= 0) return Answer(0);
  child("Buttons").refreshRows();
  --*secondsLeft_;
}

// The answer and the toggle are read before the screen goes, and the answer runs last, because it
// may ask the next question on this same dialog and so replace question_ and secondsLeft_.
// Resetting the countdown keeps a screen that is merely hidden from answering again.
void ConfirmDialog::Answer(int64_t button) {
  auto answer = question_.m_btns[button].m_func;
  bool isOn = child("Toggle").isOn();
  secondsLeft_.reset();
  End();
  answer(isOn);
}
