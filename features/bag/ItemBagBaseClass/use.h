#pragma once
#include "config/UISceneChainDef.h"
#include "core/message.h"
#include "screens/Screen.h"

// What the use of items leads to, for those who take part in it.
namespace ItemBagBaseClass {

extern const Handlers useHandlers;

// Events
inline constexpr std::string_view usedWell = "GS2U_UseItem_Refresh";
inline constexpr std::string_view offlineTimeGained = "RefreshOffLineTime";

// The screens of the player's things, when they are open: leave hides them, and back shows them again.
WayBack GetPlayerItemPanelCallback();
void hidePlayerScreens();

bool isPutAway(int64_t id);  // in a store or a collection: it has to be taken out before it is of any use

// One of several things to take from a chest.
struct Chest {
  int64_t id = 0, itemId = 0, count = 0;
};
inline const Screen<Chest> UseSelectChestPanel{
    .path = "ui/UseSelectChestPanel/UseSelectChestPanel",
    .chain = UISceneChainDef::UseSelectChestChain,
    .later = true};

}  // namespace ItemBagBaseClass
