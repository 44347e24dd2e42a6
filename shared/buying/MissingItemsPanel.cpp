/*
 * Shows which items are missing, with a text, a cost line and the buttons that the caller
 * supplies. Show keeps the offer, and each button, the quit button and Esc end it through dismiss,
 * which calls `closed`. Meanwhile two events can replace the cost line and the content.
 */
#include "core/print.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    const std::string site = "bgBox/PanelSite/";
    auto buttons = [this] { return info_.buttons; };
    return {
        {"bgBox/Quit", quits(&Panel::dismiss), showsWhile([this] { return info_.showsQuit; })},
        {"bgBox/title/Text", says([this] {
           return info_.title.empty() ? ScriptCallHost::phrase("Yingqin_text100") : info_.title;
         })},
        {site + "Content", saysInLine([this] { return info_.content; })},
        {site + "Cost", saysInLine([this] { return info_.costText; })},
        {site + "Scroll View/Viewport/Content", itemCells([this] { return info_.items; })},
        {site + "btnSite", copies(site + "btnSite/Btn", buttons, &Panel::drawButton)},
    };
  }
  void enable() override { followTexts(); }
  void disable() override { refreshes_ = {}; }

  // Esc closes the window even if showsQuit hides the quit button.
  bool onEscKeyDown() override {
    dismiss();
    return true;
  }
  void drawButton(Node button, const ConfirmQuestion::Button& shown) {
    button.child("Text").setText(shown.text);
    if (!shown.image.empty()) button.setSprite(shown.image);
    button.onPress(whileHere([this, answer = shown.press] {
      if (!takesPress()) return;
      // Lives until `answer` returns, so that what the button starts counts as agreed to at
      // askedAt. dismiss comes first, so `closed` runs before the answer.
      const message::Agreeing agreeing(info_.askedAt);
      dismiss();
      answer(false);
    }));
  }
  void dismiss() {
    info_.closed();
    Close();
  }

  void followTexts() {
    // Assigning drops the former subscriptions, so calling this from both enable and Show doesn't
    // subscribe twice. Show needs the call because changesWith, the end of both event names, comes
    // with the offer.
    refreshes_ = {
        follow("BuyWithItemRefreshLinText", &CommonNotice::MissingItemsOffer::costText),
        follow("BuyWithItemRefreshConText", &CommonNotice::MissingItemsOffer::content)};
  }
  Subscription follow(std::string_view event, std::string CommonNotice::MissingItemsOffer::* text) {
    return eventHub::subscribe(str(event, info_.changesWith), [this, text](const Value& now) {
      // An event with an empty value keeps the old text and just redraws.
      if (!now.empty()) info_.*text = now.text();
      redraw();
    });
  }

  CommonNotice::MissingItemsOffer info_;
  std::array<Subscription, 2> refreshes_;

 public:
  void Show(const CommonNotice::MissingItemsOffer& info) {
    info_ = info;
    info_.items.clear();
    for (const auto& item : info.items) {
      if (ScriptCallHost::ExistItem(item.m_itemId)) info_.items.push_back(item);
      else printError(str("没有道具", item.m_itemId));
    }
    child("bgBox/PanelSite/Content").setAlignment(info.alignment);
    followTexts();
  }
};

}  // namespace

SCREEN(CommonNotice::MissingItemsPanel, Panel)

}  // namespace layer
