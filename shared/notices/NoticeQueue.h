#pragma once
#include <deque>
#include <optional>
#include <string>

#include "core/Function.h"
#include "core/ModuleState.h"
#include "core/QuestionMoment.h"
#include "host/Callback.h"

namespace layer {

// Notices that wait to be shown, the oldest first; of more than 200 the last ones. push() opens nothing: its
// caller also opens the screen that shows them.
template <class Notice>
class NoticeQueue {
 public:
  void push(Notice notice) {
    constexpr size_t most = 200;
    if (waiting_->size() >= most) waiting_->pop_front();
    waiting_->push_back(std::move(notice));
  }
  std::optional<Notice> take() {
    if (empty()) return {};
    std::optional<Notice> first = std::move(waiting_->front());
    waiting_->pop_front();
    return first;
  }
  bool empty() const { return waiting_->empty(); }
  void clear() { waiting_->clear(); }
  void drop(auto isIt) { std::erase_if(*waiting_, isIt); }

 private:
  AccountState<std::deque<Notice>> waiting_;
};

inline NoticeQueue<std::string> popupTexts;
inline NoticeQueue<std::string> marqueeTexts;
inline NoticeQueue<std::string> risingTexts;
inline NoticeQueue<std::string> middleTexts;
inline NoticeQueue<std::string> countDownTexts;

struct QueuedQuestion {
  std::string content;
  Callback<> agreed = {};
  Callback<> declined = {};   // also runs when the time is up
  std::string sureText = {};  // "" keeps the usual labels
  std::string backText = {};
  int64_t closesAfter = 0;       // seconds; 0: never
  bool isInLine = false;         // the text holds images
  Function<bool()> isOver = {};  // once it says true, the question closes unanswered
  message::QuestionMoment asked = {};
};
inline NoticeQueue<QueuedQuestion> queuedQuestions;

}  // namespace layer
