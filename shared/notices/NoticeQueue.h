#pragma once
#include <deque>
#include <optional>
#include <string>

#include "core/Function.h"
#include "core/ModuleState.h"
#include "core/agreed.h"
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

inline NoticeQueue<std::string> PopupNoticeData;
inline NoticeQueue<std::string> MarqueeNoticeData;
inline NoticeQueue<std::string> UpFloatTextData;
inline NoticeQueue<std::string> MidFloatTextData;
inline NoticeQueue<std::string> CountDownPanleData;

struct ConfirmNoticeEntry {
  std::string str_;
  Callback<> func1 = {};      // sure
  Callback<> func2 = {};      // back, and when the time is up
  std::string sureText = {};  // "" keeps the usual labels
  std::string backText = {};
  int64_t AutoClose = 0;         // in seconds; 0 never
  bool isInLine = false;         // the text holds images
  Function<bool()> isOver = {};  // then nobody needs to answer any more
  message::Moment asked = {};
};
inline NoticeQueue<ConfirmNoticeEntry> ConfirmNoticeData;

}  // namespace layer
