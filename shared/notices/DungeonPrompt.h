#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// A message about a dungeon, with one button.
namespace layer::DungeonPrompt {

struct Prompt {
  std::string_view textKey;
  Callback<> press;
  bool closes = true;  // the button closes the message before it runs `press`
};
inline const Screen<Prompt> DungeonPromptPanel{
    .path = "ui/Common/PromptPanel", .chain = Chains::popupScreens};

// The host calls these, too.
void showEnd();               // the challenge is over: back to the city, or on with the main task
void Show(Callback<> press);  // energy is short; the message stays until `press` closes it
void showLackOfEnergy(Callback<> press);
void showLackForTreasures(Callback<> press);

}  // namespace layer::DungeonPrompt
