/*
 * Lends a node to an empty holder screen while its own screen is drawn and hands it back on
 * hiding; both halves share one record of its old parent and holder.
 */
#include "shared/screens/CommonUI/Layers.h"

#include "host/LayerUtils.h"
#include "host/Screens.h"

namespace layer::CommonUI {

Trait onOwnLayer(int64_t chain, std::optional<int64_t> renderLayer) {
  struct Away {
    Node home;
    std::string_view holder;  // the empty screen that it stands on
  };
  auto away = std::make_shared<std::optional<Away>>();
  auto leave = [=](Node node) {
    // Drawing can happen again while the node is away; going on would record the holder as its
    // home.
    if (*away) return;
    for (std::string_view holder : {"NullPanel", "NullPanel1"}) {
      if (ScriptCallHost::FindUISceneByName(holder)) continue;
      const UIScene screen = ScriptCallHost::TryOpenUIScene(holder, chain);
      if (!screen) return;
      *away = {node.parent(), holder};
      if (renderLayer) LayerUtils::Set(node, *renderLayer);
      return node.setParent(screen);
    }
  };
  auto comeBack = [=](Node node) {
    const auto was = std::exchange(*away, {});
    if (!was) return;
    if (node) {
      LayerUtils::Set(node, LayerUtils::UI());
      node.setParent(was->home);
    }
    ScriptCallHost::TryCloseUIScene(was->holder);
  };
  return {.draw = leave, .hide = comeBack};
}

}  // namespace layer::CommonUI
