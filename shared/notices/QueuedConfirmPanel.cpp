#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Asks the question that waits longest; once it is answered, the next one opens.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", showsWhile([this] { return !asked_.isInLine; }), says([this] { return asked_.content; })},
        {"InLineText", showsWhile([this] { return asked_.isInLine; }),
         saysInLine([this] { return asked_.content; })},
        {"Btn_Sure", press([this] { answerWith(asked_.agreed); })},
        {"Btn_Sure/Text",
         says([this] { return asked_.sureText.empty() ? phrase("确定") : asked_.sureText; })},
        {"Btn_Back", quits([this] { answerWith(asked_.declined); })},
        {"Btn_Back/Text",
         says([this] { return asked_.backText.empty() ? phrase("取消") : asked_.backText; })},
        {"CloseTime", says([this] { return closeTime_; })},
    };
  }
  void start() override {
    takeNext();
    countSeconds();
  }
  void takeNext() {
    auto next = queuedQuestions.take();
    if (!next) return Close();
    asked_ = std::move(*next);
    secondsLeft_ = asked_.closesAfter;
    closeTime_.clear();
  }
  void destroy() override {  // closed from outside, with its map: nobody waits for the other questions now
    if (!ScriptCallHost::FindUISceneByName(CommonNotice::QueuedConfirmPanel.name)) queuedQuestions.clear();
  }

  void answerWith(Callback<> answer) {
    const message::QuestionMoment asked = asked_.asked;
    // While another screen covers this one, it stays open beneath that and takes the next question.
    const bool goesOnBelow = !isShown() && !queuedQuestions.empty();
    if (goesOnBelow) takeNext();
    else Close();
    {
      const message::Agreeing agreeing(asked);
      answer();
    }
    if (!goesOnBelow && !queuedQuestions.empty()) CommonNotice::QueuedConfirmPanel.Open();
  }

  void countSeconds() {  // also while something covers it
    after(1, [this] {
      countSeconds();
      passSecond();
    });
  }
  void passSecond() {
    const bool isOver = asked_.isOver && asked_.isOver();
    if (isOver || (asked_.closesAfter > 0 && secondsLeft_ <= 0))
      return answerWith(isOver ? Callback<>() : asked_.declined);
    if (asked_.closesAfter <= 0) return;
    closeTime_ = phrase("Task_optimization15", secondsLeft_--);
    redraw();
  }

  QueuedQuestion asked_;
  int64_t secondsLeft_ = 0;
  std::string closeTime_;
};

}  // namespace

SCREEN(CommonNotice::QueuedConfirmPanel, Panel)

}  // namespace layer
