/*
 * A general question screen with a title, two texts, items and as many buttons as the caller
 * wants. Show() stores a copy of the request, and the controls read from it. Two events, named
 * after the request's tag, can replace the texts while the screen is open.
 */
#include "core/print.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/Asks.h"
#include "screens/PanelScript.h"
#include "shared/buying/FunctionGates.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public Asks {
  Controls controls() override {
    const std::string site = "bgBox/PanelSite/";
    auto buttons = [this] { return info_.m_btns; };
    return {
        {"bgBox/Quit", quits(&Panel::dismiss), showsWhile([this] { return info_.m_isShowQuite; })},
        {"bgBox/title/Text", says([this] {
           return info_.m_title.empty() ? ScriptCallHost::phrase("Yingqin_text100") : info_.m_title;
         })},
        {site + "Content", saysInLine([this] { return info_.m_content; })},
        {site + "Cost", saysInLine([this] { return info_.m_linText; })},
        {site + "Scroll View/Viewport/Content", itemCells([this] { return info_.m_itemList; })},
        {site + "btnSite", copies(site + "btnSite/Btn", buttons, &Panel::drawButton)},
    };
  }
  void enable() override { followTexts(); }
  // Drops the subscriptions while the screen is off; enable() makes them again.
  void disable() override { refreshes_ = {}; }

  // The key dismisses the question even if the request hides the quit button.
  bool onEscKeyDown() override {
    dismiss();
    return true;
  }
  void drawButton(Node button, const ConfirmShowInfo::Button& shown) {
    button.child("Text").setText(shown.m_text);
    if (!shown.m_image.empty()) button.setSprite(shown.m_image);
    // The answer is copied into the handler, and the screen is dismissed before it runs. The
    // request's general callback therefore comes first, then the answer of the button, which gets
    // false as there is no toggle here.
    button.onPress(whileHere([this, answer = shown.m_func] {
      if (!takesPress()) return;
      const message::Agreeing agreeing(info_.m_asked);
      dismiss();
      answer(false);
    }));
  }
  // Every way out passes through here, so the caller's callback runs for the quit button, the key
  // and the answers alike.
  void dismiss() {
    info_.m_callBack();
    Close();
  }

  void followTexts() {
    refreshes_ = {
        follow("BuyWithItemRefreshLinText", &CommonNotice::BuyWithItemShowInfo::m_linText),
        follow("BuyWithItemRefreshConText", &CommonNotice::BuyWithItemShowInfo::m_content)};
  }
  // The tag is part of the event name, so with tag 7 the cost text listens to
  // BuyWithItemRefreshLinText7. An empty value leaves the text as it is and just redraws.
  Subscription follow(std::string_view event, std::string CommonNotice::BuyWithItemShowInfo::* text) {
    return iochandler::subscribe(str(event, info_.m_tag), [this, text](const Value& now) {
      if (!now.empty()) info_.*text = now.text();
      redraw();
    });
  }

  CommonNotice::BuyWithItemShowInfo info_;
  std::array<Subscription, 2> refreshes_;

 public:
  void Show(const CommonNotice::BuyWithItemShowInfo& info) {
    info_ = info;
    // The list is filled again with only those items that exist in the configuration; unknown ones
    // are reported and left out.
    info_.m_itemList.clear();
    for (const auto& item : info.m_itemList) {
      if (ScriptCallHost::ExistItem(item.m_itemId)) info_.m_itemList.push_back(item);
      else printError(str("没有道具", item.m_itemId));
    }
    child("bgBox/PanelSite/Content").setAlignment(info.m_alignment);
    // Needed here as well as in enable(), since the event names depend on the tag of the new
    // request. Assigning them replaces the former subscriptions.
    followTexts();
  }
};

}  // namespace

SCREEN(CommonNotice::BuyWithItem, Panel)

}  // namespace layer
