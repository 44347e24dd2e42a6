#pragma once
#include <deque>
#include <optional>
#include <string>

#include "core/Function.h"
#include "core/ModuleState.h"
#include "core/QuestionMoment.h"
#include "host/Callback.h"

namespace layer {

// Notices that wait to be shown, oldest first; of far too many the last ones. Whoever adds one asks the screen
// that shows them to open.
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
  Callback<> agreed = {};     // sure
  Callback<> declined = {};   // back, and when the time is up
  std::string sureText = {};  // "" keeps the usual labels
  std::string backText = {};
  int64_t closesAfter = 0;       // in seconds; 0 never
  bool isInLine = false;         // the text holds images
  Function<bool()> isOver = {};  // then nobody needs to answer any more
  message::QuestionMoment asked = {};
};
inline NoticeQueue<QueuedQuestion> queuedQuestions;

}  // namespace layer
