#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// A text with one button.
namespace layer::CommonCancel {

struct Told {
  std::string text = {};
  bool leavesMap = false;  // the button leads back to the main city
};
inline const Screen<Told> screen{
    .path = "ui/Common/CommonCancel", .chain = UISceneChainDef::CommonMarqueeChain};
inline void showWithExit(std::string text) { screen.Open({text, true}); }
inline void noticeDialog(std::string text) { screen.Open({text}); }

}  // namespace layer::CommonCancel
