#pragma once
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

#include "core/message.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "screens/detours.h"

namespace layer {

struct NoArgument {};

// All that it takes to open a screen: its card, and what it is handed. Whoever keeps a copy can open the same
// again.
struct Opening {
  std::string path = {}, name = {};
  int64_t chain = 0, layer = 0;
  bool later = false;
  const std::type_info* kind = nullptr;  // the type of `given`; nullptr: the screen has no card
  std::shared_ptr<const void> given = {};
  // Asks the server again for what the screen shows: once the player comes back, and on each new day.
  Callback<> askAgain = {};

  void open() const;
  void openAnother(std::string_view prefab) const;

 private:
  void handOver(UIScene scene) const;
};

// Where an open screen leads back to, if it does.
Callback<> wayBackFrom(std::string_view screen);

// A screen's card: how the screen opens, and what it is handed. The card stands in the header of the manager
// that owns the screen:
//
//   struct ItemsShown { List<ItemCellData> items = {}; std::string title = {}; };
//   inline const Screen<ItemsShown> ShowItemPanel{
//       .path = "ui/Common/ShowItemPanel", .chain = 2000, .layer = 2};
//
// ShowItemPanel.Open({.items = items}) opens the screen and hands that to its Show(). A screen is handed
// nothing or one thing; two or more make up a struct. If no SCREEN(...) has the path, an empty screen of that
// name opens. A card that stands in MODULE(...) can be opened by name.
template <class Given = NoArgument>
struct Screen {
  using Opens = Given;
  std::string_view path;  // the module path that the screen's class has, too
  std::string_view name = path.substr(path.rfind('/') + 1);
  int64_t chain = 0;   // how far in front it lies (config/Chains.h)
  int64_t layer = 0;   // that of the camera, 0 to 3
  bool later = false;  // it opens in a later frame, once its prefab has loaded

  void Open(Given given = nothing()) const { handing(std::move(given)).open(); }
  // Opens one more, from that prefab, beside those that show.
  void openAnother(std::string_view prefab, Given given = nothing()) const {
    handing(std::move(given)).openAnother(prefab);
  }
  void Hide() const { ScriptCallHost::TryHideUIScene(name); }
  void Close() const { detours::close(name); }
  bool isOpen() const { return ScriptCallHost::UIIsOpenByName(name); }
  // Whether it exists, also covered or left for a detour: it will show again, so what it shows has to be kept
  // up to date.
  bool isThere() const { return bool(ScriptCallHost::FindUISceneByName(name)); }
  // For sending the player elsewhere from this screen, which comes back as it was left. If it has to open
  // anew, it is handed `now`. An empty `now.back` is replaced by where the screen leads back to at present.
  WayBack wayBack(Given now = nothing()) const {
    if constexpr (requires { now.back = Callback<>(); })
      if (!now.back) now.back = wayBackFrom(name);
    return keeping({[card = *this] { card.Close(); }, [card = *this, now] { card.Open(now); }});
  }

  // What follows a request whose answer the screen shows: the screen opens once that has come. If the server
  // refuses, `given.back` leads the player back, where there is one. The same is asked again when the player
  // comes back from a detour, and on each new day.
  //   send(msg::U2GS_StallInfo{}, StallPanel.onceAnswered({.back = back}));
  After onceAnswered(Given given = nothing()) const {
    Callback<> back;
    if constexpr (std::same_as<Given, Callback<>>) back = given;
    else if constexpr (requires { back = given.back; }) back = given.back;
    auto open = [card = *this, given = std::move(given)] {
      Opening opening = card.handing(given);
      opening.askAgain = message::repeatedRequest();
      opening.open();
    };
    return {open, back};
  }

  // The same card with another name, chain or layer. The name isn't copied, so it has to outlive the card.
  Screen named(std::string_view other) const { return {path, other, chain, layer, later}; }
  Screen onChain(int64_t other) const { return {path, name, other, layer, later}; }
  Screen onLayer(int64_t other) const { return {path, name, chain, other, later}; }

 private:
  static Given nothing()
  requires std::same_as<Given, NoArgument>
  {
    return {};
  }
  Opening handing(Given given) const {
    return {
        std::string(path),
        std::string(name),
        chain,
        layer,
        later,
        &typeid(Given),
        std::make_shared<const Given>(std::move(given))};
  }
};

}  // namespace layer
