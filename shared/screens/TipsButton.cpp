/*
 * Makes the buttons beside an item's tips and draws them. The makers only fill TipsButton values,
 * whose calls leave the current screen by the WayBack and pass its `back` on to the chat or the
 * market; showTipsButtons() turns the values into nodes.
 */
#include "shared/screens/TipsButton.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/Children.h"
#include "screens/restingButtons.h"
#include "shared/notices/Chat.h"
#include "shared/screens/gates.h"

namespace layer {

TipsButton chatButton(
    int64_t uid, int64_t itemId, std::string record, const WayBack& way, std::optional<int64_t> quality,
    int64_t star) {
  // Captures by value, since the button is pressed after the arguments are gone.
  return {.name = ScriptCallHost::phrase("AutoExport962"), .press = [=] {
            way.leave();
            ChatManager::showInChat(ChatManager::itemLink(uid, itemId, record, quality, star), way.back);
          }};
}

void addMarketButton(
    List<TipsButton>& buttons, int64_t uid, int64_t itemId, bool isBound, const WayBack& way) {
  auto item = ItemData.Get(itemId);
  // In these cases the list stays as it was, so the caller need not check first.
  if (isBound || !item || item->PriceType.empty() || !Gate{129, 44}.isOpen()) return;
  buttons.push_back({.name = ScriptCallHost::phrase("AutoExport963"), .press = [=] {
                       way.leave();
                       callFeature("BourseManager.OpenPanel", {asValue(way.back), itemId, uid});
                     }});
}

void showTipsButtons(Node parent, const List<TipsButton>& buttons, const Callback<>& close) {
  Node pattern = parent.child("Button");
  pattern.setActive(false);
  copyForEach(parent, pattern, buttons, [&](Node node, const TipsButton& button) {
    node.child("Text").setText(button.name);
    // The name is already a translated text, so it is compared with the translated phrase and not
    // with the key. A button's own image still takes precedence.
    bool wears = button.name == ScriptCallHost::phrase("装备");
    node.setSprite(
        !button.image.empty() ? button.image
        : wears               ? "Atlas00/H00_btn_da03"
                              : "Atlas00/H00_btn_da01");
    node.setRedPoint(button.showsRedPoint);
    // Holds copies of both calls, so the caller's list may go. The button's call runs before the
    // screen closes.
    onPressOnceRead(node, button.name, [func = button.press, close] {
      func();
      close();
    });
  });
}

}  // namespace layer
