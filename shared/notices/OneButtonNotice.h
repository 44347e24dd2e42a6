#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// A text with one button.
namespace layer::OneButtonNotice {

struct NoticeContent {
  std::string text = {};
  bool leavesMap = false;  // the button leads back to the main city
};
inline const Screen<NoticeContent> OneButtonNoticePanel{
    .path = "ui/Common/CommonCancel", .chain = Chains::oneButtonNoticeScreens};
inline void showWithExit(std::string text) { OneButtonNoticePanel.Open({text, true}); }
inline void noticeDialog(std::string text) { OneButtonNoticePanel.Open({text}); }

}  // namespace layer::OneButtonNotice
