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
    auto buttons = [this] { return info_.m_btns; };
    return {
        {"bgBox/Quit", quits(&Panel::dismiss), showsWhile([this] { return info_.m_showsQuit; })},
        {"bgBox/title/Text", says([this] {
           return info_.m_title.empty() ? ScriptCallHost::phrase("Yingqin_text100") : info_.m_title;
         })},
        {site + "Content", saysInLine([this] { return info_.m_content; })},
        {site + "Cost", saysInLine([this] { return info_.m_costText; })},
        {site + "Scroll View/Viewport/Content", itemCells([this] { return info_.m_itemList; })},
        {site + "btnSite", copies(site + "btnSite/Btn", buttons, &Panel::drawButton)},
    };
  }
  void enable() override { followTexts(); }
  void disable() override { refreshes_ = {}; }

  bool onEscKeyDown() override {
    dismiss();
    return true;
  }
  void drawButton(Node button, const ConfirmQuestion::Button& shown) {
    button.child("Text").setText(shown.m_text);
    if (!shown.m_image.empty()) button.setSprite(shown.m_image);
    button.onPress(whileHere([this, answer = shown.m_func] {
      if (!takesPress()) return;
      const message::Agreeing agreeing(info_.m_asked);
      dismiss();
      answer(false);
    }));
  }
  void dismiss() {
    info_.m_callBack();
    Close();
  }

  void followTexts() {
    refreshes_ = {
        follow("BuyWithItemRefreshLinText", &CommonNotice::MissingItemsOffer::m_costText),
        follow("BuyWithItemRefreshConText", &CommonNotice::MissingItemsOffer::m_content)};
  }
  Subscription follow(std::string_view event, std::string CommonNotice::MissingItemsOffer::* text) {
    return eventHub::subscribe(str(event, info_.m_tag), [this, text](const Value& now) {
      if (!now.empty()) info_.*text = now.text();
      redraw();
    });
  }

  CommonNotice::MissingItemsOffer info_;
  std::array<Subscription, 2> refreshes_;

 public:
  void Show(const CommonNotice::MissingItemsOffer& info) {
    info_ = info;
    info_.m_itemList.clear();
    for (const auto& item : info.m_itemList) {
      if (ScriptCallHost::ExistItem(item.m_itemId)) info_.m_itemList.push_back(item);
      else printError(str("没有道具", item.m_itemId));
    }
    child("bgBox/PanelSite/Content").setAlignment(info.m_alignment);
    followTexts();
  }
};

}  // namespace

SCREEN(CommonNotice::MissingItemsPanel, Panel)

}  // namespace layer
