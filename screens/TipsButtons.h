#pragma once
#include "screens/Children.h"
#include "screens/TipsButton.h"

// Fills a node with buttons, copies of its child "Button". Each closes the screen after its call.
inline void showTipsButtons(Node parent, const List<TipsButton>& buttons, const Callback<>& close) {
  Node pattern = parent.child("Button");
  pattern.setActive(false);
  copyForEach(parent, pattern, buttons, [&](Node node, const TipsButton& button) {
    node.child("Text").setText(button.name);
    bool wears = button.name == "装备";
    node.setSprite(
        !button.image.empty() ? button.image
        : wears               ? "Atlas00/H00_btn_da03"
                              : "Atlas00/H00_btn_da01");
    node.setRedPoint(button.showRedPoint);
    node.onPress([func = button.func, close] {
      func();
      close();
    });
  });
}
