#pragma once
#include "host/MenuEntries.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"

// What the features told of themselves, as the main screens show it.
namespace entries {

struct Shown {
  const MainMenuEntry* entry;
  MainMenuEntry::Button button;
  std::string below = {};  // what it says now

  bool looksLike(const Shown& other) const {
    auto looks = [](const Shown& one) {
      return std::tie(
          one.entry, one.button.text, one.button.icon, one.button.red, one.button.effect, one.below);
    };
    return looks(*this) == looks(other);
  }
};

inline List<Shown> of(MainMenuEntry::Area area) {
  List<Shown> all;
  for (auto entry : MainMenuEntry::all())
    if (entry->told.area == area)
      guarded([&] {
        for (auto& button : entry->buttons()) {
          std::string below = button.says ? button.says() : "";
          all.push_back({entry, std::move(button), std::move(below)});
        }
      });
  return all;
}

inline bool lookAlike(const List<Shown>& a, const List<Shown>& b) {
  return std::ranges::equal(a, b, &Shown::looksLike);
}

inline void draw(Node node, const Shown& shown, const Callback<>& pressed) {
  node.child("Text").setText(shown.button.text);
  if (shown.button.icon.empty()) setEntryIcon(node.child("Icon"), shown.entry->told.name);
  else node.child("Icon").setSprite(shown.button.icon);
  node.setRedPoint(shown.button.red);
  node.child("Effect").setActive(shown.button.effect);
  node.child("Below").setText(shown.below);
  node.onPress([press = shown.button.press, pressed] {
    press();
    pressed();
  });
  shown.entry->told.drawn(node);
}

inline bool red(const List<Shown>& all) {
  return std::ranges::any_of(all, [](const Shown& shown) { return shown.button.red; });
}

}  // namespace entries
