#include "core/lookUp.h"
#include "core/timer.h"
#include "features/recharge/LimitedGiftsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/gains/Gains.h"
#include "shared/player/Currencies.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LimitedGiftsManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("LimitPanel_Title")},
        {"None", label("LimitPanel_None"), showsWhile([] { return gifts().empty(); })},
        {"Gift", hidden()},
        {"Gifts", copies("Gift", &Panel::giftsToShow, &Panel::draw)},
    };
  }
  void enable() override { redrawsOn(changed); }
  void lookAgain() override {  // gifts begin and end without an event
    if (gifts() != forSale_) redraw();
  }
  // A gift keeps its place, even once it is no longer sold. Otherwise another one could move there just
  // before the player presses, who would pay for the wrong gift.
  const List<msg::TimeLimitGift>& giftsToShow() {
    forSale_ = gifts();
    for (const auto& gift : forSale_) {
      const auto known = lookUp(shown_, gift.m_giftID, &msg::TimeLimitGift::m_giftID);
      if (known) *known = gift;
      else shown_.push_back(gift);
    }
    if (forSale_.empty()) shown_.clear();
    return shown_;
  }

  void draw(Node row, const msg::TimeLimitGift& gift) {
    row.child("Name").setText(gift.m_name);
    showItemCells(row.child("Items"), gains(gift));
    const bool isForSale = contains(forSale_, gift);
    row.child("Left").setActive(isForSale);
    if (isForSale)
      row.child("Left").countDown(
          ScriptCallHost::phrase("LimitPanel_Left"), double(gift.m_endTime) - timer::time(),
          Node::Timer::hours);
    row.child("Btn_Buy").setActive(isForSale);
    row.child("Btn_Buy").setText(str(gift.m_price, " ", PlayerInfo::currencyName(gift.m_coinType)));
    row.child("Btn_Buy").onPress(whileHere([this, gift] { buy(gift, wayBack()); }));
  }

  List<msg::TimeLimitGift> forSale_, shown_;
};

}  // namespace

SCREEN(LimitedGiftsPanel, Panel)

}  // namespace layer
