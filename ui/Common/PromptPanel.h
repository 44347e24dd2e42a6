#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"

// What a dungeon has to say, with one button.
namespace PromptPanel {

struct Prompt {
  std::string_view textKey;
  Callback<> press;
  bool closes = true;  // before the press counts
};
inline const Screen<Prompt> screen{.path = "ui/Common/PromptPanel",
                                   .chain = UISceneChainDef::CommonPopMsgChain};

void Init();  // the challenge is over: back to the city, or on with the main task
inline void Show(Callback<> press) { screen({"FB_tilibuzu", press, false}); }
inline void ShowElite(Callback<> press) { screen({"FB_tilibuzu", press}); }
inline void ShowFaBao(Callback<> press) { ShowElite(press); }

}  // namespace PromptPanel
