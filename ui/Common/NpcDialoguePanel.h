#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"
#include "core/List.h"

struct NpcDialogueButton {
  std::string btnText;
  Callback<> btnFunc = {};
  std::string btnType = "blue";  // or "yellow"
};

// An NPC speaks; without buttons there is one that only ends it.
inline const Screen<int64_t, std::string, List<NpcDialogueButton>> NpcDialoguePanel{
    "NpcDialoguePanel", "ui/Common/NpcDialoguePanel", UISceneChainDef::ProposeMarryChain, 1, Opening::later};
