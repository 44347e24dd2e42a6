#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// What a dungeon has to say, with one button.
namespace layer::DungeonPrompt {

struct Prompt {
  std::string_view textKey;
  Callback<> press;
  bool closes = true;  // before the press counts
};
inline const Screen<Prompt> DungeonPromptPanel{
    .path = "ui/Common/PromptPanel", .chain = Chains::popupScreens};

// The host opens it, too.
void showEnd();  // the challenge is over: back to the city, or on with the main task
void Show(Callback<> press);
void showLackOfEnergy(Callback<> press);
void showLackForTreasures(Callback<> press);

}  // namespace layer::DungeonPrompt
