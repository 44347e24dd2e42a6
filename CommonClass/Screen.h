#pragma once
#include <string_view>
#include <tuple>
#include <typeinfo>

#include "host/Screens.h"
#include "host/UIManager.h"

enum class Opening { atOnce, later };  // later: in the next frame

// How a screen opens, and what it is handed. It stands in the header of the manager that owns the screen:
//
//   inline const Screen<int64_t> ShopScreen{"ShopPanel", "ui/ShopPanel/ShopPanel",
//   UISceneChainDef::UnDefine};
//
// Open(shopId) then opens it and calls the screen's Show(shopId). A card whose module doesn't exist opens an
// empty screen of that name.
template <class... A>
struct Screen {
  std::string_view name, modulePath;
  int64_t chain = 0;
  int64_t layer = 0;
  Opening opening = Opening::atOnce;

  void Open(A... arguments) const {
    auto show = handing(std::move(arguments)...);
    if (opening == Opening::later) ScriptCallHost::TryAsyncOpenUIScene(name, modulePath, chain, show, layer);
    else if (UIScene scene = ScriptCallHost::TryOpenUIScene(name, chain, modulePath, layer)) show(scene);
  }
  void operator()(A... arguments) const { Open(std::move(arguments)...); }
  void OpenAnother(std::string_view prefab, A... arguments) const {  // beside those of its name that show
    auto show = handing(std::move(arguments)...);
    if (UIScene scene = UIManager::OpenSceneInScript(prefab, chain, modulePath, layer)) show(scene);
  }
  void Hide() const { ScriptCallHost::TryHideUIScene(name); }
  void Close() const { ScriptCallHost::TryCloseUIScene(name); }
  bool isOpen() const { return ScriptCallHost::UIIsOpenByName(name); }

 private:
  static Callback<UIScene> handing(A... arguments) {
    return [given = std::tuple<A...>(std::move(arguments)...)](UIScene scene) {
      showPanel(scene, typeid(std::tuple<A...>), &given);
    };
  }
};

// Hands an open screen what its card was given.
void showPanel(UIScene scene, const std::type_info& kind, const void* arguments);
