#include "config/Chains.h"
#include "core/Module.h"
#include "host/Screens.h"
#include "screens/Screen.h"

namespace layer {
namespace ItemBagState {
namespace {

constexpr Screen<> HeroItemBagPanel{
    .path = "ui/itemBagePanel/HeroItemBagPanel",
    .name = "HeroItemBagPre",  // as its prefab is called
    .chain = Chains::bagScreens};

// The bag's screen exists from the start, but is hidden.
int64_t init() {
  if (ScriptCallHost::FindUISceneByName(HeroItemBagPanel.name)) return 1;
  HeroItemBagPanel.Open();
  HeroItemBagPanel.Hide();
  return 1;
}

}  // namespace
}  // namespace ItemBagState

MODULE("gamestate/ItemBagState", ItemBagState, init)

}  // namespace layer
