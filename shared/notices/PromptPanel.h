#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// What a dungeon has to say, with one button.
namespace layer::PromptPanel {

struct Prompt {
  std::string_view textKey;
  Callback<> press;
  bool closes = true;  // before the press counts
};
inline const Screen<Prompt> screen{
    .path = "ui/Common/PromptPanel", .chain = UISceneChainDef::CommonPopMsgChain};

// The host opens it, too.
void showEnd();  // the challenge is over: back to the city, or on with the main task
void Show(Callback<> press);
void showLackOfEnergy(Callback<> press);
void showLackForTreasures(Callback<> press);

}  // namespace layer::PromptPanel
