/*
 * Shows the questions in ConfirmNoticeData one at a time and runs the callback of the button that
 * the player chose. take() loads a question into asked_, answerWith() ends it and moves on to the
 * next, and a tick each second ends a question that is over or out of time.
 */
#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/Asks.h"
#include "screens/PanelScript.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Asks the question that waits longest; once it is answered, the next one opens.
class Panel final : public PanelScript, public Asks {
  Controls controls() override {
    return {
        {"Text", showsWhile([this] { return !asked_.isInLine; }), says([this] { return asked_.str_; })},
        {"InLineText", showsWhile([this] { return asked_.isInLine; }),
         saysInLine([this] { return asked_.str_; })},
        {"Btn_Sure", press([this] { answerWith(asked_.func1); })},
        {"Btn_Sure/Text",
         says([this] { return asked_.sureText.empty() ? phrase("确定") : asked_.sureText; })},
        {"Btn_Back", quits([this] { answerWith(asked_.func2); })},
        {"Btn_Back/Text",
         says([this] { return asked_.backText.empty() ? phrase("取消") : asked_.backText; })},
        {"CloseTime", says([this] { return closeTime_; })},
    };
  }
  void start() override {
    take();
    eachSecond();
  }
  void take() {
    auto next = ConfirmNoticeData.take();
    if (!next) return Close();
    asked_ = std::move(*next);
    secondsLeft_ = asked_.AutoClose;
    closeTime_.clear();
  }
  void destroy() override {  // closed from outside, when the scene changes: nobody waits for the rest
    if (!ScriptCallHost::FindUISceneByName(CommonNotice::ConfirmUI.name)) ConfirmNoticeData.clear();
  }

  // Takes the callback by value, and copies the moment first, because take() overwrites asked_.
  // The panel moves on before the answer runs.
  void answerWith(Callback<> answer) {
    const message::Moment asked = asked_.asked;
    const bool goesOnBelow =
        !isShown() && !ConfirmNoticeData.empty();  // what covers this one covers the next
    if (goesOnBelow) take();
    else Close();
    {
      const message::Agreeing agreeing(asked);
      answer();
    }
    // Looks at the queue again, since the answer may itself have added a question.
    if (!goesOnBelow && !ConfirmNoticeData.empty()) CommonNotice::ConfirmUI.Open();
  }

  void eachSecond() {  // also while something covers it
    after(1, [this] {
      // Rearmed first: passes() may load the next question into this same panel, which needs the
      // ticks as well.
      eachSecond();
      passes();
    });
  }
  // With an AutoClose of 3 the ticks show 3, 2 and 1, and the fourth one declines through func2. A
  // question ended by isOver() runs neither callback.
  void passes() {
    const bool isOver = asked_.isOver && asked_.isOver();
    if (isOver || (asked_.AutoClose > 0 && secondsLeft_ <= 0))
      return answerWith(isOver ? Callback<>() : asked_.func2);
    if (asked_.AutoClose <= 0) return;
    closeTime_ = phrase("Task_optimization15", secondsLeft_--);
    redraw();
  }

  ConfirmNoticeEntry asked_;
  int64_t secondsLeft_ = 0;
  std::string closeTime_;
};

}  // namespace

SCREEN(CommonNotice::ConfirmUI, Panel)

}  // namespace layer
