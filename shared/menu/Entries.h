/*
 * Turns declared entries into lists of buttons that screens can compare, draw and keep up to date.
 * A screen gets a list from of(), can ask lookAlike() whether a redraw is needed, draws each
 * button into its own node and calls sayBelow() for the texts that change by themselves.
 */
#pragma once
#include "host/MenuEntries.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"

// The buttons that features have declared (MainMenuEntry), as the main screen and its strip show them.
namespace layer::entries {

struct ShownButton {
  const MainMenuEntry* entry;
  MainMenuEntry::Button button;

  // Leaves out press, state and says, which are functions: a new text below the name is no reason
  // to draw the button again.
  bool looksLike(const ShownButton& other) const {
    auto looks = [](const ShownButton& shown) {
      return std::tie(
          shown.entry, shown.button.text, shown.button.icon, shown.button.red, shown.button.effect);
    };
    return looks(*this) == looks(other);
  }
};

inline List<ShownButton> of(MainMenuEntry::Area area) {
  List<ShownButton> all;
  for (auto entry : MainMenuEntry::all())
    if (entry->definition.area == area)
      guarded([&] {
        for (auto& button : entry->buttons()) all.push_back({entry, std::move(button)});
      });
  return all;
}

inline bool lookAlike(const List<ShownButton>& a, const List<ShownButton>& b) {
  return std::ranges::equal(a, b, &ShownButton::looksLike);
}

inline void draw(Node node, const ShownButton& shown, const Callback<>& pressed) {
  node.child("Text").setText(shown.button.text);
  if (shown.button.icon.empty()) setEntryIcon(node.child("Icon"), shown.entry->definition.name);
  else node.child("Icon").setSprite(shown.button.icon);
  node.setRedPoint(shown.button.red);
  node.child("Effect").setActive(shown.button.effect);
  // Empties the texts that sayBelow() will skip, since the node may have shown another button
  // before.
  if (!shown.button.state) node.child("ActiveStateText").setText("");  // sayBelow() writes the others
  if (!shown.button.says) node.child("TimeText").setText("");
  node.onPress([press = shown.button.press, pressed] {
    press();
    pressed();
  });
  shown.entry->definition.drawn(node);
}

// Writes the texts below the buttons' names. They may count down, so screens call this each second (live).
inline void sayBelow(Node list, const List<ShownButton>& all) {
  // The index is the name of the node, so list must hold the buttons in the order of all: button 2
  // writes to "2/TimeText".
  for (int64_t i = 0; i < all.size(); ++i)
    guarded([&] {
      const MainMenuEntry::Button& button = all[i].button;
      if (button.state) list.child(str(i, "/ActiveStateText")).setText(button.state());
      if (button.says) list.child(str(i, "/TimeText")).setText(button.says());
    });
}

inline bool red(const List<ShownButton>& all) {
  return std::ranges::any_of(all, [](const ShownButton& shown) { return shown.button.red; });
}

}  // namespace layer::entries
