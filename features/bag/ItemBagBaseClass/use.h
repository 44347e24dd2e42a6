#pragma once
#include "config/UISceneChainDef.h"
#include "core/message.h"
#include "features/bosses/TheOmenManager.h"
#include "screens/Screen.h"

// What the use of items leads to, for those who take part in it.
namespace ItemBagBaseClass {

extern const Handlers useHandlers;

// The screens of the player's things, when they are open: leave hides them, and back shows them again.
WayBack GetPlayerItemPanelCallback();
void hidePlayerScreens();

// Brings a boss back to life, with an item from the bag.
struct Reborn {
  int64_t id = 0;  // of the item
  std::function<std::optional<List<TheOmenManager::MapBoss>>()> bosses = TheOmenManager::GetCurMapBossList;
};
inline const Screen<Reborn> BossRebornByUseItemPanel{
    .path = "ui/Common/BossRebornByUseItemPanel", .chain = 2000, .layer = 1, .later = true};

// One of several things to take from a chest.
struct Chest {
  int64_t id = 0, itemId = 0, count = 0;
};
inline const Screen<Chest> UseSelectChestPanel{
    .path = "ui/UseSelectChestPanel/UseSelectChestPanel",
    .chain = UISceneChainDef::UseSelectChestChain,
    .later = true};

}  // namespace ItemBagBaseClass
