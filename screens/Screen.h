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

// A screen as a card opens it, with what it is handed. Kept, it opens the same screen again.
struct Opening {
  std::string path = {}, name = {};
  int64_t chain = 0, layer = 0;
  bool later = false;
  const std::type_info* kind = nullptr;  // of what is given; without a card nothing is
  std::shared_ptr<const void> given = {};
  Callback<> ask = {};  // what it shows, of the server, once the player comes back and on each new day

  void open() const;
  void openAnother(std::string_view prefab) const;

 private:
  void handOver(UIScene scene) const;
};

Callback<> wayBackFrom(std::string_view screen);  // where it leads back to, if it is open

// How a screen opens, and what it is handed: nothing or one thing; two or more are a struct. It stands in the
// header of the manager that owns the screen:
//
//   struct ItemsShown { List<ItemCellData> items = {}; std::string title = {}; };
//   inline const Screen<ItemsShown> ShowItemPanel{
//       .path = "ui/Common/ShowItemPanel", .chain = 2000, .layer = 2};
//
// Open({.items = items}) then opens it and hands that to the screen's Show(). A card whose module doesn't
// exist opens an empty screen of that name. In a MODULE(...) it is a function that opens it.
template <class Given = NoArgument>
struct Screen {
  using Opens = Given;
  std::string_view path;  // of its module
  std::string_view name = path.substr(path.rfind('/') + 1);
  int64_t chain = 0;
  int64_t layer = 0;
  bool later = false;  // it opens in the next frame, not at once

  void Open(Given given = nothing()) const { handing(std::move(given)).open(); }
  void openAnother(std::string_view prefab, Given given = nothing()) const {  // beside those that show
    handing(std::move(given)).openAnother(prefab);
  }
  void Hide() const { ScriptCallHost::TryHideUIScene(name); }
  void Close() const { detours::close(name); }
  bool isOpen() const { return ScriptCallHost::UIIsOpenByName(name); }
  // Also while it is covered or left for a detour: what it shows stays as new as the server's.
  bool isThere() const { return bool(ScriptCallHost::FindUISceneByName(name)); }
  // For sending the player elsewhere from it. It comes back as it was left; should it have to open anew, then with
  // what is chosen now. Where the player had come from it still knows then, if it is handed a `back`.
  WayBack around(Given now = nothing()) const {
    if constexpr (requires { now.back = Callback<>(); })
      if (!now.back) now.back = wayBackFrom(name);
    return keeping({[card = *this] { card.Close(); }, [card = *this, now] { card.Open(now); }});
  }

  // For the request whose answer the screen shows: it opens then. Whoever is refused is led back, where it is handed
  // where to. The same is asked again once the player comes back from a detour, and on each new day.
  //   send(msg::U2GS_StallInfo{}, StallPanel.onceTold({.back = back}));
  After onceTold(Given given = nothing()) const {
    Callback<> back;
    if constexpr (std::same_as<Given, Callback<>>) back = given;
    else if constexpr (requires { back = given.back; }) back = given.back;
    auto open = [card = *this, given = std::move(given)] {
      Opening opening = card.handing(given);
      opening.ask = message::repeatedRequest();
      opening.open();
    };
    return {open, back};
  }

  // The same screen under another name, which must outlive the card, or elsewhere.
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
