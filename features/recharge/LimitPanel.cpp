/*
 * Shows the gifts that are on sale for a limited time, with a countdown to the first one's end,
 * and sends the player's purchase to the manager. The list is read from `gifts()` at each drawing
 * and remembered in `shown_`.
 */
#include "features/recharge/LimitManager.h"
#include "screens/PanelScript.h"
#include "shared/gains/Gains.h"
#include "shared/player/Currencies.h"
#include "shared/screens/ItemCells.h"

using namespace LimitManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("LimitPanel_Title")},
        {"None", label("LimitPanel_None"), showsWhile([] { return gifts().empty(); })},
        {"Left", showsWhile([] { return LimitTime() > 0; }),
         countsDown("LimitPanel_Left", LimitTime, Node::Timer::hours, &Panel::redraw)},
        {"Gift", hidden()},
        {"Gifts", copies(
                      "Gift", [this] { return shown_ = gifts(); }, &Panel::draw)},
    };
  }
  void enable() override { redrawsOn(changed); }
  // A gift starts or ends by the clock alone, without an event, so the current list is compared
  // with the one drawn last.
  void lookAgain() override {  // they come and go unannounced
    if (gifts() != shown_) redraw();
  }

  void draw(Node row, const msg::TimeLimitGift& gift) {
    row.child("Name").setText(gift.m_name);
    showItemCells(row.child("Items"), gains(gift));
    row.child("Btn_Buy").setText(str(gift.m_price, " ", PlayerInfo::getCoinNameByType(gift.m_coinType)));
    // The gift is captured by value, so the button keeps the one it was drawn with when `shown_`
    // is replaced.
    row.child("Btn_Buy").onPress(whileHere([this, gift] { buy(gift, wayBack()); }));
  }

  List<msg::TimeLimitGift> shown_;
};

}  // namespace

SCREEN(LimitPanel, Panel)
