#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"

// A text with one button.
namespace CommonCancel {

inline const Screen<std::string, bool> screen{"CommonCancel", "ui/Common/CommonCancel",
                                              UISceneChainDef::CommonZMDChain};
inline void CommonCancel_(std::string text) { screen.Open(text, true); }  // leads back to the main city
inline void noticeDialog(std::string text) { screen.Open(text, false); }

}  // namespace CommonCancel
